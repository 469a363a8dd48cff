#include "realtime/senders.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/world/map.h"

#include <map>

namespace {

enum class By {
    Master,
    TurnOwner,  // the master too, and whoever had the last turn. Drawings of his own nation anybody
    WhoPlays,   // the master too, but nobody whose turn is over
};

const std::map<QByteArray, By> kSenders = {
    {"RPC_SyncUnit", By::TurnOwner},
    {"RPC_SwapUnits", By::TurnOwner},
    {"RPC_MoveUnit", By::TurnOwner},
    {"RPC_KillUnit", By::TurnOwner},
    {"RPC_RedeployUnit", By::TurnOwner},
    {"RPC_DespawnUnit", By::TurnOwner},
    {"RPC_SpawnUnit", By::TurnOwner},
    {"RPC_CaptureVP", By::TurnOwner},
    {"RPC_EmbarkDisembark", By::TurnOwner},
    {"RPC_AttackUnit", By::TurnOwner},
    {"RPC_TransferUnit", By::TurnOwner},
    {"RPC_ShowDamage", By::TurnOwner},
    {"RPC_DisplayFuelLoss", By::TurnOwner},
    {"RPC_DisplayAmmoLoss", By::TurnOwner},
    {"RPC_DisplayLevelUp", By::TurnOwner},
    {"RPC_PlaySound", By::TurnOwner},
    {"RPC_EndTurn", By::WhoPlays},
    {"RPC_SyncTile", By::TurnOwner},
    {"RPC_SyncNotifications", By::TurnOwner},
    {"RPC_SyncEvents", By::Master},
    {"RPC_SyncPlayer", By::TurnOwner},
    {"RPC_AddPlayer", By::Master},
    {"RPC_RemovePlayer", By::Master},
    {"RPC_CountryChange", By::Master},
    {"RPC_ShowRelationshipWindow", By::TurnOwner},
    {"RPC_WarDeclaration", By::TurnOwner},
    {"RPC_AllianceMade", By::TurnOwner},
    {"RPC_SignedPeace", By::TurnOwner},
    {"RPC_SyncPlayerData", By::TurnOwner},
    {"event 95", By::Master},
    {"event 98", By::TurnOwner},
};

bool Plays(const Sender& sender, const Player* nation) {
    return nation && !nation->IsComputer && nation->UserId && *nation->UserId == sender.account;
}

bool AreOwnDrawings(const Sender& sender, const QByteArray& kind, const Peers::Arguments& values) {
    return kind == "RPC_SyncPlayerData" && values.size() >= 2 &&
           values[1].to<Calls::SyncActions>() == Calls::SyncActions::PLAYER_DRAWINGS &&
           Plays(sender, GameData::Instance().TryFindPlayerByName(values[0].to<Symbol>()));
}

}  // namespace

bool MaySend(const Sender& sender, const QByteArray& kind, const Peers::Arguments& values) {
    const auto found = kSenders.find(kind);
    if (found == kSenders.end()) return false;
    if (sender.isMaster) return true;
    if (found->second == By::Master) return false;
    if (Plays(sender, Session::now().currPlayer)) return true;
    if (found->second == By::WhoPlays) return false;
    const GameData& game = GameData::Instance();
    return Plays(sender, game.TryFindPlayerByName(game.map->BackUpPlayerPlaying)) ||
           AreOwnDrawings(sender, kind, values);
}
