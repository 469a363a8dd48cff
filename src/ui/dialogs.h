// The boxes through which the game speaks to the player, in all scenes: messages, questions, news of the
// scenario and of nations. Whoever has something to say calls ports/dialogs.h.
#pragma once

#include "host/clock.h"
#include "host/component.h"
#include "host/controls/controls.h"

#include <QRectF>

struct Player;

// The newest lies on top, and has the keys.
class Dialog : public Component {
    Q_OBJECT

  public:
    static bool HearKeys();  // Return and Escape; false when neither was pressed, or for something else

  protected:
    virtual void AnswerByKey(bool isYes) = 0;

  private:
    const uint64_t openedIn_ = Clock::FrameNumber();  // by a press that is not for the dialog itself
};

// Closes by itself after its time, or waits for the player.
class MessageBoxGO : public Dialog {
    Q_OBJECT
    CONTROL(Label, message_Text)
    CONTROL(Button, close_button)
    Q_PROPERTY(int place MEMBER place CONSTANT)
    Q_PROPERTY(bool givesWay MEMBER givesWay CONSTANT)
    Q_PROPERTY(bool isFading MEMBER isFading NOTIFY fades)
    Q_PROPERTY(bool isPointedAt MEMBER isPointedAt)

  public:
    int place = 0;             // several lie like papers on a pile
    bool givesWay = false;     // to what the player has just pressed or written: it may speak of it
    bool isFading = false;     // it still keeps a press that was meant for it from what lies behind
    bool isPointedAt = false;  // it waits for the press
    void CloseIn(float seconds);

  Q_SIGNALS:
    void fades();

  protected:
    void OnCreate() override;
    void AnswerByKey(bool) override { Destroy(); }
};

// Only one at a time: a newer question replaces it, unanswered.
class ConfirmationWindowGO : public Dialog {
    Q_OBJECT
    CONTROL(Label, description_text)
    CONTROL(Button, yes_button)
    CONTROL(Button, no_button)
    Q_PROPERTY(QRectF about MEMBER about_ NOTIFY placed)

  public:
    static inline Handle<ConfirmationWindowGO> active;
    std::function<void()> onYes, onNo;
    void LeaveInSight(QPointF place);  // of the map: it asks about that, or what lies beside it
    void Close();

  Q_SIGNALS:
    void placed();

  protected:
    void OnCreate() override;
    void AnswerByKey(bool isYes) override;

  private:
    QRectF about_;  // in shares of the screen; empty when the question stands in the middle
};

// What a scenario tells.
class EventMessageWindow : public Dialog {
    Q_OBJECT
    CONTROL(Label, message_Text)
    CONTROL(Button, close_button)
    CONTROL(Label, date)

  public:
    static inline Handle<EventMessageWindow> active;  // one at a time; until it is read, no key commands

  protected:
    void OnCreate() override;
    void AnswerByKey(bool) override { close_button.Click(); }
};

// What has come to pass between two nations, or to one.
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

    const Player* reader_ = nullptr;    // who has the boxes before him
    Handle<Dialog> story_, news_;       // what the game has kept for the player: news is of nations
    std::vector<NewsOfNations> later_;  // that no game keeps, until it may be read
};
