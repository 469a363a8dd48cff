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

void RecordOutcomes(GameOutcomes outcome);
void RecordCompletion();  // which sides have won this scenario, in the player's settings
bool IsWonAlone();        // by one who plays without others at their own devices
// How a battle of his campaign has ended that leads on to the next: he may leave it there and go on later.
// NONE for all others.
GameOutcomes EndOfCampaignBattle();

// For what a won campaign scenario gives experience.
struct CampaignAward {
    const Player* leader;  // of the campaign; others who play it for the same nation get as much
    int secondaryObjectives = 0;
    int32_t forDifficulty = 0;  // experience
    bool isWithoutLosses = false, hasFewLosses = false, isQuick = false;
};
// Pays once a scenario, however often that ends. None where no person leads the campaign.
std::optional<CampaignAward> AwardCampaign();

// In a campaign a computer player earns at least so much. What no author has changed goes by difficulty
// alone.
void RaiseIncome(Player& player, uint8_t least);

std::optional<QFileInfo> FindNextScenario(const QString& name);
// Reads the scenario, which changes nothing when that fails, then takes those who lead the campaign there
// with their core units.
void LoadNextScenario(const QString& name);
// Those who come along, for the battle that opens. None unless a campaign goes on.
std::optional<std::vector<std::shared_ptr<Player>>> TakeVeterans();
