// The nations of the Second World War that can field units.
#pragma once

#include "core/world/database.h"

#include <QStringList>

inline QStringList Countries() {
    QStringList countries;
    for (const Symbol country : Database::Countries()) {
        if (country != "None" && country != "Neutral") countries << country;
    }
    return countries;
}
