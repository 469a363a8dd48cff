/*
 * Builds the map editor's overlay for work on the whole map: one row for each form in
 * MapTool::all(), then one row for each side of the map. OnCreate fills the rows once, and OnFrame
 * then reads refusals, tooltips and the size from the current map again and again, so nobody has
 * to tell the panel about a change. A side's row uses AdmitResize to preview the new size and
 * ResizeEditedMap to carry it out, both fed by the same Wish.
 */
#include "editor/map/tools_panel.h"

#include "core/world/map.h"
#include "editor/map/editor_button.h"
#include "editor/map/hand.h"
#include "editor/map/map_files.h"
#include "editor/map/map_size.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

static const InScene<ToolsPanel> kToolsPanelInScene({Scene::MapEditor},
                                                    {.creation = Creation::Overlays, .isHidden = true});
static const EditorButton kToolsButton({.group = EditorButton::Windows,
                                        .place = 40,
                                        .icon = "hammer",
                                        .caption = "btn-map tools",
                                        .tooltip = "tooltip-map tools",
                                        .panel = [] { return Scenes::Root().Find<ToolsPanel>(); }});

static QString TellSize(int columns, int rows) {
    return Translate("txt-map size") + QString("%1 x %2").arg(columns).arg(rows);
}

void MapToolRow::Offer(const MapTool::Form& form) {
    // The row keeps a pointer to the form and the click handler a reference, so the form has to
    // outlive the row.
    form_ = &form;
    Localize(button, form.caption);
    LocalizeTooltip(button, form.tooltip);
    button.onClick = WithClick([&form] {
        // This reads the first character, so a tool that needs no question must have an empty text
        // here, not a null pointer.
        if (!*form.question) return form.press();
        Dialogs::AskToDestroy(Translate(form.question), form.press);
    });
}

void MapToolRow::Refresh() {
    // Both callbacks are optional. A form without them leaves its button as it is.
    if (form_->refusal) button.Refuse(form_->refusal());
    if (form_->isPossible) button.SetInteractable(form_->isPossible());
}

void SideRow::Offer(MapSide which, const char* name) {
    which_ = which;
    Localize(side, name);
    count.filter = TextField::WholeNumber;
    count.SetLimit(4);
    count.SetRange(1, MapFiles::kMostSide);
    // The field starts with what a wish for one row or column really yields, and with 1 if that is
    // refused.
    count.SetValue(QString::number(AdmitResize(TheMap(), which, 1).value_or(1)));
    LocalizeTooltip(count, "tooltip-amount of tiles change");
    Localize(add, "btn-add");
    Localize(remove, "btn-remove");
    add.onClick = [this] { Resize(1); };
    remove.onClick = [this] { Resize(-1); };
}

std::optional<int> SideRow::Wish(int direction) const {
    const auto number = count.number();
    // With 5 in the field, add gives 5 and remove gives -5. A number below 1 gives 0 for both, so
    // a typed minus sign can't turn one button into the other.
    return number ? std::optional(*number < 1 ? 0 : direction * int(*number)) : std::nullopt;
}

// The buttons tell how large the map becomes: in the west there may be one column more than the author wrote.
void SideRow::Refresh() {
    const Map& map = TheMap();
    const bool isWidth = which_ == MapSide::LEFT || which_ == MapSide::RIGHT;
    for (const auto& [button, direction] : {std::pair(&add, 1), std::pair(&remove, -1)}) {
        // An empty field is asked about as 0. On a map of 30 x 20, a wish for 3 columns in the
        // west that is admitted as 4 shows "34 x 20".
        const auto change = AdmitResize(map, which_, Wish(direction).value_or(0));
        button->SetTooltip(
            change ? TellSize(map.SizeX + (isWidth ? *change : 0), map.SizeY + (isWidth ? 0 : *change))
                   : Translate("error-invalid input resize"));
    }
}

// The resized map is opened anew, but the author keeps his tool and this panel.
void SideRow::Resize(int direction) {
    Sounds::PlayUISound("Click");
    const auto wish = Wish(direction);
    if (!wish) return;
    Hand hand = Hand::now();
    // The copied hand outlives the old map, so it must not carry along a hex or a unit of that
    // map.
    hand.selectedPlacedTile = nullptr;
    hand.selectedUnitForRename.reset();
    // The callback holds a copy of the hand and no `this`. The panel is looked up only when the
    // deferred call runs, so nothing here depends on this row living through the reopening.
    ResizeEditedMap(which_, *wish, [hand] {
        Hand::now() = hand;
        Scenes::Root().CallLater("ShowTools", 0, [] { Scenes::Root().Find<ToolsPanel>()->Show(); });
    });
}

void ToolsPanel::OnCreate() {
    for (const MapTool::Form& form : MapTool::all()) {
        tools.Add([&](MapToolRow& row) { row.Offer(form); });
    }
    const std::pair<MapSide, const char*> kSides[] = {{MapSide::UP, "txt-north side"},
                                                      {MapSide::DOWN, "txt-south side"},
                                                      {MapSide::LEFT, "txt-west side"},
                                                      {MapSide::RIGHT, "txt-east side"}};
    for (const auto& [side, name] : kSides) sides.Add([&](SideRow& row) { row.Offer(side, name); });
}

void ToolsPanel::OnFrame() {
    for (MapToolRow& row : tools) row.Refresh();
    for (SideRow& row : sides) row.Refresh();
    mapSize_Text = TellSize(TheMap().SizeX, TheMap().SizeY);
}
