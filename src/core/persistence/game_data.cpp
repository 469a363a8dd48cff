/*
 * Describes which parts of a game are stored, holds the one running game and answers questions
 * about its players. Resets build a fresh game first and then swap it in through `Replace`, so the
 * running game keeps its address while its contents change. The look-ups share one search through
 * `listOfPlayers` and give plain pointers that own nothing, or null. Such a pointer shouldn't be
 * kept across a reset, which may release the player behind it.
 */
#include "core/persistence/game_data.h"

#include "core/persistence/mod_property_bag.h"
#include "core/persistence/record.h"
#include "core/players/leader.h"
#include "core/players/player.h"
#include "core/world/database.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/unread_message.h"
#include "ports/mods.h"

// Built at the first call and shared from then on. A new member is stored only if it gets a line
// here; `opening`, `leftAs`, `openTurn` and `unsavedMap` have none.
const RecordType& GameData::record() {
    static const RecordType type =
        RecordType::of<GameData>("GameData", RecordType::Class,
                                 {
                                     Field("isPBEM", &GameData::isPBEM),
                                     Field("sessionID", &GameData::sessionID),
                                     Field("map", &GameData::map),
                                     Field("listOfPlayers", &GameData::listOfPlayers),
                                     Field("gameSettings", &GameData::gameSettings),
                                     Field("messages", &GameData::messages),
                                     Field("tutorialStep", &GameData::tutorialStep),
                                     Field("offlinePBEM", &GameData::offlinePBEM),
                                     Field("ironManMode", &GameData::ironManMode),
                                     Field("endOfTurnPanelOpen", &GameData::endOfTurnPanelOpen),
                                     Field("gameFinishedButContinue", &GameData::gameFinishedButContinue),
                                     Field("violatedIronmanRule", &GameData::violatedIronmanRule),
                                     Field("_modDataBag", &GameData::_modDataBag),
                                     Field("modSignatures", &GameData::modSignatures),
                                     Field("unreadMessages", &GameData::unreadMessages),
                                     Field("leaders", &GameData::leaders),
                                     Field("evenings", &GameData::evenings),
                                     Field("roomPassword", &GameData::roomPassword),
                                     Field("roomDescription", &GameData::roomDescription),
                                     Unstored("isFromMapEditor", &GameData::isFromMapEditor),
                                 });
    return type;
}

GameData& GameData::Instance() {
    // Made at the first call, so it doesn't depend on the order in which global objects are set
    // up.
    static GameData game;
    return game;
}

void GameData::Replace(GameData game) {
    // After the swap the parameter holds the former game and releases it on return. Its map and
    // players end there too, unless something else still shares them.
    std::swap(*this, game);  // the former game ends when the new one stands
}

void GameData::ResetData() {
    Replace(GameData());
}

// Everything except the players starts from its default value, so the game has no map until one is
// set.
void GameData::ResetForScenarioCreation(std::vector<std::shared_ptr<Player>> players) {
    GameData game;
    game.listOfPlayers = std::move(players);
    Instance().Replace(std::move(game));
}

namespace {

template <typename Test>
Player* FindPlayer(const std::vector<std::shared_ptr<Player>>& players, Test test) {
    // Each entry is dereferenced untested, so the list must not contain null.
    const auto found = std::find_if(players.begin(), players.end(), [&](const auto& p) { return test(*p); });
    return found == players.end() ? nullptr : found->get();
}

}  // namespace

Player* GameData::TryFindPlayerByName(Symbol name) const {
    return FindPlayer(listOfPlayers, [name](const Player& player) { return player.Name == name; });
}

Player* GameData::TryFindPlayerByCountry(Symbol country) const {
    return FindPlayer(listOfPlayers, [country](const Player& player) { return player.Country == country; });
}

Player* GameData::TryFindLocalPlayer() const {
    return FindPlayer(listOfPlayers, [](const Player& player) { return player.IsLocalClientPlayer(); });
}

Player* GameData::FindHeirOf(Symbol name) const {
    return FindPlayer(listOfPlayers, [name](const Player& player) {
        // Asks each other nation whether it counts `name` among its own allies, so the named
        // nation needn't be in the list any more. `AlliedPlayers` can be null, which means no
        // match.
        return player.Name != name && player.AlliedPlayers && player.AlliedPlayers->contains(name);
    });
}

bool GameData::IsOfFriends(const Player& nation) const {
    const auto hasLedIt = [&](const auto& leader) { return leader->nation == nation.Name; };
    // A set `UserId` is enough by itself. Otherwise one entry in `leaders` with the nation's name
    // will do, even if nobody leads it now.
    return nation.UserId || std::ranges::any_of(leaders, hasLedIt);
}

ModPropertyBag& GameData::ModDataBag() {
    // Merely asking creates the bag, and since `_modDataBag` is a stored member, a save made
    // afterwards includes it. A copy of the game shares the same bag.
    if (!_modDataBag) _modDataBag = std::make_shared<ModPropertyBag>();
    return *_modDataBag;
}

std::vector<QString> GameData::FindModSignatureMismatches() const {
    // A game without signatures has nothing to compare and reports no mismatch. An empty list is
    // different: it is compared like any other.
    return modSignatures ? Mods::FindModSignatureMismatches(*modSignatures) : std::vector<QString>();
}

bool GameData::HasUnknownNations() const {
    // Fetched once, ahead of the search, rather than again for each player.
    const std::vector<Symbol> known = Database::Countries();
    return std::ranges::any_of(listOfPlayers, [&](const auto& player) {
        // A player without a country doesn't count as unknown.
        return !player->Country.isEmpty() && std::ranges::find(known, player->Country) == known.end();
    });
}
