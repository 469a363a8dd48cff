/*
 * Two separate steps of a nation's diplomacy: one invites a nation without a faction into the
 * player's own, the other hands spare money to poor allies. Both take the player from the
 * situation and pick their partners from the game's list of players. Neither relies on the other
 * having run.
 */
#include "ai/phases.h"
#include "ai/situation.h"
#include "base/random.h"
#include "battle/diplomacy/diplomacy.h"
#include "battle/diplomacy/relation_news.h"
#include "battle/diplomacy/relations.h"
#include "battle/events/unread_messages.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/world/map.h"
#include "ports/sounds.h"

namespace {

constexpr int32_t kLeastGift = 10;

// The relation is read as the one to the current player, so the answer holds only while player is
// the one whose turn it is.
bool IsFree(const Player& player, const Player& other) {
    return !IsPersons(other) && &other != &player && other.noRelationWithCurrentPlayer &&
           other.Faction == Player::DEFAULT_FACTION;
}

// A nation with less than half a turn's income can do nothing.
bool IsPoor(const Player& player, const Player& other) {
    return &other != &player && other.isAlliedWithCurrentPlayer &&
           float(other.MoneyAmount) < float(other.baseIncome) / 2;
}

}  // namespace

void InvitePlayersToFaction(Situation& situation) {
    Player& player = *situation.player;
    const Map& map = *GameData::Instance().map;
    const bool isHistory = Rules::now().historicalFocus || map.IsCampaign;
    // With historical focus or in a campaign nobody is invited, except on a tutorial map.
    if (player.Faction == Player::DEFAULT_FACTION || (isHistory && !map.IsTutorial)) return;
    std::vector<Player*> candidates;
    for (const auto& other : GameData::Instance().listOfPlayers) {
        if (IsFree(player, *other) && GetAllianceInvitationCost(player, *other) <= player.MoneyAmount)
            candidates.push_back(other.get());
    }
    if (candidates.empty()) return;
    // The draw needs at least one candidate, hence the return above.
    Player& invited = *candidates[size_t(Random::rules().range(0, int(candidates.size())))];
    // A refused invitation ends here, without sound or news.
    if (InviteToFaction(player, invited).areRefused()) return;
    Sounds::PlayUISound("Sign peace");
    TellNews(invited.FamiliarName(), player.FamiliarName(), "relationship-new alliance",
             ConcernedByAlliance({&invited, &player}));
}

void SendMoneyToAllies(Situation& situation) {
    Player& player = *situation.player;
    const bool hasAllies = player.AlliedPlayers && !player.AlliedPlayers->empty();
    if (player.IsMinor() || GameData::Instance().map->turnCount < 2 || !hasAllies) return;
    const auto& players = GameData::Instance().listOfPlayers;
    KeepAllBooks();
    // One turn's base income is held back; only what exceeds it can be given away.
    const int32_t spare = player.MoneyAmount - player.baseIncome;
    std::vector<Player*> poor;
    for (const auto& other : players) {
        if (IsPoor(player, *other)) poor.push_back(other.get());
    }
    // This also keeps the division below from a zero count.
    if (spare < 1 || poor.empty()) return;
    // With a base income of 100 and 250 in hand, 150 is spare and 100 is shared out: three poor
    // allies get 33 each, but one whose own base income is 20 gets only 20.
    const int32_t share = std::min(player.baseIncome, spare) / int32_t(poor.size());
    if (share < kLeastGift) return;
    for (Player* ally : poor) {
        GiveMoney(player, *ally, std::min(ally->baseIncome, share));
    }
}
