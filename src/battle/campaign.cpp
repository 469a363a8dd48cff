#include "battle/campaign.h"

#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/persistence/scenario_files.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/before_next_scene.h"
#include "host/controls/markup.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "units/unit.h"

namespace {

constexpr int32_t kRanks = 20;
constexpr int32_t kExperienceOfRank = 13;

bool IsCampaignPlayer(const Player& player) {
    return !player.IsComputer && player.Country == GameData::Instance().map->OriginalCampaignCountry;
}

int CountSecondaryObjectives(Symbol faction) {
    const auto& towns = Session::now().victoryPoints;
    return int(std::count_if(towns.begin(), towns.end(), [&](const TileGO* town) {
        const Tile& tile = *town->tile;
        return tile.SecondaryObjective && tile.ownerPlayer && tile.ownerPlayer->Faction == faction;
    }));
}

int32_t ExperienceFor(const Player& player, const CampaignAward& award) {
    const int32_t difficulty = PlayerSettings::Instance().DifficultyLevel;
    int32_t experience = award.secondaryObjectives * GameData::Instance().map->XPperSecondaryVP +
                         GameData::Instance().map->XPPerScenario;
    if (player.TotalUnitsLost == 0) experience += 10;
    if (player.TotalUnitsLost <= 5) experience += 5;
    if (difficulty == 3) experience += 5;
    if (difficulty == 4) experience += 10;
    if (award.isQuick) experience += 5;
    return experience;
}

void Rank(Player& player) {
    player.Rank = std::clamp(player.XP / kExperienceOfRank + 1, 1, kRanks);
    player.XPNeededForNextRank = player.Rank * kExperienceOfRank;
}

// Its army waits in the reserve, as good as new.
void PrepareForNextScenario(Player& player) {
    for (const auto& unit : player.ListOfUnits) {
        unit->IsReserve = true;
        unit->NextScenario();
    }
    player.TotalUnitsBought = player.TotalUnitsLost = player.TotalUnitsDestroyed = 0;
    player.TotalMoneySpent = player.TotalMoneyEarned = 0;
}

// The harder the game, the richer its computer players.
void RaiseIncomes() {
    static constexpr uint8_t kLowest[] = {0, 5, 10, 20, 30};
    const int32_t difficulty = PlayerSettings::Instance().DifficultyLevel;
    if (difficulty < 1 || difficulty > 4) return;
    for (const auto& player : GameData::Instance().listOfPlayers) {
        if (player->IsComputer)
            player->IncomeModifier = std::max(player->IncomeModifier, kLowest[difficulty]);
    }
}

std::optional<std::vector<std::shared_ptr<Player>>> veterans;

// The armies leave one game for the next.
void GoOnWith(GameData&& next) {
    veterans.emplace();
    for (const auto& player : GameData::Instance().listOfPlayers) {
        if (player->IsComputer) continue;
        PrepareForNextScenario(*player);
        veterans->push_back(player);
    }
    next.map->OriginalCampaignCountry = GameData::Instance().map->OriginalCampaignCountry;
    GameData::Instance().SetData(std::move(next));
    RaiseIncomes();
}

}  // namespace

std::optional<QFileInfo> FindNextScenario(const QString& name) {
    const Map& map = *GameData::Instance().map;
    if (!map.IsOfficial || !map.IsCampaign) return Utils::FindNextCustomCampaignScenario(name);
    const Player* reader = ReaderOfTheEnd();
    const Symbol nation =
        !map.OriginalCampaignCountry.isEmpty() || !reader ? map.OriginalCampaignCountry : reader->Country;
    return Utils::FindNextOfficialCampaignScenario(name, nation, map.FileName);
}

Player* ReaderOfTheEnd() {
    const Session& session = Session::now();
    return session.humanPlayer ? session.humanPlayer : session.currPlayer;
}

void RecordOutcomes(GameOutcomes outcome) {
    const Player* reader = ReaderOfTheEnd();
    if (outcome == GameOutcomes::NONE || !reader) return;
    for (const auto& player : GameData::Instance().listOfPlayers) {
        const bool isOnOurSide = player.get() == reader || player->IsAlliedWith(reader);
        const bool hasWon = isOnOurSide == (outcome == GameOutcomes::VICTORY);
        player->GameOutcome = hasWon ? GameOutcomes::VICTORY : GameOutcomes::DEFEAT;
    }
}

bool IsWonAlone() {
    const Player* reader = ReaderOfTheEnd();
    const bool isShared = GameData::Instance().isPBEM || Peers::IsRealtimeMultiplayer();
    return !isShared && reader && reader->GameOutcome == GameOutcomes::VICTORY;
}
bool IsCampaignBattleWon() {
    return GameData::Instance().map->IsCampaign && IsWonAlone();
}

void RecordCompletion() {
    const Player* person = Session::now().humanPlayer;
    const QString& file = GameData::Instance().map->FileName;
    if (Session::now().IsAIOnly || !person || file.isEmpty()) return;
    const Symbol faction = person->Faction;
    const bool isAllies = faction == "Allies" || faction == "Communists";
    if (!isAllies && faction != "Axis") return;
    const QString side = isAllies ? "Allies" : "Axis";
    QString& winners = PlayerSettings::Instance().CompletedScenarioz[file];
    if (!winners.contains(side)) winners += side;
}

std::optional<CampaignAward> AwardCampaign() {
    Map& map = *GameData::Instance().map;
    const Player* leader = GameData::Instance().TryFindPlayerByCountry(map.OriginalCampaignCountry);
    if (!leader) return std::nullopt;
    CampaignAward award{leader, CountSecondaryObjectives(leader->Faction)};
    award.isHard = PlayerSettings::Instance().DifficultyLevel >= 3;
    award.isQuick = map.turnCount <= 30;
    for (const auto& player : GameData::Instance().listOfPlayers) {
        if (!IsCampaignPlayer(*player)) continue;
        award.isWithoutLosses |= player->TotalUnitsLost == 0;
        award.hasFewLosses |= player->TotalUnitsLost <= 5;
        if (!map.XPAwarded) player->XP += ExperienceFor(*player, award);
        Rank(*player);
    }
    map.XPAwarded = true;
    return award;
}

void LoadNextScenario(const QString& name) {
    const auto file = FindNextScenario(name);
    if (!file) {
        const QString text = LocalizationManager::Translate("error-next scenario not found");
        return Dialogs::ShowMessage(Markup::Escape(QString(text).replace("{0}", name)), 2);
    }
    try {
        const auto next = Utils::ReadGame(file->filePath());
        next->map->FileName = Utils::GetFileNameWithoutExtension(*file);
        Scenes::BeforeNext([next] { GoOnWith(std::move(*next)); });
        Scenes::Load(Scene::Game);
    } catch (const std::exception& error) {
        Dialogs::ShowMessage(Markup::Escape(QString::fromUtf8(error.what())), 2);
    }
}

std::optional<std::vector<std::shared_ptr<Player>>> TakeVeterans() {
    return std::exchange(veterans, std::nullopt);
}
