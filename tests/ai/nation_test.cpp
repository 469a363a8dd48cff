#include "ai/nation/market.h"
#include "ai/opponent.h"
#include "battle/diplomacy/treaties.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "support/fresh_settings.h"

TEST(Wars, FollowHistoryAndStrength) {
    const FreshSettings freshSettings;
    const struct {
        const char* attacker;
        const char* target;
        Date date;
        int32_t strength;  // of the attacker, where the target has 1
        bool attacks;
    } cases[] = {{"Nazi Germany", "Denmark", {1940, 3, 31}, 10, false},
                 {"Nazi Germany", "Denmark", {1940, 4, 1}, 10, true},
                 {"Nazi Germany", "Denmark", {1940, 4, 1}, 1, false},
                 {"Soviet Union", "Finland", {1941, 6, 1}, 10, false},
                 {"Soviet Union", "Finland", {1941, 6, 2}, 10, true},
                 {"Soviet Union", "Finland", {1944, 9, 4}, 10, false},
                 {"Italy", "Greece", {1940, 10, 28}, 0, true},
                 {"Italy", "Sweden", {1940, 10, 28}, 10, false}};
    for (const auto& one : cases) {
        World world(1, 1);
        world.nation(one.attacker).nation(one.target);
        world.map().Date = one.date;
        Rules::now().historicalFocus = true;
        Player& attacker = world.player(one.attacker);
        attacker.isAlliedWithCurrentPlayer = true;
        Situation situation;
        situation.player = &attacker;
        situation.incomes.insert(&attacker, 100 * one.strength);
        situation.incomes.insert(&world.player(one.target), 100);
        EXPECT_EQ(ShouldWeAttackPlayer(situation, one.target), one.attacks)
            << one.attacker << one.target << one.date.toIsoText().toStdString();
    }
}

TEST(Wars, APersonInHisOwnTownsOccupiesNothing) {
    Opponent field({"ABC"});
    Rules::now().historicalFocus = true;
    Player &britain = field.us(), &occupier = field.enemy();
    field.nation("Norway").town("Oslo", 1, 0).town("Bergen", 2, 0);
    Player& norway = field.player("Norway");
    norway.IsComputer = false;
    field.hex('C').ownerPlayer = &occupier;
    field.hex('C').OwnerName = occupier.Name;
    field.war("Norway", "Finland");
    RemoveWarWith(britain, occupier);
    britain.Country = "Great Britain";
    Turn::now().townsAtStart = {&field.hex('A')};

    GoToWar(field.situation());
    EXPECT_FALSE(britain.IsAtWarWith(&norway));
    occupier.IsComputer = false;
    GoToWar(field.situation());
    EXPECT_TRUE(britain.IsAtWarWith(&occupier));
    EXPECT_TRUE(britain.IsAlliedWith(&norway));
}

TEST(Survey, TankDestroyersAreTanksAndAntitankGuns) {
    Opponent field({"AB"});
    field.theirs(With(Kinds::Tank(), [](Unit& unit) { unit.FilterType = "FilterAntitank"; }), 'A');
    field.theirs(Kinds::Tank(), 'B');
    CountEnemyUnits(field.situation());
    EXPECT_EQ(field.situation().enemies.tanks, 2);
    EXPECT_EQ(field.situation().enemies.antitanks, 1);
}

TEST(Purchases, GoByWhatTheNationCanKeep) {
    Opponent field({"AB"});
    field.us().baseIncome = 100;
    field.us().MoneyAmount = 1000;
    EXPECT_FLOAT_EQ(GetUpkeepThresholdForAcceptingNewUnits(field.us()), 0.95f);
    field.us().MoneyAmount = 100;
    EXPECT_FLOAT_EQ(GetUpkeepThresholdForAcceptingNewUnits(field.us()), 0.60f);
    field.situation().currentUpkeepCost = 50;
    EXPECT_FLOAT_EQ(GetUpkeepToBaseIncomeRatio(field.situation(), field.us()), 0.5f);
}

TEST(Purchases, AtWarTheNationBuysAndPutsTheReserveBesideTheThreatenedTown) {
    Opponent field({"A.C.E"});
    field.terrain("City", 0, 0);
    field.town('A', field.us());
    field.town('E', field.enemy());
    field.hex('A').OriginalCountryOwner = "Soviet Union";
    field.hex('A').NumberOfTurnsSinceVPGotCaptured = 100;
    field.hex('E').MoneyProductionPerTurn = 100;
    field.theirs(Kinds::Infantry(), 'C');
    field.us().MoneyAmount = 5000;
    field.map().Date = Date(1941, 1, 1);
    Turn::now().townsAtStart = {&field.hex('A')};
    Rules::now().difficulty = 2;
    const auto rifles = std::make_shared<Unit>(Kinds::Infantry());
    rifles->Name = "Rifles";
    rifles->Country = "Soviet Union";
    rifles->CustomCost = 100;
    rifles->ProductionYear = 1940;
    rifles->ProductionMonth = 1;
    rifles->EndUseYear = 1960;
    rifles->AvailabilityOption = AvailabilityOptions::ALL;
    UnitClasses::now().listOfAllUnits = {rifles};
    CheckWinningWar(field.situation());
    PerformPurchases(field.situation(), false);
    EXPECT_FALSE(field.us().ListOfUnits.empty());
    EXPECT_LT(field.us().MoneyAmount, 5000);
    ASSERT_TRUE(field.hex('A').GroundUnit);
    EXPECT_EQ(field.hex('A').GroundUnit->Name, "Rifles");
}

TEST(Reforms, GarrisonsOfThreatenedTownsBecomeInfantryAndBack) {
    const struct {
        const char* what;
        const char* before;
        bool isThreatened;
        const char* after;
    } cases[] = {{"threatened garrison", "Garrison", true, "Heavy infantry"},
                 {"safe garrison", "Garrison", false, "Garrison"},
                 {"threatened infantry", "Heavy infantry", true, "Heavy infantry"},
                 {"safe infantry", "Heavy infantry", false, "Garrison"}};
    for (const auto& one : cases) {
        Opponent field({"A...E"});
        field.terrain("City", field.hex('A').PosX, field.hex('A').PosY);
        field.town('A', field.us());
        field.hex('A').PrimaryObjective = true;
        for (const char* name : {"Garrison", "Heavy infantry"}) {
            const auto kind = std::make_shared<Unit>(Kinds::Infantry());
            kind->Name = name;
            kind->Country = "Soviet Union";
            kind->EndUseYear = 1960;
            kind->CustomCost = UnitWords::HasGarrison(kind->Name) ? 50 : 100;
            UnitClasses::now().listOfAllUnits.push_back(kind);
        }
        Unit& unit = field.ours(With(Kinds::Infantry(), [&](Unit& unit) { unit.Name = one.before; }), 'A');
        if (one.isThreatened) field.theirs(Kinds::Infantry(), 'E');
        Rules::now().manpower = true;
        field.us().BonusManpower = field.us().ManpowerAvailable = 1'000'000;
        unit.Cost = 200;
        unit.PricePaid = 0;
        const int32_t money = field.us().MoneyAmount;
        UpgradeDowngradeUnits(field.situation());
        EXPECT_EQ(unit.Name, one.after) << one.what;
        EXPECT_EQ(field.us().MoneyAmount, money) << one.what << " has cost nothing";
    }
}

TEST(BorderGuards, LeaveAPostBeyondTheWaterToOthers) {
    Opponent field({"XD.AC..~T.Y"});
    field.town('T', field.us());
    Turn::now().townsAtStart = {&field.hex('T')};
    for (const auto& [place, neighbour] : {std::pair('X', "Sweden"), {'Y', "Norway"}}) {
        field.put(neighbour, Kinds::Infantry(), place);
        field.hex(place).terrainOwner = &field.player(neighbour);
    }
    // Norway's border is guarded first: it has the larger army.
    field.player("Norway").ListOfUnits.push_back(std::make_shared<Unit>(Kinds::Infantry()));
    RefreshAlliancesAndWarsForCurrentPlayers();
    field.ours(Kinds::Infantry(), 'A');
    field.ours(Kinds::Infantry(), 'C');
    AI::instance->StartRoutine(CR_GuardBorders(*AI::instance));
    Host::RunFor(1);
    EXPECT_TRUE(field.at('D').groundUnitGO);
    EXPECT_FALSE(field.at('A').groundUnitGO);
    EXPECT_TRUE(field.at('C').groundUnitGO);
    EXPECT_EQ(field.situation().numberOfBorderGuardsNeeded, 1);
}

TEST(Gifts, GoToPoorAlliesOfGreatPowers) {
    Opponent field({"AB"});
    field.alliance("Soviet Union", "Mongolia");
    field.alliance("Soviet Union", "Yugoslavia");
    RefreshAlliancesAndWarsForCurrentPlayers();
    Player &poor = field.player("Mongolia"), &rich = field.player("Yugoslavia");
    for (Player* player : {&field.us(), &poor, &rich}) player->BonusIncome = 100;
    rich.MoneyAmount = 50;
    field.us().MoneyAmount = 500;
    field.map().turnCount = 1;
    SendMoneyToAllies(field.situation());
    EXPECT_EQ(poor.MoneyAmount, 0);
    field.map().turnCount = 2;
    SendMoneyToAllies(field.situation());
    EXPECT_EQ(poor.MoneyAmount, 100);
    EXPECT_EQ(rich.MoneyAmount, 50);
    EXPECT_EQ(field.us().MoneyAmount, 400);
}
