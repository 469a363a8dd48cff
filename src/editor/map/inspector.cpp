/*
 * Shows the chosen hex and one tab's panel for it. Nothing is told when the choice changes:
 * OnFrame reads Hand::now().selectedPlacedTile each time and shows or hides the panels to match.
 * Tabs are known by their index in InspectorTab::all(), which is also the order of the dropdown's
 * options.
 */
#include "editor/map/inspector.h"

#include "core/world/tile.h"
#include "editor/map/hand.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ui/with_click.h"

static const InScene<Inspector> kInspectorInScene({Scene::MapEditor}, {.creation = Creation::Panels});

TileGO& TheHex() {
    return *Hand::now().selectedPlacedTile;
}

void Inspector::OnCreate() {
    instance = this;
    QStringList captions;
    for (const InspectorTab::Form& form : InspectorTab::all()) {
        captions << Translate(form.caption);
    }
    tabs.SetOptions(captions);
    LocalizeTooltip(close, "btn-close");
    // Only the choice is cleared; the next OnFrame then hides the panels.
    close.onClick = WithClick([] { Hand::now().selectedPlacedTile = nullptr; });
}

void Inspector::Open(const char* caption) {
    const auto& forms = InspectorTab::all();
    // Compares the text, since equal captions may lie at different addresses. An unknown caption
    // leaves the open tab as it is.
    const auto found = std::find_if(forms.begin(), forms.end(),
                                    [caption](auto& form) { return qstrcmp(form.caption, caption) == 0; });
    if (found != forms.end()) tabs.SetValue(int(found - forms.begin()));
}

void Inspector::ShowTab() {
    const TileGO* hex = Hand::now().selectedPlacedTile;
    int place = 0;
    for (const InspectorTab::Form& form : InspectorTab::all()) {
        // Without a hex the test stops early and hides every panel.
        form.panel()->SetShown(hex && place++ == tabs.value());
    }
}

void Inspector::OnHide() {
    for (const InspectorTab::Form& form : InspectorTab::all()) {
        if (Component* const panel = form.panel()) panel->Hide();
    }
}

void Inspector::OnFrame() {
    ShowTab();
    const TileGO* hex = Hand::now().selectedPlacedTile;
    close.SetVisible(hex != nullptr);
    if (!hex) return;
    const Tile& tile = *hex->tile;
    title = Markup::Escape(tile.CityName.isEmpty() ? tile.GetLocalizedDisplayName() : tile.CityName);
    place = Translate("txt-coordinates") + QString("%1, %2").arg(tile.PosX).arg(tile.PosY);
}
