/*
 * Pairs the code of each language with its number, in one table that is built at the first call
 * and handed out by reference afterwards.
 */
#include "i18n/game_languages.h"

#include "base/enum_names.h"

const EnumNames& NamesOf(GameLanguages) {
    static const EnumNames names{
        "GameLanguages",
        {{"EN", 0},  {"FR", 1},  {"DE", 2},   {"RU", 3},  {"ES", 4},  {"IT", 5},  {"PL", 6},  {"PT", 7},
         {"CZ", 8},  {"CNS", 9}, {"CNT", 10}, {"TR", 11}, {"FI", 12}, {"JP", 13}, {"SE", 14}, {"KR", 15},
         {"GR", 16}, {"NL", 17}, {"NO", 18},  {"CA", 19}, {"BR", 20}, {"UA", 21}}};
    return names;
}
