// Changes of one nation, which are repeated on this device's copy of it.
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

// Calls `apply` with the nation and the value that was told, or with the whole change if it takes that.
// Nothing happens if the nation isn't there.
template <typename Change, auto apply>
struct Repeated : ReceivedCall<Change> {
    // The function is a template argument, so the lambda reaches it without a capture.
    Repeated()
        : ReceivedCall<Change>([](Change& change) {
              Player* const player = GameData::Instance().TryFindPlayerByName(change.player);
              if (!player) return;
              // Chosen at compile time for each pair of change and function. Add takes a
              // Calls::AddUnit& and so gets the whole change; a function that can't take the
              // change gets change.value alone, and then the change must have that field.
              if constexpr (std::is_invocable_v<decltype(apply), Player&, Change&>) {
                  apply(*player, change);
              } else {
                  apply(*player, change.value);
              }
          }) {}
};

// IsNew throws if the unit is missing and patches the record if its number is free. When the
// number is taken, the nation stays as it is.
void Add(Player& player, Calls::AddUnit& change) {
    if (IsNew(change.value)) AddUnit(player, change.value);
}
void Remove(Player& player, Calls::RemoveUnit& change) {
    if (!change.value) throw StoredDataError("A call lacks its unit.");
    RemoveUnit(player, *change.value);
}
void Purchase(Player& player, Calls::PurchaseUnit& change) {
    if (!IsNew(change.unit)) return;
    // The prices come beside the unit and are written into it first, so that PurchaseUnit finds
    // those of the call in the record.
    change.unit->Cost = change.cost;
    change.unit->manpowerCost = change.manpowerCost;
    PurchaseUnit(player, change.unit);
}
void Draw(Player& player, Calls::ChangeDrawings& change) {
    // The lines replace the old ones as a whole and are moved out of the change, which is not to
    // be read for them afterwards.
    player.LineDatas = std::move(change.value);
    MapLooks::ShowLinesOf(&player);
}
// The reference is good only as long as the change holds its nation, so callers copy from it at
// once.
const Player& Sent(const std::shared_ptr<Player>& player) {
    if (!player) throw StoredDataError("A call lacks its nation.");
    return *player;
}
// A whole nation is sent, but just these three fields are taken from it; the rest of this device's
// copy stays.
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
    // Comes after the four fields are copied, so that the refresh works from the new alliances and
    // wars.
    RefreshAlliancesAndWarsForCurrentPlayers();
}
void JoinFaction(Player& player, Calls::ChangeFaction& change) {
    ChangeFaction(player, change.faction, change.getNewAllianceWars);
    DiplomacyChanged(false);
}
void DropPolicy(Player& player, Calls::RemovePolicy& change) {
    // The policy to remove is named by its type, not by the sent object. A missing one is passed
    // over here, where a missing unit or nation throws.
    if (change.value) RemovePolicy(player, change.value->Type);
}
void Muster(Player& player, Calls::AddManpower& change) {
    // The flag of the call picks the function, so the sender decides whether the amount goes
    // through GrowManpower or straight to AddManpower.
    change.doMarginCheck ? GrowManpower(player, change.amount) : AddManpower(player, change.amount);
}
void SupplyByItself(Player& player, Calls::SetAutoSupplies& change) {
    player.OOBautoSupplies = change.value;
}

// Constructing this one object hands every handler to ReceivedCall. A further kind of change needs
// a member here, and a function above if no existing one takes the change or its value.
const struct {
    Repeated<Calls::AddUnit, Add> add;
    Repeated<Calls::RemoveUnit, Remove> remove;
    Repeated<Calls::PurchaseUnit, Purchase> purchase;
    Repeated<Calls::ChangeDrawings, Draw> draw;
    Repeated<Calls::ChangeResearch, Research> research;
    Repeated<Calls::ChangeDiplomacy, Relate> relate;
    Repeated<Calls::ChangeFaction, JoinFaction> joinFaction;
    Repeated<Calls::PurchasePolicy, PurchasePolicy> purchasePolicy;
    Repeated<Calls::AddPolicy, AddPolicy> addPolicy;
    Repeated<Calls::RemovePolicy, DropPolicy> dropPolicy;
    Repeated<Calls::AddMoney, AddMoney> addMoney;
    Repeated<Calls::RemoveMoney, RemoveMoney> removeMoney;
    Repeated<Calls::AddManpower, Muster> muster;
    Repeated<Calls::RemoveManpower, RemoveManpower> removeManpower;
    Repeated<Calls::AddHQPoints, AddHQPoints> addHQPoints;
    Repeated<Calls::RemoveHQPoints, RemoveHQPoints> removeHQPoints;
    Repeated<Calls::SetAutoSupplies, SupplyByItself> supplyByItself;
    Repeated<Calls::SetFixedIncome, SetFixedIncome> setFixedIncome;
} kChanges;

}  // namespace
