// What the players of an online game tell each other. The lines of an asynchronous game travel with its save;
// otherwise it shows the chat.
#pragma once

#include "ui/chat/multiplayer_chat.h"

class ChatBox : public Component {
    Q_OBJECT
    CONTROL_ROWS(ChatLine, lines)
    CONTROL(TextField, chat_inputfield)
    CONTROL(Button, send)
    CONTROL(Button, close)
    Q_PROPERTY(QObject* chat READ chat NOTIFY shownChanged)  // none in an asynchronous game

  public:
    static inline Handle<ChatBox> instance;

    void Open();
    TextField& field();    // in which the player writes
    void ManageChatBox();  // opens or closes it
    void SendMessage();
    bool HasNews() const;
    QObject* chat() const;

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    void SetInSight(bool isInSight);  // then what comes is read at once
    void AddLine(const QString& line);

    bool isInSight_ = false;
};
