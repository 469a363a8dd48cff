// Whether the map under edit can be played.
#pragma once

#include <QString>

QString FindFlaw();  // the first, as the author reads it; empty when the map is ready
