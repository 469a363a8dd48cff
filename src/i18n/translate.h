// What the game says, in the player's language. Main thread only.
#pragma once

#include <QString>

class Date;
class QFileInfo;

// The key's text in the active language, else in English, else the key itself.
QString Translate(const QString& key);

// Names that the game stores in English. One that no table knows, such as a mod's, comes back as it is.
QString LocalizedCountry(const QString& name);   // without the dot that marks one of another era
QString LocalizedPlayer(const QString& name);    // "Spieler 2" for "Player2", a nation without a country
QString LocalizedScenario(const QString& name);  // with or without ".sav"
QString LocalizedScenario(const QFileInfo& file);
bool IsKnownScenario(const QString& name);  // the texts have a title for it

QString LocalizedDate(const Date& date);       // 1 September 1939
QString LocalizedShortDate(const Date& date);  // September 1939
