// A finger that rests on a control shows its tooltip. Lifting it then presses nothing.
#pragma once

#include "host/clock.h"
#include "host/controls/control.h"

#include <QPointer>

class QQuickItem;
class QTouchEvent;

class RestingFinger {
  public:
    void Hear(QTouchEvent& event, const QQuickItem& table);

  private:
    QPointer<Control> control_;
    Stopwatch rest_;
};
