/*
 * Lets a nation choose units from a list of offers, collect them in a basket and buy them all at
 * once. The country and family filters decide the offers; the selected offer fills the card with
 * figures, rules and loadout switches. Each change to the basket leads to RefreshAfterBasket,
 * which updates prices, refusals and accounts. The same panel also serves events, which take a
 * single unit through the callback picked_, and the map editor, where nothing is paid. The basket
 * outlives the closing of the panel as long as the same nation returns to it.
 */
#include "ui/battle/store/store.h"

#include "base/numbers.h"
#include "battle/deployment_zone.h"
#include "battle/nation/headquarters.h"
#include "core/display_utils.h"
#include "core/persistence/game_data.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "host/memory_manager.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/turn_owner.h"
#include "ui/panel_button.h"
#include "ui/with_click.h"

static const InScene<StoreGO> kStoreGOInScene({Scene::Game, Scene::MapEditor},
                                              {.creation = Creation::Overlays, .isHidden = true});

static QString WhyNoPurchases() {
    return GameData::Instance().map->DisablePurchases ? Translate("info-disabled purchases") : QString();
}
// closesOthers is not set, so the bar closes nothing when the store opens; a reserve panel that is
// open stays open beneath it.
static const PanelButton kStoreButton({.place = 10,
                                       .icon = "basket",
                                       .tooltip = "tooltip-buy units button",
                                       .panel = [] { return StoreGO::instance; },
                                       .press = [] { StoreGO::instance->ManageStorePanel(); },
                                       .needsTurn = true,
                                       .refusal = WhyNoPurchases,
                                       .givesWay = true,
                                       .coversMap = true});

namespace {

void Say(const Refusal& refusal) {
    Dialogs::ShowMessage(refusal.text(), 2);
}

// A unit knows only a year and a month, so the first day is filled in: year 1941 and month 6 give
// 1 June 1941, written as a short date. Without a full production date only the year is shown.
QString DateOf(const Unit& unit) {
    if (!HasProductionDate(unit)) return QString::number(unit.ProductionYear);
    return LocalizedShortDate(Date(unit.ProductionYear, unit.ProductionMonth, 1));
}

}  // namespace

void StoreGO::OnCreate() {
    instance = this;
    close.onClick = [this] { CloseStorePanel(); };
    LocalizeTooltip(buy_button, "tooltip-buy all units");
    LocalizeTooltip(add, "tooltip-add to basket");
    LocalizeTooltip(coreUnit_Button, "tooltip-core units info");
    Localize(buy_button, "btn-buy all units");
    buy_button.onClick = [this] { BuyAll(); };
    add.onClick = [this] {
        if (selectedSlot_) AddToBasket(*selectedSlot_->unit);
    };
    coreUnit_Button.onClick = [this] {
        if (selectedSlot_) SetOptionUnit(*selectedSlot_, Loadout::Core);
    };
    filterCountry_Dropdown.comesBefore = ComesBefore;
    filterCountry_Dropdown.onValueChanged = [this](int index) {
        // The index fits because SetupCountries fills the dropdown from producers_ in the same
        // order.
        SelectCountryFilter(producers_.at(size_t(index)));
    };
    LocalizeTooltip(recipient, "tooltip-store recipient");
    recipient.onValueChanged =
        WithClick([this](int index) { BuyFor(*GameData::Instance().listOfPlayers.at(size_t(index))); });
    families.Offer([this](Symbol filter) { SelectFilter(filter); });
}

void StoreGO::ManageStorePanel() {
    Sounds::PlayUISound("Click");
    // Comes before the checks below, so an open store can be closed even when it isn't the
    // player's turn.
    if (shown()) return Hide();
    // Computers buy by themselves.
    if (Panels::MustWaitForTurn() || Turn::now().currPlayer->IsComputer) return;
    // The button shows this refusal too, but a key press reaches this method without asking the
    // button.
    const QString refusal = WhyNoPurchases();
    if (!refusal.isEmpty()) return Dialogs::ShowMessage(refusal, 2);
    OpenPanelInPurchaseMode();
}

void StoreGO::OpenPanelInPurchaseMode() {
    picked_ = nullptr;
    Show();
}

// A callback in picked_ is what marks event mode. Both members are set before Show because OnShow
// reads them, and OnHide clears them. The nation is kept by address, so it must exist until then.
void StoreGO::OpenPanelInEventMode(Player& nation, Picked picked) {
    picked_ = std::move(picked);
    pickedFor_ = &nation;
    Show();
}

void StoreGO::CloseStorePanel() {
    Sounds::PlayUISound("Click");
    Hide();
}

// In event mode the nation was named by the caller and need not be the one whose turn it is.
Player* StoreGO::nation() const {
    return pickedFor_ ? pickedFor_ : Turn::now().currPlayer;
}

// Made anew for each question, so it reflects the present nation, basket and mode. There must be a
// nation, since its pointer is followed without a check.
Customer StoreGO::customer() const {
    Customer customer(*nation(), &unitsBasket_);
    // Neither events nor scenarios cost anything.
    customer.paysNothing = picked_ || Scenes::Active() == Scene::MapEditor;
    return customer;
}

void StoreGO::OnShow() {
    LockingPanel::OnShow();
    if (!nation()) return;
    // The order matters: the basket must belong to this nation before customer() hands it on, and
    // SetupCountries must choose producer_ before the header and the offers use it.
    OpenBasketOf(*nation());
    OfferRecipients();
    SetupCountries();
    SetupUnitsHeader();
    PopulateAllUnitSlots();
    emptyBasket = Translate(picked_ ? "txt-unit for event" : "txt-empty basket");
    // An event hides the buy button and the basket's rows, but unitsBasket_ keeps its units for
    // the next purchase.
    buy_button.SetVisible(!picked_);
    basketSlots.Clear();
    if (!picked_) {
        for (const std::shared_ptr<Unit>& unit : unitsBasket_) AddBasketSlot(unit);
    }
    RefreshAccounts();
}

// The store closes when the turn ends. In a room money may come in at any time.
void StoreGO::OnFrame() {
    const Player* const buyer = nation();
    // The owner's name was noted when the store opened. A new current player has another name,
    // which closes the store; in event mode nation() stays the same, so a change of turn doesn't.
    if (!buyer || buyer->Name != basketOwner_) return Hide();
    if (buyer->MoneyAmount != shownMoney_) RefreshAfterBasket();
}

void StoreGO::OnHide() {
    LockingPanel::OnHide();
    picked_ = nullptr;
    pickedFor_ = nullptr;
    // Points into offers, so it is cleared before the rows go.
    selectedSlot_ = nullptr;
    offers.Clear();
    MemoryManager::ReleaseUnusedMemory();
}

// A basket waits for the nation that filled it. That nation's record may have been replaced since.
void StoreGO::OpenBasketOf(Player& nation) {
    // Compared by name, so a replaced record of the same nation still finds its basket, while
    // another nation starts with an empty one.
    if (basketOwner_ != nation.Name) unitsBasket_.clear();
    basketOwner_ = nation.Name;
    for (const std::shared_ptr<Unit>& unit : unitsBasket_) unit->OwnerPlayer = &nation;
}

void StoreGO::OfferRecipients() {
    recipient.SetVisible(Scenes::Active() == Scene::MapEditor && !picked_);
    const auto& players = GameData::Instance().listOfPlayers;
    QStringList names;
    for (const auto& player : players)
        names << (player->Country.isEmpty() ? LocalizedPlayer(player->Name)
                                            : LocalizedCountry(player->Country));
    recipient.SetOptions(names);
    const auto chosen = std::find_if(players.begin(), players.end(),
                                     [this](auto& player) { return player.get() == nation(); });
    // Set without notice because BuyFor calls this method: a notice would call BuyFor again.
    recipient.SetValueWithoutNotify(int(chosen - players.begin()));
}

// In the map editor: makes this nation the recipient, also of what lies in the basket already.
void StoreGO::BuyFor(Player& nation) {
    Turn::now().currPlayer = &nation;
    // Set before OpenBasketOf so that the names match and the basket isn't emptied. If nation A
    // has three units in it and B becomes the recipient, the three stay and get B as their owner.
    basketOwner_ = nation.Name;
    OpenBasketOf(nation);
    OfferRecipients();
}

void StoreGO::SetupCountries() {
    producers_ = GetProducers(customer());
    // Needs at least one producer. The first one matches index 0, which the dropdown is set to
    // below; the family filter keeps its value from the last visit.
    producer_ = producers_.front();
    QStringList names;
    for (const Symbol country : producers_) names << LocalizedCountry(country);
    filterCountry_Dropdown.SetOptions(names);
    filterCountry_Dropdown.SetValueWithoutNotify(0);
}

void StoreGO::SetupUnitsHeader() {
    producerFlag.SetPath("Flags/" + producer_.text());
    families.Show(filterType_, producer_);
}

void StoreGO::SelectFilter(Symbol filter) {
    Sounds::PlayUISound("Click");
    filterType_ = filter;
    SetupUnitsHeader();
    PopulateAllUnitSlots();
}

void StoreGO::SelectCountryFilter(Symbol country) {
    Sounds::PlayUISound("Click");
    producer_ = country;
    // The country's own nation becomes the recipient; an author who wants another one chooses it afterwards.
    Player* const maker = GameData::Instance().TryFindPlayerByCountry(country);
    // The recipient is visible only in the map editor outside event mode, so in a battle the
    // filter never changes who buys. It must come before the offers are listed, as they are found
    // for the customer. A country without a player leaves the recipient as it is.
    if (recipient.visible() && maker) BuyFor(*maker);
    SetupUnitsHeader();
    PopulateAllUnitSlots();
}

void StoreGO::PopulateAllUnitSlots() {
    // Cleared with the rows it points into; the first new offer takes its place below.
    selectedSlot_ = nullptr;
    offers.Clear();
    for (const std::shared_ptr<Unit>& unit : FindOffers(customer(), filterType_, producer_)) {
        UnitStoreSlotGO& slot = offers.Add([&](UnitStoreSlotGO& made) { made.SetUpSlot(unit, customer()); });
        // The handlers keep the row's address, so a row must not move while it is in the list.
        slot.slot_button.onClick = WithClick([this, &slot] { SelectUnit(slot); });
        slot.buy_button.onClick = [this, &slot] {
            if (&slot != selectedSlot_) SelectUnit(slot);  // the offer's card tells why it can't be bought
            AddToBasket(*slot.unit);
        };
        slot.slot_button.onPointerEnter = [this, &slot] { CompareWith(&slot); };
        slot.slot_button.onPointerExit = [this, &slot] { StopComparing(slot); };
        // Keyboard focus compares units in the same way as the pointer does.
        connect(&slot.slot_button, &Control::focusedChanged, this,
                [this, &slot] { slot.slot_button.focused() ? CompareWith(&slot) : StopComparing(slot); });
    }
    WarnOfDates();
    // Selected without a click sound, so that the card is filled as soon as there is an offer.
    if (!offers.IsEmpty()) selectedSlot_ = &offers[0];
    ShowSelectedUnit();
    Q_EMIT listed();
}

void StoreGO::WarnOfDates() const {
    for (const UnitStoreSlotGO& slot : offers) {
        if (!HasProductionDate(*slot.unit)) {
            Dialogs::ShowMessage(
                Translate("error-unit production date") + Markup::Escape(slot.unit->Name.text()), 2);
        }
    }
}

void StoreGO::SelectUnit(UnitStoreSlotGO& slot) {
    selectedSlot_ = &slot;
    ShowSelectedUnit();
}

void StoreGO::ShowSelectedUnit() {
    // The switches are built only when the selection changes. Turning one on or off goes through
    // RefreshSelectedUnit alone, so the switch that was clicked stays in place.
    loadouts.Clear();
    if (selectedSlot_) {
        const Unit& unit = *selectedSlot_->unit;
        productionYear = Translate("txt-used from") + DateOf(unit);
        for (const Loadout loadout : GetOfferedLoadouts(customer(), unit)) {
            loadouts.Add([&](LoadoutSwitch& row) {
                row.loadout = loadout;
                row.image.SetPath(GetLoadoutPicture(loadout, unit));
                row.button.SetTooltip(Translate(GetLoadoutText(loadout)));
                row.button.onClick = [this, loadout] { SetOptionUnit(*selectedSlot_, loadout); };
            });
        }
    }
    RefreshSelectedUnit();
    Q_EMIT refreshed();
}

// Only adds rows; RefreshSelectedUnit empties the list before it calls this.
void StoreGO::ShowRules(const Unit& unit) {
    const auto add = [this](const char* icon, const char* text) {
        rules.Add([&](UnitRule& row) {
            row.icon = icon;
            row.text = Translate(text);
        });
    };
    for (const UnitAbility& ability : GetAbilities(unit)) add(ability.icon, ability.text);
    if (GetImportSurcharge(customer().nation, unit, unit.Cost) > 0) add("coin", "txt-import surcharge");
    // The warnings below concern buyers who pay, so events and the map editor go without them.
    if (customer().paysNothing) return;
    if (LacksTeam(customer(), unit)) {
        add("warning", "txt-gun without team");
        if (unit.CanBeHorseTowed()) add("info", "tooltip-horse option");
    }
    if (const Refusal refusal = AskPlaceToDeploy(unit); refusal.isGiven()) add("warning", refusal.reason);
}

void StoreGO::RefreshSelectedUnit() {
    // Emptied before the check for a selection, so that no rules of an earlier unit remain when
    // nothing is selected.
    rules.Clear();
    coreUnit_Button.SetVisible(selectedSlot_ && GameData::Instance().map->IsCampaign);
    add.SetVisible(selectedSlot_);
    if (!selectedSlot_) return;
    const Unit& unit = *selectedSlot_->unit;
    ShowRules(unit);
    for (LoadoutSwitch& row : loadouts) {
        row.isOn = HasLoadout(unit, row.loadout);
        row.button.Refuse(AskToggleLoadout(customer(), unit, row.loadout).text());
        Q_EMIT row.changed();
    }
    coreUnit_Button.SetText(Translate(unit.IsCoreUnit ? "btn-remove core unit" : "btn-make core unit"));
    coreUnit_Button.Refuse(AskToggleLoadout(customer(), unit, Loadout::Core).text());
    // Copied from the offer's own button so that both agree. That row must therefore have its new
    // values before this runs.
    add.Refuse(selectedSlot_->buy_button.refusal());
    // Draws the figures again, since a switched loadout may have changed them, and ends a running
    // comparison.
    CompareWith(nullptr);
}

void StoreGO::CompareWith(UnitStoreSlotGO* slot) {
    comparedSlot_ = slot;
    if (!selectedSlot_) return;
    const Unit& unit = *selectedSlot_->unit;
    // A unit isn't compared with one of the same name, so pointing at the selected offer shows its
    // plain figures.
    const Unit* const other = slot && slot->unit->Name != unit.Name ? slot->unit.get() : nullptr;
    ShowFigures(figures, unit, other);
    compared.Show(unit, other);
}

// The pointer may have entered the next slot before it leaves this one.
void StoreGO::StopComparing(const UnitStoreSlotGO& slot) {
    // If the pointer enters B before it leaves A, comparedSlot_ is already B and leaving A changes
    // nothing.
    if (comparedSlot_ == &slot) CompareWith(nullptr);
}

void StoreGO::SetOptionUnit(UnitStoreSlotGO& slot, Loadout loadout) {
    Sounds::PlayUISound("Option select store");
    Unit& unit = *slot.unit;
    // Asked again here, as a switch or button may be used after funds or basket have changed.
    if (const Refusal refusal = AskToggleLoadout(customer(), unit, loadout); refusal.isGiven())
        return Say(refusal);
    ToggleLoadout(customer(), unit, loadout);
    if (loadout == Loadout::Core) {
        Dialogs::ShowMessage(Translate(unit.IsCoreUnit ? "info-now a core unit" : "info-no longer core unit"),
                             2);
    }
    // Must come first: RefreshSelectedUnit copies the refusal of this row's buy button. A row that
    // wasn't selected becomes so, which also builds its switches.
    slot.RefreshValues(customer());
    &slot == selectedSlot_ ? RefreshSelectedUnit() : SelectUnit(slot);
}

// Warns once for each class. The unit may still be bought: there may be a place by the time it is ready.
void StoreGO::WarnIfNowhereToDeploy(const Unit& offer) const {
    // Works only if called before the unit is added: the first of its name finds a count of 0 and
    // may bring the warning, the second finds 1 and stays silent.
    if (customer().paysNothing || CountInBasket(&unitsBasket_, offer.Name) > 0) return;
    if (const Refusal refusal = AskPlaceToDeploy(offer); refusal.isGiven())
        Dialogs::ShowMessage(refusal.text() + '\n' + offer.GetDeploymentRule(), 4);
}

void StoreGO::AddToBasket(const Unit& offer) {
    Sounds::PlayUISound("Option select store");
    if (picked_) {
        // An event wants one unit: it doesn't go into the basket.
        const Picked picked = std::exchange(picked_, nullptr);
        // The event receives a clone, and the offer itself stays with the store.
        picked(offer.Clone(true));
        CloseStorePanel();
        return;
    }
    if (const Refusal refusal = AskAddToBasket(customer(), unitsBasket_, offer); refusal.isGiven()) {
        return Say(refusal);
    }
    WarnIfNowhereToDeploy(offer);
    // The leading :: reaches the free function, which this method's name would otherwise hide. It
    // returns the unit that now lies in the basket, and the new row is tied to that one.
    AddBasketSlot(::AddToBasket(customer(), unitsBasket_, offer));
    RefreshAfterBasket();
}

void StoreGO::RemoveUnitFromBasket(const std::shared_ptr<Unit>& unit) {
    Sounds::PlayUISound("Unfield unit");
    const auto place = std::find(unitsBasket_.begin(), unitsBasket_.end(), unit);
    if (place == unitsBasket_.end()) return;
    // Rows and basket run in the same order, so the second of three units has its row at index 1.
    // The index is taken before erase, which makes the iterator useless.
    basketSlots.RemoveAt(int(place - unitsBasket_.begin()));
    unitsBasket_.erase(place);
    RefreshAfterBasket();
}

// Gives no warning about a missing place, because a unit of this name already lies in the basket.
void StoreGO::DuplicateBasketUnit(const std::shared_ptr<Unit>& unit) {
    Sounds::PlayUISound("Option select store");
    if (const Refusal refusal = AskAddToBasket(customer(), unitsBasket_, *unit); refusal.isGiven()) {
        return Say(refusal);
    }
    AddBasketSlot(DuplicateInBasket(customer(), unitsBasket_, *unit));
    RefreshAfterBasket();
}

void StoreGO::AddBasketSlot(const std::shared_ptr<Unit>& unit) {
    basketSlots.Add([&](BasketSlot& slot) {
        slot.portrait()->Show(*unit);
        slot.isCoreUnit = unit->IsCoreUnit;
        slot.loads = GetLoadPictures(*unit);
        slot.price_text = QString::number(unit->Cost);
        slot.duplicate.SetTooltip(Markup::Escape(Unit::TryTranslateUnitName(unit->Name)) + '\n' +
                                  Translate("tooltip-basket slot duplicate"));
        // Bound to the unit and not to a row number, since numbers shift when an earlier row is
        // removed.
        slot.duplicate.onClick = [this, unit] { DuplicateBasketUnit(unit); };
        slot.remove.SetTooltip(Translate("tooltip-basket slot remove"));
        slot.remove.onClick = [this, unit] { RemoveUnitFromBasket(unit); };
    });
}

void StoreGO::RefreshAfterBasket() {
    for (UnitStoreSlotGO& slot : offers) {
        // Progressive prices are set again with a customer that carries the changed basket, and
        // before RefreshValues, so that the row shows the new price.
        if (slot.unit->ProgressiveCost != 0) SetOfferPrice(customer(), *slot.unit);
        slot.RefreshValues(customer());
    }
    if (selectedSlot_) {
        add.Refuse(selectedSlot_->buy_button.refusal());
        coreUnit_Button.Refuse(AskToggleLoadout(customer(), *selectedSlot_->unit, Loadout::Core).text());
    }
    RefreshAccounts();
}

void StoreGO::RefreshAccounts() {
    accounts.Clear();
    Player& buyer = *nation();
    buy_button.Refuse(AskBuyBasket(customer(), unitsBasket_).text());
    // Noted before the return below. Otherwise OnFrame would see a difference on every frame for a
    // nation that pays nothing and refresh without end.
    shownMoney_ = buyer.MoneyAmount;
    if (customer().paysNothing) return;
    const Rules& rules = Rules::now();
    const BasketCost cost = GetBasketCost(unitsBasket_);
    const auto write = [](int64_t amount) { return QString::number(amount); };
    const auto writeMen = [](int64_t men) { return Utils::GetManpowerForUI(Saturate<int32_t>(men)); };
    const auto add = [&](const char* icon, auto writing, int32_t funds, int32_t price) {
        accounts.Add([&](StoreAccount& row) {
            row.icon = icon;
            row.funds = writing(funds);
            row.cost = writing(price);
            // Reckoned in 64 bits so that the subtraction can't overflow. Funds of 50 and a price
            // of 80 leave -30, and the row is marked as short.
            row.left = writing(int64_t(funds) - price);
            row.isShort = price > funds;
        });
    };
    add("coin", write, buyer.MoneyAmount, cost.money);
    if (rules.manpower) add("people", writeMen, ReadManpower(buyer).available, cost.men);
    if (!rules.policies) return;
    add("medal", write, buyer.HighCommandPoints, cost.points);
    // Takes the row just added, so no other row may be added in between. With 12 points of at most
    // 20 its funds read "12 / 20".
    StoreAccount& points = accounts[accounts.size() - 1];
    points.caption = Translate("txt-command points");
    points.funds = points.funds.text() + " / " + QString::number(GetMostHQPoints(buyer));
}

void StoreGO::BuyAll() {
    if (unitsBasket_.empty()) return;
    if (const Refusal refusal = AskBuyBasket(customer(), unitsBasket_); refusal.isGiven())
        return Say(refusal);
    Sounds::PlayUISound("Purchase");
    // BuyBasket returns a refusal for each thing it left out. These are told one by one, and the
    // purchase still counts as done.
    for (const Refusal& leftOut : BuyBasket(customer(), unitsBasket_)) Say(leftOut);
    AfterPurchase();
}

void StoreGO::AfterPurchase() {
    CloseStorePanel();
    ReservePanelGO& reserve = *ReservePanelGO::instance;
    // Asked after the purchase, so units bought just now count too. If none is ready yet, the
    // reserve stays closed, except where nothing is paid.
    const bool canBePlaced =
        customer().paysNothing || Turn::now().currPlayer->AreThereUnitsReadyForDeployment();
    // ManageReserveMenu toggles, so calling it on an open panel would close it.
    if (!reserve.shown() && canBePlaced) {
        reserve.ManageReserveMenu();
    }
    Tutorial::PerformAction(TutorialActions::PURCHASE_UNIT);
}
