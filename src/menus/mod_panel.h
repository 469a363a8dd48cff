// The player's mods: every folder of them, which are switched on and in which order they load. It works on
// folders and names; what is loaded changes when the player applies it.
#pragma once

#include "menus/menu_panel.h"
#include "mods/mod_item.h"

class ModImport;

class ModSlotGO : public QObject {
    Q_OBJECT
    CONTROL(Label, modName_text)
    CONTROL(Label, place)              // in the order of loading
    CONTROL(Control, problem)          // what went wrong when the mod was loaded
    CONTROL(Button, mod_button)        // tells of the mod
    CONTROL(Button, manageMod_button)  // switches the mod on or off
    CONTROL(Button, openMod_button)
    CONTROL(Button, deleteMod_button)

  public:
    ModItem modItem;

    void UpdateDisplayName();
};

class ModPanelGO : public MenuPanel {
    Q_OBJECT
    CONTROL_ROWS(ModSlotGO, availableMods)
    CONTROL_ROWS(ModSlotGO, activeMods)
    CONTROL(TextField, modName_inputfield)
    CONTROL(Button, create_button)
    CONTROL(Button, import_button)
    CONTROL(Button, openFolder_button)
    CONTROL(Button, tutorial_button)
    CONTROL(Button, apply_button)

    CONTROL(Control, modInformationWindow)
    CONTROL(Label, modName_text)
    CONTROL(Label, modAuthor_text)
    CONTROL(Label, modVersion_text)
    CONTROL(Label, modDependencies_text)
    CONTROL(Label, modSupportedVersion_text)
    CONTROL(Label, modDescription_text)
    CONTROL(Label, modContent_text)  // what the mod changes
    CONTROL(Label, modProblems_text)
    CONTROL(Picture, thumbnail_image)

  public:
    static inline Handle<ModPanelGO> instance;

    void RefreshMods();
    void ToggleMod(const ModItem& mod);
    void ClickOnMod(const ModItem& mod);
    void DeleteMod(const ModItem& mod);  // asks first
    void CreateMod();
    void ImportModFolder();
    void ApplyChanges();
    void Leave() override;  // asks whether to apply changes that aren't applied yet

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
    void OnDestroy() override;

  private:
    Routine CR_CheckFiles();
    Routine CR_Import(std::shared_ptr<ModImport> import);
    void InstantiateSlot(Rows<ModSlotGO>& rows, const ModItem& item);
    void ShowThumbnail(const QString& path);
    void ConfirmDeleteMod(const ModItem& mod);

    QStringList hiddenMods_;  // whose manifest could not be written
    RunningRoutine import_;
    int loads_ = 0;  // hears of each load of the mods
};
