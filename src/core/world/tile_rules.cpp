/*
 * Holds the rules of a single hex: its derived members, its price, its supply and its displayed
 * name. SetRuntimeOptimizations turns the stored words into enumType, enumSeason and several
 * flags, and the other rules read these, so they give stale answers if it hasn't run since the
 * words changed. Some rules also go by parts of Name, which tell villages, towns and cities apart
 * within a type.
 */
#include "core/persistence/game_data.h"
#include "core/players/ledger.h"
#include "core/players/relations_of.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_words.h"
#include "i18n/translate.h"

#include <QSet>

void Tile::SetTileType() {
    // A road becomes PLAIN as well, so this table yields no ROAD.
    static const std::unordered_map<Symbol, TileTypes> kKinds = {
        {"Plain", TileTypes::PLAIN},       {"Road", TileTypes::PLAIN},      {"Bridge", TileTypes::PLAIN},
        {"Hill", TileTypes::HILL},         {"Marsh", TileTypes::MARSH},     {"River", TileTypes::RIVER},
        {"City", TileTypes::CITY},         {"Airport", TileTypes::AIRPORT}, {"Harbour", TileTypes::HARBOUR},
        {"Mountain", TileTypes::MOUNTAIN}, {"Factory", TileTypes::FACTORY}, {"Refinery", TileTypes::REFINERY},
        {"Trench", TileTypes::TRENCH}};
    static const Symbol kSea = "Sea", kLake = "Lake", kForest = "FilterForest";
    const auto kind = kKinds.find(Type);
    if (Type == kSea) {
        enumType = TileTypes::SEA;
        isLakeTile = Name == kLake;
    } else if (FilterType == kForest) {
        enumType = TileTypes::FOREST;
    } else {
        // None also for a beach that was water before: the type follows from the words alone, not from the
        // hex's past.
        enumType = kind == kKinds.end() ? TileTypes::NONE : kind->second;
    }
}

void Tile::SetTileSeason() {
    static const Symbol kWinter = "Winter", kDesert = "Desert";
    enumSeason = Season == kWinter   ? TileSeason::WINTER
                 : Season == kDesert ? TileSeason::DESERT
                                     : TileSeason::SUMMER;
}

// Type and season go first, since the flags below are worked out from enumType.
void Tile::SetRuntimeOptimizations() {
    static const Symbol kCoast = "FilterCoast";
    SetTileType();
    SetTileSeason();
    isRoadOrPlain = enumType == TileTypes::PLAIN || enumType == TileTypes::ROAD;
    isCoastLineTile = enumType == TileTypes::SEA && FilterType == kCoast;
    isJungleTile = TileWords::HasJungle(Name);
    isNavalConvoyRoute =
        MoneyProductionPerTurn >= 1 && IsVictoryPoint && Capturable && enumType == TileTypes::SEA;
}

bool Tile::IsWW1TrenchTile() const {
    const int year = GameData::Instance().map->Date.year();
    return enumType == TileTypes::TRENCH && (year < 1914 || year > 1919);
}

uint8_t Tile::GetMinimumOccupancyForWork() const {
    // Tested ahead of the type, so a village pays after 2 rounds even if it is a CITY. Among the
    // other cities, a name with both town and city in it counts as a town and takes 3.
    if (enumType == TileTypes::AIRPORT || TileWords::HasVillage(Name)) return 2;
    if (enumType == TileTypes::CITY) return !TileWords::HasTown(Name) && TileWords::HasCity(Name) ? 5 : 3;
    return enumType == TileTypes::HARBOUR || enumType == TileTypes::FACTORY ? 5 : 3;
}

int32_t Tile::GetAnnexTileCost(const Player&) const {
    // A hex without income costs as much as one with an income of 15, not nothing.
    return MoneyProductionPerTurn == 0 ? 750 : 50 * MoneyProductionPerTurn;
}

// For an income of 10, the requester's own home land costs 150, land at home with its present
// holder 1000, and land of a third country 500. Without income the price is the holder's base
// income, or 0 if nobody holds it.
int32_t Tile::GetRequestOwnershipCost(const Player& requesting) const {
    if (MoneyProductionPerTurn == 0) return ownerPlayer ? ReadIncome(*ownerPlayer).base : 0;
    if (OriginalCountryOwner == requesting.Country) return 15 * MoneyProductionPerTurn;
    const bool isHoldersOwn = ownerPlayer && OriginalCountryOwner == ownerPlayer->Country;
    return (isHoldersOwn ? 100 : 50) * MoneyProductionPerTurn;
}

namespace {

bool HasAlliedSupplyDepot(const Tile& tile, const RelationsOf& nation) {
    const Unit* unit = tile.GroundUnit.get();
    return unit && unit->IsSupplyDepot && nation.IsAllied(unit->OwnerPlayer);
}

}  // namespace

bool Tile::IsValidSupplySource(const RelationsOf& nation) const {
    const bool isHeld = IsVictoryPoint && nation.IsAllied(ownerPlayer);
    const bool isSource = IsReinforcementTile || enumType == TileTypes::CITY ||
                          enumType == TileTypes::HARBOUR || enumType == TileTypes::AIRPORT;
    // An allied depot is enough by itself, whoever holds the hex and whatever its terrain.
    return (isHeld && isSource) || HasAlliedSupplyDepot(*this, nation);
}

float Tile::GetSuppliesOutput(const RelationsOf& nation) const {
    // Returns before the reductions, so a depot gives full supply even on a destroyed or foreign
    // hex.
    if (HasAlliedSupplyDepot(*this, nation)) return 1;
    float output = 0.75f;
    if (enumType == TileTypes::AIRPORT) {
        // Villages and small places are tested before the types that give 1, or a village of type
        // CITY would count in full.
        output = 0.5f;
    } else if (TileWords::HasVillage(Name) || TileWords::HasSmall(Name)) {
        output = 0.3f;
    } else if (enumType == TileTypes::CITY || enumType == TileTypes::HARBOUR) {
        output = 1;
    }
    if (NumberOfTurnsAtLowProd != 0) output *= 0.25f;
    const bool isForeign =
        ownerPlayer && !OriginalCountryOwner.isEmpty() && OriginalCountryOwner != ownerPlayer->Country;
    // Both reductions multiply: a destroyed harbour in foreign hands gives 1 * 0.25 * 0.75 =
    // 0.1875, and a village in that state 0.05625, the least there is.
    return IsVictoryPoint && isForeign ? output * 0.75f : output;
}

int32_t Tile::GetTileSuppliesPenalty(const Unit& unit) const {
    if (Railroad) return 0;
    switch (enumType) {
        case TileTypes::RIVER:
        case TileTypes::MARSH:
        case TileTypes::FOREST:
            return MPCost * 2;
        case TileTypes::MOUNTAIN:
            return MPCost * (unit.IsMountaineer ? 2 : 4);
        case TileTypes::HILL:
            // Multiplied before it is halved, as whole numbers round down: a cost of 3 gives 9 / 2
            // = 4 for mountaineers and 9 for others.
            return unit.IsMountaineer ? MPCost * 3 / 2 : MPCost * 3;
        default:
            return MPCost;
    }
}

QString Tile::GetNameKey() const {
    // Terrain that is crossed and defended otherwise than the rest of its type.
    static const QSet<Symbol> kOwnGround = {"Dunes", "Desert rocks", "HillForest", "Jungle", "Hill jungle"};
    // Only a first choice: the tests below replace it, and the first that holds wins. Dunes with a
    // bridge and a railroad are thus called "Bridge".
    QString key = kOwnGround.contains(Name) ? Name : Type;
    if (IsReinforcementTile) {
        key = "Reinforcement tile";
    } else if (Type == "City") {
        key = TileWords::WithoutDestroyed(Name);
    } else if (Type == "Trench") {
        key = "Fortifications";
    } else if (Name == "Lake") {
        key = "Lake";
    } else if (Name.text().contains(u"SmallHarbour")) {
        key = "Small harbour";
    } else if (Bridge) {
        key = "Bridge";
    } else if (Railroad) {
        key = "Railroad";
    } else if (isNavalConvoyRoute) {
        key = "Naval Convoy Route";
    }
    return key;
}

QString Tile::GetLocalizedDisplayName() const {
    // GetNameKey strips the mark of destruction only for cities, so it is removed from the
    // translated text too.
    return Translate(GetNameKey()).remove(TileWords::kDestroyed);
}

QString Tile::Coordinates::ToString() const {
    return QStringLiteral("X: %1, Y: %2").arg(X).arg(Y);
}
