// A strip at the map editor's lower edge that tells the author whether a command succeeded, or what is
// missing.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class EditorNotice : public Component {
    Q_OBJECT
    CONTROL(Label, error_Description)
    CONTROL(Button, close)
    Q_PROPERTY(bool isGood READ isGood NOTIFY told)

  public:
    static inline Handle<EditorNotice> instance;

    void TellProblem(const QString& text);  // until it is closed
    // Until the notice is closed or the problem solved: then `describe` gives an empty text.
    void TellProblem(QString (*describe)());
    void TellSuccess(const QString& text);  // for two seconds
    bool isGood() const { return isGood_; }

  Q_SIGNALS:
    void told();

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void Tell(const QString& text, bool isGood);

    bool isGood_ = false;
    QString (*describe_)() = nullptr;
};
