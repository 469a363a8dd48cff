#include "ui/battle/game/hand_over.h"

#include "battle/turn/seating.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "online/client/left_battle.h"
#include "online/client/server.h"
#include "ports/shell.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/game/save_when_left.h"
#include "ui/battle/units/unit_panels.h"
#include "ui/with_click.h"

static const InScene<HandOverPanel> kHandOverPanelInScene({Scene::Game},
                                                          {.creation = Creation::Tools, .isHidden = true});

static constexpr char kLongUpload[] = "Long upload";

void HandOverPanel::OnCreate() {
    instance = this;
    Install(Shell::ShowEndTurnPanel, [this] {
        Hide();  // it may have asked for a person whose nation has left the game since
        Show();
    });
    startTurn.SetWanted(true);
    startTurn.onClick = [this] { Confirm(); };
    LocalizeTooltip(menu, "tooltip-settings button");
    menu.onClick = WithClick([] { GameMenu::instance->ManageInGameMenu(); });
    Localize(password, "txt-password");
    password.onSubmit = [this](const QString&) { Confirm(); };
}

void HandOverPanel::OnShow() {
    LockingPanel::OnShow();
    UnitStatsPanelUI::instance->Hide();  // it told the last person of a new hero
    const Player& next = *Seats::now().next();
    const QString country = next.Country.text();
    flag.SetPath("Flags/" + country);
    nextPlayer = Translate("txt-next human player playing") + Markup::Escape(LocalizedCountry(country));
    // The next turn of an asynchronous game is played at another device.
    const bool isPlayedHere = !GameData::Instance().isPBEM;
    const bool isOnItsWay = !isPlayedHere && Server::IsUserAuthenticated();
    explanation = Translate(isPlayedHere ? "txt-more 1 human game"
                            : isOnItsWay ? "info-end turn pbem 1"
                                         : "info-turn is kept");
    const bool hasPassword = !next.LocalPassword.trimmed().isEmpty();
    explanation.SetVisible(!isPlayedHere || !hasPassword);
    password.SetVisible(isPlayedHere);
    password.SetMasked(hasPassword);  // a new password can be read: a slip would lock its owner out
    startTurn.SetVisible(!isOnItsWay);
    Localize(startTurn, isPlayedHere ? "btn-start my turn" : isOnItsWay ? "btn-send" : "btn-login");
    if (!isPlayedHere) CallLater(kLongUpload, 10, [this] { OfferToSendAgain(); });
    password.SetValueWithoutNotify({});
}

void HandOverPanel::OfferToSendAgain() {
    CancelCall(kLongUpload);
    // On a full disk the turn isn't kept: then the player should send the file again.
    explanation = Translate(SaveWhenLeft::HasEndedTurn() ? "info-turn is kept" : "info-try send file again");
    startTurn.SetVisible(true);
}

// Panels that open below this sheet, such as the briefing, ask for the keyboard too.
void HandOverPanel::OnFrame() {
    if (password.visible() && !Control::Focused() && !GameMenu::instance->shown()) password.SetFocused(true);
    const bool isOnItsWay = Server::IsUserAuthenticated() && Server::Turns().isBusy();
    if (IsCallPending(kLongUpload) && !isOnItsWay) OfferToSendAgain();
}

void HandOverPanel::OnHide() {
    password.SetFocused(false);  // or all keys would still go to that field
    LockingPanel::OnHide();
}

void HandOverPanel::Confirm() {
    if (GameData::Instance().isPBEM) {
        if (Server::IsUserAuthenticated()) return Shell::UploadTurn();
        LeftBattle::last().mustLogIn = true;
        return Shell::LeaveBattle();
    }
    if (Seating::Confirm(password.value())) Hide();
    password.SetValueWithoutNotify({});
}
