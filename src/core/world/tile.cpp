#include "core/world/tile.h"

#include "core/persistence/record.h"
#include "units/unit.h"

const RecordType& Tile::record() {
    static const RecordType type = RecordType::of<Tile>(
        "Tile", RecordType::Class,
        {
            Property("Name", &Tile::Name),
            Property("Type", &Tile::Type),
            Property("FilterType", &Tile::FilterType),
            Property("Season", &Tile::Season),
            Property("OwnerName", &Tile::OwnerName),
            Property("OriginalCountryOwner", &Tile::OriginalCountryOwner),
            Property("CityName", &Tile::CityName),
            Property("MPCost", &Tile::MPCost),
            Property("NumberOfTurnsAtLowProd", &Tile::NumberOfTurnsAtLowProd),
            Property("DamageModificator", &Tile::DamageModificator),
            Property("MoneyReward", &Tile::MoneyReward),
            Property("MoneyProductionPerTurn", &Tile::MoneyProductionPerTurn),
            Property("OccupiedMoneyProductionPerTurn", &Tile::OccupiedMoneyProductionPerTurn),
            Property("NumberOfTurnsSinceVPGotCaptured", &Tile::NumberOfTurnsSinceVPGotCaptured),
            Property("EditorOverwrite_manpower", &Tile::EditorOverwrite_manpower),
            Property("EditorOverwrite_income", &Tile::EditorOverwrite_income),
            Property("Manpower", &Tile::Manpower),
            Property("OccupiedManpower", &Tile::OccupiedManpower),
            Property("IsVictoryPoint", &Tile::IsVictoryPoint),
            Property("PrimaryObjective", &Tile::PrimaryObjective),
            Property("SecondaryObjective", &Tile::SecondaryObjective),
            Property("IsBridgeDestroyed", &Tile::IsBridgeDestroyed),
            Property("IsOfficial", &Tile::IsOfficial),
            Property("IsReinforcementTile", &Tile::IsReinforcementTile),
            Property("Bridge", &Tile::Bridge),
            Property("Railroad", &Tile::Railroad),
            Property("Capturable", &Tile::Capturable),
            Property("CanFreezeInWinter", &Tile::CanFreezeInWinter),
            Property("SeasonNeverChanges", &Tile::SeasonNeverChanges),
            Property("AirUnit", &Tile::AirUnit),
            Property("GroundUnit", &Tile::GroundUnit),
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
            Unstored("isVisible", &Tile::isVisible),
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

const RecordType& Tile::Coordinates::record() {
    static const RecordType type =
        RecordType::of<Tile::Coordinates>("Tile+Coordinates", RecordType::Structure,
                                          {
                                              Field("X", &Tile::Coordinates::X),
                                              Field("Y", &Tile::Coordinates::Y),
                                          });
    return type;
}
