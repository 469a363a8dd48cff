// What the devices of a real-time room tell each other, one record a call. `values` lists what a call
// carries, in the order that every device expects; calls/tell.h sends and reads it.
//
//     Peers::Tell(Calls::PlaySound{tile.PosX, tile.PosY, "Explosion2", "Attack"});
#pragma once

#include "base/symbol.h"
#include "core/world/tile.h"

#include <QString>
#include <QUuid>

#include <memory>
#include <optional>
#include <tuple>
#include <vector>

enum class ActionTypes : int32_t;
struct Event;
struct LineData;
struct Notification;
struct Player;
struct Policy;
struct Unit;
struct EnumNames;
const EnumNames& NamesOf(ActionTypes);  // a call holds a type by its name

namespace Calls {

// Who may send a call: its record says so in `kSentBy`, else it is TurnOwner. The room's master may send all.
enum class SentBy {
    Master,        // nobody else
    TurnOwner,     // the player whose turn it is
    NationsOwner,  // that player, or the one whose nation the call changes
};

// For a record that no shared pointer holds. It must outlive the call.
template <typename R>
std::shared_ptr<R> Lend(R& record) {
    return {std::shared_ptr<void>(), &record};
}

// Units. A unit is found by its number and its owner's name, a hex by column and row.

struct SyncUnit {
    static constexpr const char* kName = "RPC_SyncUnit";
    std::shared_ptr<Unit> unit;
    bool refreshGraphics = false;
    auto values() { return std::tie(unit, refreshGraphics); }
};
struct SwapUnits {
    static constexpr const char* kName = "RPC_SwapUnits";
    struct Place {  // where the unit stood before
        int32_t unitID = 0;
        Symbol owner;
        int16_t column = 0, row = 0;
    };
    Place swapped, acting;
    auto values() {
        return std::tie(swapped.unitID, swapped.owner, swapped.column, swapped.row, acting.unitID,
                        acting.owner, acting.column, acting.row);
    }
};
struct MoveUnit {
    static constexpr const char* kName = "RPC_MoveUnit";
    std::shared_ptr<Unit> unit;
    std::vector<Tile::Coordinates> path;  // from the hex that it leaves to the one where it arrives
    auto values() { return std::tie(unit, path); }
};
struct KillUnit {
    static constexpr const char* kName = "RPC_KillUnit";
    int32_t unitID = 0;
    Symbol owner;
    bool playAnimation = false;
    bool surrendered = false;
    auto values() { return std::tie(unitID, owner, playAnimation, surrendered); }
};
struct RedeployUnit {
    static constexpr const char* kName = "RPC_RedeployUnit";
    std::shared_ptr<Unit> unit;
    auto values() { return std::tie(unit); }
};
// Takes the unit's counter off the map; a SyncUnit tells the rest.
struct DespawnUnit {
    static constexpr const char* kName = "RPC_DespawnUnit";
    int32_t unitID = 0;
    Symbol owner;
    auto values() { return std::tie(unitID, owner); }
};
struct SpawnUnit {
    static constexpr const char* kName = "RPC_SpawnUnit";
    int16_t column = 0, row = 0;
    std::shared_ptr<Unit> unit;
    auto values() { return std::tie(column, row, unit); }
};
struct CaptureVP {
    static constexpr const char* kName = "RPC_CaptureVP";
    std::shared_ptr<Unit> unit;
    int16_t column = 0, row = 0;
    auto values() { return std::tie(unit, column, row); }
};
struct EmbarkDisembark {
    static constexpr const char* kName = "RPC_EmbarkDisembark";
    int32_t unitID = 0;
    Symbol owner;
    QString kind;  // "Ship", "Train", "DropPara", "LoadPara", "Submarine"
    auto values() { return std::tie(unitID, owner, kind); }
};
struct AttackUnit {
    static constexpr const char* kName = "RPC_AttackUnit";
    std::shared_ptr<Unit> attacker, attacked;
    auto values() { return std::tie(attacker, attacked); }
};
struct TransferUnit {
    static constexpr const char* kName = "RPC_TransferUnit";
    std::shared_ptr<Unit> unit;  // still its giver's
    Symbol receiver;
    auto values() { return std::tie(unit, receiver); }
};

// What is seen and heard over a hex

struct ShowDamage {
    static constexpr const char* kName = "RPC_ShowDamage";
    static constexpr const char* kOverrun = "Overrun !";  // in place of a loss
    int16_t column = 0, row = 0;
    QString text;
    auto values() { return std::tie(column, row, text); }
};
struct DisplayFuelLoss {
    static constexpr const char* kName = "RPC_DisplayFuelLoss";
    int16_t column = 0, row = 0;
    QString text;
    auto values() { return std::tie(column, row, text); }
};
struct DisplayAmmoLoss {
    static constexpr const char* kName = "RPC_DisplayAmmoLoss";
    int16_t column = 0, row = 0;
    QString text;
    auto values() { return std::tie(column, row, text); }
};
struct DisplayLevelUp {
    static constexpr const char* kName = "RPC_DisplayLevelUp";
    int16_t column = 0, row = 0;
    uint8_t level = 0;
    auto values() { return std::tie(column, row, level); }
};
struct PlaySound {
    static constexpr const char* kName = "RPC_PlaySound";
    int16_t column = 0, row = 0;
    QString sound;
    QString group;  // "UI", which is heard everywhere, "Movement" or "Attack"
    auto values() { return std::tie(column, row, sound, group); }
};
struct DisplayXPGain {
    static constexpr int kEvent = 98;
    QString text;
    int16_t column = 0, row = 0;
    auto values() { return std::tie(text, column, row); }
};

// The turn and the map

struct EndTurn {
    static constexpr const char* kName = "RPC_EndTurn";
    auto values() { return std::tie(); }
};
// How much of its turn the computer player has played, 0 to 1.
struct ComputerProgress {
    static constexpr int kEvent = 95;
    static constexpr SentBy kSentBy = SentBy::Master;
    float share = 0;
    auto values() { return std::tie(share); }
};
struct SyncTile {
    static constexpr const char* kName = "RPC_SyncTile";
    Tile::Coordinates place;
    std::shared_ptr<Tile> tile;
    std::optional<ActionTypes> reason = {};  // the event's action that changed it
    auto values() { return std::tie(place, tile, reason); }
};
struct SyncNotifications {
    static constexpr const char* kName = "RPC_SyncNotifications";
    std::vector<std::shared_ptr<Notification>> notifications;
    auto values() { return std::tie(notifications); }
};
struct SyncEvents {
    static constexpr const char* kName = "RPC_SyncEvents";
    static constexpr SentBy kSentBy = SentBy::Master;
    std::vector<std::shared_ptr<Event>> events;
    auto values() { return std::tie(events); }
};
// All that the master's events have done at once, as the calls that tell of it (Peers::EventsNews). What a
// message can't hold comes in several, and happens when the last is there.
struct EventsRun {
    static constexpr const char* kName = "RPC_EventsRun";
    static constexpr SentBy kSentBy = SentBy::Master;
    std::vector<uint8_t> calls;
    bool areOver = false;
    int32_t before = 0;    // bytes that have come in earlier messages
    int32_t question = 0;  // the last question that this answers
    auto values() { return std::tie(calls, areOver, before, question); }
};
// Sent by a guest who has done what events may answer.
struct AskForEvents {
    static constexpr const char* kName = "RPC_AskForEvents";
    int32_t question = 0;
    auto values() { return std::tie(question); }
};
// A message of the scenario: all devices keep it until its readers have closed it, so that a member who is
// away gets it with the game.
struct ShowMessage {
    static constexpr const char* kName = "RPC_ShowMessage";
    static constexpr SentBy kSentBy = SentBy::Master;
    QString text;
    Symbol reader;  // the only one; without a name it is for all
    auto values() { return std::tie(text, reader); }
};
struct CloseMessage {
    static constexpr const char* kName = "RPC_CloseMessage";
    static constexpr SentBy kSentBy = SentBy::NationsOwner;
    Symbol player;
    QString text;
    auto values() { return std::tie(player, text); }
};

// Nations

struct SyncPlayer {
    static constexpr const char* kName = "RPC_SyncPlayer";
    std::shared_ptr<Player> player;
    auto values() { return std::tie(player); }
};
struct AddPlayer {
    static constexpr const char* kName = "RPC_AddPlayer";
    static constexpr SentBy kSentBy = SentBy::Master;
    std::shared_ptr<Player> player;
    uint8_t index = 0;
    auto values() { return std::tie(player, index); }
};
struct RemovePlayer {
    static constexpr const char* kName = "RPC_RemovePlayer";
    static constexpr SentBy kSentBy = SentBy::Master;
    Symbol player;
    auto values() { return std::tie(player); }
};
// The person who leads the nation has given up.
struct Surrender {
    static constexpr const char* kName = "RPC_Surrender";
    static constexpr SentBy kSentBy = SentBy::NationsOwner;
    Symbol player;
    auto values() { return std::tie(player); }
};
// The computer takes the nation over since its player won't come back, or he does come back.
struct LeadNation {
    static constexpr const char* kName = "RPC_LeadNation";
    static constexpr SentBy kSentBy = SentBy::Master;
    Symbol player;
    bool isComputer = true;
    std::optional<QUuid> account = {};  // whose nation it is by now
    QString userName = {};
    auto values() { return std::tie(player, isComputer, account, userName); }
};
// The nation's player has come late, with a later save of the war than the others have.
struct LaterSave {
    static constexpr const char* kName = "RPC_LaterSave";
    static constexpr SentBy kSentBy = SentBy::NationsOwner;
    Symbol player;
    int32_t turn = 0;
    auto values() { return std::tie(player, turn); }
};
struct CountryChange {
    static constexpr const char* kName = "RPC_CountryChange";
    static constexpr SentBy kSentBy = SentBy::Master;
    Symbol player, country;
    auto values() { return std::tie(player, country); }
};

// News of relations; the relations themselves travel as ChangeDiplomacy.

struct ShowRelationshipWindow {
    static constexpr const char* kName = "RPC_ShowRelationshipWindow";
    Symbol country, otherCountry;  // the second may be empty
    QString text;
    auto values() { return std::tie(country, otherCountry, text); }
};
struct WarDeclaration {
    static constexpr const char* kName = "RPC_WarDeclaration";
    Symbol player, other;
    auto values() { return std::tie(player, other); }
};
struct AllianceMade {
    static constexpr const char* kName = "RPC_AllianceMade";
    Symbol player, other;
    auto values() { return std::tie(player, other); }
};
struct SignedPeace {
    static constexpr const char* kName = "RPC_SignedPeace";
    Symbol player, other;
    auto values() { return std::tie(player, other); }
};

// Changes of one nation that the others repeat. They share a call, whose second value tells which it is.

enum class SyncActions : int32_t {
    UNIT_DISBAND,
    PLAYER_ADD_UNIT,
    PLAYER_PURCHASE_UNIT,
    PLAYER_REMOVE_UNIT,
    PLAYER_DRAWINGS,
    PLAYER_RESEARCH,
    PLAYER_DIPLOMACY,
    PLAYER_FACTION_CHANGE,
    PLAYER_ADD_ALLIANCE,
    PLAYER_REMOVE_ALLIANCE,
    PLAYER_ADD_WAR,
    PLAYER_REMOVE_WAR,
    PLAYER_ADD_TRUCE,
    PLAYER_REMOVE_TRUCE,
    PLAYER_PURCHASE_POLICY,
    PLAYER_ADD_POLICY,
    PLAYER_REMOVE_POLICY,
    PLAYER_ADD_MONEY,
    PLAYER_REMOVE_MONEY,
    PLAYER_ADD_MANPOWER,
    PLAYER_REMOVE_MANPOWER,
    PLAYER_ADD_HQ_POINTS,
    PLAYER_REMOVE_HQ_POINTS,
    PLAYER_AUTOMATIC_SUPPLIES,
    PLAYER_SET_FIXED_INCOME
};
const EnumNames& NamesOf(SyncActions);

template <SyncActions Action, typename Value>
struct PlayerChange {
    static constexpr const char* kName = "RPC_SyncPlayerData";
    static constexpr SyncActions kAction = Action;
    static constexpr SentBy kSentBy =
        Action == SyncActions::PLAYER_DRAWINGS ? SentBy::NationsOwner : SentBy::TurnOwner;
    Symbol player;
    Value value = {};
    SyncActions action = Action;
    auto values() { return std::tie(player, action, value); }
};

using AddUnit = PlayerChange<SyncActions::PLAYER_ADD_UNIT, std::shared_ptr<Unit>>;
using RemoveUnit = PlayerChange<SyncActions::PLAYER_REMOVE_UNIT, std::shared_ptr<Unit>>;
using ChangeDrawings = PlayerChange<SyncActions::PLAYER_DRAWINGS, std::vector<std::shared_ptr<LineData>>>;
using ChangeResearch = PlayerChange<SyncActions::PLAYER_RESEARCH, std::shared_ptr<Player>>;
using ChangeDiplomacy = PlayerChange<SyncActions::PLAYER_DIPLOMACY, std::shared_ptr<Player>>;
using PurchasePolicy = PlayerChange<SyncActions::PLAYER_PURCHASE_POLICY, std::shared_ptr<Policy>>;
using AddPolicy = PlayerChange<SyncActions::PLAYER_ADD_POLICY, std::shared_ptr<Policy>>;
using RemovePolicy = PlayerChange<SyncActions::PLAYER_REMOVE_POLICY, std::shared_ptr<Policy>>;
using AddMoney = PlayerChange<SyncActions::PLAYER_ADD_MONEY, int32_t>;
using RemoveMoney = PlayerChange<SyncActions::PLAYER_REMOVE_MONEY, int32_t>;
using RemoveManpower = PlayerChange<SyncActions::PLAYER_REMOVE_MANPOWER, int32_t>;
using AddHQPoints = PlayerChange<SyncActions::PLAYER_ADD_HQ_POINTS, int32_t>;
using RemoveHQPoints = PlayerChange<SyncActions::PLAYER_REMOVE_HQ_POINTS, int32_t>;
using SetFixedIncome = PlayerChange<SyncActions::PLAYER_SET_FIXED_INCOME, int32_t>;
using SetAutoSupplies = PlayerChange<SyncActions::PLAYER_AUTOMATIC_SUPPLIES, bool>;

struct PurchaseUnit {
    static constexpr const char* kName = "RPC_SyncPlayerData";
    static constexpr SyncActions kAction = SyncActions::PLAYER_PURCHASE_UNIT;
    Symbol player;
    std::shared_ptr<Unit> unit;
    int32_t cost = 0, manpowerCost = 0;
    SyncActions action = kAction;
    auto values() { return std::tie(player, action, unit, cost, manpowerCost); }
};
struct ChangeFaction {
    static constexpr const char* kName = "RPC_SyncPlayerData";
    static constexpr SyncActions kAction = SyncActions::PLAYER_FACTION_CHANGE;
    Symbol player;
    Symbol faction;
    bool getNewAllianceWars = false;
    SyncActions action = kAction;
    auto values() { return std::tie(player, action, faction, getNewAllianceWars); }
};
struct AddManpower {
    static constexpr const char* kName = "RPC_SyncPlayerData";
    static constexpr SyncActions kAction = SyncActions::PLAYER_ADD_MANPOWER;
    Symbol player;
    int32_t amount = 0;
    bool doMarginCheck = false;
    SyncActions action = kAction;
    auto values() { return std::tie(player, action, amount, doMarginCheck); }
};

}  // namespace Calls
