/*
 * Sets up a new nation and lists, in one table, the members of Player with the names that records
 * use for them. A nation is made either ready to play, through the constructor that takes a name,
 * or empty, to be filled from stored data. The table also sorts lasting state from results that
 * can be worked out again: the income fields, for example, are Unstored, and ReopenBooks fills
 * them after a load. ManpowerAvailable is a Property, because under finite manpower it is a pool
 * that can't be derived from the units and tiles.
 */
#include "core/players/player.h"

#include "core/persistence/record.h"
#include "core/players/policy.h"
#include "core/players/statistic.h"
#include "core/units/unit.h"

// The parameter has no name because only its type matters: it picks this overload. The numbers
// repeat those of the enum, so a new outcome needs an entry in both places.
const EnumNames& NamesOf(GameOutcomes) {
    static const EnumNames names{"GameOutcomes", {{"NONE", 0}, {"VICTORY", 1}, {"DEFEAT", 2}}};
    return names;
}

// Sets what the empty record leaves at zero or unset. An IncomeModifier of 0 would wipe out all
// income from tiles, while 10 pays it in full. The two in_place arguments create empty maps, so
// research and truces are present from the start, though without entries. PlayersAtWar is left
// without a value, which IsAtWar reads as peace. The neutral faction has an effect on money too:
// IncomeFrom halves the net income of such a nation unless IsPersons holds for it.
Player::Player(Symbol name)
    : Name(name),
      Faction(DEFAULT_FACTION),
      Rank(1),
      IncomeModifier(10),
      CurrentUnitsResearch(std::in_place),
      Truces(std::in_place) {
    // Runs once the members above are built. The default constructor has no such step, so a nation
    // made that way starts with an empty UnitCategoriesQuantity.
    CheckForMissingUnitsCategories();
}

// Nothing ties this table to the struct, so a member added to Player but not listed here still
// compiles, and the record simply doesn't know it. The quoted names stand apart from the member
// pointers: renaming a member forces a change to the pointer, but the text should stay, as data
// already stored goes by it. Choose Unstored only for a value that something works out again
// before it is read, as CalculateMaxManpower does for ManpowerMax.
const RecordType& Player::record() {
    // Being a local static, the table is built on the first call and shared by all later ones, so
    // the reference returned stays valid while the program runs.
    static const RecordType type = RecordType::of<Player>(
        "Player", RecordType::Class,
        {
            Property("UserId", &Player::UserId, kKeptByPeers),
            Property("Name", &Player::Name, kKeptByPeers),
            Property("LocalPassword", &Player::LocalPassword, kKeptByPeers),
            Property("Country", &Player::Country),
            Property("Faction", &Player::Faction),
            Property("Ideology", &Player::Ideology),
            Property("Rank", &Player::Rank),
            Property("XP", &Player::XP),
            Property("XPNeededForNextRank", &Player::XPNeededForNextRank),
            Property("ScenarioDescription", &Player::ScenarioDescription),
            Property("ScenarioVictoryText", &Player::ScenarioVictoryText),
            Property("ScenarioDefeatText", &Player::ScenarioDefeatText),
            Property("HighCommandPoints", &Player::HighCommandPoints),
            Property("MoneyAmount", &Player::MoneyAmount),
            Property("FixedIncome", &Player::FixedIncome),
            Property("IncomeModifier", &Player::IncomeModifier),
            Property("BonusIncome", &Player::BonusIncome),
            Property("BonusManpower", &Player::BonusManpower),
            Property("NumberOfAvailableResearchPoints", &Player::NumberOfAvailableResearchPoints),
            Property("NumberOfPartisansLost", &Player::NumberOfPartisansLost),
            Property("NumberOfVPEverConquered", &Player::NumberOfVPEverConquered),
            Property("IsPlaying", &Player::IsPlaying, kKeptByPeers),
            Property("IsPlayingFirst", &Player::IsPlayingFirst, kKeptByPeers),
            Property("IsEndTurnPanel", &Player::IsEndTurnPanel, kKeptByPeers),
            Property("IsComputer", &Player::IsComputer, kKeptByPeers),
            Property("OOBautoSupplies", &Player::OOBautoSupplies),
            Property("GameOutcome", &Player::GameOutcome),
            Property("ListActivePolicies", &Player::ListActivePolicies),
            Property("ListOfUnits", &Player::ListOfUnits, kKeptByPeers),
            Property("ListOfUnitsResearched", &Player::ListOfUnitsResearched),
            Property("ClearedFOW", &Player::ClearedFOW, kKeptByPeers),
            Property("CurrentUnitsResearch", &Player::CurrentUnitsResearch),
            Property("TotalUnitsBought", &Player::TotalUnitsBought),
            Property("TotalUnitsLost", &Player::TotalUnitsLost),
            Property("TotalUnitsDestroyed", &Player::TotalUnitsDestroyed),
            Property("TotalMoneySpent", &Player::TotalMoneySpent),
            Property("TotalMoneyEarned", &Player::TotalMoneyEarned),
            Property("TurnUnitsBought", &Player::TurnUnitsBought),
            Property("TurnUnitsDestroyed", &Player::TurnUnitsDestroyed),
            Property("TurnUnitsLost", &Player::TurnUnitsLost),
            Property("TurnMoneySpent", &Player::TurnMoneySpent),
            Property("TurnMoneyEarned", &Player::TurnMoneyEarned),
            Property("SafariKillCount", &Player::SafariKillCount),
            Property("TotalDamageDealt", &Player::TotalDamageDealt),
            Property("TotalTilesBombed", &Player::TotalTilesBombed),
            Property("TurnUnitsBoughtBackup", &Player::TurnUnitsBoughtBackup),
            Property("TurnUnitsDestroyedBackup", &Player::TurnUnitsDestroyedBackup),
            Property("TurnUnitsLostBackup", &Player::TurnUnitsLostBackup),
            Property("TurnMoneySpentBackup", &Player::TurnMoneySpentBackup),
            Property("TurnMoneyEarnedBackup", &Player::TurnMoneyEarnedBackup),
            Property("EventMoneyToProcess", &Player::EventMoneyToProcess),
            Property("LineDatas", &Player::LineDatas, kKeptByPeers),  // the player draws while others play
            Property("Stats", &Player::Stats),
            Property("PlayersAtWar", &Player::PlayersAtWar),
            Property("AlliedPlayers", &Player::AlliedPlayers),
            Property("Truces", &Player::Truces),
            Property("PurchasedUnits", &Player::PurchasedUnits),
            Property("UnitCategoriesQuantity", &Player::UnitCategoriesQuantity),
            Field("Overlay", &Player::Overlay, kKeptByPeers),
            Unstored("canAIattackPlayer", &Player::canAIattackPlayer),
            Unstored("ratio", &Player::ratio),
            Unstored("baseIncome", &Player::baseIncome),
            Unstored("turnIncome", &Player::turnIncome),
            Unstored("upkeepCost", &Player::upkeepCost),
            Unstored("tilesDestroyedIncomeLoss", &Player::tilesDestroyedIncomeLoss),
            Unstored("ManpowerMax", &Player::ManpowerMax),
            Unstored("ManpowerUsed", &Player::ManpowerUsed),
            Property("ManpowerAvailable", &Player::ManpowerAvailable),
            Property("UnitsDestroyedTold", &Player::UnitsDestroyedTold),
            Property("UnitsLostTold", &Player::UnitsLostTold),
            Property("UnitsBoughtTold", &Player::UnitsBoughtTold),
            Property("UserName", &Player::UserName, kKeptByPeers),
            Property("ChatLinesRead", &Player::ChatLinesRead),
            Unstored("GroundForces", &Player::GroundForces),
            Unstored("AirForces", &Player::AirForces),
            Unstored("NavalForces", &Player::NavalForces),
            Unstored("isAtWarWithCurrentPlayer", &Player::isAtWarWithCurrentPlayer),
            Unstored("isAlliedWithCurrentPlayer", &Player::isAlliedWithCurrentPlayer),
            Unstored("noRelationWithCurrentPlayer", &Player::noRelationWithCurrentPlayer),
            Unstored("isAtWarWithHumanPlayer", &Player::isAtWarWithHumanPlayer),
            Unstored("isAlliedWithHumanPlayer", &Player::isAlliedWithHumanPlayer),
            Unstored("noRelationWithHumanPlayer", &Player::noRelationWithHumanPlayer),
        });
    return type;
}

// Only the presence of the name counts, so a unit whose progress is still 0 is under research as
// well. The map may not exist before research has been set up; testing for it first gives false
// then, where reaching into the empty optional would be undefined.
bool Player::IsResearching(Symbol unitName) const {
    return CurrentUnitsResearch && CurrentUnitsResearch->contains(unitName);
}
