/*
 * Fills a screen with another player's public profile and then fetches the picture in a request of
 * its own. The caller brings the finished profile to OpenForPlayer, so the texts are there at once
 * while the picture follows. Times since the last login are put into words by a table of limits.
 */
#include "menus/online/account/user_profile_menu.h"

#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/online/avatar.h"
#include "menus/support_mail.h"
#include "online/client/server.h"

void UserProfileMenu::OnCreate() {
    LocalizeTooltip(banned_indicator, "tooltip-banned player");
    Localize(banned_indicator, "txt-banned");
    Localize(report_button, "btn-report player");
    report_button.onClick = WithClick([this] { ReportUser(userName_); });
    close_button.onClick = WithClick([this] { Close(); });
}

void UserProfileMenu::OnShow() {
    OnlineScreen::OnShow();
    avatar_image.SetPath({});
}

void UserProfileMenu::OpenForPlayer(const ServerDTOs::UserProfileResponse& profile) {
    Open();
    userName_ = profile.username;
    banned_indicator.SetVisible(profile.banned);
    username_text = Markup::Escape(profile.username);
    accountCreationDate_text = Translate("txt-member since") + LocalTime(profile.createdAtUtc);
    // A biography of nothing but spaces counts as none and reads "...".
    bio_text = profile.bio.trimmed().isEmpty() ? "..." : Markup::Escape(profile.bio);
    lastLogin_text = Translate("txt-last login date") + GetRelativeTimeString(profile.lastLoginUtc);
    language_text =
        Translate("txt-spoken language") + Markup::Escape(Translate("language." + profile.language));
    wins_text = Translate("txt-won games") + QString::number(profile.gamesWon);
    losses_text = Translate("txt-lost games") + QString::number(profile.gamesLost);
    forfeits_text = Translate("txt-forfeited games") + QString::number(profile.gamesForfeited);
    turnsPlayed_text = Translate("txt-turns played") + QString::number(profile.turnsPlayed);
    LoadAvatarForPlayer(profile.username);
}

void UserProfileMenu::LoadAvatarForPlayer(const QString& userName) {
    // Ends the errands still under way and blanks the picture, so that the wait for this player
    // starts from an empty frame.
    errands_.Cancel();
    avatar_image.SetPath({});
    Begin(isLoading_, [this, userName]() -> Later<void> {
        Later<QImage> asked = Server::UsersService().GetAvatarPicture(userName);
        const QImage picture = co_await asked;
        // A null picture becomes an empty path, which leaves the frame without a picture.
        avatar_image.SetPath(AvatarAddress(picture));
    });
}

QString UserProfileMenu::GetRelativeTimeString(const std::optional<Date>& utc, Date now) {
    if (!utc) return Translate("txt-never");
    constexpr double kHour = 60, kDay = 24 * kHour;
    // Upper limits in minutes, each exclusive. They have to ascend, because the first one above
    // the age wins. An age of 90 minutes passes 1 and 60 and stops at 1440, "a few hours ago"; 8
    // days are 11520 minutes, which pass 10080 and stop at 20160, "a week ago".
    static constexpr struct {
        double minutes;
        const char* text;
    } kAges[] = {
        {1, "txt-just now"},
        {kHour, "txt-a few minutes ago"},
        {kDay, "txt-a few hours ago"},
        {7 * kDay, "txt-a few days ago"},
        {14 * kDay, "txt-a week ago"},
        {30 * kDay, "txt-a few weeks ago"},
        {60 * kDay, "txt-a month ago"},
        {365 * kDay, "txt-a few months ago"},
        {730 * kDay, "txt-a year ago"},
    };
    // Kept as a fraction: 59 seconds are 0.98 and still read as just now. A time ahead of this
    // device's clock gives a negative age and reads the same.
    const double minutes = double(now.ticks() - utc->ticks()) / Date::kTicksPerSecond / 60;
    for (const auto& age : kAges) {
        if (minutes < age.minutes) return Translate(age.text);
    }
    return Translate("txt-a few years ago");
}
