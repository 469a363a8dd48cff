// An army of 500 units has to scroll as smoothly as one of five.
#include "battle/nation/holdings.h"
#include "board/board.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "host/host.h"
#include "measurement.h"
#include "open_scenario.h"
#include "ui/battle/units/order_of_battle.h"

namespace {

constexpr int kListedUnits = 500, kRowsInSight = 9;

// Gives units of other nations to this one until it has enough for the list.
void Enlist(Player& nation) {
    // Stops as soon as the list is long enough. If the map runs out of units first, the list stays
    // shorter, which is why the measurement reports the number it got.
    for (const auto& counter : Board::instance->units().objects()) {
        if (nation.ListOfUnits.size() >= kListedUnits) return;
        if (counter->HasEnded() || counter->unit->OwnerPlayer == &nation) continue;
        // A pointer of its own, so that the unit lives on between leaving its old owner's list and
        // joining the new one.
        const std::shared_ptr<Unit> unit = counter->unit;
        if (unit->OwnerPlayer) RemoveUnit(*unit->OwnerPlayer, *unit);
        AddUnit(nation, unit);
    }
}

const Measurement kArmy("army", "the order of battle of 500 units", [](Report& report) {
    OpenScenario("Europe 1939", "Nazi Germany");
    Host::RunFor(0.5);
    Enlist(*Turn::now().currPlayer);
    report.value("units", double(Turn::now().currPlayer->ListOfUnits.size()), "");

    OrderOfBattleGO& panel = *OrderOfBattleGO::instance;
    panel.ManageOOB();
    panel._activeSlots.Look(0, kRowsInSight - 1);
    report.value("listed", panel._activeSlots.length(), "");
    report.time("the list made anew", 5, [&] { panel.GenerateAllSlots(); });
    panel.sortByUpkeepCost_toggle.SetValueWithoutNotify(true);
    report.time("sorted by upkeep", 10, [&] { panel.GenerateAllSlots(); });
    int top = 0;
    report.time("a page scrolled", 2, [&] {
        // Moves a whole page, so that no row stays in sight from one run to the next. With 500
        // rows the remainder is taken by 491: after 486 comes 4, and the last row looked at is at
        // most 498. The list must be longer than nine rows.
        top = (top + kRowsInSight) % (panel._activeSlots.length() - kRowsInSight);
        panel._activeSlots.Look(top, top + kRowsInSight - 1);
    });
});

}  // namespace
