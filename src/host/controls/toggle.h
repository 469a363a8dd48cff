// A switch that is on or off.
#pragma once

#include "host/controls/control.h"

class Toggle : public ValueControl<bool> {
    Q_OBJECT
    Q_PROPERTY(bool value READ value WRITE SetValue NOTIFY changed)
    Q_PROPERTY(QString text READ text WRITE SetText NOTIFY changed)
    Q_PROPERTY(QString richText READ richText NOTIFY changed)

  public:
    using ValueControl::ValueControl;

    const QString& text() const { return text_; }  // may hold markup, see markup.h
    QString richText() const;
    void SetText(const QString& text) { Set(text_, text); }

    Q_INVOKABLE bool Click();  // the player's press; says whether it was heard

  private:
    QString text_;
};
