// The online service as the game sees it: who is logged in, and the services that ask it. Lives as long
// as the program.
//
//     if (Server::IsUserAuthenticated()) co_await Server::GameService().JoinGame(id, seat, password);
#pragma once

#include "host/component.h"
#include "online/client/access_token.h"
#include "online/client/later.h"
#include "online/client/server_auth_service.h"
#include "online/client/server_game_service.h"
#include "online/client/server_users_service.h"
#include "online/client/turn_post.h"

class Server : public Component {
    Q_OBJECT

  public:
    static constexpr int TIMEOUT = 30;  // seconds without a sign of the service
    static constexpr int TOKEN_VALIDITY_CHECK_INTERVAL = 10;
    static constexpr char GAME_VERSION_HEADER[] = "Game-Version";
    static inline Handle<Server> Instance;

    static bool IsClientConnected();    // there is a service to ask
    static bool IsUserAuthenticated();  // whatever the token's age
    static ServerAuthService& AuthService() { return Instance->authService_; }
    static ServerUsersService& UsersService() { return Instance->usersService_; }
    static ServerGameService& GameService() { return Instance->gameService_; }
    static TurnPost& Turns() { return Instance->turns_; }

    void ApplyToken(const AccessToken& token);  // a login begins
    void ClearAccessToken();
    const std::optional<AccessToken>& token() const { return _accessToken; }
    int login() const { return login_; }  // the number of the latest login, whatever its token
    // Nothing happens when that login has ended.
    void RenewToken(int login, const AccessToken& token);
    bool EndLogin(int login);  // false when another one has begun since
    void ProcessAccessTokenValidity();
    Later<void> CheckServerConnexion();  // tells the player whether it works

    Errands errands;  // calls that belong to no screen: they go on from scene to scene

  protected:
    void OnCreate() override;
    void OnFrame() override { ProcessAccessTokenValidity(); }
    void OnFocus(bool has) override;

  private:
    void SetToken(const AccessToken& token);
    void LookForEndOfTurn();  // the player may go on at another device while his battle lies open here
    void LookEachMinute();

    WebHeaders headers_;  // of every request
    ServerAuthService authService_{headers_};
    ServerUsersService usersService_{headers_};
    ServerGameService gameService_{headers_};
    TurnPost turns_{headers_};
    std::optional<AccessToken> _accessToken;
    int login_ = 0;
    double _lastTokenValidityCheckTime = 0;
};

Reason NotConnected();
Reason NotLoggedIn(const char* line = "User is not authenticated");
