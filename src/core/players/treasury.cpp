// What a nation earns and spends.
#include "base/numbers.h"
#include "core/persistence/boxed.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "ports/peers.h"
#include "ports/readouts.h"

namespace {

void ChangeMoney(Player& player, int64_t change, int32_t& total, int32_t& ofTurn) {
    player.MoneyAmount = Saturate<int32_t>(std::max<int64_t>(player.MoneyAmount + change, 0));
    if (Session::now().isEditor) return;
    AddTo(total, std::abs(change));
    AddTo(ofTurn, std::abs(change));
    Readouts::RefreshMoneyAmountUI();
}

void Send(const Player& player, Peers::SyncActions action, int32_t amount) {
    Peers::RPC("RPC_SyncPlayerData", {player.Name, static_cast<int32_t>(action), amount});
}

}  // namespace

void Player::AddMoney(int32_t amount, bool sendRPC) {
    ChangeMoney(*this, amount, TotalMoneyEarned, TurnMoneyEarned);
    if (sendRPC && !Session::now().isEditor) Send(*this, Peers::SyncActions::PLAYER_ADD_MONEY, amount);
}

void Player::RemoveMoney(int32_t amount, bool sendRPC) {
    ChangeMoney(*this, -int64_t(amount), TotalMoneySpent, TurnMoneySpent);
    if (sendRPC && !Session::now().isEditor) Send(*this, Peers::SyncActions::PLAYER_REMOVE_MONEY, amount);
}

void Player::RemoveManpower(int32_t amount, bool sendRPC) {
    if (amount == 0) return;
    AddTo(ManpowerAvailable, -int64_t(amount));
    if (Session::now().isEditor || !PlayerSettings::Instance().FiniteManpower) return;
    Readouts::RefreshManpower();
    if (sendRPC) Send(*this, Peers::SyncActions::PLAYER_REMOVE_MANPOWER, amount);
}
