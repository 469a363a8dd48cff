// What stays of a scenario when it has ended, and how a campaign goes on with the next one.
#pragma once

#include <QFileInfo>
#include <QString>

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

struct Player;
enum class GameOutcomes : int32_t;

// For whom a scenario ends as it does: the person at the screen, else whoever has the turn.
Player* ReaderOfTheEnd();
void RecordOutcomes(GameOutcomes outcome);
void RecordCompletion();     // which sides have won this scenario, in the player's settings
bool IsWonAlone();           // by one who plays without others at their own devices
bool IsCampaignBattleWon();  // by him: he may leave it before he goes on to the next

// For what a won campaign scenario gives experience.
struct CampaignAward {
    const Player* leader;  // of the campaign; others who play it for the same nation get as much
    int secondaryObjectives = 0;
    bool isWithoutLosses = false, hasFewLosses = false, isHard = false, isQuick = false;
};
// Pays once a scenario, however often that ends. None where nobody leads the campaign.
std::optional<CampaignAward> AwardCampaign();

std::optional<QFileInfo> FindNextScenario(const QString& name);
// Reads the scenario, which changes nothing when that fails, then takes those who lead the campaign there
// with their core units.
void LoadNextScenario(const QString& name);
// Those who come along, for the battle that opens. None unless a campaign goes on.
std::optional<std::vector<std::shared_ptr<Player>>> TakeVeterans();
