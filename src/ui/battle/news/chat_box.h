// What the players of an online game write to each other. In an asynchronous game these lines travel with its
// save; in others the box shows the chat.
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
    void SetInSight(bool isInSight);  // lines that come while it is in sight count as read
    void AddLine(const QString& line);

    bool isInSight_ = false;
};
