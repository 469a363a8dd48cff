// Whether the map under edit can be played.
#pragma once

#include <QStringList>

QString FindFlaw();                  // the first, as the author reads it; empty when the map is ready
QStringList NameUnfinishedEvents();  // a sentence each; no map is saved with one
QStringList FindOddities();  // it can be played with them, but the author may have forgotten something
