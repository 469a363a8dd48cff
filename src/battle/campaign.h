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
bool IsWonAlone();        // the person at this device has won, and no other device took part
// How a campaign battle has ended that leads on to the next one: the player may leave it there and go on
// later. NONE for all other battles.
GameOutcomes EndOfCampaignBattle();

// For what a won campaign scenario gives experience.
struct CampaignAward {
    const Player* leader;  // of the campaign; others who play it for the same nation get as much
    int secondaryObjectives = 0;
    int32_t forDifficulty = 0;  // experience
    bool isWithoutLosses = false, hasFewLosses = false, isQuick = false;
};
// Gives the experience once a scenario, however often that ends. None where no person leads the campaign.
std::optional<CampaignAward> AwardCampaign();

// Raises a computer player's income modifier to `least`. One that no author has changed goes by difficulty
// first.
void RaiseIncome(Player& player, uint8_t least);

std::optional<QFileInfo> FindNextScenario(const QString& name);
// Reads the scenario, then takes the players who lead the campaign there with their core units. Nothing
// changes when the scenario can't be read.
void LoadNextScenario(const QString& name);
// The players who come along with their armies, for the battle that opens. None unless a campaign goes on.
std::optional<std::vector<std::shared_ptr<Player>>> TakeVeterans();
