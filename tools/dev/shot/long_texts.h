// English as long as other languages are: `--language LONG`, and `./dev fit`.
#pragma once

#include "i18n/locale_base.h"

Locale_Base LongTexts();
