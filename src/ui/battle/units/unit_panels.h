// A unit's figures: the card of the selected unit, a small one for the unit under the pointer, and the unit's
// history.
#pragma once

#include "host/controls/controls.h"
#include "host/input_lock.h"
#include "host/living.h"
#include "ui/battle/units/hero_bonuses.h"
#include "ui/glance.h"

// Declares three views of one unit and the small row types that they need. UnitPortrait is the
// shared piece: the hover card and the selected card each hold one as a member and hand it to the
// interface through a constant property, as list rows and the upgrade panel do too. The selected
// card is driven from outside, by a call in every frame, while the history is a locking panel that
// is opened for a given unit.
struct Unit;
class UnitGO;

// A unit's counter as a picture of two layers.
class UnitPortrait : public QObject {
    Q_OBJECT
    CONTROL(Picture, background)
    CONTROL(Picture, picture)

  public:
    using QObject::QObject;
    // Takes a reference, so there has to be a unit; the case without one belongs to Clear.
    void Show(const Unit& unit);
    // The upgrade panel calls this when no offer is selected, so that the counter of the previous
    // offer doesn't stay.
    void Clear();
};

class HoverUnitUI : public Component {
    Q_OBJECT
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Label, unitName_text)
    CONTROL(Label, owner)
    CONTROL(Label, HP_text)
    CONTROL(Label, armour_text)
    CONTROL(Label, softAttack_text)
    CONTROL(Label, hardAttack_text)
    CONTROL(Label, airAttack_text)
    CONTROL(Label, range_text)
    CONTROL(Label, entrenchment_text)
    CONTROL(Label, supplies_text)
    CONTROL(Picture, rank_image)
    CONTROL(Picture, unitTypeIcon_image)
    CONTROL(Picture, flag_image)

  public:
    UnitPortrait* portrait() { return &portrait_; }

  protected:
    void OnCreate() override;

  private:
    void Show(UnitGO& unitGO);
    void Close();

    // Both a member and a QObject child of the card. Members are destroyed before the QObject
    // base, and the portrait then leaves its parent's list of children, so it isn't deleted twice.
    UnitPortrait portrait_{this};
    Handle<UnitGO> previous_;
};

class SelectedUnitUI : public Component {
    Q_OBJECT
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(TextField, unitName_inputField)
    CONTROL(Label, HP_text)
    CONTROL(Label, armour_text)
    CONTROL(Label, MP_text)
    CONTROL(Label, fuel_text)
    CONTROL(Label, entrenchment_text)
    CONTROL(Label, ammo_text)
    CONTROL(Label, supplies_text)
    CONTROL(Label, softAttack_text)
    CONTROL(Label, hardAttack_text)
    CONTROL(Label, airAttack_text)
    CONTROL(Label, visibility_text)
    CONTROL(Label, range_text)
    CONTROL(Label, terrainModifier_text)
    CONTROL(Picture, rank_image)
    CONTROL(Picture, unitTypeIcon_image)
    CONTROL(Picture, flag_image)
    CONTROL(Label, halt_text)     // why the unit doesn't go on towards its waypoint
    CONTROL(Label, purpose_text)  // only for classes whose use nobody can guess
    CONTROL(Button, history)
    Q_PROPERTY(float health MEMBER health_ NOTIFY refreshed)  // 0 to 1

  public:
    static inline Handle<SelectedUnitUI> instance;
    UnitPortrait* portrait() { return &portrait_; }
    void Follow(UnitGO* unitGO);  // every frame, with the unit that the player commands; null hides the card

  Q_SIGNALS:
    void refreshed();

  protected:
    void OnCreate() override;

  private:
    void RefreshInfos();
    void RenameUnit(const QString& name);

    UnitPortrait portrait_{this};
    Handle<UnitGO> unitGO_;
    Glance unit_;
    Glance figures_, abilities_, journey_;
    // Assigning this in C++ doesn't tell the interface anything: refreshed has to be emitted
    // afterwards, as UnitRow::Show does for its own health.
    float health_ = 0;
};

class HistoryLine : public QObject {
    Q_OBJECT
    CONTROL(Label, text)
};

class KillCount : public QObject {
    Q_OBJECT
    CONTROL(Picture, icon)
    CONTROL(Label, number)
};

class UnitStatsPanelUI : public LockingPanel {
    Q_OBJECT
    CONTROL(Picture, flagImage)
    CONTROL(Label, unitName_text)
    CONTROL(Label, XP_text)
    CONTROL(Label, level_text)
    CONTROL_ROWS(KillCount, kills)
    CONTROL_ROWS(HistoryLine, history)
    CONTROL(Label, heroName_text)
    CONTROL(Picture, hero_image)
    CONTROL(HeroBonusesGO, heroBonuses)
    CONTROL(Button, close)

  public:
    static inline Handle<UnitStatsPanelUI> instance;
    // Needs an existing unit, unlike SelectedUnitUI::Follow, where null has a meaning.
    void Open(UnitGO& unitGO);

  protected:
    void OnCreate() override;

  private:
    void ShowKills(const Unit& unit);
};
