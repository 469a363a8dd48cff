/*
 * Hands the seats of a game to the named people and the others to the computer, and leaves a
 * message for those people about each seat that the computer takes over.
 */
#include "online/records/give_seats.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/kept_words.h"
#include "core/world/map.h"
#include "core/world/unread_message.h"

#include <algorithm>

bool GiveSeats(GameData& game, const std::vector<QString>& people) {
    bool isChanged = false;
    for (const auto& player : game.listOfPlayers) {
        const bool isComputer = std::ranges::find(people, player->Name.text()) == people.end();
        // Sets the seat and compares it with its former state, so a second call with the same
        // people changes nothing.
        if (std::exchange(player->IsComputer, isComputer) == isComputer) continue;
        isChanged = true;
        if (!isComputer) continue;
        game.unreadMessages.push_back(std::make_shared<UnreadMessage>(
            UnreadMessage{.text = "relationship-surrendered",
                          .readers = {people.begin(), people.end()},
                          .country = player->Country,
                          .day = WriteWords({{KeptWord::Day, game.map->Date.toIsoText()}})}));
    }
    return isChanged;
}
