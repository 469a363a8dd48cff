/*
 * Runs the row of buttons that open a battle's panels. OnCreate binds one button to each
 * registered form that can be pressed, and on every frame each button asks its form again whether
 * it is shown, locked, badged or open. Apart from the buttons, the bar keeps the open panels in
 * the order they were opened, fed by their shownChanged signals from the first frame on. That
 * order decides which panel is covered, and so whether a button looks open and what a press on it
 * does.
 */
#include "ui/battle/panel_bar.h"

#include "battle/turn/told_turn.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/key_hint.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/translate.h"

static const InScene<PanelBar> kPanelBarInScene({Scene::Game}, {.creation = Creation::Overlays});

static bool IsOthersTurn() {
    return MustAwaitPeers() || Seats::now().isComputersTurn();
}

// Why the buttons are locked. In his own turn the player waits for what the host's events do.
static const char* WhyWait() {
    const Player* const player = Turn::now().currPlayer;
    return player && player->IsLocalClientPlayer() ? "txt-waiting for human player" : "error-not player turn";
}

void PanelBarButton::Offer(const PanelButton::Form& form) {
    form_ = &form;
    button.onClick = [this] { Press(); };
    Refresh();
}

void PanelBarButton::Refresh() {
    button.SetTooltip(WithKey(form_->tooltip, form_->key));
    button.SetVisible(!form_->isOffered || form_->isOffered());
    const Component* panel = form_->panel ? form_->panel() : nullptr;
    // A covered panel counts as not open, so its button offers to bring it up.
    const bool isOpen = panel && panel->shown() && !PanelBar::instance->IsCovered(*panel);
    const bool mustWait = form_->needsTurn && IsOthersTurn();
    // Waiting locks only the button of a panel that isn't open, so an open one can still be closed
    // during another's turn. The form's own refusal is asked in each other case.
    button.Refuse(mustWait && !isOpen ? Translate(WhyWait()) : form_->refusal ? form_->refusal() : QString());
    badge = form_->badge && !mustWait ? form_->badge() : QString();
    // The badge must be set first: a badge with text hides the sign that something is being made.
    const bool isMaking = form_->isMaking && !mustWait && badge.text().isEmpty() && form_->isMaking();
    const bool wasMaking = std::exchange(isMaking_, isMaking);
    // isMaking_ was exchanged in a statement of its own because || skips its right side; both new
    // values are stored before the signal goes out.
    if (std::exchange(isOpen_, isOpen) != isOpen || wasMaking != isMaking) Q_EMIT refreshed();
}

// Looks at visibility but not at a refusal, so a form's press has to check for itself whether it
// may act, as the store's does.
bool PanelBarButton::Answers() const {
    return form_->key && button.visible() && Input::WasPressed(PlayerSettings::Instance().*form_->key);
}

// A panel that lies below another one comes to the top: to close it there would change nothing to be seen.
void PanelBarButton::Press() const {
    Component* const panel = form_->panel ? form_->panel() : nullptr;
    // Hiding it first makes a press that toggles find the panel closed and open it again, which
    // puts it last in opened_.
    if (panel && PanelBar::instance->IsCovered(*panel)) panel->Hide();
    form_->press();
}

void PanelBar::OnCreate() {
    instance = this;
    for (const PanelButton::Form& form : PanelButton::all()) {
        if (form.press) buttons.Add([&](PanelBarButton& row) { row.Offer(form); });
    }
}

void PanelBar::OnFirstFrame() {
    for (const PanelButton::Form& form : PanelButton::all()) {
        Component* const panel = form.panel ? form.panel() : nullptr;
        if (!panel) continue;
        // Panels that were open before the connection send no signal for it, so they are entered
        // here.
        if (panel->shown()) opened_.push_back(&form);
        connect(panel, &Component::shownChanged, this, [this, &form, panel] {
            // Erased first in either case: a closed panel leaves the list, and a reopened one
            // moves to its end without standing there twice.
            std::erase(opened_, &form);
            if (!panel->shown()) return;
            opened_.push_back(&form);
            if (form.closesOthers) HandleMenuStacking(*panel);
        });
    }
}

// With the reserve opened first and the store after it, the store's coversMap covers the reserve.
// In the opposite order the reserve is not covered. A panel that isn't in the list never is.
bool PanelBar::IsCovered(const Component& panel) const {
    const auto lower =
        std::ranges::find_if(opened_, [&](const auto* form) { return form->panel() == &panel; });
    return lower != opened_.end() &&
           std::any_of(lower + 1, opened_.end(), [](const auto* form) { return form->coversMap; });
}

void PanelBar::HandleMenuStacking(const Component& opened) {
    for (const PanelButton::Form& form : PanelButton::all()) {
        Component* const panel = form.givesWay ? form.panel() : nullptr;
        if (panel && panel != &opened) panel->Hide();
    }
}

Button* PanelBar::ButtonOf(const Component& panel) {
    for (PanelBarButton& row : buttons) {
        if (row.Opens(panel)) return &row.button;
    }
    return nullptr;
}

bool PanelBar::IsPanelOpen() const {
    const auto& forms = PanelButton::all();
    return std::any_of(forms.begin(), forms.end(), [](const PanelButton::Form& form) {
        const Component* panel = form.panel && !form.staysOpen ? form.panel() : nullptr;
        return panel && panel->shown();
    });
}

static void ClosePanels(bool isTurnOver) {
    for (const PanelButton::Form& form : PanelButton::all()) {
        // outlivesTurn counts only when the turn ends; CloseAll closes those panels too.
        const bool stays = form.staysOpen || (isTurnOver && form.outlivesTurn);
        Component* const panel = form.panel && !stays ? form.panel() : nullptr;
        if (panel) panel->Hide();
    }
}

void PanelBar::CloseAll() {
    ClosePanels(false);
}
void PanelBar::CloseWithTurn() {
    ClosePanels(true);
}

void PanelBar::OnFrame() {
    for (PanelBarButton& button : buttons) button.Refresh();
}

void PanelBar::ReadKeys() {
    for (const PanelBarButton& button : buttons) {
        if (button.Answers()) button.Press();
    }
}
