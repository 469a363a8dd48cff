// A unit's identity, its copies, and what arrives from a peer.
#include "base/random.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/roster.h"
#include "core/units/lost_waypoints.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_modification.h"
#include "core/units/unit_roles.h"
#include "core/world/map.h"

#include <QScopedValueRollback>

namespace {

// Looks among the players' units for one with this ID that already has a counter, so that a
// received copy can take it over.
UnitGO* FindCounter(int32_t id) {
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) {
            if (unit->ID == id && unit->unitGO) return unit->unitGO;
        }
    }
    return nullptr;
}

}  // namespace

bool Unit::IsIDTaken(int32_t id) {
    return FindUnit(id) != nullptr;
}

int32_t Unit::GetNewID32() {
    int32_t id = 0;
    do {
        // 0 is the ID of a unit that has none yet, so it is drawn again like a taken one.
        id = static_cast<int32_t>(Random::rules().next());
    } while (id == 0 || IsIDTaken(id));
    return id;
}

int32_t Unit::GenerateNewID() {
    ID = GetNewID32();
    return ID;
}

std::shared_ptr<Unit> Unit::Clone(bool generateNewID) const {
    auto copy = std::make_shared<Unit>(*this);
    if (generateNewID) copy->GenerateNewID();
    // A default unit supplies the starting values for the fields of the role Fresh. Built once, it
    // serves later clones too.
    static const Unit kFresh;
    CopyRole(kFresh, *copy, UnitRole::Fresh);
    return copy;
}

void Unit::ApplyModdedUnitModifications(const Unit& source) {
    CopyRole(source, *this, UnitRole::Modded);
    BaseType = source.Type;
}

int DropLostWaypoints(Unit& unit, const Map& map) {
    if (!unit.Waypoints) return 0;
    return int(std::erase_if(*unit.Waypoints, [&map](const std::vector<int32_t>& place) {
        // The size is tested first, since place[0] and place[1] exist only in a pair. Clones share
        // the path, so they lose these waypoints as well.
        return place.size() != 2 || !map.FindTile(place[0], place[1]);
    }));
}

void Unit::PatchOnNetworkReceived() {
    if (const auto& map = GameData::Instance().map) DropLostWaypoints(*this, *map);
    // An unknown class gives null here, which SetBaseFromClass accepts.
    SetBaseFromClass(Utils::FindUnitClass(Name, Country));
    CalculateAndSetManpowerCost();
    if (!CustomName.isEmpty()) {  // the name came in the sender's language
        // Restores the number that the peer sent, whatever SetUnitCustomName makes of it while it
        // builds the name in the local language.
        const QScopedValueRollback number(CategoryID);
        SetUnitCustomName();
    }
    if (!OwnerPlayer && !OwnerName.isEmpty())
        OwnerPlayer = GameData::Instance().TryFindPlayerByName(OwnerName);
    // A unit in reserve is not on the map and so needs no counter.
    if (!unitGO && !IsReserve) unitGO = FindCounter(ID);
}

void Unit::SyncFromNetwork(const Unit& source) {
    // The copy is of another class, with other sounds and years.
    const bool isAnotherClass = source.Name != Name;
    // Within the same class the fields that CopySent takes are enough. Either way the patch must
    // follow, since it works on the values just copied.
    isAnotherClass ? CopyStored(source, *this) : CopySent(source, *this);
    PatchOnNetworkReceived();
}

bool Unit::IsModded() const {
    return !OfficialUnits::IsOfficialUnit(this);
}

void Unit::ApplyModification(const UnitModification& modification) {
    modification.Apply(*this);
}

void Unit::RevertModification(const UnitModification& modification) {
    modification.Revert(*this);
}
