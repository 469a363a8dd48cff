// Changes of one nation, which are repeated on the own copy of it.
#include "battle/diplomacy/treaties.h"
#include "battle/nation/headquarters.h"
#include "battle/nation/holdings.h"
#include "battle/purchase/purchase.h"
#include "battle/turn/map_refresh.h"
#include "core/players/drawings.h"
#include "core/players/seats.h"
#include "ports/map_looks.h"
#include "realtime/calls/places.h"

namespace {

// Nothing happens to a nation that isn't there.
template <typename Change, void (*apply)(Player& player, Change& change)>
struct Repeated : ReceivedCall<Change> {
    Repeated()
        : ReceivedCall<Change>([](Change& change) {
              if (Player* player = GameData::Instance().TryFindPlayerByName(change.player))
                  apply(*player, change);
          }) {}
};

void Add(Player& player, Calls::AddUnit& change) {
    if (IsNew(change.value)) AddUnit(player, change.value);
}
void Remove(Player& player, Calls::RemoveUnit& change) {
    if (!change.value) throw StoredDataError("A call lacks its unit.");
    RemoveUnit(player, *change.value);
}
void Purchase(Player& player, Calls::PurchaseUnit& change) {
    if (!IsNew(change.unit)) return;
    change.unit->Cost = change.cost;
    change.unit->manpowerCost = change.manpowerCost;
    PurchaseUnit(player, change.unit);
}
void Draw(Player& player, Calls::ChangeDrawings& change) {
    player.LineDatas = std::move(change.value);
    MapLooks::ShowLinesOf(&player);
}
const Player& Sent(const std::shared_ptr<Player>& player) {
    if (!player) throw StoredDataError("A call lacks its nation.");
    return *player;
}
void Research(Player& player, Calls::ChangeResearch& change) {
    const Player& sent = Sent(change.value);
    player.CurrentUnitsResearch = sent.CurrentUnitsResearch;
    player.ListOfUnitsResearched = sent.ListOfUnitsResearched;
    player.NumberOfAvailableResearchPoints = sent.NumberOfAvailableResearchPoints;
}
void Relate(Player& player, Calls::ChangeDiplomacy& change) {
    const Player& sent = Sent(change.value);
    player.Faction = sent.Faction;
    player.Truces = sent.Truces;
    player.AlliedPlayers = sent.AlliedPlayers;
    player.PlayersAtWar = sent.PlayersAtWar;
    RefreshAlliancesAndWarsForCurrentPlayers();
}
void JoinFaction(Player& player, Calls::ChangeFaction& change) {
    ChangeFaction(player, change.faction, change.getNewAllianceWars);
    DiplomacyChanged(false);
}
void BuyPolicy(Player& player, Calls::PurchasePolicy& change) {
    PurchasePolicy(player, change.value);
}
void TakePolicy(Player& player, Calls::AddPolicy& change) {
    AddPolicy(player, change.value);
}
void DropPolicy(Player& player, Calls::RemovePolicy& change) {
    if (change.value) RemovePolicy(player, change.value->Type);
}
void Earn(Player& player, Calls::AddMoney& change) {
    AddMoney(player, change.value);
}
void Spend(Player& player, Calls::RemoveMoney& change) {
    RemoveMoney(player, change.value);
}
void Muster(Player& player, Calls::AddManpower& change) {
    change.doMarginCheck ? GrowManpower(player, change.amount) : AddManpower(player, change.amount);
}
void SendOff(Player& player, Calls::RemoveManpower& change) {
    RemoveManpower(player, change.value);
}
void GainPoints(Player& player, Calls::AddHQPoints& change) {
    AddHQPoints(player, change.value);
}
void LosePoints(Player& player, Calls::RemoveHQPoints& change) {
    RemoveHQPoints(player, change.value);
}
void SupplyByItself(Player& player, Calls::SetAutoSupplies& change) {
    player.OOBautoSupplies = change.value;
}
void FixIncome(Player& player, Calls::SetFixedIncome& change) {
    SetFixedIncome(player, change.value);
}

const struct {
    Repeated<Calls::AddUnit, Add> add;
    Repeated<Calls::RemoveUnit, Remove> remove;
    Repeated<Calls::PurchaseUnit, Purchase> purchase;
    Repeated<Calls::ChangeDrawings, Draw> draw;
    Repeated<Calls::ChangeResearch, Research> research;
    Repeated<Calls::ChangeDiplomacy, Relate> relate;
    Repeated<Calls::ChangeFaction, JoinFaction> joinFaction;
    Repeated<Calls::PurchasePolicy, BuyPolicy> buyPolicy;
    Repeated<Calls::AddPolicy, TakePolicy> takePolicy;
    Repeated<Calls::RemovePolicy, DropPolicy> dropPolicy;
    Repeated<Calls::AddMoney, Earn> earn;
    Repeated<Calls::RemoveMoney, Spend> spend;
    Repeated<Calls::AddManpower, Muster> muster;
    Repeated<Calls::RemoveManpower, SendOff> sendOff;
    Repeated<Calls::AddHQPoints, GainPoints> gainPoints;
    Repeated<Calls::RemoveHQPoints, LosePoints> losePoints;
    Repeated<Calls::SetAutoSupplies, SupplyByItself> supplyByItself;
    Repeated<Calls::SetFixedIncome, FixIncome> fixIncome;
} kChanges;

}  // namespace
