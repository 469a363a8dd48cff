/*
 * Fills the price card that opens over the buttons of the command bar. Each button is tied to one
 * member function that writes its lines. Open takes the unit selected at that moment, works out
 * and draws its supply route, hides the optional lines, and then lets that function fill in and
 * show what applies. Hiding the card clears the supply line on the map.
 */
#include "ui/battle/units/resupply_cost.h"

#include "base/numbers.h"
#include "battle/selection.h"
#include "battle/supply/supply_routes.h"
#include "board/board.h"
#include "board/unit_go.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ui/battle/units/command_bar.h"

static const InScene<ResupplyCostGO> kResupplyCostGOInScene({Scene::Game}, {.creation = Creation::Overlays,
                                                                            .isHidden = true});

namespace {

// -40 (75% rate)
QString CostLine(const Unit& unit, int32_t cost) {
    // The cost is negated because it is money that leaves, and the rate loses its fraction instead
    // of being rounded: a cost of 40 at 75.9 gives -40 and 75.
    return QString::number(-cost) + " (" + Percent(QString::number(Truncate<int>(unit.SupplyPercentage))) +
           ' ' + Translate("tooltip-resupply rate") + ')';
}

}  // namespace

void ResupplyCostGO::OnCreate() {
    auto& bar = *Scenes::Root().Find<CommandBar>();
    const auto explain = [this](Button& button, void (ResupplyCostGO::*tell)(const Unit& unit)) {
        OpenOver(button, [this, tell] { Open(tell); });
        button.onClick += [this] { Hide(); };  // the service has been paid
    };
    explain(bar.resupplyHP_Button, &ResupplyCostGO::TellHealing);
    explain(bar.redeploy_Button, &ResupplyCostGO::TellRedeployment);
    explain(bar.resupplyAmmo_Button, &ResupplyCostGO::TellSupplies<&Unit::GetResupplyAmmoCost>);
    explain(bar.resupplyFuel_Button, &ResupplyCostGO::TellSupplies<&Unit::GetResupplyFuelCost>);
    explain(bar.resupplyBoth_Button, &ResupplyCostGO::TellSupplies<&Unit::GetResupplyAmmoAndFuelCost>);
}

void ResupplyCostGO::Open(void (ResupplyCostGO::*tell)(const Unit& unit)) {
    UnitGO* const selected = Selection::now().selectedUnitGO;
    if (!selected || selected->isMoving) return Hide();
    CalculateSupplyRoute(*selected);
    DrawSupplyLine(*selected);
    // The buttons share one card, so both optional lines start hidden. Otherwise a redeployment,
    // which writes only the money, would still show the health and manpower of an earlier healing.
    HP_text.SetVisible(false);
    manpowerCost_text.SetVisible(false);
    (this->*tell)(*selected->unit);
    Show();
}

void ResupplyCostGO::OnHide() {
    if (Board::instance) Board::instance->overlays.supplyLine = {};
}

void ResupplyCostGO::TellHealing(const Unit& unit) {
    const Rules& rules = Rules::now();
    HP_text = '+' + QString::number(unit.GetHealAmount());
    HP_text.SetVisible(true);
    moneyCost_text = CostLine(unit, unit.GetHealCost());
    // Manpower is priced for the same amount of health that the first line promises.
    manpowerCost_text = CostLine(unit, unit.GetResupplyManpowerCost(unit.GetHealAmount()));
    manpowerCost_text.SetVisible(rules.manpower && rules.finiteManpower);
}

void ResupplyCostGO::TellRedeployment(const Unit& unit) {
    moneyCost_text = QString::number(-unit.GetRedeployCost());
}

// The getter is a template argument, so each variant keeps the plain signature that Open takes.
template <int32_t (Unit::*cost)() const>
void ResupplyCostGO::TellSupplies(const Unit& unit) {
    moneyCost_text = CostLine(unit, (unit.*cost)());
}
