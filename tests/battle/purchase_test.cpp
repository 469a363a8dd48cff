// What a nation can buy, at which price, and what it gets.
#include "base/random.h"
#include "battle/purchase/basket.h"
#include "battle/purchase/loadouts.h"
#include "core/players/turn.h"
#include "core/units/unit_modification.h"
#include "support/battlefield.h"
#include "support/own_catalogue.h"

#include <gtest/gtest.h>

namespace {

// Lets one nation buy from a catalogue that the test fills itself. Tests put unit classes in with
// sell, look them up with offer or names as a buyer would see them, and then move them through the
// basket. Buyer and basket are shared by the helpers, so a price depends on what was put in or
// bought before.
class Purchase : public testing::Test, public OwnCatalogue {
  protected:
    Purchase() {
        Turn::now().currPlayer = &buyer;
        // The starting sum that later checks count from.
        buyer.MoneyAmount = 10'000;
        buyer.Rank = 1;
    }

    // A class that has been made since 1939, at a price of its own.
    Unit& sell(Unit kind, const char* name, int price, const char* country = "Nazi Germany") {
        // These dates make the class available on the field's date. The reference that is returned
        // is the entry in the catalogue, so a test can still change it, for example to let its
        // production start later.
        kind.ProductionYear = 1939;
        kind.ProductionMonth = 1;
        kind.EndUseYear = 1950;
        kind.CustomCost = price;
        return add(kind, name, country);
    }
    // Carries the basket along, so that prices and limits take into account what already lies in
    // it.
    Customer customer() { return {buyer, &basket}; }
    // Keeps the order of the offers, since several tests check the sorting as well as the choice.
    std::vector<std::string> names(const Customer& who, const char* family = "FilterInfantry",
                                   const char* producer = "Nazi Germany") {
        std::vector<std::string> names;
        for (const auto& offer : FindOffers(who, family, producer)) {
            names.push_back(offer->Name.text().toStdString());
        }
        return names;
    }
    // Searches with the family and country of the catalogue entry, so callers need the name alone.
    // If nothing is offered, the test is marked as failed but goes on with an empty unit, which
    // keeps callers from dereferencing null.
    std::shared_ptr<Unit> offer(const char* name) {
        for (const auto& unit : *units) {
            if (unit->Name != name) continue;
            for (const auto& one : FindOffers(customer(), unit->FilterType, unit->Country)) {
                if (one->Name == name) return one;
            }
        }
        ADD_FAILURE() << name << " is not offered";
        return std::make_shared<Unit>();
    }
    int price(const char* name) { return offer(name)->Cost; }
    std::string refusal() {
        const char* reason = AskBuyBasket(buyer, basket).reason;
        // The reason is null when nothing stands against the purchase, and a string must not be
        // built from null.
        return reason ? reason : "";
    }

    // Has to be declared before buyer, which refers to a player inside it.
    Battlefield field{3, 3};
    Player& buyer = field.nation("Nazi Germany").player("Nazi Germany");
    Basket basket;
};

using Names = std::vector<std::string>;

}  // namespace

// The general costs ten, less than anything else, and still comes last. Classes not yet or no
// longer made, partisans and foreign units are missing from the buyer's own list, and a class
// without lend-lease is missing from its country's list too.
TEST_F(Purchase, OffersWhatIsMadeNowTheCheapestFirstCommandersLast) {
    sell(Kinds::Infantry(), "Dear", 300);
    sell(Kinds::Infantry(), "Cheap", 100);
    sell(Kinds::Infantry(), "General", 10).IsCommander = true;
    sell(Kinds::Infantry(), "Tomorrow's", 100).ProductionYear = 1944;
    sell(Kinds::Infantry(), "Yesterday's", 100).EndUseYear = 1940;
    sell(Kinds::Infantry(), "Partisans", 100).IsPartisans = true;
    sell(Kinds::Infantry(), "Alpini", 100, "Italy");
    sell(Kinds::Infantry(), "Bersaglieri", 100, "Italy").NoLendLease = true;
    sell(Kinds::Tank(), "Tank", 100);
    EXPECT_EQ(names(customer()), (Names{"Cheap", "Dear", "General"}));
    EXPECT_EQ(names(customer(), "FilterInfantry", "Italy"), (Names{"Alpini"}));

    Rules::now().research = true;
    // Research replaces the start of production but not its end: the class of 1944 is offered
    // early, the one that ended in 1940 stays out, and classes that haven't been researched
    // disappear.
    buyer.ListOfUnitsResearched = {"Tomorrow's", "Yesterday's"};
    EXPECT_EQ(names(customer()), (Names{"Tomorrow's"})) << "what the nation knows, whatever the date";
    field.map().IsCampaign = true;
    // Research is still switched on here, yet the list follows the dates again, because the
    // campaign overrides it.
    EXPECT_EQ(names(customer()), (Names{"Cheap", "Dear"}))
        << "campaigns have neither research nor commanders";
}

// The buyer itself comes first, then the ally and the neutral. Poland is at war with the buyer,
// and the USA is neither allied nor neutral, so both are left out.
TEST_F(Purchase, SellsForeignUnitsOfFriendsAndNeutrals) {
    field.war("Nazi Germany", "Poland");
    field.alliance("Nazi Germany", "Italy");
    field.nation("Sweden").player("Sweden").Faction = "Neutral";
    field.nation("USA");
    EXPECT_EQ(GetProducers(buyer), (std::vector<Symbol>{"Nazi Germany", "Italy", "Sweden"}));
}

TEST_F(Purchase, AnEnemyNoLongerDelivers) {
    field.nation("Italy").player("Italy").Faction = buyer.Faction;
    sell(Kinds::Infantry(), "Alpini", 100, "Italy");
    AddToBasket(customer(), basket, *offer("Alpini"));
    // The war begins when the unit is already in the basket. Buying therefore has to check the
    // producer once more, hand the unit back with a reason and take no money for it.
    field.war("Nazi Germany", "Italy");
    const auto leftOut = BuyBasket(customer(), basket);
    ASSERT_EQ(leftOut.size(), 1u);
    EXPECT_STREQ(leftOut[0].reason, "refusal.no producer");
    EXPECT_EQ(buyer.MoneyAmount, 10'000);
}

TEST_F(Purchase, PricesFollowTheBuyer) {
    // Imports cost 35 percent more, and halves are rounded to the even number: 40.5 becomes 40 and
    // 94.5 becomes 94, but 121.5 becomes 122.
    const std::pair<int, int> imports[] = {{30, 40}, {70, 94}, {90, 122}, {100, 135}};
    for (const auto& [home, abroad] : imports) {
        Unit& unit = sell(Kinds::Infantry(), "Alpini", home, "Italy");
        EXPECT_EQ(price("Alpini"), abroad);
        // Takes the class out of the offers, since the next round sells another one under the same
        // name.
        unit.IsRemoved = true;
    }
    sell(Kinds::Infantry(), "Bersaglieri", 90, "Italy");
    field.policy("Nazi Germany", Policies::Type::ImportFocus);
    // With this policy the surcharge is gone: 90 stays 90, where the table above has 122.
    EXPECT_EQ(price("Bersaglieri"), 90);

    // Works on a clone, so the entry in the catalogue keeps its values.
    const auto guards = sell(Kinds::Infantry(), "Guards", 100).Clone(true);
    guards->IsWinterSpecialized = true;
    SetOfferPrice(customer(), *guards);
    EXPECT_EQ(guards->Cost, 150);
    // Both the buyer and the unit become Finnish. If just one of them changed, the unit would
    // count as an import and the price would show that surcharge as well.
    buyer.Country = "Finland";
    guards->Country = "Finland";
    SetOfferPrice(customer(), *guards);
    EXPECT_EQ(guards->Cost, 100) << "the north knows winter for nothing";
}

TEST_F(Purchase, EachCopyOfSomeUnitsCostsMore) {
    // The price grows by 20 for every copy owned or in the basket. Two are owned, so the third
    // costs 100 + 2 * 20 = 140; with that one in the basket, the next costs 100 + 3 * 20 = 160.
    sell(Kinds::Infantry(), "Bomb", 100).ProgressiveCost = 20;
    buyer.PurchasedUnits["Bomb"] = 2;
    AddToBasket(buyer, basket, *offer("Bomb"));
    EXPECT_EQ(basket[0]->Cost, 140);
    EXPECT_EQ(price("Bomb"), 160);
    // The duplicate is priced anew and doesn't take over the 140 of the unit it was made from.
    DuplicateInBasket(buyer, basket, *basket[0]);
    EXPECT_EQ(basket[1]->Cost, 160) << "as much as the shelf asks for the next one";
}

// Switching a loadout on and off again has to restore the price and all values it touched.
// Otherwise a player could click his way to a better or cheaper unit.
TEST_F(Purchase, LoadoutsComeOffWithoutATrace) {
    Unit gun = Kinds::Gun();
    gun.MaxMP = gun.BaseMaxMP = 1;
    sell(gun, "Gun", 100);
    const auto towed = offer("Gun");
    // A gun with one movement point can't do without something to pull it, and horses settle that.
    EXPECT_TRUE(LacksTeam(customer(), *towed));
    ToggleLoadout(customer(), *towed, Loadout::Horse);
    EXPECT_FALSE(LacksTeam(customer(), *towed));

    Unit plane = Kinds::Plane();
    plane.CanCarryBombs = plane.CanCarryDropTank = plane.CanCarryTorpedo = plane.CanCarryRockets = true;
    plane.MaxAutonomy = plane.BaseMaxAutonomy = 33;
    sell(plane, "Plane", 200);
    sell(Kinds::Gun(), "Gun", 100).BaseMaxMP = 1;
    sell(Kinds::Infantry(), "Rifles", 100);
    for (const char* name : {"Plane", "Gun", "Rifles"}) {
        // Runs through the loadouts by number up to and including Core, and skips those that the
        // unit can't have.
        for (int loadout = 0; loadout <= int(Loadout::Core); ++loadout) {
            const auto unit = offer(name);
            if (!IsLoadoutOffered(customer(), *unit, Loadout(loadout))) continue;
            // A full copy taken before the first switch, against which the unit is compared after
            // the second.
            const Unit before = *unit;
            ToggleLoadout(customer(), *unit, Loadout(loadout));
            EXPECT_GT(unit->Cost, before.Cost) << name << loadout;
            ToggleLoadout(customer(), *unit, Loadout(loadout));
            EXPECT_EQ(unit->Cost, before.Cost) << name << loadout;
            EXPECT_EQ(unit->MaxMP, before.MaxMP) << name << loadout;
            EXPECT_EQ(unit->MaxAutonomy, before.MaxAutonomy) << name << loadout;
            EXPECT_EQ(unit->MaxHP, before.MaxHP) << name << loadout;
            EXPECT_EQ(unit->SoftDamage, before.SoftDamage) << name << loadout;
            EXPECT_EQ(unit->AirDamage, before.AirDamage) << name << loadout;
        }
    }
}

// A second transport replaces the first instead of being added to it: rifles cost 100, motorized
// 200 and mechanized 300, with the money for the trucks taken off again.
TEST_F(Purchase, UnitsHaveOneTransportAndPlanesTwoLoads) {
    sell(Kinds::Infantry(), "Rifles", 100);
    const auto rifles = offer("Rifles");
    ToggleLoadout(customer(), *rifles, Loadout::Motorized);
    EXPECT_EQ(rifles->Cost, 200);
    EXPECT_TRUE(IsLoadoutOffered(customer(), *rifles, Loadout::Mechanized));
    ToggleLoadout(customer(), *rifles, Loadout::Mechanized);
    EXPECT_FALSE(rifles->IsMotorized);
    EXPECT_EQ(rifles->MaxMP, 5);
    EXPECT_EQ(rifles->Cost, 300);

    Unit plane = Kinds::Plane();
    plane.CanCarryBombs = plane.CanCarryDropTank = plane.CanCarryTorpedo = true;
    sell(plane, "Plane", 200);
    const auto loaded = offer("Plane");
    EXPECT_TRUE(ToggleLoadout(customer(), *loaded, Loadout::Bombs));
    EXPECT_TRUE(ToggleLoadout(customer(), *loaded, Loadout::DropTank));
    // Bombs and the drop tank already fill both places, so the torpedo is refused, and the
    // question below gives the reason.
    EXPECT_FALSE(ToggleLoadout(customer(), *loaded, Loadout::Torpedo));
    EXPECT_STREQ(AskToggleLoadout(customer(), *loaded, Loadout::Torpedo).reason,
                 "error-planes two options max");
    // Switching off what is loaded stays possible with both places full; this takes the bombs away
    // again.
    EXPECT_TRUE(ToggleLoadout(customer(), *loaded, Loadout::Bombs));
}

// Level, health and price change as soon as the loadout is chosen. Morale is checked on the unit
// that AddToBasket returns, where veterans get elite morale instead of the default.
TEST_F(Purchase, VeteransComeTrained) {
    sell(Kinds::Infantry(), "Rifles", 100);
    const auto rifles = offer("Rifles");
    ToggleLoadout(customer(), *rifles, Loadout::Veteran);
    EXPECT_EQ(rifles->Lvl, 3);
    EXPECT_EQ(rifles->CurrHP, rifles->MaxHP);
    EXPECT_EQ(rifles->Cost, 300);
    EXPECT_EQ(AddToBasket(buyer, basket, *rifles)->Morale, Unit::MORALE_ELITE);
}

// The third part of the customer is the ship that is to be upgraded, and it narrows the offer. A
// patrol boat may become a destroyer but not the other way round, and heavy cruisers stay among
// themselves.
TEST_F(Purchase, UpgradesStayWithinTheKind) {
    sell(Kinds::Ship(), "Destroyer", 300).IsDestroyer = true;
    sell(Kinds::Ship(), "Patrol boat", 100).IsPatrolBoat = true;
    sell(Kinds::Ship(), "Heavy cruiser A", 800);
    sell(Kinds::Ship(), "Heavy cruiser B", 900);
    sell(Kinds::Ship(), "Old destroyer", 200).IsDestroyer = true;
    // The last class sold is the old destroyer. It is out of production, so the newer destroyer
    // isn't offered it, but it is still listed for its own owner, as the case with number 4 shows.
    units->back()->EndUseYear = 1930;
    const std::pair<int, Names> cases[] = {{0, {"Destroyer"}},
                                           {1, {"Patrol boat", "Destroyer"}},
                                           {2, {"Heavy cruiser A", "Heavy cruiser B"}},
                                           {4, {"Old destroyer", "Destroyer"}}};
    // The number is the position in the catalogue, in the order of the sales above.
    for (const auto& [owned, expected] : cases) {
        const Unit& ship = *(*units)[size_t(owned)];
        EXPECT_EQ(names({buyer, nullptr, &ship}, "FilterBoat"), expected) << ship.Name.text().toStdString();
    }
}

TEST_F(Purchase, TheBasketKeepsToLimits) {
    sell(Kinds::Infantry(), "Rifles", 100);
    sell(Kinds::Infantry(), "Guards", 100).MaxPurchaseTime = 2;
    sell(Kinds::Infantry(), "General", 100).IsCommander = true;
    // Three attempts for each class: rifles have no limit, guards stop after two, and a commander
    // can be taken once.
    for (int copy = 0; copy < 3; ++copy) {
        EXPECT_TRUE(AddToBasket(buyer, basket, *offer("Rifles")));
        EXPECT_EQ(AddToBasket(buyer, basket, *offer("Guards")) != nullptr, copy < 2);
        EXPECT_EQ(AddToBasket(buyer, basket, *offer("General")) != nullptr, copy < 1);
    }
    const Refusal refusal = AskAddToBasket(buyer, basket, *offer("Guards"));
    EXPECT_STREQ(refusal.reason, "error-unit purchase limit reached");
    // The refusal carries the number, so that the message can name it.
    EXPECT_EQ(refusal.limit, 2);
    Customer author(buyer);
    // Whoever pays nothing is also free from the purchase limit, so a third unit of guards goes
    // in, and the empty purse below doesn't stop him either.
    author.paysNothing = true;
    EXPECT_TRUE(AddToBasket(author, basket, *offer("Guards")));
    buyer.MoneyAmount = 0;
    EXPECT_FALSE(AskBuyBasket(author, basket).isGiven());
}

// All devices of a room begin with the same dice.
TEST_F(Purchase, BasketsOfTwoDevicesNeverHoldTheSameNumber) {
    sell(Kinds::Infantry(), "Rifles", 100);
    const auto rifles = offer("Rifles");
    for (int device = 0; device < 2; ++device) {
        // Both rounds start from the same seed, as two devices would. The numbers of the units
        // must therefore not come from these dice alone, or two different units would be taken for
        // one.
        Random::rules().seed(1);
        AddToBasket(buyer, basket, *rifles);
    }
    EXPECT_NE(basket[0]->ID, basket[1]->ID);
}

// The unit is completed on its way into the basket: training raises its level to 2, and movement,
// fuel and health are filled up.
TEST_F(Purchase, UnitsInTheBasketAreReadyToServe) {
    field.policy("Nazi Germany", Policies::Type::Army_training);
    sell(Kinds::Infantry(), "Jumpers", 100).IsParatrooper = true;
    const auto unit = AddToBasket(buyer, basket, *offer("Jumpers"));
    EXPECT_EQ(unit->Lvl, 2);
    // Paratroopers start as a plane, so movement and fuel are those of the aircraft and not of
    // infantry.
    EXPECT_EQ(unit->Type, "Plane");
    EXPECT_EQ(unit->CurrMP, 8);
    EXPECT_EQ(unit->CurrAutonomy, 40);
    EXPECT_EQ(unit->CurrHP, unit->MaxHP);
    EXPECT_EQ(unit->Morale, Unit::MORALE_DEFAULT);
}

// Goes through the reasons against a purchase one after another and removes each before testing
// the next. A refused purchase has to leave the basket, the money and the army as they were.
TEST_F(Purchase, NothingIsBoughtThatCannotBePaid) {
    Rules::now().policies = true;
    sell(Kinds::Infantry(), "Rifles", 100);
    for (const char* name : {"General", "Marshal"}) {
        Unit commander = Kinds::Infantry();
        commander.IsCommander = true;
        commander.SoftDamage = commander.HardDamage = 5;
        commander.AirDamage = 5;
        sell(commander, name, 0);
    }
    EXPECT_EQ(refusal(), "refusal.empty basket");
    AddToBasket(buyer, basket, *offer("Rifles"));
    AddToBasket(buyer, basket, *offer("General"));
    AddToBasket(buyer, basket, *offer("Marshal"));
    EXPECT_EQ(GetBasketCost(basket).money, 100) << "commanders cost headquarters points";
    // One point too few, while the money is ample, so this reason can't be hidden by another.
    buyer.HighCommandPoints = int16_t(GetBasketCost(basket).points - 1);
    EXPECT_EQ(refusal(), "error-purchase not enough hq points");
    buyer.MoneyAmount = 99;
    // Points are still short as well, which shows that the missing money is reported first.
    EXPECT_EQ(refusal(), "error-purchase not enough money");
    BuyBasket(buyer, basket);
    EXPECT_EQ(basket.size(), 3u);
    EXPECT_TRUE(buyer.ListOfUnits.empty());

    buyer.MoneyAmount = 100;
    buyer.HighCommandPoints = 100;
    Rules::now().manpower = true;
    // Money and points now suffice, so manpower is the one thing left that can fail.
    EXPECT_EQ(refusal(), "error-purchase not enough manpower") << "it has no town";
    Rules::now().manpower = false;
    // Read before the purchase, since buying empties the basket and its cost can't be asked for
    // afterwards.
    const int points = GetBasketCost(basket).points;
    BuyBasket(buyer, basket);
    EXPECT_TRUE(basket.empty());
    EXPECT_EQ(buyer.ListOfUnits.size(), 3u);
    EXPECT_EQ(buyer.MoneyAmount, 0);
    EXPECT_EQ(buyer.HighCommandPoints, 100 - points);
}

TEST_F(Purchase, CoreUnitsOverTheLimitStayBehind) {
    field.map().IsCampaign = true;
    // Leaves room for a single core unit, so the first one in the basket uses the limit up.
    field.map().BaseCoreUnitValue = 1;
    sell(Kinds::Infantry(), "Rifles", 100);
    const auto core = offer("Rifles");
    ToggleLoadout(customer(), *core, Loadout::Core);
    EXPECT_EQ(core->Cost, 200);
    AddToBasket(customer(), basket, *core);
    // Neither way to a second core unit is open: the same unit can't be added again, and a new one
    // can't be turned into one.
    EXPECT_FALSE(AddToBasket(customer(), basket, *core) ||
                 ToggleLoadout(customer(), *offer("Rifles"), Loadout::Core));
    // The limit applies to switching on, not to switching off; otherwise a full basket would lock
    // the choice.
    EXPECT_TRUE(ToggleLoadout(customer(), *core, Loadout::Core)) << "it can be taken back";
    // Pushed in directly, past the check in AddToBasket, so that buying itself has to find the
    // unit that is one too many.
    basket.push_back(basket[0]->Clone(false));  // the last place for a core unit may be lost meanwhile
    AddToBasket(customer(), basket, *offer("Rifles"));
    const auto leftOut = BuyBasket(buyer, basket);
    ASSERT_EQ(leftOut.size(), 1u);
    EXPECT_STREQ(leftOut[0].reason, "error-exceeding core unit limit");
    EXPECT_EQ(buyer.ListOfUnits.size(), 2u);
    // The first core unit for 200 and the ordinary rifles for 100 are paid. The second core unit
    // stays behind and costs nothing.
    EXPECT_EQ(buyer.MoneyAmount, 10'000 - 300);
}
