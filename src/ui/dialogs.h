// The boxes through which the game speaks to the player, in all scenes: messages, questions, news of the
// scenario and of nations. Code opens them through ports/dialogs.h.
#pragma once

#include "host/clock.h"
#include "host/component.h"
#include "host/controls/controls.h"

#include <QRectF>

struct Player;

// The newest dialog lies on top, and has the keys.
class Dialog : public Component {
    Q_OBJECT

  public:
    // Hears Return and Escape; false when neither was pressed, or when the key is for something else.
    static bool HearKeys();

  protected:
    virtual void AnswerByKey(bool isYes) = 0;

  private:
    const uint64_t openedIn_ = Clock::FrameNumber();  // the key that opened the dialog doesn't close it
};

// A message that closes by itself after its time, or waits for the player.
class MessageBoxGO : public Dialog {
    Q_OBJECT
    CONTROL(Label, message_Text)
    CONTROL(Button, close_button)
    Q_PROPERTY(int place MEMBER place CONSTANT)
    Q_PROPERTY(bool givesWay MEMBER givesWay CONSTANT)
    Q_PROPERTY(bool isFading MEMBER isFading NOTIFY fades)
    Q_PROPERTY(bool isPointedAt MEMBER isPointedAt)

  public:
    int place = 0;  // in the pile of messages
    // Leaves the control in sight that the player has just used: the message may speak of it.
    bool givesWay = false;
    bool isFading = false;  // it still catches presses, which were meant for it and not for what lies behind
    bool isPointedAt = false;  // a message under the pointer stays open until it is pressed
    void CloseIn(float seconds);

  Q_SIGNALS:
    void fades();

  protected:
    void OnCreate() override;
    void AnswerByKey(bool) override { Destroy(); }
};

// A question. There is only one at a time: a newer question replaces it, unanswered.
class ConfirmationWindowGO : public Dialog {
    Q_OBJECT
    CONTROL(Label, description_text)
    CONTROL(Button, yes_button)
    CONTROL(Button, no_button)
    Q_PROPERTY(QRectF about MEMBER about_ NOTIFY placed)

  public:
    static inline Handle<ConfirmationWindowGO> active;
    std::function<void()> onYes, onNo;
    // `place` on the map stays uncovered: the question is about it or what lies beside it.
    void LeaveInSight(QPointF place);
    void Close();

  Q_SIGNALS:
    void placed();

  protected:
    void OnCreate() override;
    void AnswerByKey(bool isYes) override;

  private:
    QRectF about_;  // in shares of the screen; empty when the question stands in the middle
};

// What the scenario tells.
class EventMessageWindow : public Dialog {
    Q_OBJECT
    CONTROL(Label, message_Text)
    CONTROL(Button, close_button)
    CONTROL(Label, date)

  public:
    // One at a time; until it is read, no key commands units.
    static inline Handle<EventMessageWindow> active;

  protected:
    void OnCreate() override;
    void AnswerByKey(bool) override { close_button.Click(); }
};

// What has happened between two nations, or to one.
struct NewsOfNations {
    QString country, other, text;
};

class RelationshipMessage : public Dialog {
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
    NewsOfNations news;

  protected:
    void OnCreate() override;
    void AnswerByKey(bool) override { close_button.Click(); }
};

class DialogDesk : public Component {
    Q_OBJECT

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void ShowMessage(const QString& text, float seconds);
    RelationshipMessage& ShowRelation(const NewsOfNations& news);
    void ShowNextDispatch();
    void PutAside();

    const uint64_t createdIn_ = Clock::FrameNumber();
    const Player* reader_ = nullptr;    // the player for whom the boxes are open
    Handle<Dialog> story_, news_;       // kept in the game: what the scenario tells, and the news of nations
    std::vector<NewsOfNations> later_;  // news that no game keeps, until it may be shown
};
