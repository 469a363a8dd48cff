// The buttons of a battle: what the selected unit can do, which units to look at, and the end of the turn.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

#include <QRectF>

class UnitGO;
struct Refusal;

class CommandBar : public Component {
    Q_OBJECT
    // For the selected unit.
    CONTROL(Button, undo_Button)
    CONTROL(Button, sleeping_Button)
    CONTROL(Button, resupplyHP_Button)
    CONTROL(Button, resupplyAmmo_Button)
    CONTROL(Button, resupplyFuel_Button)
    CONTROL(Button, resupplyBoth_Button)
    CONTROL(Button, embarkDisembark_Button)
    CONTROL(Button, blowRepairBridge_Button)
    CONTROL(Button, diveSurface_Button)
    CONTROL(Button, showDropZone_Button)
    CONTROL(Button, upgrade_button)
    CONTROL(Button, redeploy_Button)
    CONTROL(Button, disband)
    CONTROL(Button, unselect)
    CONTROL(Button, otherUnit)  // selects the unit that shares its hex
    Q_PROPERTY(bool hasUnit MEMBER hasUnit_ NOTIFY refreshed)
    Q_PROPERTY(int sleep MEMBER sleep_ NOTIFY refreshed)          // AsleepStates
    Q_PROPERTY(int transport MEMBER transport_ NOTIFY refreshed)  // Transport
    // For the whole army.
    CONTROL(Button, previousUnit)
    CONTROL(Button, nextUnit)
    CONTROL(Label, idleUnits)  // how many units still have something to do
    CONTROL(Button, endTurn)
    Q_PROPERTY(bool isAllDone MEMBER isAllDone_ NOTIFY refreshed)  // no unit can act any more
    // While a computer plays.
    CONTROL(Label, playing)  // whose turn it is
    CONTROL(Slider, loadingBar)
    CONTROL(Button, aiSpeed)  // shows the computer's moves or skips them
    Q_PROPERTY(bool isFast MEMBER isFast_ NOTIFY refreshed)

  public:
    static inline Handle<CommandBar> instance;

    void ResupplyHP();
    void ResupplyAmmo();
    void ResupplyFuel();
    void ResupplyAmmoAndFuel();

    // `share` of the screen: how far the view must move up, so that nothing covers what the selected unit can
    // reach.
    Q_INVOKABLE void LiftView(double share);

  Q_SIGNALS:
    void refreshed();
    // The camera has come to rest on a newly selected unit. Both places are shares of the screen, from its
    // upper left.
    void unitFound(QRectF unit, QRectF surroundings);

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void ShowOrders(const UnitGO& unitGO);
    void RefreshTurn();
    void FindUnit(const UnitGO* selected);

    bool hasUnit_ = false;
    int sleep_ = 0;
    int transport_ = 0;
    bool isFast_ = false;
    bool isAllDone_ = false;
    // Until then the bar still shows the player's own turn while events run: the host mostly answers at once.
    double ownUntil_ = 0;
    const UnitGO* followed_ = nullptr;  // only compared
    bool isLookedFor_ = false;
    QPointF view_;  // where the camera was in the last frame
};
