#include "ai/nation/market.h"

#include "ai/opponent.h"
#include "core/units/unit_words.h"
#include "support/friends_room.h"

namespace {

// Gives the unit what a class needs to be sold at all.
Unit Ware(Unit unit) {
    unit.Name = "Ware";
    unit.Country = "Soviet Union";
    unit.CustomCost = 100;
    unit.ProductionYear = 1941;
    unit.ProductionMonth = 1;
    unit.EndUseYear = 1960;
    unit.AvailabilityOption = AvailabilityOptions::ALL;
    return unit;
}

// A rich great power in the middle of a war on land.
class Market : public Opponent {
  public:
    Market() : Opponent({"AB"}) {
        Situation& s = situation();
        s.hasAirport = s.hasHarbour = s.hasHeavyProductionMeans = true;
        s.numberOfEnemyLandVPs = 1;
        s.currentAvailableManpower = 1'000'000;
        us().MoneyAmount = 1000;
        map().Date = Date(1942, 7, 1);
        Rules::now().difficulty = 2;
    }
    Shopping shopping{situation(), us(), false, 1};
};

}  // namespace

TEST(Market, SellsWhatIsOfUse) {
    const struct {
        const char* what;
        Unit unit;
        bool isSold;
        std::function<void(Market&)> change = [](Market&) {};
    } cases[] = {
        {"infantry", Ware(Kinds::Infantry()), true},
        {"for all the money", Ware(Kinds::Infantry()), false, [](Market& m) { m.us().MoneyAmount = 100; }},
        {"a garrison", With(Ware(Kinds::Infantry()), [](Unit& u) { u.Name = "Garrison"; }), false},
        {"an old fighter", With(Ware(Kinds::Plane()), [](Unit& u) { u.ProductionYear = 1939; }), false},
        {"the same for a small nation", With(Ware(Kinds::Plane()), [](Unit& u) { u.ProductionYear = 1939; }),
         true, [](Market& m) { m.us().Country = "Romania"; }},
        {"a plane without an airport", Ware(Kinds::Plane()), false,
         [](Market& m) { m.situation().hasAirport = false; }},
        {"heavy guns without factories", With(Ware(Kinds::Gun()), [](Unit& u) { u.SoftDamage = 16; }), false,
         [](Market& m) { m.situation().hasHeavyProductionMeans = false; }},
        {"a tank for a nation without a faction", Ware(Kinds::Tank()), false,
         [](Market& m) { m.us().Faction = Player::DEFAULT_FACTION; }},
        {"an army without a town to take", Ware(Kinds::Infantry()), false,
         [](Market& m) { m.situation().numberOfEnemyLandVPs = 0; }},
        {"a bridge that never gets to the border",
         With(Ware(Kinds::Infantry()), [](Unit& u) { u.MaxMP = 0; }), false,
         [](Market& m) { m.shopping.isForBorderGuarding = true; }},
        {"a cruiser among submarines", Ware(Kinds::Ship()), false,
         [](Market& m) { m.situation().enemies.submarines = 1; }}};
    for (const auto& one : cases) {
        Market market;
        one.change(market);
        Unit unit = one.unit;
        unit.Country = market.us().Country;
        unit.OwnerPlayer = &market.us();
        EXPECT_EQ(IsUnitEligibleForPurchase(market.shopping, unit), one.isSold) << one.what;
    }
}

TEST(Market, AFriendWhoIsAwayChoosesHisCommandersHimself) {
    const FriendsRoom room;
    Market market;
    Rules::now().policies = true;
    market.us().HighCommandPoints = 200;
    market.situation().own.infantry = 30;
    market.us().ListOfUnits.assign(30, std::make_shared<Unit>(Kinds::Infantry()));
    Unit staff = Ware(Kinds::Infantry());
    staff.IsCommander = true;
    staff.CommanderTargets = "FilterInfantry";
    staff.OwnerPlayer = &market.us();
    EXPECT_TRUE(IsUnitEligibleForPurchase(market.shopping, staff));
    FriendsRoom::LeadForFriend(market.us());
    EXPECT_FALSE(IsUnitEligibleForPurchase(market.shopping, staff));
}

TEST(Market, GunsAreOfNoUseUnlessSomethingDrawsThem) {
    Market market;
    Unit gun = With(Ware(Kinds::Gun()), [](Unit& unit) { unit.MaxMP = unit.BaseMaxMP = unit.CurrMP = 1; });
    gun.Cost = 100;
    market.map().Date = Date(1913, 1, 1);
    const std::shared_ptr<Unit> drawn = FitOut(market.shopping, gun);
    ASSERT_TRUE(drawn);
    EXPECT_TRUE(drawn->IsHorsed);
    EXPECT_GT(drawn->Cost, gun.Cost);
    EXPECT_TRUE(drawn->IsReserve);
    market.us().MoneyAmount = 100;
    EXPECT_FALSE(FitOut(market.shopping, gun));

    market.us().MoneyAmount = 1000;
    market.map().Date = Date(1942, 7, 1);
    gun.SoftDamage = gun.BaseSoftDamage = 30;
    gun.Range = gun.BaseRange = 2;
    for (int draw = 0; draw < 20; ++draw)
        ASSERT_TRUE(FitOut(market.shopping, gun)) << "trucks draw what is too heavy for horses";
}

TEST(Market, ParatroopersWalkOnAfterTheirDrop) {
    Market market;
    const Unit kind = With(Ware(Kinds::Infantry()), [](Unit& unit) { unit.IsParatrooper = true; });
    const std::shared_ptr<Unit> unit = FitOut(market.shopping, kind);
    ASSERT_TRUE(unit && unit->IsDropable);
    unit->EmbarkDisembarkPlane();
    EXPECT_GT(unit->CurrMP, 0);  // as far as its horses or trucks go, if it got any
    EXPECT_GT(unit->MaxAutonomy, 0);
}

TEST(Market, WishesFollowTheArmyAndTheEnemy) {
    Market market;
    Situation& s = market.situation();
    s.offers.tanks = s.offers.antitanks = s.offers.AA = true;
    s.own.infantry = 10;
    EXPECT_EQ(ChooseCategory(market.shopping, 7), UnitFilters::Tank);
    s.enemies.hasTanks = s.enemies.hasPlanes = true;
    EXPECT_EQ(ChooseCategory(market.shopping, 7), UnitFilters::Antitank);
    EXPECT_EQ(ChooseCategory(market.shopping, 0), UnitFilters::AA);
    EXPECT_EQ(ChooseCategory(market.shopping, 99), UnitFilters::Infantry);
    market.map().Date = Date(1960, 1, 1);
    EXPECT_TRUE(ChooseCategory(market.shopping, 97).isNull());
}
