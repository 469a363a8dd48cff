// The one frame in which controls show their tooltips. The newest host is in charge.
#pragma once

#include "host/controls/control.h"

class TooltipHost : public Control {
    Q_OBJECT
    Q_PROPERTY(QString text READ text NOTIFY changed)
    Q_PROPERTY(QString richText READ richText NOTIFY changed)

  public:
    explicit TooltipHost(QObject* parent = nullptr);
    ~TooltipHost() override;

    const QString& text() const { return text_; }  // empty while there is nothing to tell
    QString richText() const;
    void Show(const QString& text) { Set(text_, text); }
    void Hide() { Set(text_, QString()); }

    static void PointerEnters(Control& control);
    static void PointerLeaves(Control& control);

  private:
    QString text_;
    Control* shown_ = nullptr;  // whose tooltip it is
    TooltipHost* outer_;
    static TooltipHost* current_;
};
