// A double click belongs to the screen that got its first press. When that one closes, opens another over
// itself or turns its page (a screen's property `page`), the second press would reach whatever lies there
// now: nobody hears it.
#pragma once

#include <QElapsedTimer>
#include <QEvent>
#include <QPointF>
#include <QPointer>
#include <QQuickItem>
#include <QVariant>

#include <functional>

class DoubleClick {
  public:
    using ScreenAt = std::function<QQuickItem*(QPointF)>;  // none for the map

    explicit DoubleClick(ScreenAt screenAt) : screenAt_(std::move(screenAt)) {}
    bool HasGoneAstray(const QEvent& event);  // for each event, once

  private:
    bool IsSecond(QPointF place) const;

    ScreenAt screenAt_;
    QElapsedTimer sincePress_;
    QPointF place_;
    QPointer<QQuickItem> screen_;
    bool wasOnScreen_ = false;
    QVariant page_;
    bool isAstray_ = false;  // until the button is released
};
