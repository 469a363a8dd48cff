/*
 * Holds what the decisions of war, peace and alliance share: whether a nation can pay a price, the
 * payment itself, and the refresh of map and readouts afterwards.
 */
#include "battle/diplomacy/relations.h"

#include "battle/diplomacy/relation_news.h"
#include "battle/diplomacy/treaties.h"
#include "battle/nation/holdings.h"
#include "battle/selection.h"
#include "battle/turn/map_refresh.h"
#include "core/persistence/game_data.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "i18n/translate.h"

std::vector<std::shared_ptr<Player>> NationsNow() {
    return GameData::Instance().listOfPlayers;
}

Terms AtPrice(const Player& payer, int32_t price, const char* refusal) {
    if (payer.MoneyAmount >= price) return {price, {}};
    return {price, Translate(refusal) + QString::number(price)};
}

void Pay(Player& payer, Player& receiver, int32_t amount) {
    // A price of zero or less moves nothing, so a negative amount can't reverse the payment.
    if (amount <= 0) return;
    AddMoney(receiver, amount);
    RemoveMoney(payer, amount);
}

void ChangeFactionWithNews(Player& player, Symbol faction, bool takesOverWars) {
    // Built while the old wars still stand, so that Tell can report what has changed.
    const ChangeOfWars wars(player);
    ChangeFaction(player, faction, takesOverWars);
    wars.Tell();
}

void ShowNewRelations(bool refreshBorders) {
    UnselectUnit();
    DiplomacyChanged(refreshBorders);
    KeepBooks();
}
