// The picture of a scenario's map: the one that came with it, or one drawn from the map and kept.
#pragma once

#include <QFileInfo>
#include <QString>

struct Map;

QString KnownScenarioPicture(const QFileInfo& scenario);  // empty while that picture hasn't been drawn yet
QString ScenarioPicture(const QFileInfo& scenario, const Map& map);
