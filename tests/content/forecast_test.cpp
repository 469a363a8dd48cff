// The forecast that a player reads before a fight must come true: shipped units meet at random.
#include "base/random.h"
#include "battle/combat/attack.h"
#include "battle/combat/battle_preview.h"
#include "battle/combat/targets.h"
#include "battle/moves/walk.h"
#include "battle/selection.h"
#include "battle/selection_overlays.h"
#include "core/content/official_catalogues.h"
#include "core/players/turn.h"
#include "core/world/tile_catalogue.h"
#include "support/battlefield.h"
#include "support/official_content.h"

#include <gtest/gtest.h>

namespace {

// Many rounds are dropped because a unit can't stand on its hex or no fight is possible, so this
// is far more than the 400 fights demanded at the end of the random test.
constexpr int kMeetings = 1600;

// Loads the shipped catalogues once for all tests here. The helpers draw random units and terrain,
// and a test then compares what the preview tells with what the orders do.
class Forecast : public testing::Test {
  protected:
    static void SetUpTestSuite() { LoadOfficial<OfficialTiles, OfficialUnits>(); }
    // Both ends count: range gets an upper end raised by one, so roll(0, 4) can pick each of five
    // lands.
    int roll(int from, int to) { return dice_.range(from, to + 1); }

    // Puts a unit with random strength and experience on the hex. Null when the unit can't stand there.
    Unit* put(Battlefield& field, const char* owner, int column, int row) {
        const auto& all = *OfficialUnits::GetInstance().Units;
        // A copy, so the random strength set below doesn't touch the catalogue.
        Unit unit = *all[size_t(roll(0, int(all.size()) - 1))];
        const bool isAtSea = field.at(column, row).enumType == TileTypes::SEA;
        // Planes may be anywhere, ships only at sea and the others only on land.
        if (unit.Type != "Plane" && (unit.Type == "Boat") != isAtSea) return nullptr;
        // Whole-number division can give 0: a unit with 3 points at 30 percent has 90 / 100 = 0,
        // and is raised to 1 so that it's alive.
        unit.CurrHP = std::max(1, unit.MaxHP * roll(30, 100) / 100);
        unit.Lvl = uint8_t(roll(1, 5));
        unit.Morale = uint8_t(roll(20, 100));
        unit.ActionPoints = 2;
        if (unit.Type != "Plane" && !isAtSea) unit.EntrenchmentLevel = uint8_t(roll(0, 3));
        return &field.put(owner, unit, column, row);
    }
    // Gives the whole board one kind of land. It must run before put, which reads the type of the
    // hex to decide who may stand there.
    void paint(Battlefield& field) {
        static const char* const kLands[] = {"Plain", "ThinForest", "Hill", "City", "Sea"};
        const char* const land = kLands[roll(0, 4)];
        for (const auto& tile : field.map().TilesTable) tile->Name = land;
        Utils::UpdateTilesData(field.map(), false);
        for (const auto& tile : field.map().TilesTable) {
            tile->SetVisible(true);
            tile->tileGO->RemoveFogOfWar(false);
        }
    }

    // The fixed seed draws the same meetings in each run, so a failure can be repeated.
    Random dice_{7};
};

// Reads the marks that FindTargets leaves in the selection, so that call has to come first.
bool IsTarget(const UnitGO& unitGO) {
    return std::ranges::count(Selection::now().listOfTargetedUnit, unitGO.tileGO) > 0;
}

// Two units of one layer can't share a hex.
bool HaveRoom(const Unit& one, const Unit& other) {
    // A plane over infantry passes, while two tanks or two planes on one hex don't.
    return one.unitGO->tileGO != other.unitGO->tileGO || (one.Type == "Plane") != (other.Type == "Plane");
}

// Lost health, with own for the side that attacks.
struct Losses {
    int own = 0, theirs = 0;
};

Losses Fight(Unit& attacker, Unit& target) {
    const Losses before{attacker.CurrHP, target.CurrHP};
    AttackUnit(*attacker.unitGO, target.unitGO);
    Host::RunFor(3);  // until the neighbours have fired
    // Guns that can't get away are captured.
    const bool isCaptured = target.OwnerPlayer == attacker.OwnerPlayer;
    // Health below zero counts as zero, so a target with 5 points that takes 8 damage has lost 5.
    // A captured target's health isn't used; the attacker's record of the damage stands in for it.
    return {before.own - std::max(0, attacker.CurrHP),
            isCaptured ? attacker.FinalDamage : before.theirs - std::max(0, target.CurrHP)};
}

// One unit of each kind that rules of attacks tell apart; submarines dived too, and some units aboard ships.
std::vector<Unit> AllKinds() {
    // The key is the type, the filter and one digit for each trait, so two units share it only
    // when they agree in all of these.
    std::map<QString, Unit> kinds;
    for (const auto& unit : *OfficialUnits::GetInstance().Units) {
        QString key = unit->Type.text() + unit->FilterType.text();
        for (const bool trait :
             {unit->CanAttackShips, unit->IsSubmarine, unit->IsDestroyer, unit->IsSupplyShip, unit->IsRecon,
              unit->IsMissile, unit->IsMine, unit->IsEngineers, unit->IsCommander, unit->CoastalBattery,
              unit->AirDamage > 0, unit->Range > 1}) {
            key += trait ? '1' : '0';
        }
        // Does nothing when the key is known, so the first unit of each kind in the catalogue
        // stands for it.
        kinds.emplace(key, *unit);
    }
    std::vector<Unit> all;
    for (const auto& [key, unit] : kinds) {
        all.push_back(unit);
        const bool isAshore = unit.Type != "Plane" && unit.Type != "Boat" && unit.MaxMP > 0;
        if (!unit.IsSubmarine && !isAshore) continue;
        // The source lives in the map and not in this vector, so growth of the vector can't pull
        // it away during the copy.
        Unit& other = all.emplace_back(unit);
        other.IsSubmerged = unit.IsSubmarine;
        other.IsOnBoat = isAshore;
        // The duel test puts sea under a target of this type, which a unit aboard a ship needs.
        other.Type = "Boat";
    }
    return all;
}

// What an attack costs the unit that is ordered to attack.
auto CostsOf(const Unit& unit) {
    return std::tuple(unit.CurrHP, unit.CurrAmmo, unit.ActionPoints, unit.HasAttacked);
}

}  // namespace

// Marks, forecast and the order itself never differ, and a refused order costs nothing.
TEST_F(Forecast, AgreesWithMarksAndOrdersForAllKinds) {
    const std::vector<Unit> kinds = AllKinds();
    int agreed = 0, refused = 0;
    for (const Unit& own : kinds) {
        // Duels stand at columns 1, 4, 7 and so on, so two columns lie between them and earlier
        // pairs can stay on the board. Ten kinds need 30 columns, the last duel being at 28.
        Battlefield field(3 * int(kinds.size()), 3);  // a duel every three columns
        field.war("Finland", "Soviet Union");
        Turn::now().currPlayer = &field.player("Finland");
        for (int column = 1; const Unit& other : kinds) {
            SCOPED_TRACE((own.Name.text() + " against " + other.Name.text()).toStdString());
            // A plane attacks what is on its own hex, so such a target goes beneath it in row 1;
            // other targets stand one row further.
            const bool isBelow = own.Type == "Plane" && other.Type != "Plane";
            const int row = isBelow ? 1 : 2;
            if (other.Type == "Boat") field.terrain("Sea", column, row);
            field.at(column, row).SetVisible(true);
            field.at(column, row).tileGO->RemoveFogOfWar(false);
            UnitGO& target = *field.put("Soviet Union", other, column, row).unitGO;
            Unit& unit = field.put("Finland", own, column, 1);
            UnitGO& attacker = *unit.unitGO;
            unit.ActionPoints = 2;
            // Moves on before the loop can be left early, or the next pair would land on this one.
            column += 3;

            // The answer holds a reason when the attack is refused, so an empty one is a
            // permission.
            const bool mayAttack = !AskAttack(attacker, target).isGiven();
            const auto forecast = PreviewBattle(attacker, target);
            EXPECT_EQ(forecast.has_value(), mayAttack);
            FindTargets(attacker);
            EXPECT_EQ(IsTarget(target), mayAttack);
            ++(mayAttack ? agreed : refused);
            if (mayAttack) {
                EXPECT_GT(forecast->attack.baseDamageBreakdown, 0);
                // A permitted attack isn't carried out here; only refused orders are given, to see
                // that they change nothing.
                continue;
            }
            const auto before = CostsOf(unit);
            AttackUnit(attacker, &target);
            EXPECT_EQ(CostsOf(unit), before);
        }
    }
    // Both floors keep the test from passing with nearly all pairs on one side.
    EXPECT_GT(agreed, 300);
    EXPECT_GT(refused, 300);
}

// Each round notes the forecast for two random units, follows it, by a walk first if it says so,
// and compares the losses.
TEST_F(Forecast, IsWhatTheFightBrings) {
    int fights = 0, walks = 0, supported = 0, surprises = 0;
    for (int i = 0; i < kMeetings; ++i) {
        Battlefield field(6, 6);
        PlayerSettings::Reset();
        Rules::now() = PlayerSettings::Instance().ownRules;
        field.war("Finland", "Soviet Union");
        Turn::now().currPlayer = &field.player("Finland");
        paint(field);
        Unit* const target = put(field, "Soviet Union", 2, 3);
        // Row 3 is the target's own hex, which HaveRoom allows only for a plane and a unit that
        // isn't one. The rows above it give attacks from nearby and from afar.
        Unit* const attacker = put(field, "Finland", 2, roll(0, 3));
        if (!target || !attacker || !HaveRoom(*attacker, *target)) continue;
        // Each of these hexes beside the target gets a unit in two of three cases, if the drawn
        // one can stand there, so that some fights have support.
        for (const auto& [column, row] : {std::pair(1, 3), {3, 3}, {2, 4}}) {
            if (roll(0, 2) > 0) put(field, "Soviet Union", column, row);
        }
        SCOPED_TRACE((attacker->Name.text() + " against " + target->Name.text()).toStdString());
        // Keeps the records after the units' end.
        const std::shared_ptr<Unit> a = attacker->unitGO->unit, t = target->unitGO->unit;
        UnitGO& unitGO = *attacker->unitGO;
        // The forecast may start from a hex that the attacker has yet to walk to, so its paths are
        // worked out first.
        ShowPotentialPaths(unitGO);
        const auto forecast = PreviewBattle(unitGO, *target->unitGO);
        if (!forecast) continue;
        // Capped at the health each side has, because Fight counts no loss below zero: 14 foretold
        // against 9 points is 9. It's taken before the walk and the fight change anything.
        const Losses told{std::min(forecast->GetOwnLosses(), a->CurrHP),
                          std::min(forecast->attack.FinalDamage, t->CurrHP)};
        if (forecast->from != unitGO.tileGO) {
            ++walks;
            ASSERT_TRUE(MoveUnitToTile(unitGO, *forecast->from->tile->tileGO));
            // Lets the walk end before targets are looked for from the new hex.
            Host::RunFor(5);
        }
        FindTargets(unitGO);
        ASSERT_TRUE(IsTarget(*target->unitGO)) << "a fight is foretold that can't be";
        const Losses real = Fight(*a, *t);
        ++fights;
        supported += forecast->support > 0;
        if (a->Name == "V1" || a->Name == "V2") continue;  // the damage of these rockets is random
        // Counts even a difference of one point. The two checks below forgive up to 2 points in a
        // single fight, but fewer than five fights in the whole run may differ at all.
        surprises += real.own != told.own || real.theirs != told.theirs;
        EXPECT_NEAR(real.own, told.own, 2);
        EXPECT_NEAR(real.theirs, told.theirs, 2);
    }
    EXPECT_GT(fights, 400);
    EXPECT_GT(walks, 150);
    EXPECT_GT(supported, 30);
    EXPECT_LT(surprises, 5);
}
