// What nations are to each other.
#include "core/persistence/game_data.h"
#include "core/players/player.h"

// Reads this nation's own list only. Null, itself or a missing list gives false.
bool Player::IsAtWarWith(const Player* player) const {
    return player && player->Name != Name && PlayersAtWar && PlayersAtWar->contains(player->Name);
}

// A nation counts as its own ally, even without a list.
bool Player::IsAlliedWith(const Player* player) const {
    return player && (player->Name == Name || (AlliedPlayers && AlliedPlayers->contains(player->Name)));
}

bool Player::HasTruceWith(const Player& player) const {
    return player.Name == Name || (Truces && Truces->contains(player.Name));
}

// Equal ideologies match, and so do the two fascist ones with each other.
bool Player::IsNaturalAllyOf(const Player& player) const {
    const auto isFascist = [](const Player& one) {
        return one.Ideology == "National Socialism" || one.Ideology == "Fascism";
    };
    return Ideology == player.Ideology || (isFascist(*this) && isFascist(player));
}

// Without a map nobody is defeated.
bool Player::IsDefeated() const {
    return GameData::Instance().map && CountOurVPs() == 0;
}
