// What all tables of texts have in common.
#pragma once

#include "base/ordered.h"
#include "i18n/game_languages.h"

#include <QString>

#include <span>

// A row as the build writes it into the program: both texts are static, so a table copies none.
struct LocaleRow {
    const char16_t* key;
    int keyLength;
    const char16_t* text;
    int textLength;
};

class Locale_Base {
  public:
    Locale_Base() = default;

    QString translator;  // who translated it; may be absent
    GameLanguages language{};
    OrderedMap<QString, QString> keyValuePairs;  // in the order of the language's file

  protected:
    Locale_Base(GameLanguages language, const char16_t* translator, std::span<const LocaleRow> rows);
};
