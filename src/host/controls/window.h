// A frame with a title that the player can move about, kept inside its parent.
#pragma once

#include "host/controls/control.h"

#include <QRectF>

class Window : public Control {
    Q_OBJECT
    Q_PROPERTY(QString title READ title WRITE SetTitle NOTIFY changed)
    Q_PROPERTY(QRectF rect READ rect WRITE SetRect NOTIFY changed)
    Q_PROPERTY(QSizeF parentSize READ parentSize WRITE SetParentSize NOTIFY changed)

  public:
    using Control::Control;

    const QString& title() const { return title_; }
    const QRectF& rect() const { return rect_; }  // in its parent, in unscaled units from the upper left
    const QSizeF& parentSize() const { return parentSize_; }  // the screen tells it; empty while unknown

    void SetTitle(const QString& title) { Set(title_, title); }
    void SetRect(const QRectF& rect) { Set(rect_, Inside(rect)); }
    void SetParentSize(const QSizeF& size);

    Q_INVOKABLE void MoveBy(qreal x, qreal y) { SetRect(rect_.translated(x, y)); }
    Q_INVOKABLE void Close();  // the player's press on the close button; listeners decide what follows
    Listeners<> onClose;       // without listeners the window hides

  private:
    QRectF Inside(QRectF rect) const;

    QString title_;
    QRectF rect_;
    QSizeF parentSize_;
};
