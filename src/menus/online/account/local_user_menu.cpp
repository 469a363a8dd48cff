/*
 * Shows the player's own profile and sends changes to it one by one. On showing, the fields hold
 * placeholders and stay locked until the profile has arrived. After that, the biography goes out
 * when its field loses the focus, the language when a row is chosen and the picture when a file
 * has been read. These requests run in lasting_, apart from the loading of the profile, and each
 * kind has a flag that keeps a second one from starting beside it.
 */
#include "menus/online/account/local_user_menu.h"

#include "base/enum_names.h"
#include "base/files.h"
#include "core/persistence/reason.h"
#include "core/settings/player_settings.h"
#include "host/desktop.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/settings_menu.h"
#include "online/client/server.h"
#include "online/client/server_utils.h"
#include "online/records/utc.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"

#include <QStandardPaths>

using Hub = MultiplayerMenuManager;

void LocalUserMenu::OnCreate() {
    LocalizeTooltip(bio_inputfield, "tooltip-biography");
    Localize(editAvatar_button, "btn-change avatar");
    Localize(changePassword_button, "btn-change password");
    Localize(deleteAccount_button, "btn-delete account");
    bio_inputfield.SetLimit(ServerUtils::BIO_MAX_LENGTH);
    bio_inputfield.onValueChanged = [this](const QString& bio) {
        bioRemainingChar_text = QString::number(ServerUtils::BIO_MAX_LENGTH - bio.size());
    };
    // Enter only drops the focus. The handler below then sends the text, so Enter and a click
    // elsewhere take the same path.
    bio_inputfield.onSubmit = [this](const QString&) { bio_inputfield.SetFocused(false); };
    connect(&bio_inputfield, &Control::focusedChanged, this, [this] {
        if (!bio_inputfield.focused()) OnEndEdit_UpdateBio();
    });
    language_dropdown.onValueChanged = [this](int) { OnClick_ChangeLanguage(); };
    editAvatar_button.onClick = WithClick([this] { OnClick_EditAvatar(); });
    changePassword_button.onClick = WithClick([] { Hub::Instance->ShowChangePassword(); });
    deleteAccount_button.onClick = WithClick([] { Hub::Instance->ShowAccountDeletion(); });
    close_button.onClick = WithClick([this] { Close(); });
}

void LocalUserMenu::OnShow() {
    OnlineScreen::OnShow();
    PrefillUserInfo();
}

void LocalUserMenu::OnHide() {
    bio_inputfield.SetFocused(false);  // that sends what was written
    OnlineScreen::OnHide();
}

void LocalUserMenu::PrefillUserInfo() {
    const auto showBio = [this](const QString& bio) {
        // Setting the value this way skips the handler, so it is called by hand to bring the count
        // of remaining characters up to date.
        bio_inputfield.SetValueWithoutNotify(bio);
        bio_inputfield.onValueChanged(bio);
    };
    // While this is empty OnEndEdit_UpdateBio sends nothing, so the placeholder "..." can't become
    // the player's biography.
    lastBioSent_.reset();
    username_text = QString();
    accountCreationDate_text = Translate("txt-member since") + "...";
    language_dropdown.SetOptions({"..."});
    language_dropdown.SetValueWithoutNotify(0);
    language_dropdown.SetInteractable(false);
    bio_inputfield.SetInteractable(false);
    showBio("...");

    Begin(isLoading_, [this, showBio]() -> Later<void> {
        Later<std::optional<ServerDTOs::UserProfileResponse>> asked =
            Server::UsersService().GetProfile(PlayerSettings::Instance().Username);
        const auto profile = co_await asked;
        // Without a profile the placeholders stay and both inputs remain locked.
        if (!profile) co_return;
        username_text = Markup::Escape(profile->username);
        // The day is taken after the change to local time: 23:30 UTC is already the next day in a
        // zone two hours ahead.
        const QDate since = FromUtc(profile->createdAtUtc).toLocalTime().date();
        accountCreationDate_text =
            Translate("txt-member since") + LocalizedDate(Date(since.year(), since.month(), since.day()));
        // From here on a biography may be sent, and this is the text it is compared with.
        lastBioSent_ = profile->bio;
        showBio(profile->bio);
        bio_inputfield.SetInteractable(true);
        ShowLanguage(profile->language);
    });
}

// In the order of the enumeration: a place in the list is a language.
void LocalUserMenu::ShowLanguage(const QString& spoken) {
    QStringList languages;
    // A language that the enumeration doesn't know leaves the first row chosen.
    int place = 0;
    for (const auto& [name, value] : NamesOf(GameLanguages()).values) {
        languages << Translate(QString("language.") + name);
        // The value serves as the row, and OnClick_ChangeLanguage turns the row back into a value.
        // The values therefore have to count up from 0 without gaps.
        if (spoken == name) place = value;
    }
    language_dropdown.SetOptions(languages);
    language_dropdown.SetValueWithoutNotify(place);
    language_dropdown.SetInteractable(true);
}

void LocalUserMenu::OnEndEdit_UpdateBio() {
    const QString bio = bio_inputfield.value();
    if (isUpdatingBio_ || !lastBioSent_ || bio == *lastBioSent_) return;
    lasting_.Run([this, bio]() -> Later<void> {
        // Lives in the coroutine and not in the method, so it spans the wait for the answer.
        const Busy busy(isUpdatingBio_);
        Later<bool> updated = Server::UsersService().UpdateBio(bio);
        // Set only after a success. A text that failed still differs from the last one sent, so it
        // goes out again when editing ends the next time.
        if (co_await updated) lastBioSent_ = bio;
    });
}

void LocalUserMenu::OnClick_ChangeLanguage() {
    if (isChangingLanguage_) return;
    Sounds::PlayUISound("Click");
    lasting_.Run([this]() -> Later<void> {
        const Busy busy(isChangingLanguage_);
        Later<bool> changed = Server::UsersService().ChangeLanguage(GameLanguages(language_dropdown.value()));
        co_await changed;
    });
}

void LocalUserMenu::OnClick_EditAvatar() {
    const Desktop::FileQuestion question{
        .confirm = Translate("btn-upload"),
        .kind = "Image",
        .endings = {".jpg"},
        .folder = QStandardPaths::writableLocation(QStandardPaths::DesktopLocation)};
    Desktop::AskForFile(question, [self = Handle(this)](const QString& path) {
        // The file dialog may answer after this menu is gone, which the handle tells.
        if (path.isEmpty() || !self) return;
        try {
            self->UploadAvatar(Files::Read(path));
        } catch (const std::exception& error) {
            Dialogs::ShowMessage(ReasonOf(error), 2);
        }
    });
}

void LocalUserMenu::UploadAvatar(QByteArray jpeg) {
    if (isUploadingAvatar_) return;
    // The bytes are captured by value, because the upload goes on after the caller's array is
    // gone.
    lasting_.Run([this, jpeg]() -> Later<void> {
        const Busy busy(isUploadingAvatar_);
        Later<bool> changed = Server::UsersService().ChangeAvatar(jpeg);
        if (!co_await changed) co_return;
        // LoadAvatar takes the picture from the settings and not from jpeg, and puts it on the hub
        // and on this screen alike.
        Hub::Instance->LoadAvatar();
        KeepSettings();
    });
}
