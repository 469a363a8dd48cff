// The online menu: accounts, and games that the online service keeps. One screen at a time lies in its frame,
// others open on top of it. Its entry in the main menu leads to the login; closing it logs the player out.
#pragma once

#include "menus/menu_panel.h"
#include "menus/online/online_screen.h"
#include "online/records/account_records.h"
#include "realtime/room_client.h"

#include <optional>

class MultiplayerMenuManager : public MenuPanel {
    Q_OBJECT
    CONTROL(Label, version_text)
    CONTROL(Label, username_text)
    CONTROL(Picture, avatar)  // without a path there is none
    CONTROL(Button, chat_button)
    CONTROL(Button, ping_button)
    CONTROL(Button, accountSettings_button)
    CONTROL(Button, logout_button)
    Q_PROPERTY(QObject* chatNews READ chatNews CONSTANT)  // a picture, seen while something is unread

  public:
    static inline Handle<MultiplayerMenuManager> Instance;

    void Open() { Show(); }
    void GoOnAfterLogin(std::function<void()> next);
    void OpenFromGame();  // shows the player's games if the login still holds
    void ShowOwnGames();  // those by turns, after the login
    // In the war with that number (FileNote::war), once the player is logged in.
    void GoOnWithFriends(int war, RoomClient::Return how = RoomClient::Return::Asked);
    void Leave() override;
    bool HoldsEscape() const override;  // Escape ends the writing in the chat first

    void ShowLogin();
    void ShowRegister();
    void ShowEmailVerification();
    void ShowPasswordReset();
    void ShowMultiplayerGames(RoomClient::Return how = RoomClient::Return::Asked);
    // These lie on top of what is shown.
    void ShowLocalUser();
    void ShowChangePassword();
    void ShowAccountDeletion();
    void ShowUserProfileForPlayer(const ServerDTOs::UserProfileResponse& profile);

    void HideAll();
    void RefreshControlButtons();
    void Logout();
    void ClearLoginCredentials();
    void LoadAvatar();  // of the player
    QObject* chatNews() const;

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnDestroy() override;

  private:
    template <typename Screen>
    void ShowOnly();

    Component* screens_ = nullptr;  // holds all screens
    std::optional<int> war_;        // GoOnWithFriends, until the login is done
    std::function<void()> next_;    // GoOnAfterLogin
    int loggedOut_ = 0;             // the login (Server::login) that the service is asked to end
    Errands errands_;
};
