// The catalogue of unit classes, authored in content/units/: what kinds have in common in classes.csv, and a
// file for each great power, one for the smaller nations and one for what everybody can raise.
#pragma once

#include <QString>

#include <memory>
#include <vector>

struct Unit;

// Sorted by country, then as written. Throws std::runtime_error with file, line and reason.
std::vector<std::shared_ptr<Unit>> ReadUnitTable(const QString& folder, const QStringList& countries);
