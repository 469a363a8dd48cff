/*
 * Finds turn owners and people in the game's list of players, whose order is the order of turns.
 * Searches wrap round its end, and the nations themselves are left unchanged.
 */
#include "core/players/whose_turn.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"

namespace {

// In a list A, B, C the nation behind C is A; a lone nation follows itself. Null if none passes
// the test.
template <typename Test>
Player* NationBehind(const GameData& game, Test test) {
    const auto& players = game.listOfPlayers;
    const auto found = std::ranges::find_if(players, test);
    if (found == players.end()) return nullptr;
    return (found + 1 == players.end() ? players.front() : *(found + 1)).get();
}

}  // namespace

Player* FindTurnOwner(const GameData& game, Opening opening) {
    const auto& players = game.listOfPlayers;
    if (opening == Opening::Resumed) {
        const auto playing = std::ranges::find_if(players, &Player::IsPlaying);
        // Reads game.map, so a resumed game in which nobody is playing must have one.
        if (playing != players.end()) return playing->get();
        // A save that doesn't say whose turn it is: the nation after the last that ended its turn.
        const auto isLast = [&](auto& player) { return player->Name == game.map->BackUpPlayerPlaying; };
        if (Player* const next = NationBehind(game, isLast)) return next;
    }
    // Of several nations marked as first the last in the list wins. Without a mark the list's
    // first nation opens; an empty list gives null.
    const auto opens = std::find_if(players.rbegin(), players.rend(), std::mem_fn(&Player::IsPlayingFirst));
    return opens != players.rend() ? opens->get() : players.empty() ? nullptr : players.front().get();
}

Player* FindNextNation(const GameData& game) {
    return NationBehind(game, &Player::IsPlaying);
}

// The turn's owner counts too if a person plays it. An owner who isn't in the list makes the
// search start at the front.
Player* FindNextPerson(const GameData& game, const Player* turnOwner) {
    const auto& players = game.listOfPlayers;
    const auto next = FindFromTurnOn(
        players, [=](auto& player) { return player.get() == turnOwner; },
        [](auto& player) { return !player->IsComputer; });
    return next == players.end() ? nullptr : next->get();
}

int CountPeople(const GameData& game) {
    return int(std::ranges::count(game.listOfPlayers, false, &Player::IsComputer));
}

// Compares addresses only and reads nothing from the player. Null counts as not having left.
bool HasLeft(const GameData& game, const Player* player) {
    return player &&
           std::ranges::none_of(game.listOfPlayers, [=](const auto& one) { return one.get() == player; });
}
