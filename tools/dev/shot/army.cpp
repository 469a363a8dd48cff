// The lists of a nation's units: those in reserve, those on the map.
#include "battle/army.h"

#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "host/host.h"
#include "shot.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/units/order_of_battle.h"

namespace {

// Stages the current player's units for pictures of the lists that show them. EveryFourth picks a
// fixed sample, and FillReserve or WearOutArmy changes it by index rather than by chance, so that
// many different states stand side by side and the same battle gives the same mix. The changes
// come before a panel is opened; after that, Host::RunFor lets time pass between the clicks, and
// take makes the picture.
std::vector<std::shared_ptr<Unit>> EveryFourth() {
    std::vector<std::shared_ptr<Unit>> some;
    const auto& units = Turn::now().currPlayer->ListOfUnits;
    for (size_t i = 0; i < units.size(); i += 4) {
        // Only places 0, 4, 8 and so on are looked at. One that has no counter or cannot move is
        // dropped without a substitute, so the sample may be smaller than a quarter.
        if (units[i]->unitGO && units[i]->MaxMP > 0) some.push_back(units[i]);
    }
    return some;
}

// Puts units into the reserve: some are ready, some still on their way.
void FillReserve() {
    Rules::now().productionTakesTime = true;
    const auto units = EveryFourth();
    for (size_t i = 0; i < std::min<size_t>(units.size(), 14); ++i) {
        RedeployUnit(*units[i], false);
        // The first six are ready at once; the others wait 1 turn (i = 6) up to 8 turns (i = 13).
        units[i]->TurnToProduce = uint8_t(i < 6 ? 0 : i - 5);
        // Places 1, 4, 7, 10 and 13 get 3, 6, 9, 12 and 15 sixteenths of their strength. Of 100
        // points, the first keeps 300 / 16 = 18.
        if (i % 3 == 1) units[i]->CurrHP = units[i]->MaxHP * int(i + 2) / 16;
    }
}

void WearOutArmy() {
    const auto units = EveryFourth();
    for (size_t i = 0; i < units.size(); ++i) {
        Unit& unit = *units[i];
        // Goes from one seventh up to full strength and starts again. The division rounds down, so
        // 5 * 1 / 7 would be 0; the lower bound keeps such a unit alive.
        unit.CurrHP = std::max(1, unit.MaxHP * int(i % 7 + 1) / 7);
        // No ammunition at places 0, 6, 12 and one round at 3, 9, 15.
        if (i % 3 == 0) unit.CurrAmmo = int16_t(i % 2);
        if (i % 4 == 1) unit.CurrAutonomy = unit.MaxAutonomy / 8;
        if (i % 5 == 2) unit.AsleepState = AsleepStates::SLEEP;
        // Place 3 gets 180, place 8 nothing, place 13 gets 60. Sleepers have another remainder, so
        // no unit is given both.
        if (i % 5 == 3) unit.AddXP(60 * int(i % 4));
        // Comes last, so that the counter on the map shows all the values set above.
        unit.unitGO->UpdateCounter();
    }
}

const ShotSubject reserve("reserve", "the units that wait off the map",
                          [](GameWindow& window, const QStringList& words, const std::function<int()>& take) {
                              return ShowEurope(window, [&] {
                                  FillReserve();
                                  ReservePanelGO& panel = *ReservePanelGO::instance;
                                  panel.ManageReserveMenu();
                                  Host::RunFor(0.3);
                                  panel._deploySlotGOs[1].slot_button.Click();
                                  if (words.value(0) == "transfer")
                                      panel._deploySlotGOs[1].transfer_button.Click();
                                  Host::RunFor(0.5);
                                  return take();
                              });
                          });

// Unlike the subject above, this one doesn't call ShowEurope: it works on the battle that is
// already there.
const ShotPanel kReserve("reserve", [] {
    FillReserve();
    // Marks those in reserve as core units, and leaves the mark on units that had it before.
    for (const auto& unit : Turn::now().currPlayer->ListOfUnits) unit->IsCoreUnit |= unit->IsReserve;
    ReservePanelGO& panel = *ReservePanelGO::instance;
    panel.ManageReserveMenu();
    Host::RunFor(0.3);
    panel._deploySlotGOs[0].slot_button.Click();
    Host::RunFor(0.5);
});

const ShotSubject army("order-of-battle", "the units on the map; with a word, one of them selected",
                       [](GameWindow& window, const QStringList& words, const std::function<int()>& take) {
                           return ShowEurope(window, [&] {
                               WearOutArmy();
                               OrderOfBattleGO& panel = *OrderOfBattleGO::instance;
                               panel.ManageOOB();
                               Host::RunFor(0.3);
                               // Which word it is doesn't matter: any picks the third row.
                               if (!words.isEmpty()) panel._activeSlots[2].slot_button.Click();
                               Host::RunFor(0.8);
                               return take();
                           });
                       });

}  // namespace
