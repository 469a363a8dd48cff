// A panel of the main menu, such as the list of scenarios. One at a time is shown, in a MenuFrame; its close
// button and Escape lead back to the menu. Some lie over the menu of a battle as well. It stands hidden in
// the scene:
//
//     static const InScene<SettingsMenu> kSettingsMenuInScene({Scene::MainMenu}, {.isHidden = true});
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"
#include "host/input_lock.h"

class MenuPanel : public LockingPanel {
    Q_OBJECT

  public:
    Q_INVOKABLE void GoBack();
    // Escape belongs to the panel now, as while it waits for a key.
    virtual bool HoldsEscape() const { return false; }
    virtual void Leave() { Hide(); }  // the player closes it

  protected:
    void OnShow() override;  // an override of these two calls them
    void OnHide() override;
};
