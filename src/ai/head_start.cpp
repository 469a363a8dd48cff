/*
 * Adds up the price and manpower of the core units of all human players and derives one bonus from
 * the sums, which each computer player then gets in full. It does nothing outside a campaign or
 * once the map has begun.
 */
#include "ai/head_start.h"

#include "base/numbers.h"
#include "battle/nation/holdings.h"
#include "calls/scope.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "ports/peers.h"

void GiveHeadStart() {
    const GameData& game = GameData::Instance();
    if (!game.map->IsCampaign || game.map->HasBegun()) return;
    int32_t money = 0, manpower = 0;
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        if (player->IsComputer) continue;
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) {
            if (!unit->IsCoreUnit) continue;
            // Both costs are worked out anew before they are read for the sums.
            unit->CalculateAndSetUnitPrice();
            unit->CalculateAndSetManpowerCost();
            AddTo(money, unit->Cost);
            AddTo(manpower, unit->manpowerCost);
        }
    }
    if (money == 0 && manpower == 0) return;
    const float share = float(Rules::now().difficulty) * 0.5f;
    // At difficulty 2 the share is 1, so an army worth 3000 with 50 manpower gives 3000 / 30 = 100
    // money and the full 50 manpower.
    const auto moneyBonus = RoundHalfEven<int32_t>(share * float(money) / 30);
    const auto manpowerBonus = RoundHalfEven<int32_t>(share * float(manpower));
    const Peers::Scope scope(Peers::Doing::EachByItself);  // every device of a room gives the bonus by itself
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        if (!player->IsComputer) continue;
        AddMoney(*player, moneyBonus);
        AddTo(player->BonusIncome, moneyBonus);
        AddTo(player->BonusManpower, manpowerBonus);
    }
}
