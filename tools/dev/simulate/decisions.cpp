/*
 * Listens to the computer player's decisions while an object of this class lives, counts them by
 * family of unit and prints those of one chosen unit. The constructor installs two handlers, for
 * moves and attacks, and the destructor empties them again. Moves feed the counts and the diary,
 * attacks only the diary. Print gives the shares at the end.
 */
#include "decisions.h"

#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "ports/computer_player.h"

#include <cstdio>

namespace {

QString NameOf(const TileGO* hex) {
    if (!hex) return "nowhere";
    const Tile& tile = *hex->tile;
    const QString place = QString("%1,%2").arg(tile.PosX).arg(tile.PosY);
    return tile.CityName.isEmpty() ? place : tile.CityName + ' ' + place;
}

void PrintDecision(const Unit& unit, const QString& what) {
    std::printf("      %s %s, health %d of %d, %d shots, fuel for %d, at %s: %s\n",
                qPrintable(unit.Name.text()), qPrintable(QString::number(unit.ID)), unit.CurrHP, unit.MaxHP,
                unit.CurrAmmo, unit.CurrAutonomy,
                qPrintable(NameOf(unit.unitGO ? unit.unitGO->tileGO : nullptr)), qPrintable(what));
}

}  // namespace

Decisions::Decisions(const QString& words) : words_(words) {
    // The handlers hold a pointer to this object, which is why it can't be copied and has to
    // remove them before it goes.
    ComputerPlayer::TellMove.install([this](const Unit& unit, const TileGO* hex) { NoteMove(unit, hex); });
    ComputerPlayer::TellAttack.install(
        [this](const Unit& unit, const TileGO* hex) { NoteAttack(unit, hex); });
}

Decisions::~Decisions() {
    ComputerPlayer::TellMove.install({});
    ComputerPlayer::TellAttack.install({});
}

void Decisions::NoteMove(const Unit& unit, const TileGO* hex) {
    const UnitGO* const unitGO = unit.unitGO;
    // A unit without a piece on the board isn't counted, as it makes no move there.
    if (!unitGO) {
        if (IsFollowed(unit)) PrintDecision(unit, "returns to the reserve");
        return;
    }
    // Units that couldn't have moved anyway would distort the shares.
    if (unit.ActionPoints == 0 || unit.CurrMP <= 0 || unit.NumberOfTimesTheUnitMoved > 0) return;
    Count& count = families_[unit.FilterType];
    const size_t way = unitGO->AIpathToVP.size();
    ++count.moves;
    count.withoutGoal += !unitGO->goal;
    // Counts only a unit that stays although it has a goal elsewhere and its path is empty. One
    // that already stands on its goal has no need of a way.
    count.withoutWay += !hex && unitGO->goal && unitGO->goal != unitGO->tileGO && way == 0;
    if (!IsFollowed(unit)) return;
    const QString aim = unitGO->goal ? QString("wants to %1, %2 hexes, ").arg(NameOf(unitGO->goal)).arg(way)
                                     : "has no goal, ";
    PrintDecision(unit, aim + (hex ? "goes to " + NameOf(hex) : QString("stays")) +
                            (unit.IsDefensive ? ", on the defensive" : ""));
}

void Decisions::NoteAttack(const Unit& unit, const TileGO* hex) {
    if (hex && IsFollowed(unit)) PrintDecision(unit, "attacks at " + NameOf(hex));
}

bool Decisions::IsFollowed(const Unit& unit) {
    if (words_.isEmpty()) return false;
    const QString name = unit.OwnerName.text() + ' ' + unit.Name.text() + ' ' + QString::number(unit.ID);
    // The first unit that matches is kept by its number, where 0 means none yet. Later units that
    // hold the same words are passed over.
    if (followed_ == 0 && name.contains(words_, Qt::CaseInsensitive)) followed_ = unit.ID;
    return unit.ID == followed_;
}

void Decisions::Print() const {
    std::puts("\nmoves decided by        moves  no goal   no way");
    for (const auto& [family, count] : families_) {
        // A family gets its entry just before its first move is counted, so the divisor is at
        // least 1. Shares are cut to whole numbers: 1 of 3 prints 33%.
        std::printf("%-20s %8d %7d%% %7d%%\n", qPrintable(family.text()), count.moves,
                    100 * count.withoutGoal / count.moves, 100 * count.withoutWay / count.moves);
    }
}
