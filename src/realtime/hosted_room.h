// What a room tells of its game: some of it to everybody, some to its members alone.
#pragma once

#include "core/settings/game_settings.h"
#include "online/records/room_properties.h"
#include "realtime/room_client.h"

struct GameData;

struct HostedRoom {
    static constexpr int MIN_PLAYERS = 2, MAX_PLAYERS = 16;

    static RoomClient::Wishes Describe(const GameData& game);
    static void DescribeAnew(const GameData& game);  // as the room's master brings another game
    // Whether the room plays this game, or another save of the same war.
    static bool IsOffered(const GameData& game, const RoomClient::Room& room);
    static void KeepOffers(GameData& game);  // takes rules, nations and the like as the room offers them
    static void Kick(int member);            // from the room and its war

    // What the room's members have agreed to: after a change each says anew whether he is ready.
    static QJsonObject OfferOf(const RoomClient::Room& room);
    static QString BattleIn(const RoomClient::Room& room);  // the scenario, and the turn in which it goes on

    static QString RulesOf(const QJsonObject& properties);  // fifteen lines for the player
    // Whether this device has the room's mods and catalogues. If not, its player reads what differs.
    static bool MayPlay(const QJsonObject& properties);

    struct Nation {
        QString name, country;
        bool isComputer = false, playsFirst = false;
        const RoomClient::Member* player = nullptr;  // who has chosen it, or null
        bool isLeft = false;                         // its own player is here, but has chosen another
        QString absent;                              // its own player's name, if he hasn't come yet
    };
    static std::vector<Nation> NationsOf(const RoomClient::Room& room);
    static bool CanStart(const RoomClient::Room& room);  // each member has a nation, and is ready
};
