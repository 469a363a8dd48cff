/*
 * Keeps track of the person for whom the game is shown as turns pass between people and the
 * computer. Show sets here_, the person shown, and TakeSeat copies it to seated_, so the two can
 * differ until the seat is taken. Where here_ is null, viewer falls back on the player whose turn
 * it is.
 */
#include "core/players/seats.h"

#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/players/whose_turn.h"
#include "core/world/map.h"
#include "ports/peers.h"

static OfBattle<Seats> theSeats;

Seats& Seats::now() {
    return *theSeats;
}

Player* Seats::viewer() const {
    return here_ ? here_ : Turn::now().currPlayer;
}

Player* Seats::next() const {
    return FindNextPerson(GameData::Instance(), Turn::now().currPlayer);
}

// A seated human comes first, then the person shown, then the campaign's own nation, and last the
// current player. The third step needs a loaded map.
Player* Seats::reader() const {
    if (seated_ && !seated_->IsComputer) return seated_;
    if (here_) return here_;
    const GameData& game = GameData::Instance();
    Player* const leader =
        game.map->IsCampaign ? game.TryFindPlayerByCountry(game.map->OriginalCampaignCountry) : nullptr;
    return leader ? leader : Turn::now().currPlayer;
}

bool Seats::isComputersTurn() const {
    const Player* const player = Turn::now().currPlayer;
    return player && player->IsComputer && !isWatched_;
}

// True only outside real-time games and with a next person to hand over to.
bool Seats::isHandOverDue() const {
    const GameData& game = GameData::Instance();
    const bool isReplaced = seated_ && seated_->IsComputer && game.offlinePBEM;
    return (HasLeft(game, seated_) || HasLeft(game, here_) || isReplaced) &&
           !Peers::IsRealtimeMultiplayer() && next();
}

bool Seats::isSheetOpen() const {
    return GameData::Instance().endOfTurnPanelOpen;
}

// Between turns a nation must be allied with both the viewer and the next person.
bool Seats::shows(const Player& nation) const {
    const bool isBetweenTurns = GameData::Instance().offlinePBEM && isComputersTurn() && next();
    return nation.IsAlliedWith(viewer()) && (!isBetweenTurns || nation.IsAlliedWith(next()));
}

// Null means that nobody is shown and the computer's turn is watched, which makes isComputersTurn
// false.
void Seats::Show(Player* person) {
    here_ = person;
    isWatched_ = !person;
    RefreshAlliancesAndWarsForCurrentPlayers();
}

// Returns who sat there before.
const Player* Seats::TakeSeat() {
    return std::exchange(seated_, here_);
}

// Show has to come first, since TakeSeat copies what it sets.
void Seats::SitDown(Player* person) {
    Show(person);
    TakeSeat();
}

// The flags are stored copies, to be renewed when the turn, the person or relations change. With a
// null person, every nation has no relation to it.
void RefreshAlliancesAndWarsForCurrentPlayers() {
    const Player* const current = Turn::now().currPlayer;
    const Player* const human = Seats::now().here();
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        player->isAtWarWithCurrentPlayer = player->IsAtWarWith(current);
        player->isAlliedWithCurrentPlayer = player->IsAlliedWith(current);
        player->noRelationWithCurrentPlayer =
            !player->isAtWarWithCurrentPlayer && !player->isAlliedWithCurrentPlayer;
        player->isAtWarWithHumanPlayer = player->IsAtWarWith(human);
        player->isAlliedWithHumanPlayer = player->IsAlliedWith(human);
        player->noRelationWithHumanPlayer =
            !player->isAtWarWithHumanPlayer && !player->isAlliedWithHumanPlayer;
    }
}
