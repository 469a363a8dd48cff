// The nations of the Second World War that can field units.
#pragma once

#include <QStringList>

inline QStringList Countries() {
    return {"Australia",     "Belgium",   "British Raj",      "Bulgaria",
            "Canada",        "China",     "Communist China",  "Croatia",
            "Denmark",       "Estonia",   "Finland",          "France",
            "Great Britain", "Greece",    "Hungary",          "Iceland",
            "Iran",          "Iraq",      "Ireland",          "Italy",
            "Japan",         "Latvia",    "Lithuania",        "Luxembourg",
            "Manchukuo",     "Mongolia",  "Nazi Germany",     "Netherlands",
            "New Zealand",   "Norway",    "Philippines",      "Poland",
            "Portugal",      "Romania",   "Saudi Arabia",     "Slovakia",
            "Soviet Union",  "Spain",     "Spanish Republic", "Sweden",
            "Switzerland",   "Thailand",  "Turkey",           "USA",
            "Vichy France",  "Yugoslavia"};
}
