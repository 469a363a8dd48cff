// A screen of the online menu, which lies in that menu's frame. MultiplayerMenuManager leads from one to
// another, MultiplayerGamesMenu from tab to tab. What a screen has asked the service for is abandoned when it
// is hidden.
#pragma once

#include "base/date.h"
#include "host/component.h"
#include "host/controls/controls.h"
#include "online/client/later.h"
#include "ui/with_click.h"

class OnlineScreen : public Component {
    Q_OBJECT
    CONTROL(Control, loadingIndicator)  // in sight while the player waits

  public:
    void Open() { Show(); }
    void Close();  // also gives up what the screen was about to show

  protected:
    void OnShow() override;  // whoever overrides this one or the next calls it
    void OnHide() override { errands_.Cancel(); }

    // Runs what a press sets off, unless the flag says that one of its kind is under way.
    void Begin(bool& isBusy, std::function<Later<void>()> work);

    Errands errands_;

  private:
    int waiting_ = 0;
};

QString LocalTime(const Date& utc);  // in the player's language: "3/1/26, 2:05 PM"

// A password that the player may look at.
class PasswordInputfieldUI : public TextField {
    Q_OBJECT

  public:
    explicit PasswordInputfieldUI(QObject* parent = nullptr) : TextField(parent) { SetMasked(true); }
    Q_INVOKABLE void ChangePasswordVisibility() { SetMasked(!masked()); }
};
