#include "battle/turn/seating.h"

#include "battle/saving.h"
#include "battle/session.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/players/whose_turn.h"
#include "core/world/map.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/shell.h"
#include "ports/turns.h"

namespace {

GameData& TheGame() {
    return GameData::Instance();
}

bool HasLeft(const Player* player) {
    return HasLeft(TheGame(), player);
}

void AskForNext() {
    TheGame().endOfTurnPanelOpen = true;
    Shell::ShowEndTurnPanel();
}

// Sends the game to the next person, who plays the turn at another device.
void SendToNext() {
    AskForNext();
    TheGame().endOfTurnPanelOpen = false;  // that panel isn't for the next person
    Shell::UploadTurn();
}

Player* FindHere() {
    const GameData& game = TheGame();
    const Seats& seats = Seats::now();
    if (Peers::IsRealtimeMultiplayer()) {
        if (Player* const own = game.TryFindLocalPlayer()) return own;
        // A person whose nation has left the game still watches as that nation.
        return HasLeft(seats.here()) ? seats.here() : seats.next();
    }
    const auto own = FindFromTurnOn(
        game.listOfPlayers, [](auto& player) { return player.get() == Turn::now().currPlayer; },
        [](auto& player) { return !player->IsComputer && player->IsLocalClientPlayer(); });
    return game.isPBEM && own != game.listOfPlayers.end() ? own->get() : seats.next();
}

// The person who has the turn, else the last still to have it this round, else the person who sat here.
Player* FindViewer() {
    Player* const current = Turn::now().currPlayer;
    if (current && !current->IsComputer) return current;
    Player* const here = Seats::now().here();
    Player* viewer = here && !here->IsComputer ? here : nullptr;
    bool isReached = false;
    for (const auto& player : TheGame().listOfPlayers) {
        isReached |= player->IsPlaying;
        if (!player->IsComputer && (isReached || !viewer)) viewer = player.get();
    }
    return viewer;
}

void GiveTurnTo(const Player* nation) {
    for (const auto& player : TheGame().listOfPlayers) player->IsPlaying = player.get() == nation;
}

}  // namespace

void Seating::Open(Opening opening) {
    Turn::now().currPlayer = FindTurnOwner(TheGame(), opening);
    GiveTurnTo(Turn::now().currPlayer);
    Seats::now() = {};
    Seats::now().Show(FindHere());
}

void Seating::BeginHere() {
    Seats& seats = Seats::now();
    if (HasLeft(seats.here())) seats.Show(FindHere());
    const Player* const before = seats.TakeSeat();
    const Player* const here = seats.here();
    const Player* const current = Turn::now().currPlayer;
    if (!here || !current || Peers::IsRealtimeMultiplayer()) return;
    if (TheGame().isPBEM) {
        // The game was saved when the turn had been handed over, or by another account: nobody plays
        // another's turn.
        if (!here->IsLocalClientPlayer() || (!current->IsComputer && current != here)) SendToNext();
    } else if (TheGame().offlinePBEM && before != here) {
        AskForNext();
    }
}

void Seating::PassTurn() {
    Player*& current = Turn::now().currPlayer;
    Player& outgoing = *current;
    TheGame().map->BackUpPlayerPlaying = outgoing.Name;
    if (Player* const next = FindNextNation(TheGame())) {
        GiveTurnTo(next);
        current = next;
    }
    Seats::now().Show(current->IsComputer ? Seats::now().here() : FindHere());
    Turns::HasPassed(outgoing, *current);
}

void Seating::HandOver() {
    const GameData& game = TheGame();
    const Player& player = *Turn::now().currPlayer;
    Seats& seats = Seats::now();
    if (Session::now().isOver || player.IsComputer || HasLeft(&player) || seats.isHandOverDue()) return;
    const Player* const before = seats.TakeSeat();
    if (game.map->IsCampaign || CountPeople(game) < 2 || Peers::IsRealtimeMultiplayer()) return;
    if (game.isPBEM) {
        if (!player.IsLocalClientPlayer()) SendToNext();
    } else if (game.offlinePBEM && before != seats.here()) {
        AskForNext();
        SaveByTheWay(player.Country.text() + '_' + QString::number(game.map->turnCount));
    }
}

bool Seating::Confirm(const QString& password) {
    // None if the last person's nation has left the game while the map was covered for the next player.
    Player* const person = Seats::now().next();
    if (person && person->LocalPassword.trimmed().isEmpty()) {
        person->StoreLocalPassword(password);
    } else if (person && !person->VerifyLocalPassword(password)) {
        Dialogs::ShowMessage(Translate("error-invalid password"), 2);
        return false;
    }
    TheGame().endOfTurnPanelOpen = false;
    return true;
}

void Seating::SwitchPeople() {
    Seats::now().Show(TheGame().offlinePBEM ? FindHere() : FindViewer());
}

void Seating::PlayOn() {
    HasLeft(Seats::now().here()) && !Seats::now().next() ? Seats::now().SitDown(nullptr) : HandOver();
}

void Seating::Dissolve(GameData& game) {
    game.offlinePBEM = game.endOfTurnPanelOpen = false;
}
