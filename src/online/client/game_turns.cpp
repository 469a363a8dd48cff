// The way of a turn, and of a war's end: played here, kept on the disk until the service has it.
#include "base/log.h"
#include "battle/saving.h"
#include "core/content/mod_base.h"
#include "core/display_utils.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/players/player.h"
#include "core/players/whose_turn.h"
#include "core/world/map.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "online/client/left_battle.h"
#include "online/client/left_turns.h"
#include "online/client/server.h"
#include "online/client/server_error_handler.h"
#include "online/client/server_game_service.h"
#include "online/client/server_utils.h"
#include "online/client/unsent_turns.h"
#include "online/records/routes.h"
#include "ports/dialogs.h"

using namespace ServerDTOs;

namespace {

// Those of the first list that the second lacks, each once.
QStringList Missing(const std::vector<QString>& wanted, const std::vector<QString>& there) {
    QStringList missing;
    for (const QString& name : wanted) {
        const bool isThere = std::find(there.begin(), there.end(), name) != there.end();
        if (!isThere && !missing.contains(name)) missing << name;
    }
    return missing;
}

// The nations belong to whoever has their seats.
void BindToSession(GameData& game, const GameSessionDetails& session) {
    game.isPBEM = true;
    game.sessionID = session.Id;
    game.openTurn = LeftTurns::NameOf(session);
    for (const auto& player : game.listOfPlayers) {
        const auto seat =
            std::find_if(session.PlayerSlots.begin(), session.PlayerSlots.end(),
                         [&](const PlayerSlotItem& one) { return one.playerName == player->Name.text(); });
        // A nation without a seat of its name keeps the user and the computer flag it came with.
        if (seat == session.PlayerSlots.end()) continue;
        player->UserId = seat->userId;
        player->IsComputer = seat->isAIcontrolled;
    }
}

// If not, the player reads which are missing or too many.
bool HasModsOf(const GameSessionDetails& session) {
    // If the session wants A and B and this machine has B and C, the player reads of A first, and
    // of C only once A is there.
    const QString missing = Missing(session.Mods, ModBase::GameplayMods()).join(", ");
    if (!missing.isEmpty()) {
        Log::Error("[PlayTurn] Missing required mods: " + missing);
        ShowText("error-missing required mods", missing);
        return false;
    }
    const QString extra = Missing(ModBase::GameplayMods(), session.Mods).join(", ");
    if (!extra.isEmpty()) {
        Log::Error("[PlayTurn] Extra mods enabled: " + extra);
        ShowText("error-extra mods", extra);
    }
    return extra.isEmpty();
}

// Gives null when the conversion throws, yields nothing or yields a game with a fault. The log
// tells which; the player gets one text for all of them from PlayTurn.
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

// Why the service will never take a turn, as the key of a text. None when trying again may help.
QString RefusalForGood(const WebReply& reply) {
    static const QStringList kTitles = {"game_not_found", "not_your_turn", "not_in_game_session",
                                        "invalid_turn_number"};
    const auto problem = ServerErrorHandler::TryParseProblemDetails(reply.body);
    // A reply without problem details says nothing about the turn itself, so it counts as passing
    // trouble and the turn is kept.
    if (!problem) return {};
    // Only the part after the last dot is compared, so "games.not_your_turn" matches
    // "not_your_turn"; the full title is what is returned as the key.
    const QString title = problem->title.section('.', -1);
    if (title == "invalid_session_state") return "info-war is over";
    return kTitles.contains(title) ? problem->title : QString();
}

bool Open(GameData game) {
    GameData& running = GameData::Instance();
    // Has to be asked before the next line moves the game away.
    const Opening opening = game.map->HasBegun() ? Opening::Resumed : Opening::New;
    running.SetData(std::move(game), opening);
    running.SetIronManMode(false);
    return Scenes::Load(Scene::Game);
}

}  // namespace

bool ServerGameService::IsIncomplete(const GameData& game) {
    return !game.map || game.listOfPlayers.empty();
}

// Deliver calls this once the service has taken a parcel or refused it for good. Earlier, the only
// copy of a turn could be lost.
void ServerGameService::ForgetTurns(const QUuid& session) {
    UnsentTurns::Drop(session);
    LeftTurns::Drop(session);
}

// Looks for the turn on the disk first and asks the service for it only if none can be resumed. Up
// to Open the running game isn't touched, so a refusal on the way leaves it as it was.
Later<bool> ServerGameService::PlayTurn(QUuid id) {
    if (IsRefused("PlayTurn", {NotLoggedIn("Not authenticated")})) co_return false;
    Later<std::optional<GameSessionDetails>> details = GetGameSessionDetails(id);
    const std::optional<GameSessionDetails> session = co_await details;
    if (!session) co_return false;
    Log::Info("[PlayTurn] Turn Number: " + QString::number(session->TurnNumber));

    // Comes before the game is looked for or fetched, so a mismatch costs no download.
    if (!HasModsOf(*session)) co_return false;
    const LeftTurns::Found left = LeftTurns::Find(*session);
    if (left.game) {
        // Bound anew from the session just fetched, so a seat that changed hands since the game
        // was kept is right.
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
    // Bytes that fail the hash are never parsed; the game is null then as well, and the check
    // below must return before it is used.
    const std::shared_ptr<GameData> game = isWhole ? ReadGame(reply.body) : nullptr;
    if (IsRefused("PlayTurn",
                  {{!isWhole, "Data integrity check failed (invalid hash).",
                    "error-game data integrity compromised"},
                   {!game, "The game can't be read.", "error-game data integrity compromised"}})) {
        co_return false;
    }
    Log::Info("Session ID: " + WithoutBraces(game->sessionID));
    // Fewer people than seats are let through; only more are refused.
    if (IsRefused("PlayTurn", {{CountPeople(*game) > session->TotalSlotsCount(), "Player count mismatch",
                                "error-players number mismatch"}})) {
        co_return false;
    }
    BindToSession(*game, *session);
    Log::Info("[PlayTurn] " + StatusText(reply));
    // Something was kept of this turn but gave no game to resume. It is dropped only now that a
    // whole one has come, and the news is set before Open because the next scene shows it.
    if (left.isThere) {
        LeftTurns::Drop(id);
        LeftBattle::last().newsOfTurn = "info-turn begins anew";
    }
    co_return Open(std::move(*game));
}

// For the next login, should this one have ended during the battle.
EndTurnRequest ServerGameService::KeepTurn(GameData& game) {
    // The empty request that comes back here is never sent: EndTurn tests the same conditions and
    // tells the player which one holds.
    if (IsIncomplete(game) || game.sessionID.isNull()) return {};
    // These two come before the game is turned into bytes, so that whatever they change in it is
    // kept and sent too.
    PutOnRecord();
    CountTimePlayed();
    const QByteArray data = Utils::ConvertObjectToByteArray(Boxed::borrow(game));
    const EndTurnRequest turn{game.sessionID, data, ServerUtils::Sha256Base64(data), game.map->turnCount};
    UnsentTurns::Keep(turn);
    return turn;
}

Later<bool> ServerGameService::EndTurn(GameData& game) {
    // Comes before every check, so a turn is on the disk even if the player isn't logged in or
    // another delivery is under way.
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
    // Two things can change during the wait: the scene, and the game behind the reference, which
    // may by then be that of another session.
    const auto isStillThere = [&game, session, battle = Scenes::Active()] {
        return Scenes::Active() == battle && game.sessionID == session;
    };
    Later<Delivery> sent = Deliver(Pack(request));
    const Delivery delivery = co_await sent;
    // Settled means taken or refused for good. Deliver has dropped the kept turn in both cases, so
    // there is nothing to try again.
    if (delivery.isSettled()) {
        // In the battle the news is left for the menu, since this scene is about to go; elsewhere
        // it is shown at once.
        if (isStillThere()) {
            LeftBattle::last().wasByTurns = true;
            LeftBattle::last().newsOfTurn = delivery.news;
            Scenes::Load(Scene::MainMenu);
        } else {
            ShowText(delivery.news);
        }
        co_return delivery.hasArrived;
    }
    // Trying again as below would end the turn of whatever game is running now, so the kept turn
    // is offered from the disk instead.
    if (!isStillThere()) {
        OfferUnsentTurns();
        co_return false;
    }
    Dialogs::ShowConfirmationWindow(Translate("info-try send file again"), [this] {
        // Run by the server's errands, since a screen's would be cancelled when it is hidden.
        // EndTurn starts from the top and keeps the game again before it sends it.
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
        // A victorious nation without a user isn't named, so the list may be empty.
        if (player->UserId && player->GameOutcome == GameOutcomes::VICTORY) {
            request.winnerUserIds.push_back(*player->UserId);
        }
    }
    // Kept before the login is checked, so that OfferUnsentTurns can find it later.
    if (!IsIncomplete(game) && !game.sessionID.isNull()) UnsentTurns::Keep(request);
    if (IsRefused("EndGame",
                  {NotLoggedIn("Not authenticated"),
                   {IsIncomplete(game), "Incomplete game data", "error-invalid scenario data"},
                   {game.sessionID.isNull(), "Game ID is required.", "error-missing session ID"}})) {
        co_return false;
    }
    Later<Delivery> sent = Deliver(Pack(request));
    const Delivery delivery = co_await sent;
    // An ending that arrives is passed over in silence. Deliver has told of trouble that may pass,
    // which leaves only a refusal for good to be shown.
    if (delivery.isSettled() && !delivery.hasArrived) ShowText(delivery.news);
    co_return delivery.hasArrived;
}

// The first text is the question when a kept parcel is offered, the second the news when it
// arrives. Both kinds become a Parcel so that Deliver needn't tell them apart.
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
    // Cleared on every way out, even when the errand is cancelled during the wait and the frame is
    // destroyed.
    const Busy busy(isSendingTurn_);
    try {
        Later<WebReply> asked = Send("POST", parcel.route, parcel.json);
        const WebReply reply = co_await asked;
        const QString refusal = reply.isSuccess() ? QString() : RefusalForGood(reply);
        // The service answered, but may take the parcel another time. It stays on the disk, and
        // the empty Delivery counts as not settled.
        if (!reply.isSuccess() && refusal.isEmpty()) {
            TellRefusal(reply, "POST", parcel.route);
            co_return Delivery();
        }
        Log::Info("[Deliver] " + StatusText(reply) + (refusal.isEmpty() ? QString() : ": " + refusal));
        ForgetTurns(parcel.session);
        // The service marks what it already had, as when an earlier reply was lost on the way.
        // That is still an arrival, only with other news.
        const bool wasThere = !reply.headers.value(Routes::Games::Turns::KnownHeader).isEmpty();
        const QString news = wasThere ? "info-turn was there" : parcel.news;
        co_return Delivery{reply.isSuccess(), reply.isSuccess() ? news : refusal};
    } catch (const WebFailure& failure) {
        // No usable reply came, so it isn't known whether the parcel arrived; it is kept and can
        // be sent again.
        Log::Info("[Deliver] " + QString::fromUtf8(failure.what()));
        failure.Tell();
    }
    co_return Delivery();
}

void ServerGameService::OfferUnsentTurns() {
    const std::vector<EndGameRequest> endings = UnsentTurns::AllEndings();
    const std::vector<EndTurnRequest> turns = UnsentTurns::All();
    if (endings.empty() && turns.empty()) return;
    // One parcel at a time, endings before turns: an ending and two turns from three sessions make
    // three questions.
    const Parcel parcel = endings.empty() ? Pack(turns.front()) : Pack(endings.front());
    // The parcel is captured by value, since the lists are gone when the player answers.
    Dialogs::ShowConfirmationWindow(Translate(parcel.question), [this, parcel] {
        Server::Instance->errands.Run([this, parcel]() -> Later<void> {
            Later<Delivery> sent = Deliver(parcel);
            const Delivery delivery = co_await sent;
            // Stops here, because the parcel is still kept and would be offered again at once,
            // over and over while the service is away.
            if (!delivery.isSettled()) co_return;
            ShowText(delivery.news);
            OfferUnsentTurns();
        });
    });
}
