// Whether the map under edit can be played.
#pragma once

#include <QStringList>

QString FindFlaw();                  // the first reason why the map can't be played, in words; or empty
QStringList NameUnfinishedEvents();  // a sentence for each; a map that has any isn't saved
QStringList FindOddities();          // what the author may have forgotten, though the map can be played
