// An offer as it lies on the store's shelf: picture, price, and signs of what it can do.
#pragma once

#include "battle/purchase/loadouts.h"
#include "battle/purchase/offers.h"
#include "ui/battle/units/unit_panels.h"

#include <QStringList>

class UnitStoreSlotGO : public QObject {
    Q_OBJECT
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Button, slot_button)
    CONTROL(Button, buy_button)
    CONTROL(Label, unitName_text)
    CONTROL(Label, displayName_text)  // of ships, the kind: "DD"
    CONTROL(Label, price_text)
    CONTROL(Label, manpowerCost_text)
    CONTROL(Label, unitPurchaseLimitAmount_text)  // how many were bought and chosen, of how many
    Q_PROPERTY(bool isPaidWithPoints MEMBER isPaidWithPoints NOTIFY refreshed)
    Q_PROPERTY(bool isTooExpensive MEMBER isTooExpensive NOTIFY refreshed)
    Q_PROPERTY(bool isLimitReached MEMBER isLimitReached NOTIFY refreshed)
    Q_PROPERTY(bool isCoreUnit MEMBER isCoreUnit NOTIFY refreshed)
    Q_PROPERTY(QStringList abilities MEMBER abilities NOTIFY refreshed)  // icons
    Q_PROPERTY(QStringList loads MEMBER loads NOTIFY refreshed)  // pictures of what was added to the unit

  public:
    UnitPortrait* portrait() { return &portrait_; }
    void SetUpSlot(const std::shared_ptr<Unit>& offer, const Customer& customer);
    void RefreshValues(const Customer& customer);

    std::shared_ptr<Unit> unit;
    bool isPaidWithPoints = false;
    bool isTooExpensive = false;
    bool isLimitReached = false;
    bool isCoreUnit = false;
    QStringList abilities;
    QStringList loads;

  Q_SIGNALS:
    void refreshed();

  private:
    UnitPortrait portrait_{this};
};

// What a unit can do that others of its family can't.
struct UnitAbility {
    const char* icon;
    const char* text;  // the key
    bool (*isThere)(const Unit& unit);
};
std::vector<UnitAbility> GetAbilities(const Unit& unit);

QString GetLoadoutPicture(Loadout loadout, const Unit& unit);
QStringList GetLoadPictures(const Unit& unit);  // of all that was added to the unit
const char* GetLoadoutText(Loadout loadout);    // the key of the text that explains it
std::vector<Loadout> GetOfferedLoadouts(const Customer& customer, const Unit& unit);
