// The languages that a player can choose: those whose texts are there.
#pragma once

#include "i18n/game_languages.h"

#include <QString>

#include <vector>

struct OfferedLanguage {
    GameLanguages language;
    QString code;
};

// In their order. A new or half empty file in content/texts/ is not offered yet, a finished one comes by
// itself.
const std::vector<OfferedLanguage>& OfferedLanguages();
bool IsOffered(GameLanguages language);
