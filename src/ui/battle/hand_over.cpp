/*
 * Covers the battle between the turns of people who share a device, until the next one confirms.
 * The shell's request opens the sheet, OnShow fills it for the current player, and both the button
 * and the password field lead to Confirm. The turn manager judges the password; the sheet closes
 * only when it agrees.
 */
#include "ui/battle/hand_over.h"

#include "battle/turn/turn_manager.h"
#include "core/players/player.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "ports/shell.h"

static const InScene<HandOverPanel> kInScene({Scene::Game}, {.creation = -11, .isHidden = true});

void HandOverPanel::OnDestroy() {
    instance = nullptr;
}

void HandOverPanel::OnCreate() {
    instance = this;
    Install(Shell::ShowEndTurnPanel, [this] { Show(); });
    Localize(startTurn, "btn-start my turn");
    startTurn.SetWanted(true);
    startTurn.onClick = [this] { Confirm(); };
    password.SetMasked(true);
    password.SetPlaceholder(LocalizationManager::Translate("txt-password"));
    password.onSubmit = [this](const QString&) { Confirm(); };
}

void HandOverPanel::OnShow() {
    LockingPanel::OnShow();
    // There must be a current player by the time the sheet opens: he is read without a check.
    const QString country = Session::now().currPlayer->Country.text();
    flag.SetPath("Flags/" + country);
    // The country's name is escaped because the label reads its text as markup.
    nextPlayer = LocalizationManager::Translate("txt-next human player playing") +
                 Markup::Escape(LocalizationManager::GetLocalizedCountry(country));
    explanation = LocalizationManager::Translate("txt-more 1 human game");
    password.SetValueWithoutNotify({});
}

void HandOverPanel::Confirm() {
    if (TurnManager::instance->CloseEndTurnPanel(password.value())) Hide();
    // Emptied after a refusal too, so a wrong password has to be typed anew. The field's listeners
    // aren't told.
    password.SetValueWithoutNotify({});
}
