// What friends cost, and another side.
#include "base/numbers.h"
#include "battle/diplomacy/diplomacy.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/towns.h"

// Neutral nations pay one base income. For others the factor is 3 towards neutrality and 5 towards
// a faction, plus one for each enemy that is still on the map. With a base income of 150 and one
// such enemy, neutrality costs 4 * 150 = 600 and another faction 6 * 150 = 900.
int32_t GetFactionChangeCost(const Player& player, Symbol targetFaction) {
    if (player.Faction == Player::DEFAULT_FACTION) return player.baseIncome;
    int64_t factor = targetFaction == Player::DEFAULT_FACTION ? 3 : 5;
    const GameData& game = GameData::Instance();
    if (player.PlayersAtWar && game.map) {
        for (const Symbol name : *player.PlayersAtWar) {
            const Player* enemy = game.TryFindPlayerByName(name);
            if (enemy && game.map->IsPlayerOnTheMap(enemy)) ++factor;
        }
    }
    return Saturate<int32_t>(player.baseIncome * factor);
}

namespace {

// Enemies that both nations fight don't count, nor do names that no longer lead to a player.
bool HasEnemyThatIsNoneOf(const Player& player, const Player& other) {
    if (!player.PlayersAtWar) return false;
    return std::any_of(player.PlayersAtWar->begin(), player.PlayersAtWar->end(), [&other](Symbol name) {
        const bool isShared = other.PlayersAtWar && other.PlayersAtWar->contains(name);
        return !isShared && GameData::Instance().TryFindPlayerByName(name);  // it may have left the game
    });
}

int64_t InvitationCost(const Player& player, const Player& invitee, bool isTutorial) {
    int64_t ofPlayer = int64_t(player.BonusIncome) + player.FixedIncome;
    int64_t ofInvitee = int64_t(invitee.BonusIncome) + invitee.FixedIncome;
    // Towns are credited by the owner's name; those of third nations add nothing.
    for (const Tile* town : Towns::now().victoryPoints) {
        if (town->OwnerName == player.Name) {
            ofPlayer += town->MoneyProductionPerTurn;
        } else if (town->OwnerName == invitee.Name) {
            ofInvitee += town->MoneyProductionPerTurn;
        }
    }
    const int64_t sum = ofPlayer + ofInvitee;
    const bool isNatural = player.IsNaturalAllyOf(invitee);
    const bool isNeutral = invitee.Ideology == "Neutral";
    // An unshared enemy makes joining dearer, mostly by the invitee's part. With 50 for the player
    // and 80 for the invitee, a nation of neutral ideology costs 50 + 6 * 80 = 530 instead of 2 *
    // 130 = 260.
    if (!isTutorial && HasEnemyThatIsNoneOf(player, invitee)) {
        if (isNatural) return sum * 2;
        return ofPlayer + ofInvitee * (isNeutral ? 6 : 11);
    }
    if (isNatural) return sum / 2;
    if (isNeutral) return sum * 2;
    return sum * (isTutorial ? 4 : 3);
}

}  // namespace

int32_t GetAllianceInvitationCost(const Player& player, const Player& invitee) {
    const Map* map = GameData::Instance().map.get();
    if (!map) return 0;
    const auto cost = Saturate<int32_t>(InvitationCost(player, invitee, map->IsTutorial));
    if (!player.HasPolicy(Policies::Type::Good_diplomats)) return cost;
    // The discount is cut to a whole number before it is subtracted, so the result stays an
    // integer.
    return cost - Truncate<int32_t>(float(cost) * 0.3f);
}
