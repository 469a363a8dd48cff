// The main menu's way into the map editor: all maps, and a form for a new one.
#pragma once

#include "host/controls/form_fields.h"
#include "menus/menu_panel.h"
#include "menus/quick_press.h"
#include "menus/scenario_rows.h"
#include "menus/scenario_sheet.h"

#include <optional>

class MapEditorMenu : public MenuPanel {
    Q_OBJECT
    CONTROL(TextField, searchInputfield)
    CONTROL_ROWS(ScenarioRow, maps)
    CONTROL(Button, browse)  // copies a map from anywhere on the device into the list
    CONTROL(Label, selectedMap_name)
    CONTROL(ScenarioSheet, sheet)
    CONTROL(Button, modify_button)
    CONTROL(Button, delete_Button)
    CONTROL(CheckedField, mapName_inputfield)
    CONTROL(NumberField, inputX)
    CONTROL(NumberField, inputY)
    CONTROL(Button, newMap_button)

  public:
    static inline Handle<MapEditorMenu> instance;

    void RefreshListOfMaps();
    void MapChoice(const QFileInfo& file);  // a double click opens the map
    void ModifyMap();
    void NewMap();
    void DeleteMap();  // asks first
    void BrowseMaps();

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    void Choose(std::optional<QFileInfo> file);
    void ConfirmDeleteMap();
    void Import(const QString& path);
    QString SizeProblem(const NumberField& field) const;
    void LeadToLatestMap();
    Routine CR_CheckFiles();
    Routine CR_ShowMap(QFileInfo file);

    std::optional<QFileInfo> selectedMap_;
    QuickPress press_;
    RunningRoutine watching_, showing_;
};
