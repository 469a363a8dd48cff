#include "online/client/server_game_service.h"

#include "base/log.h"
#include "battle/saving.h"
#include "battle/turn/seating.h"
#include "core/content/mod_base.h"
#include "core/display_utils.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/players/whose_turn.h"
#include "core/world/map.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "online/client/server.h"
#include "online/client/server_error_handler.h"
#include "online/client/server_utils.h"
#include "online/client/unsent_turns.h"
#include "online/records/routes.h"
#include "online/records/utc.h"
#include "ports/dialogs.h"

using namespace ServerDTOs;

namespace {

QString Text(const QUuid& id) {
    return id.toString(QUuid::WithoutBraces);
}

std::vector<QString> GameplayMods() {
    std::vector<QString> names;
    for (const auto& mod : ModBase::activeMods) {
        if (mod->HasGameplayImpact()) names.push_back(mod->Name);
    }
    return names;
}

// Those of the first list that the second lacks, each once.
QStringList Missing(const std::vector<QString>& wanted, const std::vector<QString>& there) {
    QStringList missing;
    for (const QString& name : wanted) {
        const bool isThere = std::find(there.begin(), there.end(), name) != there.end();
        if (!isThere && !missing.contains(name)) missing << name;
    }
    return missing;
}

bool IsIncomplete(const GameData& game) {
    return !game.map || game.listOfPlayers.empty();
}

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

// Which turn is open. Only its end changes when the session was last played.
QString NameOfTurn(const GameSessionDetails& session) {
    const QString begun = session.LastPlayedAtUtc ? UtcText(*session.LastPlayedAtUtc) : QString();
    return QStringList{Text(session.Id), session.ActivePlayerUsername, begun}.join(' ');
}

// The nations belong to whoever has their seats.
void BindToSession(GameData& game, const GameSessionDetails& session) {
    game.isPBEM = true;
    game.sessionID = session.Id;
    game.openTurn = NameOfTurn(session);
    for (const auto& player : game.listOfPlayers) {
        const auto seat =
            std::find_if(session.PlayerSlots.begin(), session.PlayerSlots.end(),
                         [&](const PlayerSlotItem& one) { return one.playerName == player->Name.text(); });
        if (seat == session.PlayerSlots.end()) continue;
        player->UserId = seat->userId;
        player->IsComputer = seat->isAIcontrolled;
    }
}

// If not, the player reads which are missing or too many.
bool HasModsOf(const GameSessionDetails& session) {
    const QString missing = Missing(session.Mods, GameplayMods()).join(", ");
    if (!missing.isEmpty()) {
        Log::Error("[PlayTurn] Missing required mods: " + missing);
        ShowText("error-missing required mods", missing);
        return false;
    }
    const QString extra = Missing(GameplayMods(), session.Mods).join(", ");
    if (!extra.isEmpty()) {
        Log::Error("[PlayTurn] Extra mods enabled: " + extra);
        ShowText("error-extra mods", extra);
    }
    return extra.isEmpty();
}

std::shared_ptr<GameData> ReadGame(const QByteArray& bytes) {
    try {
        auto game = Utils::ConvertByteArrayToObject(bytes).to<std::shared_ptr<GameData>>();
        if (game && !game->Fault()) return game;
        Log::Error(QString("[PlayTurn] The game has ") + (game ? game->Fault() : "no data"));
    } catch (const std::exception& error) {
        Log::Error("[PlayTurn] " + QString::fromUtf8(error.what()));
    }
    return nullptr;
}

// What was kept when the player left turns in the middle.
std::vector<QFileInfo> SavesOfLeftTurns() {
    GameData byTurns;
    byTurns.isPBEM = true;
    std::vector<QFileInfo> saves = Utils::SavesOfLeftGames(byTurns);
    std::erase_if(saves, [](auto& save) { return FileNote::Read(save.filePath())->isOfRoom; });
    return saves;
}

// "Continue" would let him play it once more.
void DropLeftTurn(const QUuid& session) {
    for (const QFileInfo& file : SavesOfLeftTurns()) {
        Log::Guard("DropLeftTurn", [&] {
            if (Utils::ReadGame(file.filePath())->sessionID == session) QFile::remove(file.filePath());
        });
    }
}

struct LeftTurn {
    bool isThere = false;            // some turn of the session was left half played
    std::shared_ptr<GameData> game;  // if it is the one that is open
};
LeftTurn FindLeftTurn(const GameSessionDetails& session) {
    LeftTurn left;
    const bool isHis = session.State == GameSessionStates::ONGOING && session.IsActivePlayer();
    for (const QFileInfo& file : SavesOfLeftTurns()) {
        const QString turn = FileNote::Read(file.filePath())->openTurn;
        left.isThere |= turn.startsWith(Text(session.Id));
        if (!isHis || turn != NameOfTurn(session)) continue;
        Log::Guard("FindLeftTurn", [&] { left.game = Utils::ReadGame(file.filePath()); });
        if (left.game) break;
    }
    return left;
}

// What this device keeps of turns that the game no longer waits for.
void ForgetTurns(const QUuid& session) {
    UnsentTurns::Drop(session);
    DropLeftTurn(session);
}

// Why the service will never take a turn, as the key of a text. None when trying again may help.
QString RefusalForGood(const WebReply& reply) {
    static const QStringList kTitles = {"game_not_found", "not_your_turn", "not_in_game_session",
                                        "invalid_turn_number"};
    const auto problem = ServerErrorHandler::TryParseProblemDetails(reply.body);
    if (!problem) return {};
    const QString title = problem->title.section('.', -1);
    if (title == "invalid_session_state") return "info-war is over";
    return kTitles.contains(title) ? problem->title : QString();
}

bool Open(GameData game) {
    GameData& running = GameData::Instance();
    const Opening opening = game.map->HasBegun() ? Opening::Resumed : Opening::New;
    running.SetData(std::move(game), opening);
    running.SetIronManMode(false);
    return Scenes::Load(Scene::Game);
}

}  // namespace

// --- Sessions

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
    Log::Info("[GetGameSessionDetails] sessionID: " + Text(id));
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
    request.mods = GameplayMods();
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
        Log::Info(QString("[JoinGame] SessionID: %1 - SlotIndex: %2").arg(Text(id)).arg(seat));
    co_return reply.isSuccess();
}

Later<bool> ServerGameService::LeaveGame(QUuid id, int seat) {
    if (IsRefused("LeaveGame", {NotLoggedIn()})) co_return false;
    const LeaveGameRequest request{id, seat};
    Later<WebReply> asked = Ask("POST", Routes::Games::Leave, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    ForgetTurns(id);
    Log::Info(QString("[LeaveGame] Left: %1 - SlotIndex: %2").arg(Text(id)).arg(seat));
    co_return true;
}

Later<bool> ServerGameService::KickPlayerFromGame(QUuid id, int seat) {
    if (IsRefused("KickPlayerFromGame", {NotLoggedIn()})) co_return false;
    const KickPlayerRequest request{id, seat};
    Later<WebReply> asked = Ask("POST", Routes::Games::Kick, ToJson(request));
    const WebReply reply = co_await asked;
    if (reply.isSuccess()) {
        Log::Info(
            QString("[KickPlayerFromGame] Kicked player in slot: %1 from game: %2").arg(seat).arg(Text(id)));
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

Later<bool> ServerGameService::EndGame(const GameData& game) {
    EndGameRequest request{game.sessionID, {}};
    for (const auto& player : game.listOfPlayers) {
        if (player->UserId && player->GameOutcome == GameOutcomes::VICTORY) {
            request.winnerUserIds.push_back(*player->UserId);
        }
    }
    if (!IsIncomplete(game) && !game.sessionID.isNull()) UnsentTurns::Keep(request);
    if (IsRefused("EndGame",
                  {NotLoggedIn("Not authenticated"),
                   {IsIncomplete(game), "Incomplete game data", "error-invalid scenario data"},
                   {game.sessionID.isNull(), "Game ID is required.", "error-missing session ID"}})) {
        co_return false;
    }
    Later<Delivery> sent = Deliver(Pack(request));
    const Delivery delivery = co_await sent;
    if (delivery.isSettled() && !delivery.hasArrived) ShowText(delivery.news);
    co_return delivery.hasArrived;
}

// --- Turns

Later<bool> ServerGameService::PlayTurn(QUuid id) {
    if (IsRefused("PlayTurn", {NotLoggedIn("Not authenticated")})) co_return false;
    Later<std::optional<GameSessionDetails>> details = GetGameSessionDetails(id);
    const std::optional<GameSessionDetails> session = co_await details;
    if (!session) co_return false;
    Log::Info("[PlayTurn] Turn Number: " + QString::number(session->TurnNumber));

    if (!HasModsOf(*session)) co_return false;
    const LeftTurn left = FindLeftTurn(*session);
    if (left.game) {
        BindToSession(*left.game, *session);
        co_return Open(std::move(*left.game));
    }

    Later<WebReply> asked =
        Ask("GET", Routes::Format(Routes::Games::Turns::Start, id), {}, "application/octet-stream");
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    Log::Info("Received data length: " + QString::number(reply.body.size()));
    const QString digest = QString::fromLatin1(reply.headers.value("X-Data-Hash"));
    const bool isWhole = ServerUtils::VerifySha256Base64(reply.body, digest);
    const std::shared_ptr<GameData> game = isWhole ? ReadGame(reply.body) : nullptr;
    if (IsRefused("PlayTurn",
                  {{!isWhole, "Data integrity check failed (invalid hash).",
                    "error-game data integrity compromised"},
                   {!game, "The game can't be read.", "error-game data integrity compromised"}})) {
        co_return false;
    }
    Log::Info("Session ID: " + Text(game->sessionID));
    if (IsRefused("PlayTurn", {{CountPeople(*game) > session->TotalSlotsCount(), "Player count mismatch",
                                "error-players number mismatch"}})) {
        co_return false;
    }
    BindToSession(*game, *session);
    Log::Info("[PlayTurn] " + StatusText(reply));
    if (left.isThere) {
        DropLeftTurn(id);
        newsOfTurn = "info-turn begins anew";
    }
    co_return Open(std::move(*game));
}

// For the next login, should this one have ended during the battle.
static EndTurnRequest KeepTurn(GameData& game) {
    if (IsIncomplete(game) || game.sessionID.isNull()) return {};
    PutOnRecord();
    CountTimePlayed();
    const QByteArray data = Utils::ConvertObjectToByteArray(Boxed::borrow(game));
    const EndTurnRequest turn{game.sessionID, data, ServerUtils::Sha256Base64(data), game.map->turnCount};
    UnsentTurns::Keep(turn);
    return turn;
}

Later<bool> ServerGameService::EndTurn(GameData& game) {
    const EndTurnRequest request = KeepTurn(game);
    if (isSendingTurn_) co_return false;
    if (IsRefused("EndTurn",
                  {NotLoggedIn("Not authenticated"),
                   {IsIncomplete(game), "Incomplete game data", "error-invalid scenario data"},
                   {game.sessionID.isNull(), "Game ID is required.", "error-missing session ID"}})) {
        co_return false;
    }
    Log::Info("Sent data length: " + QString::number(request.data.size()));
    Log::Info("Data hash: " + request.dataHash);
    ShowText("info-upload file size", Utils::GetSizeInMB(request.data));

    // He may leave for the menu meanwhile, or for another battle.
    const QUuid session = request.gameSessionId;
    const auto isStillThere = [&game, session, battle = Scenes::Active()] {
        return Scenes::Active() == battle && game.sessionID == session;
    };
    Later<Delivery> sent = Deliver(Pack(request));
    const Delivery delivery = co_await sent;
    if (delivery.isSettled()) {
        if (isStillThere()) {
            newsOfTurn = delivery.news;
            openMultiplayerMenuAfterGame = true;
            Scenes::Load(Scene::MainMenu);
        } else {
            ShowText(delivery.news);
        }
        co_return delivery.hasArrived;
    }
    if (!isStillThere()) {
        OfferUnsentTurns();
        co_return false;
    }
    Dialogs::ShowConfirmationWindow(Translate("info-try send file again"), [this] {
        Server::Instance->errands.Run([this]() -> Later<void> {
            Later<bool> again = EndTurn(GameData::Instance());
            co_await again;
        });
    });
    co_return false;
}

ServerGameService::Parcel ServerGameService::Pack(const EndTurnRequest& turn) {
    return {turn.gameSessionId, Routes::Format(Routes::Games::Turns::End, turn.gameSessionId), ToJson(turn),
            "info-send kept turn", "info-end turn pbem 2"};
}
ServerGameService::Parcel ServerGameService::Pack(const EndGameRequest& ending) {
    return {ending.gameSessionId, Routes::Format(Routes::Games::End, ending.gameSessionId), ToJson(ending),
            "info-send kept ending", "info-ending arrived"};
}

// Why it has to wait has been told to the player.
Later<ServerGameService::Delivery> ServerGameService::Deliver(Parcel parcel) {
    const Busy busy(isSendingTurn_);
    try {
        Later<WebReply> asked = Send("POST", parcel.route, parcel.json);
        const WebReply reply = co_await asked;
        const QString refusal = reply.isSuccess() ? QString() : RefusalForGood(reply);
        if (!reply.isSuccess() && refusal.isEmpty()) {
            TellRefusal(reply, "POST", parcel.route);
            co_return Delivery();
        }
        Log::Info("[Deliver] " + StatusText(reply) + (refusal.isEmpty() ? QString() : ": " + refusal));
        ForgetTurns(parcel.session);
        const bool wasThere = !reply.headers.value(Routes::Games::Turns::KnownHeader).isEmpty();
        const QString news = wasThere ? "info-turn was there" : parcel.news;
        co_return Delivery{reply.isSuccess(), reply.isSuccess() ? news : refusal};
    } catch (const WebFailure& failure) {
        Log::Info("[Deliver] " + QString::fromUtf8(failure.what()));
        failure.Tell();
    }
    co_return Delivery();
}

void ServerGameService::OfferUnsentTurns() {
    const std::vector<EndGameRequest> endings = UnsentTurns::AllEndings();
    const std::vector<EndTurnRequest> turns = UnsentTurns::All();
    if (endings.empty() && turns.empty()) return;
    const Parcel parcel = endings.empty() ? Pack(turns.front()) : Pack(endings.front());
    Dialogs::ShowConfirmationWindow(Translate(parcel.question), [this, parcel] {
        Server::Instance->errands.Run([this, parcel]() -> Later<void> {
            Later<Delivery> sent = Deliver(parcel);
            const Delivery delivery = co_await sent;
            if (!delivery.isSettled()) co_return;
            ShowText(delivery.news);
            OfferUnsentTurns();
        });
    });
}
