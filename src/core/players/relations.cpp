// What nations are to each other: friends and enemies, prices of alliances, borders, danger.
#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/players/borders.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "core/world/towns.h"

bool Player::IsAtWarWith(const Player* player) const {
    return player && player->Name != Name && PlayersAtWar && PlayersAtWar->contains(player->Name);
}

bool Player::IsAlliedWith(const Player* player) const {
    return player && (player->Name == Name || (AlliedPlayers && AlliedPlayers->contains(player->Name)));
}

bool Player::HasTruceWith(const Player& player) const {
    return player.Name == Name || (Truces && Truces->contains(player.Name));
}

bool Player::IsNaturalAllyOf(const Player& player) const {
    const auto isFascist = [](const Player& one) {
        return one.Ideology == "National Socialism" || one.Ideology == "Fascism";
    };
    return Ideology == player.Ideology || (isFascist(*this) && isFascist(player));
}

bool Player::IsDefeated() const {
    return GameData::Instance().map && CountOurVPs() == 0;
}

int32_t Player::GetFactionChangeCost(Symbol targetFaction) const {
    if (Faction == DEFAULT_FACTION) return baseIncome;
    int64_t factor = targetFaction == DEFAULT_FACTION ? 3 : 5;
    const GameData& game = GameData::Instance();
    if (PlayersAtWar && game.map) {
        for (const Symbol name : *PlayersAtWar) {
            const Player* enemy = game.TryFindPlayerByName(name);
            if (enemy && game.map->IsPlayerOnTheMap(enemy)) ++factor;
        }
    }
    return Saturate<int32_t>(baseIncome * factor);
}

namespace {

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
    if (!isTutorial && HasEnemyThatIsNoneOf(player, invitee)) {
        if (isNatural) return sum * 2;
        return ofPlayer + ofInvitee * (isNeutral ? 6 : 11);
    }
    if (isNatural) return sum / 2;
    if (isNeutral) return sum * 2;
    return sum * (isTutorial ? 4 : 3);
}

}  // namespace

int32_t Player::GetAllianceInvitationCost(const Player* playerToInvite) const {
    const Map* map = GameData::Instance().map.get();
    if (!playerToInvite || !map) return 0;
    const auto cost = Saturate<int32_t>(InvitationCost(*this, *playerToInvite, map->IsTutorial));
    if (!HasPolicy(Policies::Type::Good_diplomats)) return cost;
    return cost - Truncate<int32_t>(float(cost) * 0.3f);
}

std::vector<BorderData> Player::GetBorders(Map& map, bool sortedByLongestFirst) {
    OrderedMap<Player*, BorderData> borders;
    for (Tile* tile : map.territory.Frontier(map)) {
        if (tile->terrainOwner != this) continue;
        for (Tile* neighbour : tile->neighbours) {
            Player* other = neighbour->terrainOwner;
            if (!other || other == this) continue;
            BorderData& border = borders[other];
            border.OtherPlayer = other;
            ++border.EdgeCount;
            border.My.insert(tile);
            border.Their.insert(neighbour);
        }
    }
    std::vector<BorderData> result;
    for (auto& [other, border] : borders) result.push_back(std::move(border));
    if (sortedByLongestFirst) {
        std::stable_sort(result.begin(), result.end(),
                         [](const BorderData& a, const BorderData& b) { return a.EdgeCount > b.EdgeCount; });
    }
    return result;
}

int32_t Player::GetDangerLevel(const Player& otherPlayer) const {
    if (!PlayerSettings::Instance().ISHistoricalFocus || IsNaturalAllyOf(otherPlayer)) {
        return int32_t(otherPlayer.IsAtWar()) + int32_t(!IsComputer);
    }
    static const std::unordered_map<Symbol, int32_t> kDangers = {
        {"National Socialism", 4}, {"Fascism", 3}, {"Communism", 2}, {"Democracy", 1}};
    const auto danger = kDangers.find(Ideology);
    return danger == kDangers.end() ? 0 : danger->second;
}
