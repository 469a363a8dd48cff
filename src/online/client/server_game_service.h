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
    Later<bool> LeaveGame(QUuid id, int seat);                         // -1: every seat of the player
    Later<bool> KickPlayerFromGame(QUuid id, int seat, QUuid player);  // not one who has come since
    Later<bool> DeleteGame(QUuid id, GameSessionStates seen);          // not if it has begun since
    Later<bool> Forfeit(QUuid id);

    // Goes on with the turn where the player left it on this device, else downloads it. Its battle is opening
    // when this is true.
    Later<bool> PlayTurn(QUuid id);
    // Uploads the running game and leads back to the menu, or asks the player whether to try again.
    Later<bool> EndTurn(GameData& game);
    Later<bool> EndGame(const GameData& game);  // tells who has won, as the players' outcomes have it

  private:
    QString unanswered_;  // the digest of host and game, while nobody knows whether it is hosted
    QUuid hosted_;        // its session
    Later<bool> IsTurnStillOpen(QUuid id);
};
