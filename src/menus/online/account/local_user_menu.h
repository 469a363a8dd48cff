// The player's own account: language, biography and picture. Each is sent as soon as it has changed.
#pragma once

#include "menus/online/online_screen.h"

class LocalUserMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(Picture, avatar)
    CONTROL(Label, username_text)
    CONTROL(Label, accountCreationDate_text)
    CONTROL(TextField, bio_inputfield)
    CONTROL(Label, bioRemainingChar_text)
    CONTROL(Dropdown, language_dropdown)
    CONTROL(Button, editAvatar_button)
    CONTROL(Button, changePassword_button)
    CONTROL(Button, deleteAccount_button)
    CONTROL(Button, close_button)

  public:
    void UploadAvatar(QByteArray jpeg);

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
    void OnDestroy() override { lasting_.Cancel(); }

  private:
    void PrefillUserInfo();
    void ShowLanguage(const QString& spoken);
    void OnEndEdit_UpdateBio();
    void OnClick_ChangeLanguage();
    void OnClick_EditAvatar();

    std::optional<QString> lastBioSent_;  // none until the profile is there
    bool isLoading_ = false;
    bool isUpdatingBio_ = false;
    bool isChangingLanguage_ = false;
    bool isUploadingAvatar_ = false;
    Errands lasting_;  // the sending of changes, which goes on when the screen is closed
};
