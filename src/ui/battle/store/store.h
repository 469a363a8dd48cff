// The store: the units that a nation can buy, each with what can be added to it, and the basket with what it
// costs and leaves. In the map editor it also places units and picks the unit of an event.
#pragma once

#include "battle/purchase/basket.h"
#include "host/input_lock.h"
#include "ui/battle/store/store_slot.h"
#include "ui/battle/store/unit_families.h"
#include "ui/battle/units/unit_figures.h"

class LoadoutSwitch : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    CONTROL(Picture, image)
    Q_PROPERTY(bool isOn MEMBER isOn NOTIFY changed)

  public:
    Loadout loadout{};
    bool isOn = false;

  Q_SIGNALS:
    void changed();
};

class UnitRule : public QObject {
    Q_OBJECT
    CONTROL(Label, text)
    Q_PROPERTY(QString icon MEMBER icon CONSTANT)

  public:
    QString icon;
};

class BasketSlot : public QObject {
    Q_OBJECT
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Button, duplicate)
    CONTROL(Button, remove)
    CONTROL(Label, price_text)
    Q_PROPERTY(bool isCoreUnit MEMBER isCoreUnit CONSTANT)
    Q_PROPERTY(QStringList loads MEMBER loads CONSTANT)  // pictures of what was added to the unit

  public:
    UnitPortrait* portrait() { return &portrait_; }
    bool isCoreUnit = false;
    QStringList loads;

  private:
    UnitPortrait portrait_{this};
};

// Money, men or headquarters points: how much the nation has, what the basket takes and what is left.
class StoreAccount : public QObject {
    Q_OBJECT
    CONTROL(Label, caption)  // only shown where the sign alone tells too little
    CONTROL(Label, funds)
    CONTROL(Label, cost)
    CONTROL(Label, left)
    Q_PROPERTY(QString icon MEMBER icon CONSTANT)
    Q_PROPERTY(bool isShort MEMBER isShort NOTIFY changed)

  public:
    QString icon;
    bool isShort = false;

  Q_SIGNALS:
    void changed();
};

class StoreGO : public LockingPanel {
    Q_OBJECT
    CONTROL(Button, close)
    // The shelf.
    CONTROL(UnitFamilies, families)
    CONTROL(Dropdown, filterCountry_Dropdown)
    CONTROL(Picture, producerFlag)
    CONTROL_ROWS(UnitStoreSlotGO, offers)
    // The selected offer, and beside it the one under the pointer or the keyboard.
    Q_PROPERTY(QObject* selectedSlot READ selectedSlot NOTIFY refreshed)
    CONTROL(Label, productionYear)
    CONTROL_ROWS(UnitFigure, figures)
    CONTROL(FigureColumns, compared)
    CONTROL_ROWS(LoadoutSwitch, loadouts)
    CONTROL_ROWS(UnitRule, rules)
    CONTROL(Button, coreUnit_Button)
    CONTROL(Button, add)
    // The basket.
    CONTROL_ROWS(BasketSlot, basketSlots)
    CONTROL(Label, emptyBasket)  // what to do next
    CONTROL_ROWS(StoreAccount, accounts)
    CONTROL(Dropdown, recipient)  // in the map editor: the nation that gets the units
    CONTROL(Button, buy_button)

  public:
    static inline Handle<StoreGO> instance;
    using Picked = std::function<void(const std::shared_ptr<Unit>& unit)>;

    void ManageStorePanel();  // opens or closes it for the person whose turn it is
    void OpenPanelInPurchaseMode();
    // In the map editor: offers what that nation can have, and closes once a unit is picked.
    void OpenPanelInEventMode(Player& nation, Picked picked);
    void CloseStorePanel();

    void SelectFilter(Symbol filter);
    void SelectCountryFilter(Symbol country);
    void SelectUnit(UnitStoreSlotGO& slot);
    void SetOptionUnit(UnitStoreSlotGO& slot, Loadout loadout);
    void AddToBasket(const Unit& offer);
    void BuyAll();

    const Basket& unitsBasket() const { return unitsBasket_; }
    QObject* selectedSlot() const { return selectedSlot_; }

  Q_SIGNALS:
    void refreshed();
    void listed();  // the shelf shows other offers

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    Player* nation() const;  // the one that buys here
    Customer customer() const;
    void OpenBasketOf(Player& nation);
    void OfferRecipients();
    void BuyFor(Player& nation);
    void SetupCountries();
    void SetupUnitsHeader();
    void PopulateAllUnitSlots();
    void WarnOfDates() const;
    void ShowSelectedUnit();
    void ShowRules(const Unit& unit);
    void RefreshSelectedUnit();               // after a change to the selected unit
    void CompareWith(UnitStoreSlotGO* slot);  // null shows only the selected unit
    void StopComparing(const UnitStoreSlotGO& slot);
    void WarnIfNowhereToDeploy(const Unit& offer) const;
    void RemoveUnitFromBasket(const std::shared_ptr<Unit>& unit);
    void DuplicateBasketUnit(const std::shared_ptr<Unit>& unit);
    void AddBasketSlot(const std::shared_ptr<Unit>& unit);
    void RefreshAfterBasket();  // shows anew what depends on the basket
    void RefreshAccounts();
    void AfterPurchase();

    Symbol filterType_ = "FilterInfantry";
    Symbol producer_;                // the country whose units are shown
    std::vector<Symbol> producers_;  // as the chooser lists them
    Basket unitsBasket_;
    Symbol basketOwner_;  // the nation that filled the basket
    int32_t shownMoney_ = 0;
    UnitStoreSlotGO* selectedSlot_ = nullptr;
    const UnitStoreSlotGO* comparedSlot_ = nullptr;
    Picked picked_;
    Player* pickedFor_ = nullptr;
};
