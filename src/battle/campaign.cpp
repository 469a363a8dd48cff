/*
 * Settles how a battle ended and leads a campaign on to its next scenario. RecordOutcomes writes
 * the result into the players, from where IsWonAlone and EndOfCampaignBattle read it, while
 * AwardCampaign turns losses and objectives into experience and rank. LoadNextScenario reads the
 * next file at once but swaps the games only in a callback before the next scene. The armies that
 * go along wait in `veterans`, which GoOnWith fills and TakeVeterans empties.
 */
#include "battle/campaign.h"

#include "battle/victory.h"
#include "board/tile_go.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/reason.h"
#include "core/persistence/save_files.h"
#include "core/persistence/scenario_files.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/settings/player_settings.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/towns.h"
#include "host/before_next_scene.h"
#include "host/controls/markup.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/peers.h"

namespace {

constexpr int32_t kRanks = 20;
constexpr int32_t kExperienceOfRank = 13;

bool IsOfCampaign(const Player& player) {
    return player.Country == GameData::Instance().map->OriginalCampaignCountry;
}
bool IsCampaignPlayer(const Player& player) {
    return !player.IsComputer && IsOfCampaign(player);
}

int CountSecondaryObjectives(Symbol faction) {
    const auto& towns = Towns::now().victoryPoints;
    return int(std::ranges::count_if(towns, [&](const Tile* town) {
        return town->SecondaryObjective && town->ownerPlayer && town->ownerPlayer->Faction == faction;
    }));
}

int32_t ExperienceFor(const Player& player, const CampaignAward& award) {
    // With 2 objectives at 5 each, 20 for the scenario and 5 for difficulty this starts at 35. An
    // army without losses meets both tests below and gets 10 + 5, and a quick end adds 5, which
    // makes 55.
    int32_t experience = award.secondaryObjectives * GameData::Instance().map->XPperSecondaryVP +
                         GameData::Instance().map->XPPerScenario + award.forDifficulty;
    if (player.TotalUnitsLost == 0) experience += 10;
    if (player.TotalUnitsLost <= 5) experience += 5;
    if (award.isQuick) experience += 5;
    return experience;
}

void Rank(Player& player) {
    // 12 points give rank 1 with the next at 13; 30 points give 30 / 13 + 1 = 3 with the next at
    // 39. From rank 20 on the goal stays at 260, however much is earned.
    player.Rank = std::clamp(player.XP / kExperienceOfRank + 1, 1, kRanks);
    player.XPNeededForNextRank = player.Rank * kExperienceOfRank;
}

// The nation's army waits in the reserve, as good as new.
void PrepareForNextScenario(Player& player) {
    for (const auto& unit : player.ListOfUnits) {
        unit->IsReserve = true;
        unit->NextScenario();
    }
    player.TotalUnitsBought = player.TotalUnitsLost = player.TotalUnitsDestroyed = 0;
    player.TotalMoneySpent = player.TotalMoneyEarned = 0;
}

}  // namespace

void RaiseIncome(Player& player, uint8_t least) {
    constexpr uint8_t kUnchanged = 10;  // as scenarios store it
    if (!player.IsComputer) return;
    // Has to come before the comparison, or the stored 10 would be taken for a real modifier.
    if (player.IncomeModifier == kUnchanged) player.SetDefaultIncomeModifier();
    // Only ever raises: with a least of 20, a modifier of 15 becomes 20 and one of 25 stays.
    player.IncomeModifier = std::max(player.IncomeModifier, least);
}

namespace {

// The harder the game, the richer its computer players.
void RaiseIncomes() {
    static constexpr uint8_t kLowest[] = {0, 5, 10, 20, 30};
    const int32_t difficulty = Rules::now().difficulty;
    // Keeps the index inside the table, whose first entry only fills the place of difficulty 0.
    if (difficulty < 1 || difficulty > 4) return;
    for (const auto& player : GameData::Instance().listOfPlayers) RaiseIncome(*player, kLowest[difficulty]);
}

// Absent means that no campaign went on, which differs from a list without players. The shared
// pointers keep the old players alive once their game has been replaced.
std::optional<std::vector<std::shared_ptr<Player>>> veterans;

// A scenario that players have made doesn't say which nation a person leads: a person gets the campaign's
// nation. The other nations stay with a person or with the computer, as they were.
void SeatPerson(GameData& next) {
    const GameData& game = GameData::Instance();
    Player* const leader = next.TryFindPlayerByCountry(game.map->OriginalCampaignCountry);
    if (next.map->IsOfficial || !leader) return;
    for (const auto& player : next.listOfPlayers) {
        const Player* before = game.TryFindPlayerByCountry(player->Country);
        // A nation that wasn't in the last game goes to the computer, unless it is the leader.
        player->IsComputer = player.get() != leader && (!before || before->IsComputer);
    }
}

// Takes the armies that persons lead to the next game, and that of the campaign's nation even when the
// computer led it.
void GoOnWith(GameData&& next) {
    veterans.emplace();
    // This and the loop below compare with the game that ends, so they must run before SetData
    // replaces it.
    SeatPerson(next);
    for (const auto& player : GameData::Instance().listOfPlayers) {
        if (player->IsComputer && !IsOfCampaign(*player)) continue;
        PrepareForNextScenario(*player);
        veterans->push_back(player);
    }
    next.map->OriginalCampaignCountry = GameData::Instance().map->OriginalCampaignCountry;
    const GameSettings& rules = GameData::Instance().gameSettings;
    // The settings are copied now because `rules` refers to the game that SetData is about to
    // overwrite.
    if (rules.saveLocked) next.gameSettings = rules;
    GameData::Instance().SetData(std::move(next));
    // Walks through the players of the current game, hence after SetData.
    RaiseIncomes();
}

}  // namespace

std::optional<QFileInfo> FindNextScenario(const QString& name) {
    const Map& map = *GameData::Instance().map;
    if (!map.IsOfficial || !map.IsCampaign) return Utils::FindNextCustomCampaignScenario(name);
    const Player* reader = Seats::now().reader();
    // Without a campaign country the reader's own nation chooses the path; without a reader too,
    // the empty country is passed on.
    const Symbol nation =
        !map.OriginalCampaignCountry.isEmpty() || !reader ? map.OriginalCampaignCountry : reader->Country;
    return Utils::FindNextOfficialCampaignScenario(name, nation, map.FileName);
}

namespace {

std::vector<const Player*> FindVictors() {
    std::vector<const Player*> victors;
    for (const auto& player : GameData::Instance().listOfPlayers) {
        if (HasWonByConditions(*player)) victors.push_back(player.get());
    }
    return victors;
}

}  // namespace

void RecordOutcomes(GameOutcomes outcome) {
    Player* reader = Seats::now().reader();
    if (outcome == GameOutcomes::NONE || !reader) return;
    const bool isOurs = outcome == GameOutcomes::VICTORY;
    // After a victory the reader is the only victor named, and allies join through the alliance
    // test in the loop. Otherwise the victory conditions tell who has won.
    const auto victors = isOurs ? std::vector<const Player*>{reader} : FindVictors();
    // The player left before the war was decided: all others have won.
    const bool isGivenUp = victors.empty() && !HasLostByConditions(*reader);
    for (const auto& player : GameData::Instance().listOfPlayers) {
        const bool isOnOurSide = player->IsAlliedWith(reader);
        const bool isVictor = isGivenUp || std::any_of(victors.begin(), victors.end(), [&](auto* victor) {
                                  return player->IsAlliedWith(victor);
                              });
        // The reader's allies share the given outcome even if the conditions say otherwise; the
        // other nations win only beside a victor, or when the war was given up.
        const bool hasWon = isOnOurSide ? isOurs : isVictor;
        player->GameOutcome = hasWon ? GameOutcomes::VICTORY : GameOutcomes::DEFEAT;
    }
    reader->GameOutcome = outcome;  // the loop misses the reader if that nation has left the game
}

namespace {

GameOutcomes OutcomeOfOnePerson() {
    const Player* reader = Seats::now().reader();
    // In a game that several people share, one reader's result doesn't speak for all, so the
    // answer is NONE.
    const bool isShared = GameData::Instance().isPBEM || Peers::IsRealtimeMultiplayer();
    return isShared || !reader ? GameOutcomes::NONE : reader->GameOutcome;
}

}  // namespace

bool IsWonAlone() {
    return OutcomeOfOnePerson() == GameOutcomes::VICTORY;
}

GameOutcomes EndOfCampaignBattle() {
    const Map& map = *GameData::Instance().map;
    const GameOutcomes outcome = map.IsCampaign ? OutcomeOfOnePerson() : GameOutcomes::NONE;
    // The two names are joined only to see whether either is set. An outcome of NONE takes the
    // defeat names, but gives NONE whatever they hold.
    const QString next = outcome == GameOutcomes::VICTORY ? map.NextMap + map.NextMap2
                                                          : map.NextMapDefeat + map.NextMap2Defeat;
    return next.trimmed().isEmpty() ? GameOutcomes::NONE : outcome;
}

void RecordCompletion() {
    const Player* person = Seats::now().reader();
    const QString& file = GameData::Instance().map->FileName;
    if (Seats::now().onlyComputersPlay() || !person || file.isEmpty()) return;
    const Symbol faction = person->Faction;
    const bool isAllies = faction == "Allies" || faction == "Communists";
    if (!isAllies && faction != "Axis") return;
    const QString side = isAllies ? "Allies" : "Axis";
    QString& winners = PlayerSettings::Instance().CompletedScenarioz[file];
    // The sides are strung together in one text: "Allies" becomes "AlliesAxis" once the other side
    // has won too. Neither name is part of the other, so the search can't mistake them.
    if (!winners.contains(side)) winners += side;
}

std::optional<CampaignAward> AwardCampaign() {
    Map& map = *GameData::Instance().map;
    const auto& players = GameData::Instance().listOfPlayers;
    const Player* leader = GameData::Instance().TryFindPlayerByCountry(map.OriginalCampaignCountry);
    // Once this is passed, some player has the campaign's country, so `leader` can be followed
    // below.
    if (std::none_of(players.begin(), players.end(), [](auto& one) { return IsCampaignPlayer(*one); }))
        return std::nullopt;
    CampaignAward award{leader, CountSecondaryObjectives(leader->Faction)};
    const int32_t difficulty = Rules::now().difficulty;
    award.forDifficulty = difficulty == 3 ? 5 : difficulty == 4 ? 10 : 0;
    award.isQuick = map.turnCount <= 30;
    for (const auto& player : players) {
        if (!IsCampaignPlayer(*player)) continue;
        // One person's army is enough to set these flags for the whole award.
        award.isWithoutLosses |= player->TotalUnitsLost == 0;
        award.hasFewLosses |= player->TotalUnitsLost <= 5;
        // A second call for the same map adds no experience, but still works out the ranks and the
        // award.
        if (!map.XPAwarded) player->XP += ExperienceFor(*player, award);
        Rank(*player);
    }
    map.XPAwarded = true;
    return award;
}

void LoadNextScenario(const QString& name) {
    const auto file = FindNextScenario(name);
    if (!file) {
        const QString text = Translate("error-next scenario not found");
        return Dialogs::ShowMessage(Markup::Escape(QString(text).replace("{0}", name)), 2);
    }
    try {
        // Read before the scene changes, so a file that can't be read ends in a message while the
        // present battle goes on.
        const auto next = Utils::ReadGame(file->filePath());
        next->map->FileName = Utils::GetFileNameWithoutExtension(*file);
        // The rules are copied now, as the callback runs later. In it the end of the war must be
        // noted first, while GameData still holds the battle that GoOnWith replaces.
        Scenes::BeforeNext([next, rules = Rules::now()] {
            Utils::RememberEndOfWar(FileNote::Of(GameData::Instance()));
            Rules::Impose(rules);  // here those of the battle that ends still hold
            GoOnWith(std::move(*next));
        });
        Scenes::Load(Scene::Game);
    } catch (const std::exception& error) {
        Dialogs::ShowMessage(ReasonOf(error), 2);
    }
}

std::optional<std::vector<std::shared_ptr<Player>>> TakeVeterans() {
    // The exchange leaves the optional absent, so a second call gets nothing; a plain move would
    // leave a list there, though an emptied one.
    return std::exchange(veterans, std::nullopt);
}
