// Drops the second press of a double click when something else lies under the pointer by then: the screen has
// closed, has opened another one or has turned its page (its property `page`), or the map has moved.
#pragma once

#include <QEvent>
#include <QPointF>
#include <QPointer>
#include <QQuickItem>
#include <QVariant>

#include <functional>
#include <optional>

class QMouseEvent;

class DoubleClick {
  public:
    using ScreenAt = std::function<QQuickItem*(QPointF)>;  // none for the map
    using HexAt = std::function<QPoint(QPointF)>;

    DoubleClick(ScreenAt screenAt, HexAt hexAt) : screenAt_(std::move(screenAt)), hexAt_(std::move(hexAt)) {}
    bool HasGoneAstray(const QEvent& event);  // to be asked once for each event of the window

  private:
    bool IsSecond(const QMouseEvent& press) const;

    ScreenAt screenAt_;
    HexAt hexAt_;
    std::optional<quint64> pressedAt_;  // by the event's own time: a busy game hears of the press late
    QPointF place_;
    QPointer<QQuickItem> screen_;
    bool wasOnScreen_ = false;
    QVariant page_;          // the screen's page, or the hex of the map
    bool isAstray_ = false;  // the second press is dropped until the button is released
};
