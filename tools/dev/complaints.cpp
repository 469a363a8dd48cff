#include "complaints.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "units/unit.h"
#include "units/unit_words.h"

namespace {

constexpr int kRoundsOfShortage = 3;  // fewer are nothing to speak of
constexpr int kFewUnits = 4;

QString ArmOf(const Unit& unit) {
    if (unit.BaseType == UnitTypes::Plane) return "planes";
    if (unit.FilterType == UnitFilters::Boat) return unit.IsConvoy || unit.IsSupplyShip ? "" : "ships";
    return unit.FilterType == UnitFilters::Artillery ? "artillery" : "";
}

bool IsSpent(const Unit& unit) {
    return (unit.MaxAmmo > 0 && unit.CurrAmmo == 0) || (unit.MaxAutonomy > 0 && unit.CurrAutonomy == 0);
}

}  // namespace

void Complaints::Note() {
    for (const auto& player : GameData::Instance().listOfPlayers) {
        if (!player->IsAtWar()) continue;
        NoteFights(*player);
        if (GameData::Instance().map->turnCount <= early_) NoteShortages(*player);
    }
}

void Complaints::NoteFights(const Player& player) {
    for (const auto& unit : player.ListOfUnits) {
        const QString arm = ArmOf(*unit);
        if (arm.isEmpty() || unit->IsReserve) continue;
        if (Record* record = units_.find(unit->ID)) {
            record->hasFought |= unit->XP != record->experience;
        } else {
            units_.insert(unit->ID, {arm + " of " + player.Faction.text(), unit->XP});
        }
    }
}

void Complaints::NoteShortages(const Player& player) {
    int units = 0, spent = 0;
    for (const auto& unit : player.ListOfUnits) {
        if (unit->IsDead || unit->IsReserve || unit->MaxMP == 0) continue;
        ++units;
        spent += IsSpent(*unit);
    }
    if (units < kFewUnits) return;
    if (spent * 4 > units) ++shortages_[player.Country.text() + " lacks ammunition or fuel"];
    if (player.MoneyAmount <= 0 && player.turnIncome <= 0) ++shortages_[player.Country.text() + " is broke"];
}

QStringList Complaints::List() const {
    QStringList complaints;
    for (const auto& [shortage, rounds] : shortages_) {
        if (rounds >= kRoundsOfShortage) complaints << shortage;
    }
    struct Arm {
        int units = 0, fought = 0;
    };
    OrderedMap<QString, Arm> arms;
    for (const auto& [id, unit] : units_) {
        ++arms[unit.arm].units;
        arms[unit.arm].fought += unit.hasFought;
    }
    for (const auto& [name, arm] : arms) {
        if (arm.units >= kFewUnits && arm.fought * 5 < arm.units) complaints << "idle " + name;
    }
    return complaints;
}
