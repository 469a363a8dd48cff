// The table of each language. The build makes their constructors from the files in content/texts/; a language
// without a file has an empty table.
#pragma once

#include "i18n/locale_base.h"

#define LOCALE(code)                           \
    class Locale_##code : public Locale_Base { \
      public:                                  \
        Locale_##code();                       \
    };

LOCALE(EN)
LOCALE(FR)
LOCALE(DE)
LOCALE(RU)
LOCALE(ES)
LOCALE(IT)
LOCALE(PL)
LOCALE(PT)
LOCALE(CZ)
LOCALE(CNS)
LOCALE(CNT)
LOCALE(TR)
LOCALE(FI)
LOCALE(JP)
LOCALE(SE)
LOCALE(KR)
LOCALE(GR)
LOCALE(NL)
LOCALE(NO)
LOCALE(CA)
LOCALE(BR)
LOCALE(UA)

#undef LOCALE
