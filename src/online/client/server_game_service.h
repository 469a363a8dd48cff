// Games by turns that the service keeps: finding, hosting, joining them, and a turn's way from device to
// device. Each call tells the player why it was refused.
#pragma once

#include "online/client/service_base.h"
#include "online/records/session_records.h"

struct GameData;

class ServerGameService : public ServiceBase {
  public:
    using ServiceBase::ServiceBase;

    Later<std::optional<std::vector<ServerDTOs::GameSessionDetails>>> FetchGames(
        ServerDTOs::FetchGamesRequest request);
    Later<std::optional<ServerDTOs::GameSessionDetails>> GetGameSessionDetails(QUuid id,
                                                                               QString password = {});
    Later<std::optional<QUuid>> HostGame(GameData& game, QString description, QString password);
    Later<bool> JoinGame(QUuid id, int seat, QString password);
    Later<bool> LeaveGame(QUuid id, int seat);  // -1: every seat of the player
    Later<bool> KickPlayerFromGame(QUuid id, int seat);
    Later<bool> DeleteGame(QUuid id);
    Later<bool> Forfeit(QUuid id);

    // How a turn gets from device to device (game_turns.cpp)

    // Goes on with the turn where he left it on this device, else downloads it. Its battle is opening when
    // this is true.
    Later<bool> PlayTurn(QUuid id);
    // Uploads the running game and leads back to the menu. A turn that can't be sent waits on the disk, and
    // the player is asked whether to try again, unless the service will never take it.
    Later<bool> EndTurn(GameData& game);
    // Tells who has won, as the players' outcomes have it. What can't be told waits on the disk, like a turn.
    Later<bool> EndGame(const GameData& game);
    void OfferUnsentTurns();  // that wait on the disk, also from before the program was started

  private:
    struct Parcel {  // a turn, or the end of a war
        QUuid session;
        QString route;
        QByteArray json;
        const char *question, *news;  // keys of texts: whether to send it now, and that it has arrived
    };
    static Parcel Pack(const ServerDTOs::EndTurnRequest& turn);
    static Parcel Pack(const ServerDTOs::EndGameRequest& ending);
    struct Delivery {
        bool hasArrived = false;
        QString news;  // the key of a text; none while the turn waits to be sent again
        bool isSettled() const { return !news.isEmpty(); }
    };
    Later<Delivery> Deliver(Parcel parcel);
    static ServerDTOs::EndTurnRequest KeepTurn(GameData& game);
    static void ForgetTurns(const QUuid& session);  // that this device keeps and the game no longer waits for
    static bool IsIncomplete(const GameData& game);

    bool isSendingTurn_ = false;
};
