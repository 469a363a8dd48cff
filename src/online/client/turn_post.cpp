/*
 * Brings kept parcels to the service and finds out whether wars that the player left have ended.
 * Deliver sorts a reply into arrived, refused for good or to be tried later, and takes the parcel
 * off the disk in the first two cases. OfferUnsent hands it one parcel at a time and starts over
 * from the disk after each that is settled. LookForEnds and AskForEnd both go through LookForEnd,
 * which checks after its wait that the answer still concerns the player.
 */
#include "online/client/turn_post.h"

#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/settings/player_settings.h"
#include "host/controls/markup.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "online/client/left_turns.h"
#include "online/client/server.h"
#include "online/client/server_error_handler.h"
#include "online/client/unsent_turns.h"
#include "online/records/routes.h"
#include "ports/dialogs.h"

using namespace ServerDTOs;

// Whether the player has won, since the others gave up.
static bool HasWon(const GameSessionDetails& war) {
    return war.State == GameSessionStates::FINISHED && war.IsActivePlayer();
}

// Why the service will never take a parcel.
struct Refusal {
    QString why;              // the key of a text; none when trying again may help
    bool isEndOfWar = false;  // at least for the player
};
// Compares only what follows the title's last dot: "server.problems.not_your_turn" gives
// "not_your_turn", which refuses the turn but leaves the war open. A body that can't be parsed
// gives an empty title, which matches nothing, so the parcel waits.
static Refusal RefusalForGood(const WebReply& reply) {
    const auto problem = ServerErrorHandler::TryParseProblemDetails(reply.body);
    const QString title = problem ? problem->title.section('.', -1) : QString();
    if (title == "invalid_session_state") return {"info-war is over", true};
    if (title == "game_not_found" || title == "not_in_game_session") return {problem->title, true};
    if (title == "not_your_turn" || title == "invalid_turn_number") return {problem->title};
    return {};
}

// Members are set up in the order of their declaration, so session has to stay before route, which
// is formatted from it.
TurnPost::Parcel::Parcel(const EndTurnRequest& turn)
    : session(turn.gameSessionId),
      route(Routes::Format(Routes::Games::Turns::End, session)),
      json(ToJson(turn)),
      question("info-send kept turn"),
      news("info-end turn pbem 2") {}
TurnPost::Parcel::Parcel(const EndGameRequest& ending)
    : session(ending.gameSessionId),
      route(Routes::Format(Routes::Games::End, session)),
      json(ToJson(ending)),
      question("info-send kept ending"),
      news("info-ending arrived"),
      endsWar(true) {}
TurnPost::Parcel::Parcel(const ForfeitRequest& surrender)
    : session(surrender.gameSessionId),
      route(Routes::Games::Forfeit),
      json(ToJson(surrender)),
      question("info-send kept ending"),
      news("info-surrender arrived"),
      endsWar(true) {}

void TurnPost::Forget(const QUuid& session) {
    UnsentTurns::Drop(session);
    LeftTurns::EndAll(session);
}

// When the parcel has to wait, the player has been told why.
Later<TurnPost::Delivery> TurnPost::Deliver(Parcel parcel) {
    const Busy busy(isBusy_);
    try {
        Later<WebReply> asked = Send("POST", parcel.route, parcel.json);
        const WebReply reply = co_await asked;
        const Refusal refusal = reply.isSuccess() ? Refusal() : RefusalForGood(reply);
        // Neither accepted nor refused for good, as with a 503: news stays empty and the file
        // stays on the disk. A 400 or 413 waits as well, but with isRefused set.
        if (!reply.isSuccess() && refusal.why.isEmpty()) {
            TellRefusal(reply, "POST", parcel.route);
            constexpr int kInvalid = 400, kTooLarge = 413;
            co_return Delivery{.isRefused = reply.status == kInvalid || reply.status == kTooLarge};
        }
        Log::Info("[Deliver] " + StatusText(reply) + ' ' + refusal.why);
        const bool isOver = reply.isSuccess() ? parcel.endsWar : refusal.isEndOfWar;
        GameSessionDetails war;
        // The refusal doesn't say how the war ended, so the details decide between victory and the
        // plain reason. They are fetched before the parcel is dropped: if the connection fails
        // here, the file is still there for another try.
        if (refusal.isEndOfWar) {
            Later<WebReply> seen = Send("GET", Routes::Format(Routes::Games::Details, parcel.session));
            const WebReply details = co_await seen;
            if (!FromJson(details.body, war)) war = {};
        }
        isOver ? Forget(parcel.session) : UnsentTurns::Drop(parcel.session);
        if (!reply.isSuccess())
            co_return Delivery{.news = HasWon(war) ? "info-others gave up" : refusal.why, .isRefused = true};
        const bool wasThere = !reply.headers.value(Routes::Games::Turns::KnownHeader).isEmpty();
        co_return Delivery{
            .hasArrived = true, .news = wasThere ? "info-turn was there" : parcel.news, .wasThere = wasThere};
    } catch (const WebFailure& failure) {
        Log::Info("[Deliver] " + QString::fromUtf8(failure.what()));
        failure.Tell();
    }
    // Reached only without a reply. The empty news makes isSettled() false, which keeps
    // OfferUnsent from asking about the same parcel over and over.
    co_return Delivery();
}

void TurnPost::OfferUnsent() {
    std::vector<Parcel> parcels;
    const auto add = [&](const auto& kept) { parcels.insert(parcels.end(), kept.begin(), kept.end()); };
    // Endings go first, even before an older turn; within a kind the oldest leads.
    add(UnsentTurns::AllEndings());
    add(UnsentTurns::AllSurrenders());
    add(UnsentTurns::All());
    if (parcels.empty()) return;
    const Parcel parcel = parcels.front();
    Dialogs::ShowConfirmationWindow(Translate(parcel.question), [this, parcel] {
        Server::Instance->errands.Run([this, parcel]() -> Later<void> {
            Later<Delivery> sent = Deliver(parcel);
            const Delivery delivery = co_await sent;
            if (!delivery.isSettled()) co_return;
            ShowText(delivery.news);
            // Deliver has dropped the settled parcel, so this call finds another in front, or none
            // and stops.
            OfferUnsent();
        });
    });
}

// The scenario's name is escaped, so that signs in it aren't taken for markup.
static void TellEnd(const QUuid& session, const QString& scenario, const char* news) {
    const QString war = Markup::Escape(LocalizedScenario(scenario));
    Dialogs::ShowMessage(Captioned(war, Translate(news)), Dialogs::kUntilRead);
    TurnPost::Forget(session);
}
static void TellEnd(const GameSessionDetails& war) {
    TellEnd(war.Id, war.Name, HasWon(war) ? "info-others gave up" : "info-ending arrived");
}

// True when the service's answer could be used, false when it can't tell or the answer came too
// late. The note is taken by value, since the coroutine needs it after the wait.
Later<bool> TurnPost::LookForEnd(FileNote left) {
    const QUuid session = QUuid::fromString(left.Session());
    Later<WebReply> asked = Send("GET", Routes::Format(Routes::Games::Details, session));
    const WebReply reply = co_await asked;
    // Meanwhile another account has logged in, or the turn's end has become known.
    if (left.IsOthersTurn() || Utils::HasTurnEnded(left)) co_return false;
    const bool isGone = !reply.isSuccess() && RefusalForGood(reply).isEndOfWar;
    if (isGone) TellEnd(session, left.scenario, "server.problems.game_not_found");
    GameSessionDetails details;
    if (!reply.isSuccess() || !FromJson(reply.body, details)) co_return isGone;
    // Puts the service's open turn into a note, so that TurnOpened() can compare both. If the
    // player left turn 4 and turn 6 is open, turn 4 has ended; if they are equal, nothing happens.
    const FileNote open{.openTurn = LeftTurns::NameOf(details)};
    // Checked before the participants, so that a finished war is told; one that goes on without
    // the player is forgotten silently.
    if (details.State == GameSessionStates::FINISHED) {
        TellEnd(details);
    } else if (!details.IsParticipant()) {
        Forget(session);
    } else if (open.TurnOpened() > left.TurnOpened()) {
        LeftTurns::End(left.openTurn);
        if (Scenes::Active() == Scene::Game && GameData::Instance().openTurn == left.openTurn)
            Dialogs::ShowMessage(Translate("info-save of ended turn"), Dialogs::kUntilRead);
    }
    co_return true;
}

// A missing connection counts as not knowing and isn't told to the player, unlike in Deliver.
Later<bool> TurnPost::AskForEnd(FileNote turn) {
    try {
        Later<bool> login = Server::AuthService().LogInAgain();
        if (!co_await login) co_return false;
        Later<bool> told = LookForEnd(turn);
        co_return co_await told;
    } catch (const WebFailure&) {
        co_return false;
    }
}

Later<void> TurnPost::LookForEnds() {
    for (const FileNote& left : LeftTurns::Open()) {
        Later<bool> looked = LookForEnd(left);
        co_await looked;
        if (left.IsOthersTurn()) co_return;
    }

    // Remembered before the wait: an archive that arrives after a change of account is thrown
    // away.
    const QString player = PlayerSettings::Instance().Username;
    Later<std::optional<std::vector<GameSessionDetails>>> asked =
        FetchUnasked({.states = {GameSessionStates::FINISHED}, .iAmIn = true});
    const auto archive = co_await asked;
    if (!archive || player != PlayerSettings::Instance().Username) co_return;
    for (const GameSessionDetails& war : LeftTurns::TakeNews(*archive)) TellEnd(war);
}

// An empty list means that there are no such games, nullopt that the service refused or its reply
// couldn't be read. A missing connection still throws.
Later<std::optional<std::vector<GameSessionDetails>>> TurnPost::FetchUnasked(FetchGamesRequest request) {
    // Read before the wait, so that EndLogin gets the login that sent the request, not a later
    // one.
    const int login = Server::Instance->login();
    Later<WebReply> asked = Send("POST", Routes::Games::Fetch, ToJson(request));
    const WebReply reply = co_await asked;
    constexpr int kUnauthorized = 401;  // the login has ended, as after a change of password
    if (reply.status == kUnauthorized && Server::IsUserAuthenticated() && Server::Instance->EndLogin(login))
        TellRefusal(reply, "POST", Routes::Games::Fetch);
    std::vector<GameSessionDetails> wars;
    if (!reply.isSuccess() || !FromJson(reply.body, wars)) co_return std::nullopt;
    co_return wars;
}
