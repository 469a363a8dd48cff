/*
 * Holds a window's rectangle and changes it as the pointer drags. BeginDrag settles the action and
 * the edges, each Drag applies a step to them, and EndDrag clears the action. Moving, resizing and
 * folding all end in SetRect, which fits the rectangle to the parent.
 */
#include "host/controls/window.h"

#include "ports/sounds.h"

void UIWindowController::SetRect(const QRectF& rect) {
    placed_ = ClampToParent(rect);
    Set(rect_, placed_);
}

void UIWindowController::SetParentSize(const QSizeF& size) {
    // Starts from placed_ and not from rect_: a window squeezed by a small parent would otherwise
    // stay squeezed when the parent grows.
    if (Set(parentSize_, size)) Set(rect_, ClampToParent(placed_));
}

QRectF UIWindowController::ClampToParent(QRectF rect) const {
    if (parentSize_.isEmpty()) return rect;
    const auto fit = [](qreal size, qreal room, qreal least) {
        // The least size limits only the shrinking and never enlarges: with room 1000 and least
        // 300, a strip of 80 stays 80. With room 200, a height of 800 becomes 300 and sticks out
        // of the parent.
        return std::max(std::min(size, room), std::min(size, least));
    };
    rect.setSize({fit(rect.width(), parentSize_.width(), minWindowSize.width()),
                  fit(rect.height(), parentSize_.height(), minWindowSize.height())});
    // The outer max comes last, so a window larger than its parent starts at 0 and sticks out at
    // the right or the bottom.
    rect.moveLeft(std::max(0.0, std::min(rect.left(), parentSize_.width() - rect.width())));
    rect.moveTop(std::max(0.0, std::min(rect.top(), parentSize_.height() - rect.height())));
    return rect;
}

UIWindowController::Actions UIWindowController::ResolveActionAndEdges(QPointF place, Edges& edges) const {
    const qreal right = rect_.width() - place.x(), bottom = rect_.height() - place.y();
    edges = {place.x() <= resizeBorder, right <= resizeBorder, place.y() <= resizeBorder,
             bottom <= resizeBorder};
    // Edges are asked before the frame because by default the resize border of 25 lies within the
    // wider drag borders. A folded window can't be resized, so its edges move it.
    if (edges.left || edges.right || edges.top || edges.bottom) {
        return isMinimized() ? Actions::Drag : Actions::Resize;
    }
    const bool isOnFrame =
        std::min(place.x(), right) <= dragBorderLeftRight || std::min(place.y(), bottom) <= dragBorderUpDown;
    return isOnFrame ? Actions::Drag : Actions::None;
}

void UIWindowController::BeginDrag(qreal x, qreal y) {
    currentAction_ = ResolveActionAndEdges({x, y}, edges_);
}

void UIWindowController::Drag(qreal x, qreal y) {
    if (currentAction_ == Actions::Resize) Resize(x, y);
    if (currentAction_ == Actions::Drag) SetRect(rect_.translated(x, y));
}

// The opposite edge stays where it is.
void UIWindowController::Resize(qreal x, qreal y) {
    const auto admit = [](qreal size, qreal least, qreal room) {
        // Here the least size does enlarge, and it wins over the room. A room of 0 means that the
        // parent's size is unknown and sets no limit.
        return std::max(least, room > 0 ? std::min(size, room) : size);
    };
    QRectF rect = rect_;
    rect.setWidth(admit(rect_.width() + (edges_.right ? x : 0) - (edges_.left ? x : 0), minWindowSize.width(),
                        parentSize_.width()));
    rect.setHeight(admit(rect_.height() + (edges_.bottom ? y : 0) - (edges_.top ? y : 0),
                         minWindowSize.height(), parentSize_.height()));
    // setWidth moves the right edge, so a pull at the left must put it back. With x = -50 a width
    // of 600 becomes 650, and the left edge ends 50 further left.
    if (edges_.left) rect.moveRight(rect_.right());
    if (edges_.top) rect.moveBottom(rect_.bottom());
    SetRect(rect);
}

Qt::CursorShape UIWindowController::CursorAt(qreal x, qreal y) const {
    if (!useCustomCursors) return Qt::ArrowCursor;
    Edges edges = edges_;
    // During a drag the action and edges of the press count, so the cursor holds even when the
    // pointer slips off the border.
    const Actions action =
        currentAction_ == Actions::None ? ResolveActionAndEdges({x, y}, edges) : currentAction_;
    if (action == Actions::None) return Qt::ArrowCursor;
    if (action == Actions::Drag) return Qt::SizeAllCursor;
    if ((edges.left && edges.top) || (edges.right && edges.bottom)) return Qt::SizeFDiagCursor;
    if ((edges.right && edges.top) || (edges.left && edges.bottom)) return Qt::SizeBDiagCursor;
    return edges.left || edges.right ? Qt::SizeHorCursor : Qt::SizeVerCursor;
}

void UIWindowController::Open() {
    Sounds::PlayUISound("Click");
    SetVisible(true);
}

void UIWindowController::Close() {
    if (!CanBeUsed()) return;
    Sounds::PlayUISound("Click");
    if (onClose.IsEmpty()) SetVisible(false);
    onClose();
}

void UIWindowController::SetSizeKeepTop(QSizeF size) {
    // The middle stays too: left 100 and width 600 give 400, so a width of 500 starts at 150.
    const qreal middle = rect_.center().x();
    SetRect({middle - size.width() / 2, rect_.top(), size.width(), size.height()});
}

void UIWindowController::Minimize() {
    if (!canMinimizeMaximize || isMinimized()) return;
    Sounds::PlayUISound("Click");
    currentState_ = States::Minimized;
    // Must come before SetSizeKeepTop, which overwrites rect_.
    prevSize_ = rect_.size();
    SetSizeKeepTop(minimizedSize);
    OnMinimized();
}

void UIWindowController::Maximize() {
    if (!canMinimizeMaximize || !isMinimized()) return;
    Sounds::PlayUISound("Click");
    currentState_ = States::Maximized;
    SetSizeKeepTop(prevSize_);
    OnMaximized();
}
