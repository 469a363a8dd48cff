/*
 * Offers the present map's name for a new save and checks what is typed on each frame, so the
 * field and the save button follow the text without a handler for changes.
 */
#include "editor/map/save_as_panel.h"

#include "core/persistence/game_data.h"
#include "editor/map/editor_button.h"
#include "editor/map/map_files.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ui/with_click.h"

static const InScene<SaveAsPanel> kSaveAsPanelInScene({Scene::MapEditor},
                                                      {.creation = Creation::Overlays, .isHidden = true});
static const EditorButton kSaveAsButton(
    {.group = EditorButton::File, .place = 30, .icon = "chevron", .tooltip = "tooltip-save as", .panel = [] {
         return Scenes::Root().Find<SaveAsPanel>();
     }});

void SaveAsPanel::OnCreate() {
    Localize(saveAs_inputField, "inpt-give map name");
    saveAs_inputField.SetLimit(100);
    // Return presses the button instead of saving by itself, so both ways run the same handler.
    saveAs_inputField.onSubmit = [this](const QString&) { save.Click(); };
    Localize(save, "btn-save");
    save.onClick = [this] { MapFiles::SaveMapAs(saveAs_inputField.value()); };
    Localize(convert, "btn-convert save to scenario");
    LocalizeTooltip(convert, "tooltip-convert save to scenario");
    convert.onClick = WithClick([] { MapFiles::ResetSaveToPlayableMap(); });
}

void SaveAsPanel::OnShow() {
    saveAs_inputField.SetValue(MapFiles::NameOf(*GameData::Instance().map));
}

void SaveAsPanel::OnFrame() {
    const QString problem = MapFiles::NameProblem(saveAs_inputField.value());
    // An empty field shows no complaint, as nothing has been typed yet, but the button is still
    // given the reason from `NameProblem`.
    saveAs_inputField.SetProblem(saveAs_inputField.value().isEmpty() ? QString() : problem);
    save.Refuse(problem);
}
