// What a nation earns and spends: money, headquarters points, units bought.
#include "base/numbers.h"
#include "battle/supply/supply_routes.h"
#include "core/persistence/game_data.h"
#include "core/players/player_peers.h"
#include "core/players/policy_choice.h"
#include "core/settings/player_settings.h"
#include "core/world/notification.h"
#include "units/unit.h"

namespace {

// Totals count the whole amount, also what an empty treasury couldn't pay.
void CountMoney(int32_t amount, int32_t& total, int32_t& ofTurn) {
    AddTo(total, amount);
    AddTo(ofTurn, amount);
}

int32_t Treasury(int64_t amount) {
    return Saturate<int32_t>(std::max<int64_t>(amount, 0));
}

}  // namespace

void Player::AddMoney(int32_t amount, bool sendRPC) {
    MoneyAmount = Treasury(int64_t(MoneyAmount) + amount);
    CountMoney(amount, TotalMoneyEarned, TurnMoneyEarned);
    if (sendRPC) SyncPlayerWithPeers(*this, Peers::SyncActions::PLAYER_ADD_MONEY, amount);
}

void Player::RemoveMoney(int32_t amount, bool sendRPC) {
    MoneyAmount = Treasury(int64_t(MoneyAmount) - amount);
    CountMoney(amount, TotalMoneySpent, TurnMoneySpent);
    if (sendRPC) SyncPlayerWithPeers(*this, Peers::SyncActions::PLAYER_REMOVE_MONEY, amount);
}

void Player::SetFixedIncome(int32_t amount, bool sendRPC) {
    FixedIncome = amount;
    if (sendRPC) SyncPlayerWithPeers(*this, Peers::SyncActions::PLAYER_SET_FIXED_INCOME, amount);
}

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

int16_t HeadquartersPoints(const Player& player, int64_t points) {
    return static_cast<int16_t>(std::clamp<int64_t>(points, -32767, GetMostHQPoints(player)));
}

}  // namespace

void Player::AddHQPoints(int32_t amount, bool sendRPC) {
    HighCommandPoints = HeadquartersPoints(*this, int64_t(HighCommandPoints) + amount);
    if (sendRPC) SyncPlayerWithPeers(*this, Peers::SyncActions::PLAYER_ADD_HQ_POINTS, amount);
}

void Player::RemoveHQpoints(int32_t amount, bool sendRPC) {
    HighCommandPoints = HeadquartersPoints(*this, int64_t(HighCommandPoints) - amount);
    if (sendRPC) SyncPlayerWithPeers(*this, Peers::SyncActions::PLAYER_REMOVE_HQ_POINTS, amount);
}

namespace {

void AddBought(Player& player, const std::shared_ptr<Unit>& unit) {
    player.AddUnit(unit, false);
    AddTo(player.PurchasedUnits[unit->Name], 1);
}

}  // namespace

void Player::ReceiveUnit(const std::shared_ptr<Unit>& unit) {
    if (PlayerSettings::Instance().ProductionTakesTime) unit->TurnToProduce = unit->GetUsualProductionTime();
    AddBought(*this, unit);
}

void Player::PurchaseUnit(const std::shared_ptr<Unit>& unit, bool sendRPC) {
    const PlayerSettings& settings = PlayerSettings::Instance();
    if (settings.ProductionTakesTime) unit->SetDefaultProductionTime();
    AddBought(*this, unit);

    RemoveManpower(unit->manpowerCost, false);
    if (unit->IsCommander && settings.Policies) {
        RemoveHQpoints(unit->Cost, false);
    } else {
        RemoveMoney(unit->Cost, false);
    }
    Player* producer =
        unit->Country == Country ? nullptr : GameData::Instance().TryFindPlayerByCountry(unit->Country);
    if (producer) {
        Notification::Add({.Type = NotificationTypes::UNIT_PURCHASE,
                           .OwnerName = producer->Name,
                           .SenderName = Name,
                           .Description = unit->Name,
                           .IsImportant = true});
        producer->AddMoney(Truncate<int32_t>(float(unit->Cost) * UNIT_LEND_LEASE_COST_MODIFIER), false);
    }
    if (sendRPC) {
        SyncPlayerWithPeers(*this, Peers::SyncActions::PLAYER_PURCHASE_UNIT, unit, unit->Cost,
                            unit->manpowerCost);
    }
}

int32_t Player::GetTotalSuppliesCost(bool autoSuppliesOnly) {
    int32_t cost = 0;
    SupplyRoutes routes(*this);
    for (const std::shared_ptr<Unit>& unit : ListOfUnits) {
        if (!unit->unitGO || (autoSuppliesOnly && !unit->AutoSupplies)) continue;
        const bool lacksSomething = unit->CurrHP < unit->MaxHP || unit->CurrAmmo < unit->MaxAmmo ||
                                    (unit->MaxMP != 0 && unit->CurrAutonomy < unit->MaxAutonomy);
        if (!lacksSomething) continue;
        routes.Calculate(*unit->unitGO);
        AddTo(cost, int64_t(unit->GetHealCost()) + unit->GetResupplyAmmoAndFuelCost());
    }
    return cost;
}
