/*
 * Tracks whose side the screen shows and when the next person must confirm. here_ is the person
 * shown and seated_ the one who last sat down, and a change of people is noticed because the two
 * differ. Open clears seated_ and picks the first side, then BeginHere seats that person. At each
 * change of turns PassTurn moves the turn and the view, and HandOver afterwards seats whoever is
 * shown, asking him to confirm or uploading the turn where the kind of game needs it. Confirm
 * closes the sheet.
 */
#include "battle/turn/seats.h"

#include "battle/diplomacy/treaties.h"
#include "battle/saving.h"
#include "battle/session.h"
#include "board/counters.h"
#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/players/whose_turn.h"
#include "core/world/map.h"
#include "i18n/localization_manager.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/shell.h"
#include "ports/turns.h"

namespace {

GameData& TheGame() {
    return GameData::Instance();
}

// Compares addresses only and reads nothing from the player, so it can be asked about one who is
// no longer in the list. Null counts as not having left.
bool HasLeft(const Player* player) {
    return player && std::ranges::none_of(TheGame().listOfPlayers,
                                          [=](const auto& one) { return one.get() == player; });
}

void AskForNext() {
    TheGame().endOfTurnPanelOpen = true;
    Shell::ShowEndTurnPanel();
}

// His device plays the turn.
void SendToNext() {
    AskForNext();
    TheGame().endOfTurnPanelOpen = false;  // it isn't the next one's
    Shell::UploadTurn();
}

}  // namespace

static OfBattle<Seats> theSeats;

Seats& Seats::now() {
    return *theSeats;
}

// Questions

Player* Seats::viewer() const {
    return here_ ? here_ : Turn::now().currPlayer;
}

Player* Seats::next() const {
    return FindNextPerson(TheGame(), Turn::now().currPlayer);
}

Player* Seats::reader() const {
    if (seated_ && !seated_->IsComputer) return seated_;
    if (here_) return here_;
    const Map& map = *TheGame().map;
    Player* const leader =
        map.IsCampaign ? TheGame().TryFindPlayerByCountry(map.OriginalCampaignCountry) : nullptr;
    return leader ? leader : Turn::now().currPlayer;
}

bool Seats::isComputersTurn() const {
    const Player* const player = Turn::now().currPlayer;
    return player && player->IsComputer && !isWatched_;
}

// TurnManager::OnFrame asks this every frame and calls BeginHere while it holds, so BeginHere must
// replace seated_ and here_ or it would run again and again.
bool Seats::isHandOverDue() const {
    const bool isReplaced = seated_ && seated_->IsComputer && TheGame().offlinePBEM;
    return (HasLeft(seated_) || HasLeft(here_) || isReplaced) && !Peers::IsRealtimeMultiplayer() && next();
}

bool Seats::isSheetOpen() const {
    return TheGame().endOfTurnPanelOpen;
}

Player* Seats::FindHere() const {
    const GameData& game = TheGame();
    if (Peers::IsRealtimeMultiplayer()) {
        if (Player* const own = game.TryFindLocalPlayer()) return own;
        return HasLeft(here_) ? here_ : next();  // he watches from where he stood
    }
    const auto own = FindFromTurnOn(
        game.listOfPlayers, [](auto& player) { return player.get() == Turn::now().currPlayer; },
        [](auto& player) { return !player->IsComputer && player->IsLocalClientPlayer(); });
    return game.isPBEM && own != game.listOfPlayers.end() ? own->get() : next();
}

// Who has the turn, else the last person to have it this round, else who was there.
Player* Seats::FindViewer() const {
    const Player* const current = Turn::now().currPlayer;
    if (current && !current->IsComputer) return Turn::now().currPlayer;
    Player* viewer = here_ && !here_->IsComputer ? here_ : nullptr;
    bool isReached = false;
    for (const auto& player : TheGame().listOfPlayers) {
        isReached |= player->IsPlaying;
        if (!player->IsComputer && (isReached || !viewer)) viewer = player.get();
    }
    return viewer;
}

// What happens

void Seats::Show(Player* person) {
    // here_ and isWatched_ change only here, which keeps the copies in CounterView in step with
    // them.
    here_ = person;
    isWatched_ = !person;
    CounterView::now().person = person;
    CounterView::now().isWatched = isWatched_;
    RefreshAlliancesAndWarsForCurrentPlayers();
}

void Seats::SitDown(Player* person) {
    Show(person);
    seated_ = person;
}

void Seats::Open(Opening opening) {
    Player*& current = Turn::now().currPlayer;
    current = FindTurnOwner(TheGame(), opening);
    for (const auto& player : TheGame().listOfPlayers) player->IsPlaying = player.get() == current;
    // With nobody seated, BeginHere sees a change of people and asks even the first person of an
    // offlinePBEM game to confirm.
    seated_ = nullptr;
    Show(FindHere());
}

void Seats::BeginHere() {
    const Player* const current = Turn::now().currPlayer;
    if (HasLeft(here_)) Show(FindHere());
    // Comes after Show, so that a person who has left isn't seated again, and before the returns,
    // so that seated_ is right in a room too.
    const Player* const before = std::exchange(seated_, here_);
    if (!here_ || !current || Peers::IsRealtimeMultiplayer()) return;
    if (TheGame().isPBEM) {
        // Saved when it had been handed over, or by another account: nobody plays another's turn.
        if (!here_->IsLocalClientPlayer() || (!current->IsComputer && current != here_)) SendToNext();
    } else if (TheGame().offlinePBEM && before != here_) {
        AskForNext();
    }
}

void Seats::PassTurn() {
    Player*& current = Turn::now().currPlayer;
    // Bound to the player himself: current is a reference to the shared pointer and soon names the
    // next nation.
    Player& outgoing = *current;
    TheGame().map->BackUpPlayerPlaying = outgoing.Name;
    if (Player* const next = FindNextNation(TheGame())) {
        for (const auto& player : TheGame().listOfPlayers) player->IsPlaying = player.get() == next;
        current = next;
    }
    // A computer's turn leaves the last person on view. If A plays, then a computer, then B, the
    // screen keeps A's side until B's turn begins.
    Show(current->IsComputer ? here_ : FindHere());
    Turns::HasPassed(outgoing, *current);
}

void Seats::HandOver() {
    const GameData& game = TheGame();
    const Player& player = *Turn::now().currPlayer;
    // These returns come before the exchange below. So seated_ is still A after a computer's turn,
    // and B is recognised as somebody new.
    if (Session::now().isOver || player.IsComputer || HasLeft(&player) || isHandOverDue()) return;
    const Player* const before = std::exchange(seated_, here_);
    if (game.map->IsCampaign || CountPeople(game) < 2 || Peers::IsRealtimeMultiplayer()) return;
    if (game.isPBEM) {
        if (!player.IsLocalClientPlayer()) SendToNext();
    } else if (game.offlinePBEM && before != here_) {
        AskForNext();
        // The sheet is already marked open when this save is made. Its name joins country and
        // round, ending in "_7" in round 7.
        SaveByTheWay(player.Country.text() + '_' + QString::number(game.map->turnCount));
    }
}

bool Seats::Confirm(const QString& password) {
    Player* const person = next();  // none once the last one has lost his nation below the sheet
    // A password of blanks counts as none, so whatever is typed now is stored as the new one. A
    // wrong password leaves the sheet open.
    if (person && person->LocalPassword.trimmed().isEmpty()) {
        person->StoreLocalPassword(password);
    } else if (person && !person->VerifyLocalPassword(password)) {
        Dialogs::ShowMessage(LocalizationManager::Translate("error-invalid password"), 2);
        return false;
    }
    TheGame().endOfTurnPanelOpen = false;
    return true;
}

void Seats::SwitchPeople() {
    // Leaves seated_ alone: if he has become a computer in an offlinePBEM game, isHandOverDue
    // notices it by that.
    Show(TheGame().offlinePBEM ? FindHere() : FindViewer());
}

void Seats::PlayOn() {
    // TurnManager::PlayOn clears isOver first, as HandOver would otherwise return at once.
    HasLeft(here_) && !next() ? SitDown(nullptr) : HandOver();
}

void Seats::Dissolve(GameData& game) {
    game.offlinePBEM = game.endOfTurnPanelOpen = false;
}
