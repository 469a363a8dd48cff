// What the players of an online game tell each other. The lines of an asynchronous game travel with its save.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class ChatLine : public QObject {
    Q_OBJECT
    CONTROL(Label, text)
};

class ChatBox : public Component {
    Q_OBJECT
    CONTROL_ROWS(ChatLine, lines)
    CONTROL(TextField, chat_inputfield)
    CONTROL(Button, send)
    CONTROL(Button, close)

  public:
    static inline ChatBox* instance = nullptr;

    void ManageChatBox();  // opens or closes it
    void SendMessage();
    bool HasNews() const { return hasNews_; }

  protected:
    void OnCreate() override;
    void OnDestroy() override;

  private:
    void AddLine(const QString& line);

    bool hasNews_ = false;
};
