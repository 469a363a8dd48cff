// How the player's language joins what the game puts together: Chinese and Japanese write without blanks and
// have marks of their own.
#pragma once

#include <QStringList>

class QDateTime;

QString WordGap();
QString JoinNames(const QStringList& names);          // Poland, France
QString JoinClauses(const QStringList& clauses);      // one thing happens; another happens
QString JoinSentences(const QStringList& sentences);  // without empty ones
QString FullStop();
QString Percent(const QString& number);  // 50%

bool ComesBefore(const QString& one, const QString& other);  // in the alphabet

QString PatternOfDates();                         // 1 September 1939, for a QLocale
QString ClockTime(const QDateTime& moment);       // 04:45
QString ShortestMoment(const QDateTime& moment);  // 01/09/1939 04:45
QString ShortMoment(const QDateTime& moment);     // 1 Sep 1939, 04:45
