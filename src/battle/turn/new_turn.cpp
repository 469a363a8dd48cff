#include "battle/turn/new_turn.h"

#include "base/numbers.h"
#include "battle/victory.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/research_choice.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "host/curve.h"
#include "units/unit.h"
#include "units/unit_catalogue.h"
#include "units/unit_words.h"

void ManageMoneyAndDestroyedTiles(Opening turn) {
    Towns& towns = Towns::now();
    Player& player = *Turn::now().currPlayer;
    if (turn == Opening::New) {
        if (GameData::Instance().map->turnCount > 1) player.ReceiveNewTurn();
        player.RepairDestroyedTiles();
    }
    towns.currentPlayerVPs.clear();
    for (Tile* town : towns.victoryPoints) {
        if (town->IsVictoryPoint && town->OwnerName == player.Name) towns.currentPlayerVPs.push_back(town);
    }
    RecountCapturedMajorVPs();
}

namespace {

// Over six years ahead. Hard work wins some months; what lies more than a year ahead is hardly understood
// yet.
const Curve& ResearchRateCurve() {
    static const Curve curve{{{0, 1}, {0.08f, 0.5f}, {0.17f, 0.05f}, {0.25f, 0.005f}}};
    return curve;
}

struct Drag {
    Policies::Type policy;
    float share;
};
constexpr Drag kDrags[] = {{Policies::Type::Early_mobilization, 0.05f},
                           {Policies::Type::Partial_mobilization, 0.1f},
                           {Policies::Type::War_economy, 0.15f},
                           {Policies::Type::Total_mobilization, 0.25f}};

void FinishResearch(Player& player, const Unit& unit) {
    player.ListOfUnitsResearched.push_back(unit.Name);
    AddTo(player.NumberOfAvailableResearchPoints, 1);
    Notification::Add({.Type = NotificationTypes::RESEARCH_COMPLETE,
                       .OwnerName = player.Name,
                       .Description = unit.Name,
                       .UnitResearchedFilterType = unit.FilterType,
                       .IsImportant = true});
}

}  // namespace

float GetResearchRate(const Player* player, const Unit* unit) {
    return GetResearchRate(player, unit, GameData::Instance().map->Date);
}

float GetResearchRate(const Player* player, const Unit* unit, Date date) {
    if (!player || !unit) return 0;
    const Map& map = *GameData::Instance().map;
    const int days = map.NumberOfDaysThatGoesByPerTurn;
    const float base = days >= 1 ? float(days) / 7 : 0.1f;
    const int ahead = (unit->ProductionYear - date.year()) * 12 + unit->ProductionMonth - date.month();
    const float factor = ahead >= 1  ? 0.2f * ResearchRateCurve().At(std::min(float(ahead) / 72, 1.0f))
                         : ahead < 0 ? 0.2f + float(-ahead) / 100
                                     : 0.2f;
    float rate = std::clamp(base * factor, 0.001f, 1.0f);
    if (unit->FilterType == UnitFilters::Boat) rate /= 1.5f;
    if (unit->IsPrototype) rate /= 1.5f;
    const auto drag = std::find_if(std::begin(kDrags), std::end(kDrags),
                                   [&](const Drag& one) { return player->HasPolicy(one.policy); });
    if (drag != std::end(kDrags)) rate -= rate * drag->share;
    if (player->HasPolicy(Policies::Type::Better_scientists)) rate += rate * 0.3f;
    return rate;
}

void ProcessPlayerResearch(Player& player) {
    // Nobody researches commanders. Without the rule all is learnt so, or the store would be empty once it is
    // switched on in the middle of a war.
    const bool isResearched = PlayerSettings::Instance().TechTree;
    LearnWhatIsInProduction(player, UnitClasses::now().listOfAllUnits, isResearched);
    if (!isResearched || !player.CurrentUnitsResearch) return;
    std::vector<const Unit*> finished;
    for (auto& [name, progress] : *player.CurrentUnitsResearch) {
        const auto& units = UnitClasses::now().listOfAllUnits;
        const auto found = std::find_if(units.begin(), units.end(), [&](const auto& unit) {
            return unit->Name == name && unit->Country == player.Country;
        });
        if (found == units.end()) continue;
        progress += GetResearchRate(&player, found->get());
        if (progress >= 1) finished.push_back(found->get());
    }
    const auto& known = player.ListOfUnitsResearched;
    for (const Unit* unit : finished) {
        if (std::find(known.begin(), known.end(), unit->Name) != known.end()) continue;
        FinishResearch(player, *unit);
        player.CurrentUnitsResearch->remove(unit->Name);
    }
}

void ProcessTruces() {
    const auto players = GameData::Instance().listOfPlayers;
    for (const auto& player : players) player->CountDownTruces();
}
