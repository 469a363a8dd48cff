// A room and its members have properties, which client and service change alike.
#pragma once

#include <QJsonObject>

void Merge(QJsonObject& into, const QJsonObject& changes);  // null takes a property away
