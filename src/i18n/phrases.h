// How the player's language joins what the game puts together: Chinese and Japanese write without blanks and
// have marks of their own.
#pragma once

#include <QStringList>

class QDateTime;

QString WordGap();
QString JoinNames(const QStringList& names);          // Poland, France
QString JoinAll(const QStringList& names);            // Poland, France and Norway
QString JoinClauses(const QStringList& clauses);      // one thing happens; another happens
QString JoinSentences(const QStringList& sentences);  // without empty ones
QString CloseGaps(QString words);                     // between two Chinese words, not beside a name in Latin
QString FullStop();
QString InQuotes(const QString& name);   // what somebody has named, inside a sentence
QString InFigures(double number);        // 2.5, or 2,5
QString Percent(const QString& number);  // 50%
QString Colon();                         // 1 September 1939 : it happened
QString Captioned(const QString& caption, const QString& value);  // Cost: 120
QString AsQuestion(const QString& words);                         // Poland?
// 1 Turn, 5 Turns. The text has a form for each, "{0} Turn|{0} Turns".
QString Counted(const char* key, int number);

bool ComesBefore(const QString& one, const QString& other);  // in the alphabet
bool IsFoundBy(const QString& typed, const QString& text);   // in small letters or capitals

QString PatternOfDates(int day);                  // 1 September 1939, for a QLocale
QString ClockTime(const QDateTime& moment);       // 04:45
QString ShortestMoment(const QDateTime& moment);  // 01/09/1939 04:45
QString ShortMoment(const QDateTime& moment);     // 1 Sep 1939, 04:45
