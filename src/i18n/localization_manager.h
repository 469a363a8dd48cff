// The player's language, and the texts that `Translate` takes from it. Main thread only.
#pragma once

#include "i18n/locale_base.h"

#include <QLocale>

class LocalizationManager {
  public:
    static Locale_Base activeLocale;  // replaced, never edited

    static void SetLanguage(GameLanguages language);
    static GameLanguages CurrentLanguage();  // the one in the settings
    // A new table. Numbers that name no language give the English one.
    static Locale_Base GetLocale(GameLanguages language);
    static void SetActiveLocale(Locale_Base locale);
    // The language of this device, or English where the game doesn't speak it.
    static GameLanguages GetSupportedLanguageCode();
    static GameLanguages GetSupportedLanguageCode(const QLocale& device);
    static QString GetActiveLocaleTranslator();

    // Month names, upper and lower case of the settings' language. Use its toUpper and toLower for texts that
    // the player reads: QString's own know no Turkish i and no Greek final sigma.
    static QLocale GetCultureInfo();
};
