// The lists of saved games: the main menu's loads them, the battle's also saves the running game. Both follow
// their folder while they are shown.
#pragma once

#include "host/controls/controls.h"
#include "host/controls/long_list.h"
#include "menus/menu_panel.h"
#include "menus/quick_press.h"
#include "menus/saves_folder.h"

class SaveRow : public LongListRow {
    Q_OBJECT
    CONTROL(Button, button)
    CONTROL(Label, name)
    CONTROL(Label, battle)  // the scenario, its turn and its nations
    CONTROL(Label, time)
    CONTROL(Label, heading)  // instead of a save: the folder of those below
};

class SavesMenu : public MenuPanel {
    Q_OBJECT
    CONTROL_LONG_LIST(SaveRow, saves)
    CONTROL(Label, empty)
    CONTROL(TextField, inputField)
    CONTROL(Button, saveButton)
    CONTROL(Button, loadButton)
    CONTROL(Button, renameButton)
    CONTROL(Button, deleteButton)
    CONTROL(Button, browse)
    Q_PROPERTY(int selectedPlace READ selectedPlace NOTIFY selectionChanged)

  public:
    void SetSaveChoice(const QString& path);  // selects the file; a quick second click loads it
    void Load();
    void RenameSave();          // to the name in the field
    void DeleteSave();          // asks first
    int selectedPlace() const;  // -1 for none

  Q_SIGNALS:
    void selectionChanged();

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
    void OnHide() override;

    void RefreshSaveList();  // when the folder has changed
    void Select(const QString& path);
    QString TypedName() const { return inputField.value().trimmed(); }
    virtual void RefreshButtons();

  private:
    struct Line {
        QString heading;
        SavedGame save;
    };

    void ShowLine(SaveRow& row, int place);
    void ConfirmSaveDeletion();
    const SavedGame* Selected() const;

    std::vector<SavedGame> found_;
    std::vector<Line> lines_;
    QString selected_;  // its path
    QuickPress press_;
    RunningRoutine watch_;
};

class LoadMenu : public SavesMenu {
    Q_OBJECT

  public:
    static inline Handle<LoadMenu> instance;

  protected:
    void OnCreate() override;
    void RefreshButtons() override;
};

class SaveMenu : public SavesMenu {
    Q_OBJECT

  public:
    static inline Handle<SaveMenu> instance;
    void Save();  // the running game; asks before it replaces a file

  protected:
    void OnCreate() override;
    void RefreshButtons() override;

  private:
    void SaveAs(const QString& name);
};
