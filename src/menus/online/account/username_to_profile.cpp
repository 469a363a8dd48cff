/*
 * A button that carries a player's name, fetches that player's profile when pressed and hands it
 * to the hub to show.
 */
#include "menus/online/account/username_to_profile.h"

#include "core/settings/player_settings.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "online/client/server.h"

UsernameToProfile::UsernameToProfile(QObject* parent) : Button(parent) {
    onClick = WithClick([this] { FetchUserProfile(); });
}

void UsernameToProfile::SetUserName(const QString& userName, const QString& nobody) {
    userName_ = userName;
    const bool isSomebody = !userName.trimmed().isEmpty();
    SetInteractable(isSomebody);
    // The text for nobody is not escaped, so callers pass it ready for display.
    SetText(isSomebody ? Markup::Escape(userName) : nobody);
}

bool UsernameToProfile::isOwn() const {
    // Without the first test an empty name would count as the player's own while the settings hold
    // no Username.
    return !userName_.isEmpty() && userName_ == PlayerSettings::Instance().Username;
}

void UsernameToProfile::FetchUserProfile() {
    if (isFetchingProfile_) return;
    errands_.Run([this]() -> Later<void> {
        const Busy busy(isFetchingProfile_);
        Later<std::optional<ServerDTOs::UserProfileResponse>> asked =
            Server::UsersService().GetProfile(userName_);
        const auto profile = co_await asked;
        if (profile) MultiplayerMenuManager::Instance->ShowUserProfileForPlayer(*profile);
    });
}
