/*
 * Creates the online client at the first main menu, connects the battle's ports with the service
 * and keeps track of the login. The services share one set of headers, so a token set or removed
 * here changes what they all send. Each frame checks the token's age, while a timer and the
 * window's focus ask whether the open turn has ended elsewhere. Logins are numbered, so that a
 * late reply can't touch a login that began after its request.
 */
#include "online/client/server.h"

#include "base/log.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "host/clock.h"
#include "host/device.h"
#include "host/scenes.h"
#include "online/client/account_password.h"
#include "online/client/online_settings.h"
#include "online/client/server_error_handler.h"
#include "online/client/unsent_turns.h"
#include "online/records/routes.h"
#include "ports/online_games.h"
#include "ports/shell.h"

static constexpr char kProduct[] = "Vardenhold";

// The first menu creates the server.
static const auto kBegin = Scenes::onChanged.Add([](Scene, Scene to) {
    // The menu comes back after each battle, but only its first visit may add a server.
    if (to == Scene::MainMenu && !Server::Instance) Scenes::Program().Add<Server>();
});

void Server::OnCreate() {
    Instance = this;
    const QString version = Device::ProgramVersion();
    headers_.set("User-Agent",
                 (QString(kProduct).replace(' ', '-') + '/' + QString(version).replace(' ', '.')).toUtf8());
    headers_.set(GAME_VERSION_HEADER, version.toUtf8());
    AccountPassword::Load();
    // Makes a port's function from a call to the game service. It returns without waiting for the
    // reply, and looks up the running game only when the errand starts.
    const auto run = [this](auto call) {
        return [this, call] {
            errands.Run([call]() -> Later<void> {
                Later<bool> done = call(GameService(), GameData::Instance());
                co_await done;
            });
        };
    };
    Install(Shell::UploadTurn, run([](auto& service, GameData& game) { return service.EndTurn(game); }));
    Install(OnlineGames::EndGame, run([](auto& service, GameData& game) { return service.EndGame(game); }));
    // The player's battle has ended, whether the service hears it now or at the next login.
    Install(OnlineGames::Forfeit, run([](auto& service, GameData& game) {
                // Kept before the call, because Forfeit gives up early without a login and then
                // sends nothing.
                UnsentTurns::Keep(ServerDTOs::ForfeitRequest{game.sessionID});
                return service.Forfeit(game.sessionID);
            }));
    LookEachMinute();
}

void Server::OnFocus(bool has) {
    if (has) LookForEndOfTurn();
}

void Server::LookEachMinute() {
    CallLater("LookForEndOfTurn", 60, [this] {
        // The next look is set before this one starts, so the chain goes on whatever comes of it.
        LookEachMinute();
        // Otherwise it would log in first, and the player would read each minute that this has failed.
        if (IsUserAuthenticated()) LookForEndOfTurn();
    });
}

void Server::LookForEndOfTurn() {
    // The errand gets its own copy of the note. It still names the right turn if another battle is
    // loaded before the reply comes.
    const FileNote turn = FileNote::Of(GameData::Instance());
    if (Scenes::Active() != Scene::Game || turn.Session().isEmpty() || Utils::HasTurnEnded(turn)) return;
    errands.Run([turn]() -> Later<void> {
        Later<bool> asked = Turns().AskForEnd(turn);
        co_await asked;
    });
}

bool Server::IsClientConnected() {
    return Instance && !OnlineSettings::Instance().service.isEmpty();
}
bool Server::IsUserAuthenticated() {
    return IsClientConnected() && Instance->_accessToken &&
           !Instance->_accessToken->Value.trimmed().isEmpty();
}

// The first value says whether the reason applies; then come the line for the log, the key of the
// player's message and the level.
Reason NotConnected() {
    return {!Server::IsClientConnected(), "Client is not connected", "error-cannot reach server",
            Log::Level::Warning};
}
Reason NotLoggedIn(const char* line) {
    return {!Server::IsUserAuthenticated(), line, "error-not logged in", Log::Level::Warning};
}

void Server::SetToken(const AccessToken& token) {
    _accessToken = token;
    headers_.set("Authorization", (token.Type + ' ' + token.Value).toUtf8());
}
void Server::ApplyToken(const AccessToken& token) {
    // Counted before the token is set, so a renewal asked for under login 3 finds number 4 and
    // changes nothing.
    ++login_;
    SetToken(token);
}
void Server::ClearAccessToken() {
    _accessToken.reset();
    headers_.remove("Authorization");
}

void Server::RenewToken(int login, const AccessToken& token) {
    // The number alone isn't enough: expiry and registration clear the token without counting up,
    // and a late renewal would bring the old login back.
    if (_accessToken && login == login_) SetToken(token);
}
bool Server::EndLogin(int login) {
    if (login != login_) return false;
    ClearAccessToken();
    return true;
}

void Server::ProcessAccessTokenValidity() {
    if (!IsUserAuthenticated()) return;
    // Clearing the token makes the next frame return at the first line, so the message appears
    // once and not at each frame.
    if (_accessToken->IsExpired()) {
        Log::Warning("[Server] Access token expired; clearing auth and prompting login");
        ClearAccessToken();
        return ShowText("server.problems.token_expired");
    }
    const bool isDue = Clock::Time() - _lastTokenValidityCheckTime > TOKEN_VALIDITY_CHECK_INTERVAL;
    if (!_accessToken->IsAboutToExpire() || !isDue) return;
    // Set before the request is sent. Otherwise each frame until the reply would start another
    // renewal; a try at second 100 now allows the next one after second 110.
    _lastTokenValidityCheckTime = Clock::Time();
    errands.Run([this]() -> Later<void> {
        Later<bool> refreshed = authService_.RefreshAccessToken(_accessToken);
        try {
            // The player didn't ask for this renewal, so a lost connection goes to the log without
            // a message.
            co_await refreshed;
        } catch (const WebFailure& failure) {  // there is another try in ten seconds
            Log::Info("[RefreshAccessToken] " + QString::fromUtf8(failure.what()));
        }
    });
}

Later<void> Server::CheckServerConnexion() {
    // Only the service's address is needed here, no login, so the player can test the connection
    // before he has an account.
    if (IsRefused("Ping", {NotConnected()})) co_return;
    const WebRequest request{"GET", Routes::Health, headers_, {}};
    Later<WebReply> sent = SendRequest(request);
    const WebReply reply = co_await sent;
    if (!reply.isSuccess()) co_return ServerErrorHandler::HandleErrorResponse(&reply, "GET", Routes::Health);
    Log::Info("[Ping] Server is reachable.");
    ShowText("info-server reachable");
}
