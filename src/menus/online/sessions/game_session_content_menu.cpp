/*
 * Shows the seats of an open game and lets the player join, leave, kick others or delete the game.
 * OpenWithSessionId takes a record or fetches one, and ShowSession decides by its state whether to
 * show the seats, close, or lead on to the player's own games. After a change the seats are
 * renewed through JoinGameMenu, so that list and sheet are fetched together. The current id and
 * password are kept for this, since a renewal has to open the same game with the same password.
 */
#include "menus/online/sessions/game_session_content_menu.h"

#include "core/content/mod_base.h"
#include "core/settings/player_settings.h"
#include "host/controls/refill.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/online/sessions/join_game_menu.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "menus/online/sessions/session_row.h"
#include "online/client/server.h"
#include "ports/dialogs.h"

using ServerDTOs::GameSessionDetails;

namespace {

// Compares by exact name and keeps the session's order. If the game needs A and B while B and C
// are active, the result is A; the extra C doesn't matter.
QStringList MissingMods(const GameSessionDetails& session) {
    QStringList missing;
    for (const QString& name : session.Mods) {
        const bool isActive = std::any_of(ModBase::activeMods.begin(), ModBase::activeMods.end(),
                                          [&](const auto& mod) { return mod->Name == name; });
        if (!isActive) missing << name;
    }
    return missing;
}

}  // namespace

void GameSessionContentMenu::OnCreate() {
    Localize(deleteGame_button, "btn-delete game");
    deleteGame_button.onClick = WithClick([this] { OnClick_DeleteGame(); });
    close_button.onClick = WithClick([this] { Close(); });
}

void GameSessionContentMenu::OpenWithSessionId(QUuid id, QString password,
                                               std::optional<GameSessionDetails> session) {
    errands_.Cancel();
    if (id != currentSessionId_) seats.Clear();  // the list of another game begins at its top
    currentSessionId_ = id;
    currentSessionPassword_ = password;
    if (session) {
        currentSession_ = std::move(*session);
        return ShowSession();
    }
    Begin(isFetching_, [this, id, password]() -> Later<void> {
        Later<std::optional<GameSessionDetails>> asked =
            Server::GameService().GetGameSessionDetails(id, password);
        const std::optional<GameSessionDetails> found = co_await asked;
        // No record is treated like a finished game: ShowSession finds a state other than OPEN and
        // closes the sheet.
        currentSession_ = found.value_or(GameSessionDetails{.State = GameSessionStates::FINISHED});
        ShowSession();
    });
}

void GameSessionContentMenu::ShowSession() {
    // An ongoing game leads its participants to their own games and closes the sheet for anybody
    // else. A finished one closes it too, so everything below this check deals with an open game.
    const bool hasBegun = currentSession_.State == GameSessionStates::ONGOING;
    if (hasBegun && currentSession_.IsParticipant())
        return MultiplayerGamesMenu::instance->ShowContinueGameMenu();
    if (currentSession_.State != GameSessionStates::OPEN) return Close();
    Open();
    // Marks the game's row in the list, also when the sheet was opened by id and nobody clicked
    // that row.
    parentComponent()->Find<JoinGameMenu>()->Choose(currentSession_.Id);
    scenario_text = Markup::Escape(LocalizedScenario(currentSession_.Name));
    description_text = Markup::Escape(currentSession_.Description);
    const QStringList mods(currentSession_.Mods.begin(), currentSession_.Mods.end());
    mods_text = Markup::Escape(JoinNames(mods));
    host.SetUserName(currentSession_.HostUsername, Translate("username.unknown"));
    deleteGame_button.SetVisible(currentSession_.IsHost());
    SetupSlots();
}

void GameSessionContentMenu::SetupSlots() {
    // The callbacks run long after this call, so they pass on copies of the chosen seat. Leaving
    // is asked for by seat index; kicking also sends the user id, or a null one if the seat has
    // none.
    Refill(seats, currentSession_.PlayerSlots, [this](GameContentSlotUI& row, const Seat& seat) {
        row.Setup(
            currentSession_, seat, [this](const Seat& chosen) { OnClick_JoinSlot(chosen); },
            [this](const Seat& chosen) {
                Act([this, chosen] {
                    return Server::GameService().LeaveGame(currentSessionId_, chosen.index);
                });
            },
            [this](const Seat& chosen) {
                AskToKick(chosen.username, [self = Handle(this), chosen] {
                    if (!self) return;
                    self->Act([self, chosen] {
                        return Server::GameService().KickPlayerFromGame(self->currentSessionId_, chosen.index,
                                                                        chosen.userId.value_or(QUuid()));
                    });
                });
            });
    });
}

void GameSessionContentMenu::OnClick_JoinSlot(const Seat& seat) {
    // Checked before the service is asked, so a player who lacks a mod takes no seat and reads the
    // missing names instead.
    const QStringList missing = MissingMods(currentSession_);
    if (!missing.isEmpty()) return ShowText("error-missing required mods", JoinNames(missing));
    Begin(isPerformingAction_, [this, seat] { return JoinSlotAsync(seat); });
}

// Takes the seat by value, since the rows may be filled again while the request is under way.
Later<void> GameSessionContentMenu::JoinSlotAsync(Seat seat) {
    Later<bool> joined =
        Server::GameService().JoinGame(currentSessionId_, seat.index, currentSessionPassword_);
    const bool isIn = co_await joined;
    auto& slots = currentSession_.PlayerSlots;
    // Enters the player into the record at hand, so that the check below can tell without another
    // fetch whether the last seat was taken. With an AI seat, another user's seat and the one just
    // joined, all are filled and the player is led to the games under way. One free seat more, or
    // a refused request, leads to Renew.
    for (Seat& one : slots) {
        if (isIn && one.index == seat.index) one.userId = PlayerSettings::Instance().UserId;
    }
    const bool isAboutToStart = isIn && std::all_of(slots.begin(), slots.end(), [](const Seat& one) {
                                    return one.isAIcontrolled || one.userId.has_value();
                                });
    if (!isAboutToStart) co_return Renew();
    MultiplayerGamesMenu::instance->ShowContinueGameMenu();
}

// Whether the action has worked or not, the seats are fetched anew.
void GameSessionContentMenu::Act(std::function<Later<bool>()> action) {
    Begin(isPerformingAction_, [this, action]() -> Later<void> {
        Later<bool> done = action();
        co_await done;
        Renew();
    });
}

void GameSessionContentMenu::Renew() {
    // FetchAndOpenSession closes this sheet and opens it again. Since the id stays the same,
    // OpenWithSessionId doesn't clear the seat rows in between.
    parentComponent()->Find<JoinGameMenu>()->FetchAndOpenSession(currentSessionId_, currentSessionPassword_);
}

void GameSessionContentMenu::ShowNews(const std::vector<GameSessionDetails>& openGames) {
    if (!shown() || isPerformingAction_) return;  // after an action the seats are fetched anyway
    const auto now = std::ranges::find(openGames, currentSessionId_, &GameSessionDetails::Id);
    if (now == openGames.end()) return Close();
    currentSession_ = *now;
    ShowSession();
}

void GameSessionContentMenu::OnClick_DeleteGame() {
    // The sheet may be gone by the time the player confirms, so the work goes through a Handle. It
    // deletes whatever game is current at that moment.
    Dialogs::AskToDestroy(Translate("info-confirm game deletion"), [self = Handle(this)] {
        if (!self) return;
        self->Begin(self->isPerformingAction_, [self]() -> Later<void> {
            Later<bool> deleted =
                Server::GameService().DeleteGame(self->currentSessionId_, GameSessionStates::OPEN);
            if (!co_await deleted) co_return self->Renew();
            // Close has to come before the refresh: while this sheet is looked at,
            // RefreshGamesListing calls Renew on it and would ask for the game just deleted.
            self->Close();
            MultiplayerGamesMenu::instance->RefreshGamesListing();
        });
    });
}
