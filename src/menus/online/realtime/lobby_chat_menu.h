// The chat beside the online games.
#pragma once

#include "menus/online/online_screen.h"

// Hands the shared chat to the view; its show and hide overrides also run those of OnlineScreen.
class LobbyChatMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(Button, close_button)
    Q_PROPERTY(QObject* chat READ chat CONSTANT)

  public:
    QObject* chat() const;

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
};
