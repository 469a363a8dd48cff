// What a test writes without a folder of its own must not reach the developer's games and settings.
#pragma once

#include <QTemporaryDir>

inline const QTemporaryDir kDataHome;
inline const bool kIsDataHomeSet = qputenv("XDG_DATA_HOME", kDataHome.path().toUtf8());
