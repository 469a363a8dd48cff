/*
 * Fills the manual with a topic for each tutorial page and opens it when the shell asks for it.
 * The panel halts the clock while it is shown and lets it run again when it is hidden.
 */
#include "ui/tutorial/manual_panel.h"

#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "ports/peers.h"
#include "ports/shell.h"
#include "ui/panel_button.h"
#include "ui/tutorial/tutorial_steps.h"
#include "ui/with_click.h"

static const InScene<ManualPanel> kManualPanelInScene({Scene::Game},
                                                      {.creation = Creation::Overlays, .isHidden = true});
// There is no `press`, so the bar gets no button for the manual; the entry only sets how the panel
// behaves beside others.
static const PanelButton kManualManners({.panel = [] { return ManualPanel::instance; },
                                         .outlivesTurn = true,
                                         .givesWay = true,
                                         .coversMap = true});

void ManualPanel::OnCreate() {
    instance = this;
    Install(Shell::ShowManual, [this] { Show(); });
    close.onClick = WithClick([this] { Hide(); });
    for (const TutorialPage& page : ManualPages()) {
        topics.Add([&](ManualTopic& topic) {
            Localize(topic.title, page.titleLocalizationID);
            Localize(topic.body, page.bodyLocalizationID);
        });
    }
}

// The game is halted, as it is behind the menu that opens the manual.
void ManualPanel::OnShow() {
    LockingPanel::OnShow();
    // In a realtime multiplayer battle the clock runs on, since the others are still playing.
    if (!Peers::IsRealtimeMultiplayer()) Clock::SetTimeScale(0);
}

void ManualPanel::OnHide() {
    LockingPanel::OnHide();
    // Sets normal speed whatever the scale was before, and in multiplayer too, where it wasn't
    // halted.
    Clock::SetTimeScale(1);
}
