#include "editor/map/tools_panel.h"

#include "core/persistence/game_data.h"
#include "core/world/map.h"
#include "editor/map/editor_button.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "ports/sounds.h"

#include <algorithm>
#include <tuple>

static const InScene<ToolsPanel> kInScene({Scene::MapEditor}, {.creation = -4, .isHidden = true});
static const EditorButton kButton({.group = EditorButton::Windows,
                                   .place = 40,
                                   .icon = "hammer",
                                   .caption = "btn-map tools",
                                   .tooltip = "tooltip-map tools",
                                   .panel = [] { return Scenes::Root().Find<ToolsPanel>(); }});

static std::vector<MapTool::Form>& Forms() {
    static std::vector<MapTool::Form> forms;
    return forms;
}

MapTool::MapTool(Form form) {
    const auto after = [](const Form& one, const Form& other) {
        return std::tie(one.section, one.place) < std::tie(other.section, other.place);
    };
    auto& forms = Forms();
    forms.insert(std::upper_bound(forms.begin(), forms.end(), form, after), std::move(form));
}

const std::vector<MapTool::Form>& MapTool::all() {
    return Forms();
}

void MapToolRow::Offer(const MapTool::Form& form) {
    form_ = &form;
    Localize(button, form.caption);
    LocalizeTooltip(button, form.tooltip);
    button.onClick = [&form] {
        Sounds::PlayUISound("Click");
        form.press();
    };
}

void ToolsPanel::OnCreate() {
    for (const MapTool::Form& form : MapTool::all()) {
        tools.Add([&](MapToolRow& row) { row.Offer(form); });
    }
}

void ToolsPanel::OnFrame() {
    for (MapToolRow& row : tools) row.Refresh();
    const Map& map = *GameData::Instance().map;
    mapSize_Text =
        LocalizationManager::Translate("txt-map size") + QString("%1 x %2").arg(map.SizeX).arg(map.SizeY);
}
