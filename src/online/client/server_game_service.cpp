/*
 * Carries the player's wishes about online games to the service and moves whole battles between it
 * and this device. PlayTurn brings a turn in: it delivers an end still unsent, fetches the
 * session, compares the mods, then continues a save or downloads the battle, binds it to the
 * session and opens it. EndTurn and EndGame bring it out: they keep the request on this device
 * before TurnPost delivers it, so a lost connection or login needn't lose it. The plain calls
 * check, ask, wait, and give false or nothing when refused.
 */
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
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "online/client/left_battle.h"
#include "online/client/left_turns.h"
#include "online/client/server.h"
#include "online/client/server_utils.h"
#include "online/client/unsent_turns.h"
#include "online/records/give_seats.h"
#include "online/records/routes.h"
#include "ports/dialogs.h"

using namespace ServerDTOs;

namespace {

// Asked before the map is used, since a game without one would break most functions here.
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
        // The index is the number of seats so far, so the seats count from 0 in the order of the
        // game's players.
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
    // Has to happen before the game is turned into bytes, or the passwords would travel to the
    // service with it.
    for (const auto& player : game.listOfPlayers) player->LocalPassword = QString();
}

// Names of the first list that the second lacks, each once.
QStringList Missing(const std::vector<QString>& wanted, const std::vector<QString>& there) {
    // Wanted A, B, B with only A there gives B. The comparison minds upper and lower case, and the
    // order of the lists doesn't matter.
    QStringList missing;
    for (const QString& name : wanted) {
        const bool isThere = std::find(there.begin(), there.end(), name) != there.end();
        if (!isThere && !missing.contains(name)) missing << name;
    }
    return missing;
}

void BindToSession(GameData& game, const GameSessionDetails& session) {
    game.isPBEM = true;
    game.sessionID = session.Id;
    // From this name a save of the battle is recognised later. It has to be the name
    // LeftTurns::Find builds from the session, or the turn couldn't be continued.
    game.openTurn = LeftTurns::NameOf(session);
    Utils::OpenTurnAgain({.openTurn = game.openTurn});  // the service waits for it, whatever was ended here
    std::vector<QString> people;
    for (const auto& player : game.listOfPlayers) {
        const QString name = player->Name.text();
        // Players and seats have no common number here, so they are matched by name, the one that
        // SeatsOf sent when the game was hosted.
        const auto seat = std::ranges::find(session.PlayerSlots, name, &PlayerSlotItem::playerName);
        const bool hasSeat = seat != session.PlayerSlots.end();
        if (hasSeat) player->UserId = seat->userId;
        // The seat decides if there is one, otherwise the game itself. Somebody who is a person in
        // the save but whose seat has gone to the computer is left out of the people.
        if (!(hasSeat ? seat->isAIcontrolled : player->IsComputer)) people.push_back(name);
    }
    GiveSeats(game, people);  // others may have given up since the player left this turn half played
}

// Whether the player has the session's mods. If not, he reads which are missing or too many.
bool HasModsOf(const GameSessionDetails& session) {
    const QString missing = Missing(session.Mods, ModBase::GameplayMods()).join(", ");
    if (!missing.isEmpty()) {
        Log::Error("[PlayTurn] Missing required mods: " + missing);
        ShowText("error-missing required mods", missing);
        return false;
    }
    // The same function with its lists exchanged finds the opposite difference. Missing mods are
    // told first, and extra ones only when none is missing.
    const QString extra = Missing(ModBase::GameplayMods(), session.Mods).join(", ");
    if (!extra.isEmpty()) {
        Log::Error("[PlayTurn] Extra mods enabled: " + extra);
        ShowText("error-extra mods", extra);
    }
    return extra.isEmpty();
}

std::shared_ptr<GameData> ReadGame(const QByteArray& bytes) {
    try {
        auto game = Utils::ConvertByteArrayToObject(bytes).to<std::shared_ptr<GameData>>();
        // Fault() gives a text when the contents don't fit together, and null otherwise. Both that
        // and bytes that throw while they are read end as a null pointer, so the caller has one
        // case to check.
        if (game && !game->Fault()) return game;
        Log::Error(QString("[PlayTurn] The game has ") + (game ? game->Fault() : "no data"));
    } catch (const std::exception& error) {
        Log::Error("[PlayTurn] " + QString::fromUtf8(error.what()));
    }
    return nullptr;
}

bool Open(GameData game) {
    GameData& running = GameData::Instance();
    // Decided before the move below, which takes the map away from this copy.
    const Opening opening = game.map->HasBegun() ? Opening::Resumed : Opening::New;
    running.SetData(std::move(game), opening);
    running.SetIronManMode(false);
    return Scenes::Load(Scene::Game);
}

// Keeps the turn for the next login, should this one have ended during the battle. Of a turn ended twice the
// first end counts.
EndTurnRequest KeepTurn(GameData& game) {
    // The empty request is never sent: EndTurn checks the same conditions and stops there with a
    // message.
    if (IsIncomplete(game) || game.sessionID.isNull()) return {};
    if (Utils::HasTurnEnded({.openTurn = game.openTurn})) {
        // Gives back the bytes of the first end, so another try sends the same data and hash. If
        // none is kept for this session, the turn is packed anew below.
        for (const EndTurnRequest& kept : UnsentTurns::All()) {
            if (kept.gameSessionId == game.sessionID) return kept;
        }
    }
    // These two come before the conversion, so that what they change in the game goes along in the
    // bytes.
    PutOnRecord();
    CountTimePlayed();
    const QByteArray data = Utils::ConvertObjectToByteArray(Boxed::borrow(game));
    const EndTurnRequest turn{game.sessionID, data, ServerUtils::Sha256Base64(data), game.map->turnCount};
    // The half played save goes only once its end is stored. If storing fails, the player still
    // has the turn to continue.
    if (UnsentTurns::Keep(turn)) LeftTurns::End(game.openTurn);
    return turn;
}

}  // namespace

// Nothing means that the request failed, while an empty list means that the service has no games
// to show.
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
    // Escaped, because a sign such as & would otherwise end the password in the middle of the
    // address.
    if (!password.isEmpty()) route += "?password=" + Routes::Escape(password);
    Later<WebReply> asked = Ask("GET", route);
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return std::nullopt;
    auto session = ReadReply<GameSessionDetails>(reply);
    Log::Info("[GetGameSessionDetails] sessionID: " + id.toString(QUuid::WithoutBraces));
    co_return session;
}

Later<std::optional<QUuid>> ServerGameService::HostGame(GameData& game, QString description,
                                                        QString password) {
    const bool isIncomplete = IsIncomplete(game);
    QString name = isIncomplete ? QString() : game.map->ScenarioName;
    // Replaced before the checks, so a scenario without a name isn't refused for that.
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
    // The settings travel as text within the request, a JSON document inside another.
    request.settings = QString::fromUtf8(ToJson(game.gameSettings));
    request.mods = ModBase::GameplayMods();
    request.playerSlots = SeatsOf(game);
    // Changes the caller's game itself, not a copy. It comes after the checks, so a refused game
    // stays as it was, and before the conversion, so the bytes hold the cleared one.
    PrepareForUpload(game);
    request.data = Utils::ConvertObjectToByteArray(Boxed::borrow(game));
    request.dataHash = ServerUtils::Sha256Base64(request.data);
    Log::Info(QString("[HostGame] Data sent: %1 (%2 bytes)").arg(request.dataHash).arg(request.data.size()));

    // The same game once more means that the reply was lost, perhaps after the game had been hosted.
    const QByteArray json = ToJson(request);
    // The account is part of the digest: the same game hosted from another account is a new one.
    const QString digest = ServerUtils::Sha256Base64(json + PlayerSettings::Instance().UserId.toByteArray());
    // The first try stores digest D and draws id X. If its reply is lost, the second try finds D
    // again and sends X once more, by which the service can recognise the game. With another
    // description the digest differs, and a new id is drawn.
    if (std::exchange(unanswered_, digest) != digest) hosted_ = QUuid::createUuid();
    Later<WebReply> asked =
        Ask("POST", Routes::Games::Host + ("?id=" + hosted_.toString(QUuid::WithoutBraces)), json);
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return std::nullopt;
    // After a success the same game may be hosted again on purpose, and then needs an id of its
    // own.
    unanswered_.clear();
    Log::Info("[HostGame] " + StatusText(reply));
    co_return ReadReply<QUuid>(reply);
}

Later<bool> ServerGameService::JoinGame(QUuid id, int seat, QString password) {
    if (IsRefused("JoinGame", {NotLoggedIn()})) co_return false;
    const JoinGameRequest request{id, seat, password};
    Later<WebReply> asked = Ask("POST", Routes::Games::Join, ToJson(request));
    const WebReply reply = co_await asked;
    if (reply.isSuccess())
        Log::Info(QString("[JoinGame] SessionID: %1 - SlotIndex: %2")
                      .arg(id.toString(QUuid::WithoutBraces))
                      .arg(seat));
    co_return reply.isSuccess();
}

Later<bool> ServerGameService::LeaveGame(QUuid id, int seat) {
    if (IsRefused("LeaveGame", {NotLoggedIn()})) co_return false;
    const LeaveGameRequest request{id, seat};
    Later<WebReply> asked = Ask("POST", Routes::Games::Leave, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    // Reached only when the service has agreed. After a failed call the player is still in the
    // game, and what is kept for it must stay.
    if (seat < 0) TurnPost::Forget(id);  // else the player may have another seat, or take one
    Log::Info(
        QString("[LeaveGame] Left: %1 - SlotIndex: %2").arg(id.toString(QUuid::WithoutBraces)).arg(seat));
    co_return true;
}

Later<bool> ServerGameService::KickPlayerFromGame(QUuid id, int seat, QUuid player) {
    if (IsRefused("KickPlayerFromGame", {NotLoggedIn()})) co_return false;
    const KickPlayerRequest request{id, seat};
    // Names the player as well as the seat, so the request still says who was meant if the seat
    // has changed hands since the list was shown.
    Later<WebReply> asked = Ask(
        "POST", Routes::Games::Kick + ("?player=" + player.toString(QUuid::WithoutBraces)), ToJson(request));
    const WebReply reply = co_await asked;
    if (reply.isSuccess()) {
        Log::Info(QString("[KickPlayerFromGame] Kicked player in slot: %1 from game: %2")
                      .arg(seat)
                      .arg(id.toString(QUuid::WithoutBraces)));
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
    // Once the service knows of the surrender, nothing kept for this game has to be sent any more.
    TurnPost::Forget(id);
    Log::Info("[Forfeit] " + StatusText(reply));
    co_return true;
}

Later<bool> ServerGameService::DeleteGame(QUuid id, GameSessionStates seen) {
    if (IsRefused("DeleteGame", {NotLoggedIn("Not authenticated"),
                                 {id.isNull(), "Game ID is required.", "error-missing session ID"}})) {
        co_return false;
    }
    // Tells the service in which state the caller saw the game. It is sent as a number, so a new
    // order of the enum would change the meaning of the request.
    const QString state = "?state=" + QString::number(int(seen));
    Later<WebReply> asked = Ask("DELETE", Routes::Format(Routes::Games::Delete, id) + state);
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    TurnPost::Forget(id);
    Log::Info("[DeleteGame] " + StatusText(reply));
    co_return true;
}

// --- Turns

// A turn that the player has ended here goes first: perhaps the service still waits for that.
Later<bool> ServerGameService::IsTurnStillOpen(QUuid id) {
    // The first kept turn of this session settles the answer; turns of other sessions wait for
    // their own delivery.
    for (const EndTurnRequest& turn : UnsentTurns::All()) {
        if (turn.gameSessionId != id) continue;
        Later<TurnPost::Delivery> sent = Server::Turns().Deliver(turn);
        const TurnPost::Delivery delivery = co_await sent;
        if (delivery.isSettled() && !delivery.wasThere) ShowText(delivery.news);
        // Playing goes on if the service had this end already or refused it, since its own state
        // then tells what comes next. Any other outcome stops PlayTurn. Without a kept turn the
        // answer is yes.
        co_return delivery.wasThere || delivery.isRefused;
    }
    co_return true;
}

Later<bool> ServerGameService::PlayTurn(QUuid id) {
    if (IsRefused("PlayTurn", {NotLoggedIn("Not authenticated")})) co_return false;
    Later<bool> open = IsTurnStillOpen(id);
    if (!co_await open) co_return false;
    // Fetched after the delivery, which may have changed whose turn it is and when the session was
    // last played. LeftTurns::Find compares the saves with just that.
    Later<std::optional<GameSessionDetails>> details = GetGameSessionDetails(id);
    const std::optional<GameSessionDetails> session = co_await details;
    if (!session) co_return false;
    Log::Info("[PlayTurn] Turn Number: " + QString::number(session->TurnNumber));

    // Comes before any battle is read, be it a save or a download, because both are made for the
    // session's mods.
    if (!HasModsOf(*session)) co_return false;
    const LeftTurns::Found left = LeftTurns::Find(*session);
    // The save goes before the download, as it holds the moves already made in this turn. It is
    // set only for exactly the turn that is open now.
    if (left.game) {
        BindToSession(*left.game, *session);
        co_return Open(std::move(*left.game));
    }

    // Asks for raw bytes, unlike the other requests here, whose replies are JSON.
    Later<WebReply> asked =
        Ask("GET", Routes::Format(Routes::Games::Turns::Start, id), {}, "application/octet-stream");
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    Log::Info("Received data length: " + QString::number(reply.body.size()));
    const QString digest = QString::fromLatin1(reply.headers.value("X-Data-Hash"));
    const bool isWhole = ServerUtils::VerifySha256Base64(reply.body, digest);
    // Bytes with the wrong hash aren't even parsed. Then both reasons below apply, and the hash
    // stands first in the list.
    const std::shared_ptr<GameData> game = isWhole ? ReadGame(reply.body) : nullptr;
    if (IsRefused("PlayTurn",
                  {{!isWhole, "Data integrity check failed (invalid hash).",
                    "error-game data integrity compromised"},
                   {!game, "The game can't be read.", "error-game data integrity compromised"}})) {
        co_return false;
    }
    Log::Info("Session ID: " + game->sessionID.toString(QUuid::WithoutBraces));
    // Only too many people are refused: three in a session of two seats. Fewer are fine, since
    // BindToSession hands seats of those who gave up to the computer.
    if (IsRefused("PlayTurn", {{CountPeople(*game) > session->TotalSlotsCount(), "Player count mismatch",
                                "error-players number mismatch"}})) {
        co_return false;
    }
    BindToSession(*game, *session);
    Log::Info("[PlayTurn] " + StatusText(reply));
    // Old saves go only now that a readable battle is at hand and bound. A failed download has
    // returned before and leaves them.
    LeftTurns::Drop(id);
    // Found before the saves were dropped. The player had begun this turn here but can't continue
    // it, so he learns why his moves are gone.
    if (left.isThere) LeftBattle::last().newsOfTurn = "info-turn begins anew";
    co_return Open(std::move(*game));
}

Later<bool> ServerGameService::EndTurn(GameData& game) {
    // Stands before all checks on purpose: without a login, or during another delivery, the turn
    // is at least kept on this device and can be sent later.
    const EndTurnRequest request = KeepTurn(game);
    // A second press while a turn is on its way ends quietly instead of sending it twice.
    if (Server::Turns().isBusy()) co_return false;
    if (IsRefused("EndTurn",
                  {NotLoggedIn("Not authenticated"),
                   {IsIncomplete(game), "Incomplete game data", "error-invalid scenario data"},
                   {game.sessionID.isNull(), "Game ID is required.", "error-missing session ID"}})) {
        co_return false;
    }
    Log::Info("Sent data length: " + QString::number(request.data.size()));
    Log::Info("Data hash: " + request.dataHash);
    ShowText("info-upload file size", Utils::GetSizeInMB(request.data));

    // The player may leave for the menu meanwhile, or for another battle.
    const QUuid session = request.gameSessionId;
    // The session and the scene are copied as they are now, but the game is held by reference, so
    // it has to outlive the wait. The running game does, and its session changes when another
    // battle is loaded into it.
    const auto isStillThere = [&game, session, battle = Scenes::Active()] {
        return Scenes::Active() == battle && game.sessionID == session;
    };
    Later<TurnPost::Delivery> sent = Server::Turns().Deliver(request);
    const TurnPost::Delivery delivery = co_await sent;
    // Settled means that another try would bring nothing new, whether the turn has arrived or was
    // turned down.
    if (delivery.isSettled()) {
        if (isStillThere()) {
            LeftBattle::last().hasEndedTurn = true;
            // Stored before the menu is loaded, so the news is there when the scene changes.
            LeftBattle::last().newsOfTurn = delivery.news;
            Scenes::Load(Scene::MainMenu);
        } else {
            // He is busy elsewhere by now, so he only reads the news and isn't torn out of what he
            // does.
            ShowText(delivery.news);
        }
        co_return delivery.hasArrived;
    }
    if (!isStillThere()) {
        // The question below would speak of a battle that is no longer open, so the kept turn is
        // offered through TurnPost instead.
        Server::Turns().OfferUnsent();
        co_return false;
    }
    // This call ends with false at once, and a yes starts a new one as an errand. KeepTurn then
    // finds the turn ended and hands back the request already kept, so nothing is recorded twice.
    Dialogs::ShowConfirmationWindow(Translate("info-try send file again"), [this] {
        Server::Instance->errands.Run([this]() -> Later<void> {
            Later<bool> again = EndTurn(GameData::Instance());
            co_await again;
        });
    });
    co_return false;
}

Later<bool> ServerGameService::EndGame(const GameData& game) {
    EndGameRequest request{game.sessionID, {}};
    for (const auto& player : game.listOfPlayers) {
        // Victors without a user id can't be named to the service and are left out. Several may
        // have won together, and with none the list stays empty.
        if (player->UserId && player->GameOutcome == GameOutcomes::VICTORY) {
            request.winnerUserIds.push_back(*player->UserId);
        }
    }
    // Kept before the login is checked, so the end of a war fought offline still reaches the
    // service later. The conditions are asked here as well because the refusal comes only
    // afterwards.
    if (!IsIncomplete(game) && !game.sessionID.isNull()) UnsentTurns::Keep(request);
    if (IsRefused("EndGame",
                  {NotLoggedIn("Not authenticated"),
                   {IsIncomplete(game), "Incomplete game data", "error-invalid scenario data"},
                   {game.sessionID.isNull(), "Game ID is required.", "error-missing session ID"}})) {
        co_return false;
    }
    Later<TurnPost::Delivery> sent = Server::Turns().Deliver(request);
    const TurnPost::Delivery delivery = co_await sent;
    // An arrival needs no words here. A try that settled nothing stays quiet too, as its request
    // was kept above for later.
    if (delivery.isSettled() && !delivery.hasArrived) ShowText(delivery.news);
    co_return delivery.hasArrived;
}
