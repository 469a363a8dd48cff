// The interface around a battle, as others know it: keys become orders here, Escape closes what lies open.
// Each panel is a component of its own beside it.
#pragma once

#include "host/component.h"
#include "i18n/game_languages.h"

struct Unit;

class UIManager : public Component {
    Q_OBJECT

  public:
    static inline UIManager* instance = nullptr;

    // In this turn, up to the one that "next unit" has shown last, in the army's order.
    std::vector<std::weak_ptr<Unit>> passedUnits;
    bool _ascending = false;  // how the next heading sorts that is pressed, in any table of nations

    void ShowHideAllUnits(bool show);  // not while a computer plays or the selected unit is on its way
    void ShowHideAirGroundUnit();  // of two units on a hex the other one is seen; selecting one shows it too
    void SwitchNATOrepresentation();

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

  private:
    void RenameUnits();
    void ReadKeys();
    void Escape();

    GameLanguages language_{};  // of the units' names
};
