/*
 * Describes Tile and its Coordinates to the record system, by tying names to members. Beside its
 * name, a stored member of Tile can carry roles, which decide in which copies between hexes it
 * takes part; CopyRole and CopySent work from them. Members listed as Unstored carry none, and
 * those that follow from the words are derived again by SetRuntimeOptimizations after such a copy.
 */
#include "core/world/tile.h"

#include "core/persistence/record.h"
#include "core/units/unit.h"
#include "core/world/tile_roles.h"

// Lets a LandFact<bool> pass for a plain Bool, which the stored member IsVictoryPoint needs. A
// specialization has to be declared before its first use, so it stands ahead of record().
template <>
inline constexpr auto value_types::kPlain<LandFact<bool>> = ValueType::Kind::Bool;

// Roles are chosen member by member, and a change here changes what the copies do. Name and Season
// lack OfKind, so a hex keeps the two words by which its kind is looked up when the catalogue's
// values are copied onto it. MoneyProductionPerTurn and Manpower have it and are overwritten,
// which is why UpdateTileProperties then puts back the editor's values; the two EditorOverwrite
// members lack it and survive.
const RecordType& Tile::record() {
    using namespace TileRole;
    // Shorthand for roles that often go together. Members that deviate spell theirs out:
    // OccupiedManpower takes kLand with Sampled and Painted, and so lacks only Picked.
    constexpr Roles kLand = OfKind | Modded | Built, kBrush = Picked | Sampled | Painted;
    constexpr Roles kGround = kLand | kBrush;
    // Built at the first call and shared by later ones. The InTable numbers run from 1 to 15, each
    // used once, but not in the order of the lines: IsReinforcementTile has 15 and Bridge, right
    // after it, has 12. A new entry therefore needs a look at all of them, not just at the last
    // line.
    static const RecordType type = RecordType::of<Tile>(
        "Tile", RecordType::Class,
        {
            Property("Name", &Tile::Name, kBrush | Built | InTable(1)),
            Property("Type", &Tile::Type, kGround | InTable(3)),
            Property("FilterType", &Tile::FilterType, kLand | Sampled | InTable(4)),
            Property("Season", &Tile::Season, Picked | InTable(2)),
            Property("OwnerName", &Tile::OwnerName, kKeptByPeers),
            Property("OriginalCountryOwner", &Tile::OriginalCountryOwner),
            Property("CityName", &Tile::CityName),
            Property("MPCost", &Tile::MPCost, kGround | InTable(5)),
            Property("NumberOfTurnsAtLowProd", &Tile::NumberOfTurnsAtLowProd),
            Property("DamageModificator", &Tile::DamageModificator, kGround | InTable(6)),
            Property("MoneyReward", &Tile::MoneyReward, OfKind | Modded | Picked | Painted | InTable(7)),
            Property("MoneyProductionPerTurn", &Tile::MoneyProductionPerTurn,
                     kLand | Picked | Painted | InTable(8)),
            Property("OccupiedMoneyProductionPerTurn", &Tile::OccupiedMoneyProductionPerTurn,
                     kLand | InTable(9)),
            Property("NumberOfTurnsSinceVPGotCaptured", &Tile::NumberOfTurnsSinceVPGotCaptured),
            Property("EditorOverwrite_manpower", &Tile::EditorOverwrite_manpower, kKeptByPeers),
            Property("EditorOverwrite_income", &Tile::EditorOverwrite_income, kKeptByPeers),
            Property("Manpower", &Tile::Manpower, kGround | InTable(10)),
            Property("OccupiedManpower", &Tile::OccupiedManpower, kLand | Sampled | Painted | InTable(11)),
            Property("IsVictoryPoint", &Tile::IsVictoryPoint, kKeptByPeers),
            Property("PrimaryObjective", &Tile::PrimaryObjective, kKeptByPeers),
            Property("SecondaryObjective", &Tile::SecondaryObjective, kKeptByPeers),
            Property("IsBridgeDestroyed", &Tile::IsBridgeDestroyed),
            Property("IsOfficial", &Tile::IsOfficial, OfKind | Painted | kKeptByPeers),
            Property("IsReinforcementTile", &Tile::IsReinforcementTile, kGround | InTable(15)),
            Property("Bridge", &Tile::Bridge, kGround | InTable(12)),
            Property("Railroad", &Tile::Railroad, kGround | InTable(13)),
            Property("Capturable", &Tile::Capturable, kLand | InTable(14)),
            Property("CanFreezeInWinter", &Tile::CanFreezeInWinter),
            Property("SeasonNeverChanges", &Tile::SeasonNeverChanges, kKeptByPeers),
            Property("AirUnit", &Tile::AirUnit, kKeptByPeers),
            Property("GroundUnit", &Tile::GroundUnit, kKeptByPeers),
            Unstored("landAreaIndex", &Tile::landAreaIndex),
            Unstored("seaAreaIndex", &Tile::seaAreaIndex),
            Unstored("riverAreaIndex", &Tile::riverAreaIndex),
            Unstored("PosX", &Tile::PosX),
            Unstored("PosY", &Tile::PosY),
            Unstored("isFrozen", &Tile::isFrozen),
            Unstored("index", &Tile::index),
            Unstored("neighbours", &Tile::neighbours),
            Unstored("ownerPlayer", &Tile::ownerPlayer),
            Unstored("terrainOwner", &Tile::terrainOwner),
            Unstored("isRoadOrPlain", &Tile::isRoadOrPlain),
            Unstored("enumType", &Tile::enumType),
            Unstored("enumSeason", &Tile::enumSeason),
            Unstored("tileGO", &Tile::tileGO),
            Unstored("amountOfNeighbours", &Tile::amountOfNeighbours),
            Unstored("isCoastLineTile", &Tile::isCoastLineTile),
            Unstored("isJungleTile", &Tile::isJungleTile),
            Unstored("isLakeTile", &Tile::isLakeTile),
            Unstored("isNavalConvoyRoute", &Tile::isNavalConvoyRoute),
            Unstored("isOccupied", &Tile::isOccupied),
            Unstored("isPartOfArea", &Tile::isPartOfArea),
            Unstored("isValidHarbourForAI", &Tile::isValidHarbourForAI),
            Unstored("unreachable", &Tile::unreachable),
            Unstored("hasRoads", &Tile::hasRoads),
            Unstored("hasBeenLinked", &Tile::hasBeenLinked),
        });
    return type;
}

// X and Y are given as fields of a structure, where Tile has properties of a class. They have the
// same 16-bit type as PosX and PosY, so GetCoord loses nothing.
const RecordType& Tile::Coordinates::record() {
    static const RecordType type =
        RecordType::of<Tile::Coordinates>("Tile+Coordinates", RecordType::Structure,
                                          {
                                              Field("X", &Tile::Coordinates::X),
                                              Field("Y", &Tile::Coordinates::Y),
                                          });
    return type;
}
