#include "online/client/server_game_service.h"

#include "base/log.h"
#include "battle/turn/seating.h"
#include "core/content/mod_base.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/players/player.h"
#include "core/players/whose_turn.h"
#include "core/world/map.h"
#include "online/client/server_utils.h"
#include "online/records/routes.h"

using namespace ServerDTOs;

namespace {

auto CountFirst(const GameData& game) {
    return std::count_if(game.listOfPlayers.begin(), game.listOfPlayers.end(),
                         [](const auto& player) { return player->IsPlayingFirst; });
}

std::vector<PlayerSlotItem> SeatsOf(const GameData& game) {
    std::vector<PlayerSlotItem> seats;
    for (const auto& player : game.listOfPlayers) {
        seats.push_back({.index = int32_t(seats.size()),
                         .nation = player->Country.text(),
                         .playerName = player->Name.text(),
                         .isPlayingFirst = player->IsPlayingFirst,
                         .isAIcontrolled = player->IsComputer});
    }
    return seats;
}

// What belonged to the host's device alone stays there.
void PrepareForUpload(GameData& game) {
    game.map->IsCampaign = false;
    game.messages.clear();
    Seating::Dissolve(game);
    for (const auto& player : game.listOfPlayers) player->LocalPassword = QString();
}

}  // namespace

Later<std::optional<std::vector<GameSessionDetails>>> ServerGameService::FetchGames(
    FetchGamesRequest request) {
    if (IsRefused("FetchGames", {NotLoggedIn()})) co_return std::nullopt;
    Later<WebReply> asked = Ask("POST", Routes::Games::Fetch, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return std::nullopt;
    auto sessions = ReadReply<std::vector<GameSessionDetails>>(reply);
    Log::Info(QString("[FetchGames] %1 games fetched.").arg(sessions.size()));
    co_return sessions;
}

Later<std::optional<GameSessionDetails>> ServerGameService::GetGameSessionDetails(QUuid id,
                                                                                  QString password) {
    if (IsRefused("GetGameSessionDetails", {NotLoggedIn()})) co_return std::nullopt;
    QString route = Routes::Format(Routes::Games::Details, id);
    if (!password.isEmpty()) route += "?password=" + Routes::Escape(password);
    Later<WebReply> asked = Ask("GET", route);
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return std::nullopt;
    auto session = ReadReply<GameSessionDetails>(reply);
    Log::Info("[GetGameSessionDetails] sessionID: " + WithoutBraces(id));
    co_return session;
}

Later<std::optional<QUuid>> ServerGameService::HostGame(GameData& game, QString description,
                                                        QString password) {
    const bool isIncomplete = IsIncomplete(game);
    QString name = isIncomplete ? QString() : game.map->ScenarioName;
    if (name.trimmed().isEmpty()) name = "Untitled";
    if (IsRefused(
            "HostGame",
            {NotLoggedIn("User is not authenticated."),
             {isIncomplete, "Game data is incomplete.", "error-invalid scenario data"},
             {CountPeople(game) < 2, "At least two human players are required to host a game.",
              "error-not enough human players"},
             {CountFirst(game) != 1, "Exactly one player must be marked as playing first.",
              "error-invalid playing first player"},
             {!ServerUtils::IsValidSessionName(name), "Invalid session name.", "error-invalid session name"},
             {!ServerUtils::IsValidSessionDescription(description), "Invalid session description.",
              "error-invalid session description"}})) {
        co_return std::nullopt;
    }
    HostGameRequest request;
    request.name = name;
    request.description = description;
    request.password = password;
    request.settings = QString::fromUtf8(ToJson(game.gameSettings));
    request.mods = ModBase::GameplayMods();
    request.playerSlots = SeatsOf(game);
    PrepareForUpload(game);
    request.data = Utils::ConvertObjectToByteArray(Boxed::borrow(game));
    request.dataHash = ServerUtils::Sha256Base64(request.data);
    Log::Info(QString("[HostGame] Data sent: %1 (%2 bytes)").arg(request.dataHash).arg(request.data.size()));

    Later<WebReply> asked = Ask("POST", Routes::Games::Host, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return std::nullopt;
    Log::Info("[HostGame] " + StatusText(reply));
    co_return ReadReply<QUuid>(reply);
}

Later<bool> ServerGameService::JoinGame(QUuid id, int seat, QString password) {
    if (IsRefused("JoinGame", {NotLoggedIn()})) co_return false;
    const JoinGameRequest request{id, seat, password};
    Later<WebReply> asked = Ask("POST", Routes::Games::Join, ToJson(request));
    const WebReply reply = co_await asked;
    if (reply.isSuccess())
        Log::Info(QString("[JoinGame] SessionID: %1 - SlotIndex: %2").arg(WithoutBraces(id)).arg(seat));
    co_return reply.isSuccess();
}

Later<bool> ServerGameService::LeaveGame(QUuid id, int seat) {
    if (IsRefused("LeaveGame", {NotLoggedIn()})) co_return false;
    const LeaveGameRequest request{id, seat};
    Later<WebReply> asked = Ask("POST", Routes::Games::Leave, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    ForgetTurns(id);
    Log::Info(QString("[LeaveGame] Left: %1 - SlotIndex: %2").arg(WithoutBraces(id)).arg(seat));
    co_return true;
}

Later<bool> ServerGameService::KickPlayerFromGame(QUuid id, int seat) {
    if (IsRefused("KickPlayerFromGame", {NotLoggedIn()})) co_return false;
    const KickPlayerRequest request{id, seat};
    Later<WebReply> asked = Ask("POST", Routes::Games::Kick, ToJson(request));
    const WebReply reply = co_await asked;
    if (reply.isSuccess()) {
        Log::Info(QString("[KickPlayerFromGame] Kicked player in slot: %1 from game: %2")
                      .arg(seat)
                      .arg(WithoutBraces(id)));
    }
    co_return reply.isSuccess();
}

Later<bool> ServerGameService::Forfeit(QUuid id) {
    if (IsRefused("Forfeit", {NotLoggedIn("Not authenticated"),
                              {id.isNull(), "Game ID is required.", "error-missing session ID"}})) {
        co_return false;
    }
    const ForfeitRequest request{id};
    Later<WebReply> asked = Ask("POST", Routes::Games::Forfeit, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    ForgetTurns(id);
    Log::Info("[Forfeit] " + StatusText(reply));
    co_return true;
}

Later<bool> ServerGameService::DeleteGame(QUuid id) {
    if (IsRefused("DeleteGame", {NotLoggedIn("Not authenticated"),
                                 {id.isNull(), "Game ID is required.", "error-missing session ID"}})) {
        co_return false;
    }
    Later<WebReply> asked = Ask("DELETE", Routes::Format(Routes::Games::Delete, id));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    ForgetTurns(id);
    Log::Info("[DeleteGame] " + StatusText(reply));
    co_return true;
}
