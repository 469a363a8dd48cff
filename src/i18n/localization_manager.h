// The texts of the interface, by key, in the player's language. Main thread only.
#pragma once

#include "i18n/locale_base.h"

#include <QLocale>

class Date;
class QFileInfo;

class LocalizationManager {
  public:
    static Locale_Base activeLocale;  // replaced, never edited

    // The key's text in the active language, else in English, else the key itself.
    static QString Translate(const QString& key);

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
    static QString GetLocalizedDate(const Date& date);       // 1 September 1939
    static QString GetLocalizedShortDate(const Date& date);  // September 1939

    // Names that the game stores in English. One that no table knows, such as a mod's, comes back as it is.
    // The dot that marks a country of another era is for the game alone.
    static QString GetLocalizedCountry(const QString& name) {
        const QString text = Translate(name);
        return text.startsWith('.') ? text.mid(1) : text;
    }
    static QString GetLocalizedFaction(const QString& name) { return Translate(name); }
    static QString GetLocalizedIdeology(const QString& name) { return Translate(name); }
    static QString GetLocalizedCampaignSide(const QString& country);
    static QString GetLocalizedScenario(const QString& name);  // with or without ".sav"
    static QString GetLocalizedScenario(const QFileInfo& file);
    static QString GetPolicyName(const auto& policy) { return Translate("policy.name." + Text(policy.Name)); }
    static QString GetPolicyDescription(const auto& policy) {
        return Translate("policy.description." + Text(policy.Name));
    }

  private:
    static const QString& Text(const QString& name) { return name; }
};
