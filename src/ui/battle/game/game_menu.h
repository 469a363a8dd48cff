// The menu of a running battle: save, settings, manual, and the ways out.
#pragma once

#include "host/controls/controls.h"
#include "host/input_lock.h"

class GameMenu : public LockingPanel {
    Q_OBJECT
    CONTROL(Button, resume)
    CONTROL(Button, quicksave)
    CONTROL(Button, saveLoad)
    CONTROL(Button, settings)
    CONTROL(Button, statistics)
    CONTROL(Button, manual)
    CONTROL(Button, forfeit)
    CONTROL(Button, mapEditor)
    CONTROL(Button, mainMenu)
    CONTROL(Button, quitGame)

  public:
    static inline Handle<GameMenu> instance;

    void ManageInGameMenu();  // opens it, unless something else lies open; closes it
    void GoToMainMenu();
    void QuitToMapEditor();

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
    void OnDestroy() override;
};
