// What the service tells about a player.
#pragma once

#include "menus/online/online_screen.h"
#include "online/records/account_records.h"
#include "online/records/utc.h"

// Shows one player's profile, handed over complete by the caller; only the picture is fetched
// afterwards. OpenForPlayer both opens the screen and fills it, so it takes the place of a plain
// Open.
class UserProfileMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(Picture, avatar_image)  // without a path there is none
    CONTROL(Label, banned_indicator)
    CONTROL(Label, username_text)
    CONTROL(Label, accountCreationDate_text)
    CONTROL(Label, bio_text)
    CONTROL(Label, lastLogin_text)
    CONTROL(Label, language_text)
    CONTROL(Label, wins_text)
    CONTROL(Label, losses_text)
    CONTROL(Label, forfeits_text)
    CONTROL(Label, turnsPlayed_text)
    CONTROL(Button, report_button)
    CONTROL(Button, close_button)

  public:
    void OpenForPlayer(const ServerDTOs::UserProfileResponse& profile);
    // "a few hours ago"
    static QString GetRelativeTimeString(const std::optional<Date>& utc, Date now = UtcNow());

  protected:
    void OnCreate() override;
    void OnShow() override;

  private:
    void LoadAvatarForPlayer(const QString& userName);

    // The name as the service gave it, for the report. The label holds the escaped form.
    QString userName_;
    bool isLoading_ = false;
};
