#include "editor/map/tools_panel.h"

#include "core/persistence/game_data.h"
#include "core/world/map.h"
#include "editor/map/editor_button.h"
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

void MapToolRow::Offer(const MapTool::Form& form) {
    form_ = &form;
    Localize(button, form.caption);
    LocalizeTooltip(button, form.tooltip);
    button.onClick = WithClick([&form] {
        if (!*form.question) return form.press();
        Dialogs::AskToDestroy(Translate(form.question), form.press);
    });
}

void MapToolRow::Refresh() {
    if (form_->refusal) button.Refuse(form_->refusal());
    if (form_->isPossible) button.SetInteractable(form_->isPossible());
}

void ToolsPanel::OnCreate() {
    for (const MapTool::Form& form : MapTool::all()) {
        tools.Add([&](MapToolRow& row) { row.Offer(form); });
    }
    AddSide(MapSide::UP, "txt-north side");
    AddSide(MapSide::DOWN, "txt-south side");
    AddSide(MapSide::LEFT, "txt-west side");
    AddSide(MapSide::RIGHT, "txt-east side");
}

void ToolsPanel::AddSide(MapSide side, const char* name) {
    sides.Add([&](SideRow& row) {
        Localize(row.side, name);
        row.count.filter = TextField::WholeNumber;
        row.count.SetLimit(4);
        row.count.SetRange(1, MapFiles::kMostSide);
        row.count.SetValue("1");
        LocalizeTooltip(row.count, "tooltip-amount of tiles change");
        Localize(row.add, "btn-add");
        Localize(row.remove, "btn-remove");
        const auto resize = [side, &row](int direction) {
            return [side, &row, direction] {
                Sounds::PlayUISound("Click");
                if (const auto count = row.count.number())
                    ResizeEditedMap(side, *count < 1 ? 0 : direction * int(*count));
            };
        };
        row.add.onClick = resize(1);
        row.remove.onClick = resize(-1);
    });
}

void ToolsPanel::OnFrame() {
    for (MapToolRow& row : tools) row.Refresh();
    const Map& map = *GameData::Instance().map;
    mapSize_Text = Translate("txt-map size") + QString("%1 x %2").arg(map.SizeX).arg(map.SizeY);
}
