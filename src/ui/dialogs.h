// The boxes through which the game speaks to the player, in all scenes: messages, questions, news of the
// scenario and of nations. Whoever has something to say calls ports/dialogs.h.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

#include <QRectF>

// Closes by itself after its time, or waits for the player.
class MessageBoxGO : public Component {
    Q_OBJECT
    CONTROL(Label, message_Text)
    CONTROL(Button, close_button)
    Q_PROPERTY(int place MEMBER place CONSTANT)
    Q_PROPERTY(bool isFading MEMBER isFading NOTIFY fades)
    Q_PROPERTY(bool isPointedAt MEMBER isPointedAt)

  public:
    int place = 0;             // several lie like papers on a pile
    bool isFading = false;     // it still keeps a press that was meant for it from what lies behind
    bool isPointedAt = false;  // it waits for the press
    void CloseIn(float seconds);

  Q_SIGNALS:
    void fades();

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    bool hearsEscape_ = false;  // the press that led here is not for the message
};

// Only one at a time: a newer question replaces it, unanswered.
class ConfirmationWindowGO : public Component {
    Q_OBJECT
    CONTROL(Label, description_text)
    CONTROL(Button, yes_button)
    CONTROL(Button, no_button)
    Q_PROPERTY(QRectF about MEMBER about CONSTANT)

  public:
    static inline Handle<ConfirmationWindowGO> active;
    std::function<void()> onYes;
    QRectF about;        // in shares of the screen: what it asks about on the map, or empty
    void AnswerByKey();  // yes, unless the same press of the key has opened it
    void Close();

  protected:
    void OnCreate() override;
    void OnLateFrame() override { wasSeen_ = true; }

  private:
    bool wasSeen_ = false;
};

// A question whose yes can't be taken back, such as the loss of a unit or a file: it stands out.
void AskToDestroy(const QString& text, std::function<void()> action);

// What a scenario tells.
class EventMessageWindow : public Component {
    Q_OBJECT
    CONTROL(Label, message_Text)
    CONTROL(Button, close_button)

  public:
    static inline Handle<EventMessageWindow> active;  // one at a time; until it is read, no key commands

  protected:
    void OnCreate() override;
};

// What has come to pass between two nations, or to one.
class RelationshipMessage : public Component {
    Q_OBJECT
    CONTROL(Label, text)
    CONTROL(Picture, Player1)
    CONTROL(Picture, Player2)
    CONTROL(Label, name1)
    CONTROL(Label, name2)
    CONTROL(Button, close_button)
    Q_PROPERTY(int place MEMBER place CONSTANT)

  public:
    int place = 0;

  protected:
    void OnCreate() override;
};

class DialogDesk : public Component {
    Q_OBJECT

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void ShowMessage(const QString& text, float seconds);
    void TellInTime(std::function<void()> tell);
    void ShowNextDispatch();
    void KeepUnread() const;

    std::vector<std::function<void()>> later_;  // news that would have lain over a computer's war, or a sheet
    QStringList dispatches_;                    // of the scenario, not yet read
    QString reading_;                           // the one that is open
};
