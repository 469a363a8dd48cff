// Turns a unit into another class of its family: shows what it is beside what it would become, and the price.
#pragma once

#include "ui/battle/store/store.h"

// Declares the upgrade panel and the row for one offer in it. A row shares ownership of its
// offered unit, and the panel shares ownership of the unit to be upgraded. The selection is only a
// pointer to one of the rows, and the interface reads it again when refreshed is emitted.
// OpenPanelInUpgradeMode has to come before the other actions, since they work on the unit that it
// stores.
class UpgradeSlot : public QObject {
    Q_OBJECT
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Button, button)
    CONTROL(Label, unitName_text)
    CONTROL(Label, price_text)  // the difference
    Q_PROPERTY(bool isOwnClass MEMBER isOwnClass CONSTANT)

  public:
    UnitPortrait* portrait() { return &portrait_; }
    std::shared_ptr<Unit> unit;
    bool isOwnClass = false;

  private:
    UnitPortrait portrait_{this};
};

class UpgradePanel : public LockingPanel {
    Q_OBJECT
    CONTROL(Button, close)
    CONTROL(Dropdown, filterCountry_Dropdown)
    CONTROL(Picture, producerFlag)
    CONTROL_ROWS(UpgradeSlot, offers)
    Q_PROPERTY(QObject* selectedSlot READ selectedSlot NOTIFY refreshed)
    // The comparison.
    Q_PROPERTY(UnitPortrait* upgradeFromUnit READ upgradeFromUnit CONSTANT)
    Q_PROPERTY(UnitPortrait* upgradeIntoUnit READ upgradeIntoUnit CONSTANT)
    CONTROL(Label, fromName)
    CONTROL(Label, intoName)
    CONTROL_ROWS(UnitFigure, figures)
    CONTROL_ROWS(LoadoutSwitch, loadouts)
    CONTROL(Button, coreUnit_Button)
    // The price.
    CONTROL(Label, funds)
    CONTROL(Label, basketTotalPrice_Text)
    CONTROL(Label, manpower)
    CONTROL(Label, time)      // until the unit can fight again
    CONTROL(Label, obstacle)  // why the upgrade isn't possible
    CONTROL(Button, buy_button)

  public:
    static inline Handle<UpgradePanel> instance;

    void OpenPanelInUpgradeMode(const std::shared_ptr<Unit>& unit);
    void ClosePanel();
    void SelectUnit(UpgradeSlot& slot);
    void UpgradeUnit();

    // Typed as QObject to fit the property; null while nothing is selected.
    QObject* selectedSlot() const { return selectedSlot_; }
    UnitPortrait* upgradeFromUnit() { return &upgradeFromUnit_; }
    UnitPortrait* upgradeIntoUnit() { return &upgradeIntoUnit_; }

  Q_SIGNALS:
    void refreshed();

  protected:
    void OnCreate() override;
    void OnHide() override;

  private:
    Customer customer() const;
    void ListOffers();
    void SetOption(Loadout loadout);
    void ShowSelected();
    void RefreshLoadouts();
    void RefreshUpgradePrice();

    // Set on opening and reset in OnHide, so the private methods may rely on it only while the
    // panel is in use.
    std::shared_ptr<Unit> unitToUpgrade_;
    // Not owned: it has to be null before offers is cleared.
    UpgradeSlot* selectedSlot_ = nullptr;
    // Parallel to the entries of filterCountry_Dropdown.
    std::vector<Symbol> producers_;
    UnitPortrait upgradeFromUnit_{this};
    UnitPortrait upgradeIntoUnit_{this};
};
