// The window in which the tutorial speaks, with the tasks of its present step.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class TutorialTaskUI : public QObject {
    Q_OBJECT
    CONTROL(Label, _label)
    Q_PROPERTY(bool isFulfilled MEMBER isFulfilled_ NOTIFY changed)
    Q_PROPERTY(bool isNext READ isNext WRITE SetNext NOTIFY changed)

  public:
    void Setup(const QString& text, bool done);
    void UpdateTaskStatus(bool done);
    bool isNext() const { return isNext_; }
    void SetNext(bool isNext);

  Q_SIGNALS:
    void changed();

  private:
    bool isFulfilled_ = false;
    bool isNext_ = false;  // the task that the player is shown how to do
};

class TutorialWindow : public Component {
    Q_OBJECT
    CONTROL(UIWindowController, window)
    CONTROL(Label, _bodyText)
    CONTROL(Label, pageNumber)
    CONTROL_ROWS(TutorialTaskUI, tasks)
    CONTROL(Button, prevButton)
    CONTROL(Button, nextButton)
    CONTROL(Button, skipButton)
    Q_PROPERTY(QObjectList pointedOut READ pointedOut NOTIFY pointedOutChanged)
    Q_PROPERTY(bool isBesidePanel READ isBesidePanel WRITE SetBesidePanel NOTIFY besidePanelChanged)

  public:
    static inline Handle<TutorialWindow> instance;

    void SetTitle(const QString& title) { window.SetTitle(title); }
    void SetBody(const QString& body) { _bodyText = body; }
    void ClearTasks() { tasks.Clear(); }
    TutorialTaskUI& AddTask(const QString& text, bool done);

    // Controls that glow, whichever panel they belong to.
    const QObjectList& pointedOut() const { return pointedOut_; }
    void PointOut(const QObjectList& controls);

    // A panel is open, which needs room on a small screen.
    bool isBesidePanel() const { return isBesidePanel_; }
    void SetBesidePanel(bool isBeside);

  Q_SIGNALS:
    void pointedOutChanged();
    void besidePanelChanged();

  protected:
    void OnCreate() override;

  private:
    QObjectList pointedOut_;
    bool isBesidePanel_ = false;
};
