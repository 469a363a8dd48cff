// How nations stand to each other.
#include "core/players/player.h"

bool Player::IsAtWarWith(const Player* player) const {
    return player && player->Name != Name && PlayersAtWar && PlayersAtWar->contains(player->Name);
}

bool Player::IsAlliedWith(const Player* player) const {
    return player && (player->Name == Name || (AlliedPlayers && AlliedPlayers->contains(player->Name)));
}
