/*
 * Lets the player exchange a unit for another class, or refit it within its own. Opening the panel
 * stores the unit and the producing countries, ListOffers makes one row for each offer of the
 * chosen country, and each change of the selection goes through ShowSelected, which redraws the
 * comparison, the loadouts and the price. Loadouts are switched on the offered unit itself, so
 * that prices and previews are computed from it. Nothing happens to the player's unit until
 * UpgradeUnit, and hiding the panel drops the unit and the offers.
 */
#include "ui/battle/units/upgrade_panel.h"

#include "battle/unit_upgrade.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "host/memory_manager.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/panel_button.h"
#include "ui/with_click.h"

static const InScene<UpgradePanel> kUpgradePanelInScene({Scene::Game},
                                                        {.creation = Creation::Overlays, .isHidden = true});
// The panel is looked up through a function because instance is set only in OnCreate, after this
// static object has been built.
static const PanelButton kUpgradeManners({.panel = [] { return UpgradePanel::instance; }, .coversMap = true});

namespace {

QString NameOf(const Unit& unit) {
    return Markup::Escape(Unit::TryTranslateUnitName(unit.Name));
}

// A cost has a minus, a refund a plus.
QString Change(int32_t cost) {
    // The sign shows the effect on the player's funds: a cost of 150 gives "−150", one of -40
    // gives "+40" and 0 gives "0". The absolute value keeps the number's own minus out.
    return (cost < 0 ? "+" : cost > 0 ? "−" : "") + QString::number(std::abs(cost));
}

// The unit's own class is left out, so that the panel never preselects a mere refit.
bool DoSameWork(const Unit& a, const Unit& b) {
    return a.Name != b.Name && a.GetUnitCategory() == b.GetUnitCategory() && a.IsRecon == b.IsRecon;
}

// An offer of the unit's own class is an update whatever it costs. Another class at a price of 0
// counts as an upgrade, and so does the state without an offer.
const char* CaptionOf(const Unit& unit, const Unit* offer, int32_t cost) {
    if (offer && offer->Name == unit.Name) return "btn-update unit";
    return offer && cost < 0 ? "btn-downgrade unit" : "btn-upgrade unit";
}

}  // namespace

void UpgradePanel::OnCreate() {
    instance = this;
    close.onClick = [this] { ClosePanel(); };
    buy_button.onClick = [this] { UpgradeUnit(); };
    coreUnit_Button.onClick = [this] { SetOption(Loadout::Core); };
    filterCountry_Dropdown.comesBefore = ComesBefore;
    filterCountry_Dropdown.onValueChanged = WithClick([this](int) { ListOffers(); });
}

// Dereferences unitToUpgrade_, so it may be called only between opening and hiding.
Customer UpgradePanel::customer() const {
    return {*unitToUpgrade_->OwnerPlayer, nullptr, unitToUpgrade_.get()};
}

void UpgradePanel::OpenPanelInUpgradeMode(const std::shared_ptr<Unit>& unit) {
    const Player* player = Turn::now().currPlayer;
    // Anything but a unit of the human player whose turn it is gets ignored without a word; trains
    // and commanders get a message.
    if (!unit || !player || player->IsComputer || unit->OwnerPlayer != player) return;
    if (unit->IsTrain || unit->IsCommander) {
        Dialogs::ShowMessage(Translate("refusal.no upgrade"), 2);
        return;
    }
    // Has to come before GetProducers, since customer() reads it.
    unitToUpgrade_ = unit;
    producers_ = GetProducers(customer());
    QStringList names;
    // The names are in the same order as producers_, because ListOffers uses the dropdown's value
    // as an index into that vector.
    for (const Symbol country : producers_) {
        names << LocalizedCountry(country);
    }
    filterCountry_Dropdown.SetOptions(names);
    // Without a notification, as the handler would list the offers a first time here and again
    // below.
    filterCountry_Dropdown.SetValueWithoutNotify(0);
    upgradeFromUnit_.Show(*unit);
    fromName = NameOf(*unit);
    Show();
    ListOffers();
}

void UpgradePanel::ClosePanel() {
    Sounds::PlayUISound("Click");
    Hide();
}

void UpgradePanel::OnHide() {
    LockingPanel::OnHide();
    // Points into offers, so it is reset before the rows go.
    selectedSlot_ = nullptr;
    offers.Clear();
    unitToUpgrade_.reset();
    MemoryManager::ReleaseUnusedMemory();
}

void UpgradePanel::ListOffers() {
    selectedSlot_ = nullptr;
    offers.Clear();
    const Symbol producer = producers_[size_t(filterCountry_Dropdown.value())];
    producerFlag.SetPath("Flags/" + producer.text());
    // Only the first match is kept, so it is the cheapest one as long as FindOffers returns its
    // units by rising price. With costs of -40, 0, 120 and 200 for the same work, the 120 is
    // selected.
    UpgradeSlot* next = nullptr;  // the cheapest dearer unit for the same work
    for (const auto& offer : FindOffers(customer(), unitToUpgrade_->FilterType, producer)) {
        const int32_t cost = GetUpgradeCost(*unitToUpgrade_, *offer).money;
        UpgradeSlot& slot = offers.Add([&](UpgradeSlot& made) {
            made.unit = offer;
            made.isOwnClass = offer->Name == unitToUpgrade_->Name;
            made.portrait()->Show(*offer);
            made.unitName_text = NameOf(*offer);
            made.price_text = Change(cost);
        });
        // The handler and selectedSlot_ keep the address of the row, so rows have to stay in place
        // while others are added.
        slot.button.onClick = WithClick([this, &slot] { SelectUnit(slot); });
        if (!next && cost > 0 && DoSameWork(*offer, *unitToUpgrade_)) next = &slot;
    }
    // May be null when no dearer unit does the same work; ShowSelected then shows the unit without
    // a counterpart.
    selectedSlot_ = next;
    ShowSelected();
    if (next) offers.ScrollTo(offers.IndexOf(*next));
}

void UpgradePanel::SelectUnit(UpgradeSlot& slot) {
    selectedSlot_ = &slot;
    ShowSelected();
}

void UpgradePanel::SetOption(Loadout loadout) {
    if (!selectedSlot_) return;
    Sounds::PlayUISound("Option select store");
    // Changes the offered unit, not the player's. When the switch is refused, neither price nor
    // figures have changed.
    if (!ToggleLoadout(customer(), *selectedSlot_->unit, loadout)) return;
    selectedSlot_->price_text = Change(GetUpgradeCost(*unitToUpgrade_, *selectedSlot_->unit).money);
    ShowSelected();
}

void UpgradePanel::ShowSelected() {
    const Unit& unit = *unitToUpgrade_;
    const Unit* const offer = selectedSlot_ ? selectedSlot_->unit.get() : nullptr;
    offer ? upgradeIntoUnit_.Show(*offer) : upgradeIntoUnit_.Clear();
    intoName = offer ? NameOf(*offer) : Translate("txt-none");
    // A temporary unit for the comparison, which lives only until the end of this method. Without
    // an offer the figures get null in its place.
    const std::shared_ptr<Unit> future = offer ? PreviewUpgrade(unit, *offer) : nullptr;
    ShowFigures(figures, unit, future.get());
    RefreshLoadouts();
    RefreshUpgradePrice();
    Q_EMIT refreshed();
}

void UpgradePanel::RefreshLoadouts() {
    // Cleared before the test below, so that no switches of an earlier offer remain when nothing
    // is selected.
    loadouts.Clear();
    coreUnit_Button.SetVisible(selectedSlot_ && GameData::Instance().map->IsCampaign);
    if (!selectedSlot_) return;
    const Unit& offer = *selectedSlot_->unit;
    coreUnit_Button.SetText(Translate(offer.IsCoreUnit ? "btn-remove core unit" : "btn-make core unit"));
    coreUnit_Button.Refuse(AskToggleLoadout(customer(), offer, Loadout::Core).text());
    for (const Loadout loadout : GetOfferedLoadouts(customer(), offer)) {
        loadouts.Add([&](LoadoutSwitch& row) {
            row.loadout = loadout;
            row.isOn = HasLoadout(offer, loadout);
            row.image.SetPath(GetLoadoutPicture(loadout, offer));
            row.button.SetTooltip(Translate(GetLoadoutText(loadout)));
            row.button.Refuse(AskToggleLoadout(customer(), offer, loadout).text());
            // Captures the loadout by value, because the loop variable is gone by the time of the
            // click.
            row.button.onClick = [this, loadout] { SetOption(loadout); };
        });
    }
}

void UpgradePanel::RefreshUpgradePrice() {
    const Unit& unit = *unitToUpgrade_;
    const Player& nation = *unit.OwnerPlayer;
    const Unit* const offer = selectedSlot_ ? selectedSlot_->unit.get() : nullptr;
    const UpgradeCost cost = offer ? GetUpgradeCost(unit, *offer) : UpgradeCost();
    funds = QString::number(nation.MoneyAmount);
    basketTotalPrice_Text = Change(cost.money);
    // With funds of 100, a cost of 120 is "bad", one of 80 has no tone and a refund of 30 is
    // "good".
    basketTotalPrice_Text.SetTone(cost.money > nation.MoneyAmount ? "bad" : cost.money < 0 ? "good" : "");
    manpower = Change(cost.men);
    manpower.SetVisible(Rules::now().manpower);
    const int turns = offer ? GetUpgradeTime(unit, *offer) : 0;
    QString remarks = turns > 0 ? Translate("txt-upgrade time").replace("{0}", QString::number(turns))
                                : Translate("txt-upgrade in place");
    // The preview tells which level would remain. The remark appears only for a loss, such as from
    // 3 to 2.
    const int level = offer ? PreviewUpgrade(unit, *offer)->Lvl : unit.Lvl;
    if (level < unit.Lvl)
        remarks += '\n' + Translate("txt-upgrade level").replace("{0}", QString::number(level));
    time = remarks;
    const Refusal refusal = AskUpgrade(unit, offer);
    obstacle.SetVisible(refusal.isGiven());
    obstacle = refusal.text();
    buy_button.SetText(Translate(CaptionOf(unit, offer, cost.money)));
    buy_button.Refuse(refusal.text());
}

void UpgradePanel::UpgradeUnit() {
    Sounds::PlayUISound("Click");
    const Unit* const offer = selectedSlot_ ? selectedSlot_->unit.get() : nullptr;
    // Asked again at the click. AskUpgrade also takes a null offer and has to refuse it, since the
    // offer is dereferenced below.
    if (const Refusal refusal = AskUpgrade(*unitToUpgrade_, offer); refusal.isGiven()) {
        Dialogs::ShowMessage(refusal.text(), 2);
        return;
    }
    // The colons pick the free function; without them the method would be meant. If it fails, the
    // panel stays open with the selection.
    if (::UpgradeUnit(unitToUpgrade_, *offer)) Hide();
}
