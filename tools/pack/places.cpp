/*
 * Turns the base map's towns and the scenario's convoy and entry hexes into one list of places.
 * Every town's hex is marked as settled before anything is placed; then come convoys, entries and
 * towns in that order, so works look for ground last and keep off the rest. The steps share the
 * grid of settled hexes: a place that is added marks its hex there, and later searches pass over
 * it.
 */
#include "places.h"

#include "core/world/hex_layout.h"

#include <QSet>

namespace {

// Works only while Places is being constructed and fills that object by reference, so its list and
// grid must be ready first.
class Founder {
  public:
    Founder(const BaseMap& base, Places& places) : base_(base), places_(places) {
        // Without this an entry could land on a town, or one town's factory on its neighbour.
        for (const auto& town : base.towns) settle(town.hex);
        for (const auto& river : base.rivers) {
            for (QPoint at : river.hexes) wet_.insert(at);
        }
    }

    // A null kind refuses that ground: convoys pass null for land and so come in at sea alone. A
    // hex listed twice is refused as well, since its first mention settles it.
    void addAtHexes(const Scenario::Hexes& line, const char* onLand, const char* atSea) {
        for (QPoint hex : line.hexes) {
            // Off the map counts as 'o', which has no kind, so the first throw below comes before
            // the settled grid is read out of bounds.
            const char ground = base_.terrain.contains(hex.x(), hex.y()) ? at(hex) : 'o';
            const char* kind = ground == '~' ? atSea : ground == 'o' ? nullptr : onLand;
            const QString where = QString("%1,%2").arg(hex.x()).arg(hex.y());
            if (!kind) throw SourceError(line.line, "nothing comes in at " + where);
            if (places_.settled.at(hex.x(), hex.y()))
                throw SourceError(line.line, "something else stands at " + where);
            settle(hex);
            places_.all << Place{hex, kind, {}, hex, 3, line.country};
        }
    }

    // Puts a town on its own hex, and its port, works and airfield on open ground beside it.
    void found(const BaseMap::Town& town) {
        const auto add = [&](QPoint hex, const QString& kind, int rank) {
            places_.all << Place{hex, kind, town.name, town.hex, rank, town.country};
            settle(hex);
        };
        const bool port = town.kinds.contains("port"), city = town.kinds.contains("city");
        const int sea = seaSide(town.hex);
        // A port on the sea becomes a harbour itself, unless it is a city of a rank other than 3.
        // Sides count from 0 and names from 1: side 2 gives SmallHarbour3.
        if (port && sea >= 0 && (town.rank == 3 || !city)) {
            add(town.hex, QString("SmallHarbour%1").arg(sea + 1), town.rank);
        } else {
            add(town.hex,
                city                             ? (town.rank == 3 ? "Town" : "City")
                : town.kinds.contains("village") ? "Village"
                                                 : "Town",
                town.rank);
            if (port) {
                // The quay must touch the sea itself, and its own sea side gives the number. Where
                // no such hex is free, the town goes without.
                const QPoint quay = beside(town.hex, [this](QPoint at) { return seaSide(at) >= 0; });
                if (quay.x() >= 0) add(quay, QString("Harbour%1").arg(seaSide(quay) + 1), 3);
            }
        }
        const QList<std::pair<const char*, const char*>> works = {
            {"factory", "Factory"}, {"refinery", "Refinery"}, {"airfield", "Airport"}, {"fort", "Fort"}};
        for (const auto& [kind, name] : works) {
            if (!town.kinds.contains(kind)) continue;
            // Each work settles its hex, so the next one takes another. When the ground runs out,
            // the later works in the list are left out.
            const QPoint ground = beside(town.hex, [](QPoint) { return true; });
            if (ground.x() >= 0) add(ground, name, 3);
        }
    }

  private:
    char at(QPoint hex) const { return base_.terrain.at(hex.x(), hex.y()); }
    void settle(QPoint hex) { places_.settled.at(hex.x(), hex.y()) = true; }
    bool isSea(QPoint hex) const { return base_.terrain.contains(hex.x(), hex.y()) && at(hex) == '~'; }

    // The side of the hex that looks most openly onto the sea; -1 inland.
    int seaSide(QPoint hex) const {
        // Sea straight ahead counts 2, and 1 for each side next to it. With sea on sides 1, 2 and
        // 3 these score 3, 4 and 3, so side 2 wins; a tie keeps the lowest side.
        int best = -1, most = 0;
        for (int side = 0; side < 6; ++side) {
            int open = 0;
            for (int turn : {-1, 0, 1})
                open += isSea(HexLayout::Neighbour(hex.x(), hex.y(), (side + turn + 6) % 6)) * (turn ? 1 : 2);
            if (isSea(HexLayout::Neighbour(hex.x(), hex.y(), side)) && open > most) {
                most = open;
                best = side;
            }
        }
        return best;
    }

    // Takes the first side that fits, and gives a negative x when none does.
    template <typename Fits>
    QPoint beside(QPoint town, Fits fits) const {
        for (int side = 0; side < 6; ++side) {
            const QPoint hex = HexLayout::Neighbour(town.x(), town.y(), side);
            if (!base_.terrain.contains(hex.x(), hex.y()) || places_.settled.at(hex.x(), hex.y())) continue;
            if (QString("~oA").contains(at(hex)) || wet_.contains(hex) || !fits(hex)) continue;
            return hex;
        }
        return {-1, -1};
    }

    const BaseMap& base_;
    Places& places_;
    QSet<QPoint> wet_;
};

}  // namespace

Places::Places(const Scenario& scenario, const BaseMap& base) : settled(base.columns, base.rows) {
    Founder founder(base, *this);
    for (const auto& convoy : scenario.convoys) founder.addAtHexes(convoy, nullptr, "Naval convoy route");
    for (const auto& entry : scenario.entries)
        founder.addAtHexes(entry, "Reinforcement", "Sea reinforcement");
    for (const auto& town : base.towns) founder.found(town);
}

// The pointers lead into the list of places, so they hold only until that list changes.
QList<const Place*> Places::of(const QString& town) const {
    QList<const Place*> found;
    for (const Place& place : all) {
        // Convoys and entries have no name; an empty search would match them all without the
        // second test.
        if (place.name == town && !town.isEmpty()) found << &place;
    }
    return found;
}

QList<const Place*> Places::known(int line, const QString& town) const {
    const QList<const Place*> found = of(town);
    if (found.isEmpty()) throw SourceError(line, "no town " + town);
    return found;
}
