/*
 * Measures what a round of war has changed, by comparing living units and victory towns with a
 * stored snapshot. Remember takes that snapshot and must run once before the first Note, which has
 * nothing to compare otherwise. Note counts activity, losses and towns taken, then calls Remember
 * for the next round; losses and crossings add up over the rounds. DrawMap stands apart and paints
 * the present state only.
 */
#include "war_diary.h"

#include "board/country_colour.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "view/overview_picture.h"

#include <QPainter>

namespace {

constexpr double kPixels = 1;  // of the picture, for a length of one on the map

template <typename Visit>
void ForEachUnit(Visit visit) {
    for (const auto& player : GameData::Instance().listOfPlayers) {
        for (const auto& unit : player->ListOfUnits) {
            // Note relies on this: a unit that is dead goes unvisited and so turns up as a loss.
            if (!unit->IsDead) visit(*player, *unit);
        }
    }
}

}  // namespace

int64_t CountFielded() {
    int64_t units = 0;
    for (const auto& player : GameData::Instance().listOfPlayers) units += player->CountOurUnits();
    return units;
}

void WarDiary::Remember() {
    // Empties the snapshot but keeps the old one at hand, for landings show only by comparison.
    const auto before = std::exchange(units_, {});
    owners_.clear();
    ForEachUnit([&](const Player& player, const Unit& unit) {
        const bool counts = player.IsAtWar() && unit.MaxMP > 0 && !unit.IsReserve;
        State state{unit.FilterType, unit.TotalDistance, unit.CurrAmmo, unit.CurrHP, counts, player.Country};
        const Tile* const tile = unit.unitGO && unit.unitGO->tileGO ? unit.unitGO->tileGO->tile : nullptr;
        const State* const last = before.find(unit.ID);
        state.isAtSea = unit.IsOnBoat && tile && tile->enumType == TileTypes::SEA;
        // The last land is carried along while a unit is at sea, so on landing the old and new
        // shores can be compared. Coming back to the same land is no crossing.
        if (last) state.land = last->land;
        if (tile && tile->landAreaIndex) state.land = tile->landAreaIndex;
        const bool hasLanded = last && last->isAtSea && tile && !unit.IsOnBoat;
        if (hasLanded && last->land != state.land) ++crossings_[player.Country].landed;
        units_.insert(unit.ID, state);
    });
    for (const Tile* town : Towns::now().victoryPoints) owners_.insert(town, town->OwnerName);
}

WarDiary::Round WarDiary::Note() {
    Round round;
    int all = 0, active = 0;
    OrderedSet<int32_t> living;
    ForEachUnit([&](const Player&, const Unit& unit) {
        living.insert(unit.ID);
        const State* const before = units_.find(unit.ID);
        // Newcomers have nothing to be compared with, and those at peace, immobile or in reserve
        // would water down the share.
        if (!before || !before->counts) return;
        ++all;
        active += unit.TotalDistance != before->distance || unit.CurrAmmo != before->ammo ||
                  unit.CurrHP != before->health;
    });
    for (const auto& [id, state] : units_) {
        if (living.contains(id)) continue;
        ++losses_[state.family];
        // Goes by the last snapshot, as the unit itself is gone.
        if (state.isAtSea) ++crossings_[state.nation].lost;
    }
    for (const Tile* town : Towns::now().victoryPoints) {
        const Symbol* const before = owners_.find(town);
        round.townsTaken += before && *before != town->OwnerName;
    }
    // Rounds down, 2 of 3 giving 66, and avoids dividing by zero when none count.
    round.percentActive = all == 0 ? 0 : 100 * active / all;
    // Must come last, as it overwrites what was compared above.
    Remember();
    return round;
}

void WarDiary::DrawMap(const QString& file) {
    const Map& map = *GameData::Instance().map;
    QImage picture = DrawOverview(map, kPixels);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    const QRectF area = HexLayout::MapArea(map.SizeX, map.SizeY);
    const auto place = [&](const Tile& tile) {
        const QPointF centre = HexLayout::Centre(tile.PosX, tile.PosY);
        // Heights grow upwards on the map but downwards in the picture, hence the subtraction from
        // the bottom edge.
        return QPointF(centre.x() - area.left(), area.bottom() - centre.y()) * kPixels;
    };
    painter.setPen(Qt::NoPen);
    for (const auto& tile : map.TilesTable) {
        if (!tile->terrainOwner || tile->enumType == TileTypes::SEA) continue;
        QColor colour = CountryColour(tile->terrainOwner->Country);
        // About half transparent, so the overview still shows through.
        colour.setAlpha(130);
        painter.fillRect(QRectF(place(*tile) - QPointF(2.3, 2.6), QSizeF(4.6, 5.2)), colour);
    }
    ForEachUnit([&](const Player& player, const Unit& unit) {
        if (!unit.unitGO || !unit.unitGO->tileGO) return;
        painter.setBrush(CountryColour(player.Country));
        // A white rim marks those at war, a black one the rest.
        painter.setPen(QPen(player.IsAtWar() ? Qt::white : Qt::black, 1));
        const double radius = unit.Type == "Plane" ? 2 : 3;
        painter.drawEllipse(place(*unit.unitGO->tileGO->tile), radius, radius);
    });
    // The painter must let go of the picture before it is saved.
    painter.end();
    picture.save(file);
}
