// Messages as players read them: many are put together from several texts, names and numbers.
#pragma once

#include "i18n/game_languages.h"

#include <QStringList>

// An example for each text that the game has joined with something while a monkey played for so long.
QStringList JoinedTexts(GameLanguages language, double minutes);
