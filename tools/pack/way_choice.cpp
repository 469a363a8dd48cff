#include "way_choice.h"

#include <QHash>
#include <QSet>

#include <algorithm>

namespace {

using Course = BaseMap::Course;
using Ends = QPair<QPoint, QPoint>;

Ends EndsOf(const Course& course) {
    const QPoint a = course.hexes.first(), b = course.hexes.last();
    return std::pair(a.x(), a.y()) < std::pair(b.x(), b.y()) ? Ends(a, b) : Ends(b, a);
}

QSet<Ends> EndsOf(const QList<Course>& courses) {
    QSet<Ends> ends;
    for (const Course& course : courses) ends.insert(EndsOf(course));
    return ends;
}

}  // namespace

WayChoice::WayChoice(const BaseMap& map) {
    QHash<QPoint, int> ranks;
    for (const BaseMap::Town& town : map.towns) ranks.insert(town.hex, town.rank);
    // Where a road and a railway join the same places, only one is laid: the railway between large towns,
    // else the road.
    const QSet<Ends> joinedByRoad = EndsOf(map.roads);
    for (const Course& railway : map.railways) {
        const Ends ends = EndsOf(railway);
        const bool isMainLine = ranks.value(ends.first, 3) <= 2 && ranks.value(ends.second, 3) <= 2;
        if (isMainLine || !joinedByRoad.contains(ends)) railways << railway;
    }
    // A railway that would stop at a fork in the open would have to go on from there as a road, so all of it
    // becomes a road.
    for (bool isSettled = false; !isSettled;) {
        QHash<QPoint, int> meeting;
        for (const Course& railway : railways) {
            ++meeting[railway.hexes.first()];
            ++meeting[railway.hexes.last()];
        }
        const auto stops = [&](QPoint end) { return !ranks.contains(end) && meeting.value(end) < 2; };
        const auto loose =
            std::stable_partition(railways.begin(), railways.end(), [&](const Course& railway) {
                return !stops(railway.hexes.first()) && !stops(railway.hexes.last());
            });
        isSettled = loose == railways.end();
        std::copy(loose, railways.end(), std::back_inserter(roads));
        railways.erase(loose, railways.end());
    }
    const QSet<Ends> taken = EndsOf(railways) + EndsOf(roads);
    std::copy_if(map.roads.begin(), map.roads.end(), std::back_inserter(roads),
                 [&taken](const Course& road) { return !taken.contains(EndsOf(road)); });
}
