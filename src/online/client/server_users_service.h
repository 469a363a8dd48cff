// The player's own account and the profiles of others, for whoever is logged in. Each call tells the player
// why it was refused.
#pragma once

#include "i18n/game_languages.h"
#include "online/client/service_base.h"
#include "online/records/account_records.h"

#include <QImage>

class ServerUsersService : public ServiceBase {
  public:
    using ServiceBase::ServiceBase;

    Later<std::optional<ServerDTOs::UserProfileResponse>> GetProfile(QString userName);
    Later<bool> ChangeLanguage(GameLanguages language);
    Later<bool> UpdateBio(QString bio);  // a null one takes it away
    Later<bool> ChangeAvatar(QByteArray jpeg);
    Later<QByteArray> GetAvatar(QString userName);     // null for none
    Later<QImage> GetAvatarPicture(QString userName);  // null for none
    Later<bool> ChangePassword(QString current, QString fresh, QString freshAgain);
    Later<bool> DeleteAccount(QString password);
};
