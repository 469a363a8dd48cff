// What a nation earns and spends: money, headquarters points, units bought.
#include "base/numbers.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/policy_choice.h"
#include "core/players/producer.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/notification.h"

namespace {

// Totals count the whole amount, also what an empty treasury couldn't pay.
void CountMoney(int32_t amount, int32_t& total, int32_t& ofTurn) {
    AddTo(total, amount);
    AddTo(ofTurn, amount);
}

// The result is never below zero. Callers add or subtract in 64 bits first, so the sum can't
// overflow before the limits are applied.
int32_t Treasury(int64_t amount) {
    return Saturate<int32_t>(std::max<int64_t>(amount, 0));
}

}  // namespace

// Peers are sent the amount, not the new balance.
void Player::AddMoney(int32_t amount) {
    MoneyAmount = Treasury(int64_t(MoneyAmount) + amount);
    CountMoney(amount, TotalMoneyEarned, TurnMoneyEarned);
    Peers::Tell(Calls::AddMoney{Name, amount});
}

// Nothing here refuses a sum that the nation can't pay: with 100 in hand, removing 150 leaves 0,
// while both totals of money spent grow by 150.
void Player::RemoveMoney(int32_t amount) {
    MoneyAmount = Treasury(int64_t(MoneyAmount) - amount);
    CountMoney(amount, TotalMoneySpent, TurnMoneySpent);
    Peers::Tell(Calls::RemoveMoney{Name, amount});
}

void Player::SetFixedIncome(int32_t amount) {
    FixedIncome = amount;
    Peers::Tell(Calls::SetFixedIncome{Name, amount});
}

// People get 10 at every difficulty. Computers get 5 below level 2, 10 at level 2, 20 at level 3
// and 30 above it.
void Player::SetDefaultIncomeModifier() {
    const int32_t difficulty = PlayerSettings::Instance().DifficultyLevel;
    if (!IsComputer || difficulty == 2) {
        IncomeModifier = 10;
    } else if (difficulty < 2) {
        IncomeModifier = 5;
    } else {
        IncomeModifier = difficulty == 3 ? 20 : 30;
    }
}

namespace {

// Unlike money, points may go into debt, down to -32767. The upper limit depends on the nation, so
// points gained beyond it are lost.
int16_t HeadquartersPoints(const Player& player, int64_t points) {
    return static_cast<int16_t>(std::clamp<int64_t>(points, -32767, GetMostHQPoints(player)));
}

}  // namespace

void Player::AddHQPoints(int32_t amount) {
    HighCommandPoints = HeadquartersPoints(*this, int64_t(HighCommandPoints) + amount);
    Peers::Tell(Calls::AddHQPoints{Name, amount});
}

void Player::RemoveHQpoints(int32_t amount) {
    HighCommandPoints = HeadquartersPoints(*this, int64_t(HighCommandPoints) - amount);
    Peers::Tell(Calls::RemoveHQPoints{Name, amount});
}

// Gives the nation that built a foreign unit, once it has been notified of the sale. Null means
// that there is nobody to share the price with: the unit is the buyer's own, or no player has its
// country.
Player* TellProducer(const Unit& unit, const Player& buyer) {
    if (unit.Country == buyer.Country) return nullptr;
    Player* const producer = GameData::Instance().TryFindPlayerByCountry(unit.Country);
    if (!producer) return nullptr;
    Notification::Add({.Type = NotificationTypes::UNIT_PURCHASE,
                       .OwnerName = producer->Name,
                       .SenderName = buyer.Name,
                       .Description = unit.Name,
                       .IsImportant = true});
    return producer;
}

namespace {

void AddBought(Player& player, const std::shared_ptr<Unit>& unit) {
    player.AddUnit(unit);
    AddTo(player.PurchasedUnits[unit->Name], 1);
}

// The whole cost leaves the buyer first; the producer's share is then worked out from the money
// part alone.
void PayFor(Player& player, Unit& unit) {
    player.RemoveManpower(unit.manpowerCost);
    const bool isPaidInPoints = unit.IsCommander && PlayerSettings::Instance().Policies;
    isPaidInPoints ? player.RemoveHQpoints(unit.Cost) : player.RemoveMoney(unit.Cost);
    // A commander paid for in points counts as costing no money, so a foreign producer is still
    // notified but its share is 0.
    const int32_t money = isPaidInPoints ? 0 : unit.Cost;
    unit.PricePaid = money;
    Player* const producer = TellProducer(unit, player);
    if (!producer) return;
    const auto share = Truncate<int32_t>(float(money) * Player::UNIT_LEND_LEASE_COST_MODIFIER);
    producer->AddMoney(share);
    unit.NotePayment(-share);
}

}  // namespace

// The unit comes without payment, yet it counts in PurchasedUnits like a bought one.
void Player::ReceiveUnit(const std::shared_ptr<Unit>& unit) {
    if (PlayerSettings::Instance().ProductionTakesTime) unit->TurnToProduce = unit->GetUsualProductionTime();
    AddBought(*this, unit);
}

void Player::PurchaseUnit(const std::shared_ptr<Unit>& unit) {
    if (PlayerSettings::Instance().ProductionTakesTime) unit->SetDefaultProductionTime();
    {
        // The scope covers the steps that have messages of their own, such as RemoveMoney. It ends
        // with the block, before the single message about the purchase goes out.
        const Peers::Scope scope(Peers::Doing::EachByItself);  // peers hear of it as a whole
        AddBought(*this, unit);
        PayFor(*this, *unit);
    }
    Peers::Tell(Calls::PurchaseUnit{Name, unit, unit->Cost, unit->manpowerCost});
}
