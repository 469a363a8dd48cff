// How the database came to be as it is: a list of steps, and how many of them it has taken.
#pragma once

#include <QSqlDatabase>

// Takes a new or old database through the steps that it lacks. Throws a StoreError when it can't, or when a
// newer service has written it.
void BringUpToDate(QSqlDatabase& database);
bool IsUpToDate(const QSqlDatabase& database);
