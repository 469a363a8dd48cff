/*
 * Fills the editor's bar with a button for each registered form and keeps the buttons, the map's
 * name and its creation time current. A click runs the form's own action or else toggles its panel
 * through Press(), which closes the open panels first, so that one opened from here stands alone.
 * State isn't pushed to the buttons: OnFrame() asks the forms again each frame.
 */
#include "editor/map/editor_bar.h"

#include "core/persistence/game_data.h"
#include "core/settings/key_hint.h"
#include "core/world/map.h"
#include "editor/map/hand.h"
#include "editor/map/map_files.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/sounds.h"

static const InScene<EditorBar> kEditorBarInScene({Scene::MapEditor}, {.creation = Creation::Panels});

namespace {

Component* PanelOf(const EditorButton::Form& form) {
    return form.panel ? form.panel() : nullptr;
}

void Press(const EditorButton::Form& form) {
    if (form.press) return form.press();
    Sounds::PlayUISound("Click");
    Component* const panel = PanelOf(form);
    // Read before CloseWindow(), which hides this panel too: asked afterwards, a click on the
    // button of an open panel would open it again.
    const bool opens = panel && !panel->shown();
    EditorBar::instance->CloseWindow();
    if (opens) {
        Hand::now().DropTool();
        panel->Show();
    }
}

}  // namespace

// Keeps the address of the form, here and in the click handler, so the form must outlive the
// button.
void EditorBarButton::Offer(const EditorButton::Form& form) {
    form_ = &form;
    if (*form.caption) Localize(button, form.caption);
    button.onClick = [&form] { Press(form); };
    Refresh();
}

void EditorBarButton::Refresh() {
    button.SetTooltip(form_->explain ? form_->explain() : WithKey(form_->tooltip, form_->bound));
    button.Refuse(form_->refusal ? form_->refusal() : QString());
    const Component* panel = PanelOf(*form_);
    const bool isLit = (panel && panel->shown()) || (form_->isOn && form_->isOn());
    // Refresh() runs each frame, so the signal is sent just when the light changes.
    if (std::exchange(isLit_, isLit) != isLit) Q_EMIT refreshed();
}

void EditorBar::OnCreate() {
    instance = this;
    for (const EditorButton::Form& form : EditorButton::all()) {
        buttons.Add([&](EditorBarButton& row) { row.Offer(form); });
    }
}

bool EditorBar::CloseWindow() {
    bool closed = false;
    for (const EditorButton::Form& form : EditorButton::all()) {
        Component* const panel = PanelOf(form);
        if (!panel || !panel->shown()) continue;
        panel->Hide();
        closed = true;
    }
    return closed;
}

void EditorBar::OpenFirstWindow() {
    for (const EditorButton::Form& form : EditorButton::all()) {
        // Goes through Press() like a click, so the tool in hand is dropped when the window opens.
        if (form.group == EditorButton::Windows && PanelOf(form)) return Press(form);
    }
}

void EditorBar::OnFrame() {
    for (EditorBarButton& row : buttons) row.Refresh();
    const Map& map = *GameData::Instance().map;
    mapName = Markup::Escape(map.IsTitled() ? LocalizedScenario(map.ScenarioName) : EditedMap::mapName);
    const int seconds = int(map.CreationTotalTime);
    const auto two = [](int number) { return QString("%1").arg(number, 2, 10, QChar('0')); };
    // 3725 seconds give 3725 / 60 % 60 = 2 and 3725 % 60 = 5, shown as 1h 02min 05s. Below an hour
    // the hours are left out, below a minute the minutes too.
    const QString minutes = two(seconds / 60 % 60) + "min " + two(seconds % 60) + 's';
    mapCreationTime_text =
        Translate("txt-map creation time") + (seconds >= 3600 ? QString("%1h ").arg(seconds / 3600) + minutes
                                              : seconds >= 60 ? minutes
                                                              : two(seconds) + 's');
}
