// A window that the player moves by its frame, resizes at its edges and folds to a strip. It stays inside its
// parent.
#pragma once

#include "host/controls/control.h"

#include <QRectF>

class UIWindowController : public Control {
    Q_OBJECT
    Q_PROPERTY(QString title READ title WRITE SetTitle NOTIFY changed)
    Q_PROPERTY(QRectF rect READ rect WRITE SetRect NOTIFY changed)
    Q_PROPERTY(QSizeF parentSize READ parentSize WRITE SetParentSize NOTIFY changed)
    Q_PROPERTY(bool canMinimizeMaximize MEMBER canMinimizeMaximize CONSTANT)
    Q_PROPERTY(bool isMinimized READ isMinimized NOTIFY changed)

  public:
    using Control::Control;

    enum class Actions { None = 0, Drag = 1, Resize = 2 };
    enum class States { Maximized = 0, Minimized = 1 };
    struct Edges {
        bool left = false, right = false, top = false, bottom = false;
    };

    // Set before it is shown
    bool canMinimizeMaximize = false;
    QSizeF minimizedSize{500, 80};
    // How far inside the edges a press resizes the window; the next two: how far it moves it.
    qreal resizeBorder = 25;
    qreal dragBorderUpDown = 100;
    qreal dragBorderLeftRight = 50;
    QSizeF minWindowSize{500, 300};  // as small as the player can make it
    bool useCustomCursors = false;   // the pointer shows what a press would do

    const QString& title() const { return title_; }
    const QRectF& rect() const { return rect_; }  // in its parent, in unscaled units from the upper left
    const QSizeF& parentSize() const { return parentSize_; }  // the screen tells it; empty while unknown
    bool isMinimized() const { return currentState_ == States::Minimized; }

    void SetTitle(const QString& title) { Set(title_, title); }
    void SetRect(const QRectF& rect);
    void SetParentSize(const QSizeF& size);

    // What the pointer does at places in the window
    Q_INVOKABLE void BeginDrag(qreal x, qreal y);
    Q_INVOKABLE void Drag(qreal x, qreal y);  // so far since the last time
    Q_INVOKABLE void EndDrag() { currentAction_ = Actions::None; }
    Q_INVOKABLE Qt::CursorShape CursorAt(qreal x, qreal y) const;
    Actions ResolveActionAndEdges(QPointF place, Edges& edges) const;

    Q_INVOKABLE void Open();
    Q_INVOKABLE void Close();  // the player's press on the close button; listeners decide what follows
    Q_INVOKABLE void Minimize();
    Q_INVOKABLE void Maximize();  // back to its former size
    Listeners<> onClose;          // without listeners the window hides
    Listeners<> OnMinimized;
    Listeners<> OnMaximized;

  private:
    QRectF ClampToParent(QRectF rect) const;
    void Resize(qreal x, qreal y);
    void SetSizeKeepTop(QSizeF size);

    QString title_;
    QRectF rect_;
    QRectF placed_;  // where it was put; a parent that grows again gives it back
    QSizeF parentSize_;
    QSizeF prevSize_;  // before it was minimised
    Actions currentAction_ = Actions::None;
    States currentState_ = States::Maximized;
    Edges edges_;
};
