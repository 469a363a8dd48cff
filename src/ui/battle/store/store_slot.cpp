/*
 * Fills one offer on the store's shelf and answers which abilities and loadouts a unit shows. Two
 * constant tables drive this: one pairs an ability's icon and text key with a test on the unit,
 * the other pairs a loadout with its picture and text key. SetUpSlot stores the unit and sets what
 * stays the same for that offer, then hands over to RefreshValues, which works out price, limit
 * and refusal from the customer's nation and basket. RefreshValues can run again alone whenever
 * those change.
 */
#include "ui/battle/store/store_slot.h"

#include "battle/purchase/basket.h"
#include "board/sprites.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_expenses.h"
#include "host/assets.h"
#include "i18n/translate.h"

namespace {

// The tests capture nothing, so each converts to the plain function pointer that UnitAbility
// holds. The order of the rows is the order in which GetAbilities returns them.
constexpr UnitAbility kAbilities[] = {
    {"recon", "tooltip-recon unit option", [](const Unit& unit) { return unit.IsRecon; }},
    {"flame", "tooltip-flamethrower option", [](const Unit& unit) { return unit.HasFlamethrower; }},
    {"seaplane", "tooltip-catapultable plane option",
     [](const Unit& unit) { return unit.IsCatapultPlane || unit.CanCatapultPlanes; }},
    {"anchor", "tooltip-carrier plane option", [](const Unit& unit) { return unit.CanBeRefueledOnCarrier; }},
    {"parachute", "tooltip-paratrooper option", [](const Unit& unit) { return unit.IsParatrooper; }},
    {"skull", "tooltip-permanent death option", [](const Unit& unit) { return unit.PermanentDeath; }},
    {"flask", "tooltip-prototype", [](const Unit& unit) { return unit.IsPrototype; }},
    {"carrier", "tooltip-is carrier", [](const Unit& unit) { return unit.IsCarrier; }},
    {"radar", "tooltip-radar", [](const Unit& unit) { return unit.IsRADAR; }},
    {"sonar", "tooltip-sonar", [](const Unit& unit) { return unit.HasSonar; }},
    {"handshake", "tooltip-convoys", [](const Unit& unit) { return unit.IsConvoy; }},
};

struct LoadoutLook {
    Loadout loadout;
    const char* picture;
    const char* text;
};
// The row order decides the order of both the pictures of added loadouts and the offered loadouts.
// Political has no picture here because its picture depends on the unit's country;
// GetLoadoutPicture handles it.
constexpr LoadoutLook kLoadouts[] = {
    {Loadout::Veteran, "UI/Ranks/Outline/3", "tooltip-veterans option"},
    {Loadout::Winter, "UI/Options/Winter", "tooltip-winter trained option"},
    {Loadout::Mountaineer, "UI/Options/Mountaineer", "tooltip-mountaineer option"},
    {Loadout::Political, nullptr, "tooltip-political unit option"},
    {Loadout::Horse, "UI/Options/Horse", "tooltip-horse option"},
    {Loadout::Motorized, "UI/Options/Motorized", "tooltip-motorized option"},
    {Loadout::Mechanized, "UI/Options/Mechanized", "tooltip-mechanized option"},
    {Loadout::DropTank, "UI/Options/Drop tank", "tooltip-drop tank option"},
    {Loadout::Bombs, "UI/Options/Bombs", "tooltip-bomb option"},
    {Loadout::Rockets, "UI/Options/Rockets", "tooltip-rocket option"},
    {Loadout::Torpedo, "UI/Options/Torpedo", "tooltip-torpedo load"},
    {Loadout::AtomBomb, "UI/Options/Atomic bomb", "tooltip-atom bomb option"},
};

// The loadout must have a row in kLoadouts, because the search result is dereferenced at once. A
// new Loadout value therefore needs its row before it is passed here.
const LoadoutLook& LookOf(Loadout loadout) {
    return *std::find_if(std::begin(kLoadouts), std::end(kLoadouts),
                         [&](const LoadoutLook& look) { return look.loadout == loadout; });
}

// Too many were bought before, or chosen now; the readout tells both together.
bool IsSoldOut(const Unit& offer, const Customer& customer) {
    // When a unit is upgraded within its own class, the nation's earlier purchases don't block the
    // offer; the count in the basket still does.
    const bool isOwnClass = customer.toUpgrade && customer.toUpgrade->Name == offer.Name;
    // A maximum below 1 means no limit, so such an offer is never sold out.
    return offer.MaxPurchaseTime >= 1 &&
           (CountInBasket(customer.basket, offer.Name) >= offer.MaxPurchaseTime ||
            (!isOwnClass && customer.nation.HasReachedMaxPurchaseLimit(offer)));
}

}  // namespace

std::vector<UnitAbility> GetAbilities(const Unit& unit) {
    std::vector<UnitAbility> abilities;
    std::copy_if(std::begin(kAbilities), std::end(kAbilities), std::back_inserter(abilities),
                 [&](const UnitAbility& ability) { return ability.isThere(unit); });
    return abilities;
}

QString GetLoadoutPicture(Loadout loadout, const Unit& unit) {
    // Political must be sorted out before the table is used, as its row holds a null picture.
    if (loadout != Loadout::Political) return LookOf(loadout).picture;
    if (unit.Country == Countries::SovietUnion) return "UI/Political units/Guards";
    return PlayerSettings::Instance().CensoredGermany ? "UI/Political units/Censored SS"
                                                      : "UI/Political units/SS";
}

QStringList GetLoadPictures(const Unit& unit) {
    QStringList pictures;
    for (const LoadoutLook& look : kLoadouts) {
        if (HasLoadout(unit, look.loadout)) pictures << GetLoadoutPicture(look.loadout, unit);
    }
    return pictures;
}

const char* GetLoadoutText(Loadout loadout) {
    return LookOf(loadout).text;
}

std::vector<Loadout> GetOfferedLoadouts(const Customer& customer, const Unit& unit) {
    std::vector<Loadout> offered;
    for (const LoadoutLook& look : kLoadouts) {
        if (IsLoadoutOffered(customer, unit, look.loadout)) offered.push_back(look.loadout);
    }
    return offered;
}

// Call this once for a slot: the ability icons are appended to the list, so a second call would
// show them twice.
void UnitStoreSlotGO::SetUpSlot(const std::shared_ptr<Unit>& offer, const Customer& customer) {
    unit = offer;
    portrait_.background.SetPath(Assets::PathOf(Utils::GetUnitBackground(*offer, customer.nation.Country)));
    portrait_.picture.SetPath(Assets::PathOf(Utils::GetUnitSprite(*offer)));
    unitName_text = Markup::Escape(Unit::TryTranslateUnitName(offer->Name));
    displayName_text = offer->IsConvoy ? QString() : Markup::Escape(offer->GetCounterDisplayName());
    // Must be set before RefreshValues, which uses it to choose the funds to compare and the
    // reason for a refusal.
    isPaidWithPoints = IsPaidWithPoints(*offer);
    for (const UnitAbility& ability : GetAbilities(*offer)) abilities << ability.icon;
    slot_button.SetTooltip(offer->GetInformationRules().isEmpty()
                               ? offer->GetDeploymentRule()
                               : offer->GetInformationRules() + "\n\n" + offer->GetDeploymentRule());
    buy_button.SetTooltip(Translate("tooltip-add to basket"));
    price_text.SetTooltip(isPaidWithPoints ? Translate("txt-command points") : QString());
    unitPurchaseLimitAmount_text.SetTooltip(Translate("tooltip-purchase limit"));
    RefreshValues(customer);
}

// Needs the unit that SetUpSlot stored, and reads the unit's present cost and loadouts, so it also
// picks up changes made to the unit since.
void UnitStoreSlotGO::RefreshValues(const Customer& customer) {
    const Player& nation = customer.nation;
    price_text = QString::number(unit->Cost);
    manpowerCost_text = unit->GetFormattedManpowerCost();
    manpowerCost_text.SetVisible(Rules::now().manpower);
    // Earlier purchases and the basket are added up: with 2 bought, 1 in the basket and a maximum
    // of 4, the label reads 3/4.
    const int chosen = CountBought(nation, unit->Name) + CountInBasket(customer.basket, unit->Name);
    unitPurchaseLimitAmount_text = QString::number(chosen) + '/' + QString::number(unit->MaxPurchaseTime);
    unitPurchaseLimitAmount_text.SetVisible(unit->MaxPurchaseTime >= 1);
    isLimitReached = IsSoldOut(*unit, customer);
    const int32_t funds = isPaidWithPoints ? nation.HighCommandPoints : nation.MoneyAmount;
    // Funds equal to the cost are enough: 120 pays for 120, but 119 does not. Price is no obstacle
    // for a customer who pays nothing or who is upgrading a unit.
    isTooExpensive = !customer.paysNothing && !customer.toUpgrade && funds < unit->Cost;
    const char* const reason = isPaidWithPoints ? "error-not enough hq points" : "refusal.no funds";
    const QString limit =
        customer.basket ? AskAddToBasket(customer, *customer.basket, *unit).text() : QString();
    // Lack of funds takes precedence over the basket's own answer, which is only asked for if the
    // customer has a basket.
    buy_button.Refuse(isTooExpensive ? Translate(reason) : limit);
    isCoreUnit = unit->IsCoreUnit;
    loads = GetLoadPictures(*unit);
    // Comes last because the fields are written directly; this one signal announces them all,
    // including the abilities and isPaidWithPoints set in SetUpSlot.
    Q_EMIT refreshed();
}
