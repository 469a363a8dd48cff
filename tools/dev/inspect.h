// What stored values hold, and what differs in two of them, a line each.
#pragma once

#include <QString>

#include <vector>

class Boxed;

struct InspectedLine {
    int depth;
    QString name;
    QString path;  // map.TilesTable[3,4].Name
    QString text;
};

std::vector<InspectedLine> ListMembers(const Boxed& value);
inline constexpr int kAllLines = 1 << 30;
// Prints the first `most` lines that differ, returns how many do.
int PrintDifference(const std::vector<InspectedLine>& before, const std::vector<InspectedLine>& after,
                    int most = kAllLines);
int PrintDifference(const Boxed& before, const Boxed& after, int most = kAllLines);
