// The window in which the tutorial speaks, with the tasks of its present step.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class TutorialTaskUI : public QObject {
    Q_OBJECT
    CONTROL(Label, _label)
    Q_PROPERTY(bool isFulfilled MEMBER isFulfilled_ NOTIFY fulfilledChanged)

  public:
    void Setup(const QString& text, bool done);
    void UpdateTaskStatus(bool done);

  Q_SIGNALS:
    void fulfilledChanged();

  private:
    bool isFulfilled_ = false;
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

  public:
    static inline TutorialWindow* instance = nullptr;

    void SetTitle(const QString& title) { window.SetTitle(title); }
    void SetBody(const QString& body) { _bodyText = body; }
    void ClearTasks() { tasks.Clear(); }
    TutorialTaskUI& AddTask(const QString& text, bool done);

    // Controls that glow, whichever panel they belong to
    const QObjectList& pointedOut() const { return pointedOut_; }
    void PointOut(const QObjectList& controls);

  Q_SIGNALS:
    void pointedOutChanged();

  protected:
    void OnCreate() override;
    void OnDestroy() override { instance = nullptr; }

  private:
    QObjectList pointedOut_;
};
