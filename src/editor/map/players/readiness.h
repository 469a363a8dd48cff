// Whether the map under edit can be played.
#pragma once

#include <QStringList>

struct Event;

bool WillHappen(const Event& event);  // it is complete, and everything that it names is there
QString FindFlaw();                   // the first reason why the map can't be played, in words; or empty
QStringList NameUnfinishedEvents();   // a sentence for each; a map that has any isn't saved
QStringList FindOddities();           // what the author may have forgotten, though the map can be played
