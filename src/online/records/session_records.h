// What client and service tell each other about games by turns. Members are the keys of their JSON (json.h).
#pragma once

#include "base/date.h"
#include "base/enum_names.h"

#include <QByteArray>
#include <QString>
#include <QUuid>

#include <optional>
#include <vector>

class RecordType;

enum class GameSessionStates : int32_t { OPEN = 0, ONGOING = 1, FINISHED = 2 };
const EnumNames& NamesOf(GameSessionStates);

namespace ServerDTOs {

// One seat of a session.
struct PlayerSlotItem {
    static const RecordType& record();
    int32_t index = 0;   // its nation's place in the game's list of players
    QString nation;      // the country's name
    QString username;    // the account that holds it; empty while it is free
    QString playerName;  // Player::Name of the nation
    std::optional<QUuid> userId;
    bool isPlayingFirst = false;
    bool isAIcontrolled = false;  // such a seat isn't taken by anybody

    bool isFree() const { return !isAIcontrolled && username.isEmpty(); }
};

struct GameSessionDetails {
    static const RecordType& record();
    QUuid Id;
    GameSessionStates State = GameSessionStates::OPEN;
    QString Name;
    QString Description;
    QString HostUsername;
    QString ActivePlayerUsername;  // whose turn it is; after the end, the winner if he was the last one left
    int32_t TurnNumber = 0;
    bool IsPasswordProtected = false;
    QString Settings;           // the game's rules, GameSettings as JSON
    std::vector<QString> Mods;  // that everybody in the session has to play with
    Date CreatedAtUtc;
    Date UpdatedAtUtc;
    std::optional<Date> LastPlayedAtUtc;
    std::vector<PlayerSlotItem> PlayerSlots;

    // For the account of this device.
    bool IsHost() const;
    bool IsActivePlayer() const;
    bool IsParticipant() const;

    int TotalSlotsCount() const;  // of people
    int AvailableSlotsCount() const;
    int TakenSlotsCount() const { return TotalSlotsCount() - AvailableSlotsCount(); }
};

struct FetchGamesRequest {
    static const RecordType& record();
    std::vector<GameSessionStates> states;
    QString search;
    bool iAmHost = false;  // false: any
    bool iAmIn = false;
};

// The reply is the new session's identifier.
struct HostGameRequest {
    static const RecordType& record();
    QString name;
    QString description;
    QString password;
    std::vector<PlayerSlotItem> playerSlots;
    std::vector<QString> mods;
    QString settings;
    QByteArray data;   // the game as an object stream
    QString dataHash;  // its SHA-256 digest in Base64
};

struct JoinGameRequest {
    static const RecordType& record();
    QUuid gameSessionId;
    int32_t slotIndex = 0;
    QString password;
};
struct LeaveGameRequest {
    static const RecordType& record();
    QUuid gameSessionId;
    int32_t slotIndex = 0;  // -1: every seat of the caller
};
struct KickPlayerRequest {
    static const RecordType& record();
    QUuid gameSessionId;
    int32_t slotIndex = 0;
};
struct ForfeitRequest {
    static const RecordType& record();
    QUuid gameSessionId;
};

struct EndTurnRequest {
    static const RecordType& record();
    QUuid gameSessionId;
    QByteArray data;
    QString dataHash;
    int32_t turnNumber = 0;
};
struct EndGameRequest {
    static const RecordType& record();
    QUuid gameSessionId;
    std::vector<QUuid> winnerUserIds;
};

}  // namespace ServerDTOs
