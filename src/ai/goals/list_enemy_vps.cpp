/*
 * Fills enemyVPsByDistance with the enemy towns that this unit may aim at, then hands on without
 * choosing a goal. Aims gathers the facts about unit, situation and date once, and Allow checks
 * each town against them, from terrain through overseas limits to the landing calendar. Steps that
 * read the list, such as PatrolAndScout, have to come later.
 */
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "battle/landing_history.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"

namespace {

// Which towns a unit may aim at.
class Aims {
  public:
    // Members are initialised in the order of their declaration, and later ones are computed from
    // earlier ones, comesByLand_ from isShip_ for example, so keep that order when adding fields.
    explicit Aims(const GoalSearch& search)
        : situation_(search.situation),
          unit_(search.unit),
          home_(search.tile),
          isShip_(unit_.FilterType == UnitFilters::Boat),
          isInTheAir_(unit_.Type == UnitTypes::Plane),
          comesByLand_(!isShip_ && (unit_.IsOnBoat || !isInTheAir_)),
          isHistorical_(Rules::now().historicalFocus),
          country_(situation_.player->Country),
          date_(GameData::Instance().map->Date),
          year_(date_.year()) {}

    bool Allow(const Tile& town) const {
        if (town.unreachable) return false;
        // Towns at sea are left to ships and to recon planes in the air.
        if (town.enumType == TileTypes::SEA && !isShip_ && !(isInTheAir_ && unit_.IsRecon)) return false;
        if (IsOverseas(town) && !MayGoOverseas(town)) return false;
        return !FollowsCalendar() || LandingHistory::IsNextStep(country_, date_, home_, town);
    }

  private:
    bool IsOverseas(const Tile& town) const {
        // A town without a land area index is never overseas, nor is one on the unit's own land
        // mass.
        return town.landAreaIndex && town.landAreaIndex != home_.landAreaIndex &&
               !situation_.ourLandMassesIndexes.contains(*town.landAreaIndex);
    }

    bool MayGoOverseas(const Tile& town) const {
        const bool isBritish = town.OriginalCountryOwner == Countries::GreatBritain;
        const bool isBlitzOver =
            isHistorical_ && situation_.isEuropeScenario && year_ >= 1941 && year_ <= 1943;
        if (isInTheAir_ && isBlitzOver && isBritish) return false;
        // Ships and planes in the air are done here; the landing rules below bind only those who
        // come by land.
        if (!comesByLand_) return true;
        const bool isSafeIsland = isBritish && isHistorical_ && situation_.isOfficialMapWithLandingControl;
        return situation_.canPerformLandings && !isSafeIsland;
    }

    // Where this is false, Allow doesn't ask LandingHistory at all.
    bool FollowsCalendar() const {
        const bool isWestern = country_ == Countries::USA || country_ == Countries::GreatBritain;
        return isHistorical_ && situation_.isEuropeScenario && isWestern && situation_.canPerformLandings &&
               comesByLand_;
    }

    // These references point into the search and its situation, so an Aims object must not outlive
    // them.
    const Situation& situation_;
    const Unit& unit_;
    const Tile& home_;
    const bool isShip_;
    const bool isInTheAir_;
    const bool comesByLand_;
    const bool isHistorical_;
    const Symbol country_;
    const Date date_;
    const int year_;
};

}  // namespace

Goal ListEnemyVPs(GoalSearch& search) {
    const Aims aims(search);
    for (TileGO* town : search.situation.enemyVPsGO) {
        if (aims.Allow(*town->tile))
            search.enemyVPsByDistance.add(*town, GetDistance(*town, search.hex),
                                          town->tile->PrimaryObjective);
    }
    return AskNext;
}
