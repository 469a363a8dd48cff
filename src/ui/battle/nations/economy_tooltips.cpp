/*
 * Fills two panels that open over labels of the top bar, one breaking down the income of the
 * nation in turn, the other its manpower. Each label opens its panel through Open(), which first
 * asks OpenBook() whose figures may be read, then writes them into the controls and shows the
 * panel last. No figures are kept for the next opening: they are read anew each time.
 */
#include "ui/battle/nations/economy_tooltips.h"

#include "battle/supply/service.h"
#include "core/display_utils.h"
#include "core/persistence/game_data.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/peers.h"
#include "ports/tutorial.h"
#include "ui/battle/top_bar.h"

static const InScene<IncomeTooltipGO> kIncome({Scene::Game},
                                              {.creation = Creation::Overlays, .isHidden = true});
static const InScene<ManpowerTooltipGO> kManpower({Scene::Game},
                                                  {.creation = Creation::Overlays, .isHidden = true});

namespace {

// The nation whose turn it is, if the person at the screen may read its figures: not those of another side.
Player* OpenBook() {
    const Turn& turn = Turn::now();
    // Null tells both Open() methods to return before they touch a label, so nothing is shown
    // between turns or while a computer plays.
    if (!turn.currPlayer || Seats::now().isComputersTurn()) return nullptr;
    if (!Peers::IsRealtimeMultiplayer()) return turn.currPlayer;
    const Player* local = GameData::Instance().TryFindLocalPlayer();
    // A local player who can't be found counts as not allied and reads nothing.
    return local && local->isAlliedWithCurrentPlayer ? turn.currPlayer : nullptr;
}

QString Signed(int32_t value) {
    // Only the plus has to be added, as a negative number brings its own minus: 5 gives "+5", -5
    // gives "-5" and 0 stays "0".
    return (value > 0 ? "+" : "") + QString::number(value);
}

}  // namespace

void IncomeTooltipGO::OnCreate() {
    // The top bar must already be in the scene, since the result is dereferenced at once.
    auto& bar = *Scenes::Root().Find<TopBar>();
    OpenOver(bar.playerMoneyAmount_Text, [this] { Open(); });
    OpenOver(bar.playerIncomePerTurn_text, [this] { Open(); });
}

void IncomeTooltipGO::Open() {
    Player* const player = OpenBook();
    if (!player) return;
    const Income income = ReadIncome(*player);
    baseIncome_text = Signed(income.base);
    // Half of the base, rounded toward zero: a base of 25 gives -12. The line is seen only at
    // peace.
    noWar_text = Signed(-income.base / 2);
    noWar_text.SetVisible(!player->IsAtWar());
    destroyedCost_text = Signed(-income.lostToRuins);
    destroyedCost_text.SetVisible(income.lostToRuins != 0);
    const int32_t supplies = GetTotalSuppliesCost(*player, true);
    suppliesCost_text = Signed(-supplies);
    // With OOBautoSupplies set the line stays even at a cost of 0, which is written without a
    // sign.
    suppliesCost_text.SetVisible(supplies > 0 || player->OOBautoSupplies);
    upkeepCost_text = Signed(-income.upkeep);
    upkeepCost_text.SetVisible(Rules::now().upkeep);
    upkeepPart.SetVisible(Rules::now().upkeep);
    finalIncomeValue_text = Signed(income.net);
    // Relies on the visibility set just above, so it has to come after the upkeep rule was read.
    if (upkeepPart.visible()) ListUpkeep();
    Show();
    Tutorial::PerformAction(TutorialActions::OPEN_UPKEEP_WINDOW);
}

void IncomeTooltipGO::ListUpkeep() {
    // There is no null check here: Open() calls this only after OpenBook() has returned this same
    // player.
    const Player& player = *Turn::now().currPlayer;
    upkeepByClass.Clear();
    // The rows follow the order of this list. A unit whose FilterType isn't in it is counted in no
    // row.
    for (const char* kind : {"FilterInfantry", "FilterAntitank", "FilterAA", "FilterArtillery", "FilterTank",
                             "FilterFighter", "FilterCAS", "FilterBomber", "FilterBoat", "FilterBuilding"}) {
        int32_t cost = 0;
        for (const auto& unit : player.ListOfUnits) {
            if (unit->FilterType == kind)
                cost += ReadNextUpkeep(player, *unit);  // the same price as in the total
        }
        upkeepByClass.Add([&](UpkeepOfClass& row) {
            row.icon.SetPath(QString("Filter types/") + kind);
            // The half is rounded in each row by itself: a cost of 15 is -15 in war and -7 at
            // peace, so two such rows show -14 together.
            row.upkeep = QString::number(player.IsAtWar() ? -cost : -cost / 2);
        });
    }
}

void ManpowerTooltipGO::OnCreate() {
    OpenOver(Scenes::Root().Find<TopBar>()->manpower_Text, [this] { Open(); });
}

void ManpowerTooltipGO::Open() {
    Player* const player = OpenBook();
    if (!player) return;
    const Manpower manpower = ReadManpower(*player);
    maxManpower_text = Utils::GetManpowerForUI(manpower.most) +
                       (player->IsAtWar() ? QString() : Translate("txt-manpower no war penalty"));
    currentManpower_text = Utils::GetManpowerForUI(manpower.inUnits());
    // Only a growth of zero or more gets its sign here; the minus of a falling one is left to
    // GetManpowerForUI().
    availableManpower_text = Utils::GetManpowerForUI(manpower.available) + "  (" +
                             (manpower.growth >= 0 ? "+" : "") + Utils::GetManpowerForUI(manpower.growth) +
                             ')';
    groundForces_text = Utils::GetManpowerForUI(manpower.ground);
    airForces_text = Utils::GetManpowerForUI(manpower.air);
    navalForces_text = Utils::GetManpowerForUI(manpower.naval);
    Show();
    Tutorial::PerformAction(TutorialActions::OPEN_MANPOWER_WINDOW);
}
