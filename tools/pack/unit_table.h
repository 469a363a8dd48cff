// The catalogue of unit classes, authored in content/units/: classes.csv tells what units of one kind have in
// common; there is a file for each great power, one for the smaller nations and one for units that every
// nation can raise.
#pragma once

#include <QString>

#include <memory>
#include <vector>

struct Unit;

// Sorted by country, then in the order of the files. Throws std::runtime_error with file, line and reason.
std::vector<std::shared_ptr<Unit>> ReadUnitTable(const QString& folder, const QStringList& countries);
