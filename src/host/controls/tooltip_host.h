// The one frame in which controls show their tooltips. The newest host is in charge.
//
//     buy.SetTooltip("Buys the unit");
//     buy.Refuse("You have no money");  // the button is grey and tells both
#pragma once

#include "host/controls/control.h"
#include "ports/port.h"

class TooltipHost : public Control {
    Q_OBJECT
    Q_PROPERTY(QString text READ text NOTIFY changed)
    Q_PROPERTY(QString richText READ richText NOTIFY changed)
    Q_PROPERTY(QObject* subject READ subject NOTIFY subjectChanged)
    Q_PROPERTY(int rest READ rest NOTIFY subjectChanged)

  public:
    // Milliseconds that the pointer rests on a control before its tooltip appears.
    static constexpr int kRest = 750;

    explicit TooltipHost(QObject* parent = nullptr);
    ~TooltipHost() override;

    const QString& text() const { return text_; }  // empty while there is nothing to tell
    QString richText() const;
    QObject* subject() const { return subject_; }  // the control whose tooltip it is
    int rest() const { return subject_ && subject_->forcesTooltip ? 0 : kRest; }
    void Show(const QString& text) { Set(text_, text); }
    void Hide() { Set(text_, QString()); }

    static void PointerEnters(Control& control);
    static void PointerLeaves(Control& control);
    static void Dismiss();  // until the pointer rests on a control again

    // Whether the player wants tooltips.
    static inline Port<bool()> AreWanted{"TooltipHost::AreWanted", [] { return true; }};
    // What a control without a tooltip of its own has to tell, such as a flag.
    static inline Port<QString(const Control& control)> Explain{"TooltipHost::Explain"};

  Q_SIGNALS:
    void subjectChanged();

  private:
    void Tell(Control* control);
    void Refresh();

    QString text_;
    Control* subject_ = nullptr;
    TooltipHost* outer_;
    static TooltipHost* current_;
};
