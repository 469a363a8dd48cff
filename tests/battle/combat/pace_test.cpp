// How fast a player watches a war changes nothing in it.
#include "base/hash.h"
#include "base/random.h"
#include "battle/combat/attack.h"
#include "battle/combat/battle_preview.h"
#include "battle/combat/targets.h"
#include "battle/moves/reach.h"
#include "battle/moves/walk.h"
#include "battle/selection.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/turn_manager.h"
#include "core/persistence/object_blob.h"
#include "core/players/turn.h"
#include "ports/dialogs.h"
#include "ports/map_camera.h"
#include "support/drawn_field.h"
#include "support/errors.h"

#include <gtest/gtest.h>

namespace {

// Plays a war in which both sides follow the same simple rule and returns a digest of the final
// game. Pace and screen are the only things that a caller can vary.
class ScriptedWar {
  public:
    ScriptedWar(const std::function<void(PlayerSettings&)>& choosePace, bool hasScreen) {
        Rules& rules = Rules::now();
        rules.overrun = rules.zoneOfControl = rules.morale = true;
        // Damage draws on chance, so a pace that used one random number more or less would shift
        // the battles after it and show in the digest.
        rules.randomDamage = 10;
        choosePace(PlayerSettings::Instance());
        // Finland is played as a person and gets asked before some actions. Saying yes at once
        // keeps the war going without anybody at the window.
        ports_.Install(Dialogs::ShowConfirmationWindow, [](const QString&, const auto& yes) { yes(); });
        // With these ports the map counts as watched and each point as in view. Whatever is then
        // shown must not change the outcome.
        if (hasScreen) {
            ports_.Install(MapCamera::IsWatched, [] { return true; });
            ports_.Install(MapCamera::OrthographicSize, [] { return 30; });
            ports_.Install(MapCamera::IsWithinFOV, [](QPointF) { return true; });
        }
        field_.war("Finland", "Soviet Union");
        field_.map().DisableWeather = true;
        russia_.IsComputer = true;
        finland_.IsPlaying = finland_.IsPlayingFirst = true;
        TakeTurn(finland_);
        Muster("Finland", 1);
        Muster("Soviet Union", 5);
    }

    // One pass is the turn of a single player, so the given number is shared by both sides.
    QByteArray Play(int turns) {
        for (int turn = 0; turn < turns; ++turn) {
            // A copy, because battles can remove units from the player's list while the loop runs.
            const auto units = Turn::now().currPlayer->ListOfUnits;
            for (const auto& unit : units) Command(*unit);
            TurnManager::instance->NextTurn();
            ComputersTurn::now().startAITurn = false;  // the test gives the computer's orders
            LetThingsHappen();
        }
        // The digest covers the whole saved game, so a difference anywhere in it counts, not just
        // in the losses.
        return Sha256(Utils::ObjectToBlob(field_.game));
    }
    int losses() const { return finland_.TotalUnitsLost + russia_.TotalUnitsLost; }

  private:
    // Places seven units side by side in columns 1 to 7 of the given row, the same set for both
    // nations.
    void Muster(const char* nation, int row) {
        Unit carrier = Kinds::Infantry();
        carrier.IsMechanized = true;
        const Unit kinds[] = {Kinds::Gun(),
                              Kinds::Tank(),
                              Kinds::Infantry(),
                              Kinds::Any("AA", "FilterAA"),
                              carrier,
                              Kinds::Plane(),
                              Kinds::Any("Plane", "FilterCAS")};
        int column = 1;
        for (const Unit& kind : kinds) field_.put(nation, kind, column++, row).SoftDamage = 45;
    }

    // Tries the unit in the air before the one on the ground. An empty slot or a battle without a
    // preview is passed over, and null means that there is nobody to attack here.
    static UnitGO* EnemyOn(const UnitGO& unitGO, const TileGO& hex) {
        for (UnitGO* enemy : {hex.airUnitGO, hex.groundUnitGO}) {
            const auto preview = enemy ? PreviewBattle(unitGO, *enemy) : std::nullopt;
            if (preview) return preview->target.unitGO;  // a plane pointed at itself attacks the enemy below
        }
        return nullptr;
    }

    // The unit attacks what it can, else it goes as near to the enemy as it can.
    void Command(Unit& unit) {
        // The list was copied before the orders began, so it can still hold a unit that has lost
        // its place on the map since.
        if (!unit.unitGO) return;
        UnitGO& unitGO = *unit.unitGO;
        SelectUnit(unitGO, false);
        // These two calls fill the lists read below, so they must come before the choice.
        FindPotentialTiles(unitGO);
        FindTargets(unitGO);
        const auto& targets = Selection::now().listOfTargetedUnit;
        const auto& reach = unitGO.listOfpotentialTiles;
        // Looks at the first target alone. If no battle comes of it, the unit moves instead.
        if (UnitGO* const enemy = targets.empty() ? nullptr : EnemyOn(unitGO, *targets.front())) {
            AttackUnit(unitGO, enemy);
        } else if (!reach.empty()) {
            // Finland starts in row 1 and advances to higher rows, the other side starts in row 5
            // and goes down. The sign turns the comparison round: of rows 3 and 4 the second side
            // takes 3, as -3 is greater than -4.
            const int side = unit.OwnerPlayer == &finland_ ? 1 : -1;
            // On a tie max_element keeps the first hex, so the order of the list matters to the
            // result too.
            MoveUnitToTile(unitGO, **std::max_element(reach.begin(), reach.end(), [side](auto* a, auto* b) {
                               return side * a->tile->PosY < side * b->tile->PosY;
                           }));
        }
        LetThingsHappen();
    }

    // Lets the board's own clock run on for 5 seconds, so that walks and battles end before the
    // next order at any pace. The callback writes to a local variable, so the wait has to last
    // until it has run.
    void LetThingsHappen() {
        bool isCalm = false;
        Board::instance->CallLater("calm", 5, [&] { isCalm = true; });
        Host::RunUntil([&] { return isCalm; });
    }

    ErrorWatch errors_;
    DrawnField field_{Drawing(7, ".........")};
    PortInstallations ports_;
    Player& finland_ = field_.nation("Finland").player("Finland");
    Player& russia_ = field_.nation("Soviet Union").player("Soviet Union");
};

}  // namespace

// Four paces, each without and with a screen, make eight wars. The first one sets the digest that
// the others must match.
TEST(Pace, ChangesNothingInAWar) {
    const struct {
        const char* name;
        std::function<void(PlayerSettings&)> choose;
    } paces[] = {{"normal", [](PlayerSettings&) {}},
                 {"quick", [](PlayerSettings& s) { s.IsQuickMovement = true; }},
                 {"fast computers", [](PlayerSettings& s) { s.FastAI = s.FastAllies = true; }},
                 {"slow", [](PlayerSettings& s) { s.IsAISlowMode = true; }}};
    QByteArray expected;
    for (const auto& pace : paces) {
        for (const bool hasScreen : {false, true}) {
            // Has to come before the war is set up, so that each one draws the same numbers from
            // the start.
            Random::MakeRepeatable(1941);
            ScriptedWar war(pace.choose, hasScreen);
            const QByteArray digest = war.Play(16);
            // Wars in which nothing happens would match as well, so some units must have fallen.
            EXPECT_GE(war.losses(), 3);
            if (expected.isEmpty()) expected = digest;
            EXPECT_TRUE(digest == expected) << pace.name << (hasScreen ? " on a screen" : "");
        }
    }
}
