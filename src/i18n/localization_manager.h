// The texts of the interface, by key, in the player's language.
#pragma once

#include <QString>

class LocalizationManager {
  public:
    // The key's text in the active language, else in English, else the key itself.
    static QString Translate(const QString& key);
};
