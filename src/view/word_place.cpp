/*
 * Moves a word as little as possible so that it fits the view and no panel covers it. The view is
 * shrunk and the panels are grown by half the word's size, so the search deals with a single
 * point, the word's middle.
 */
#include "view/word_place.h"

#include "board/floating_texts.h"

#include <algorithm>
#include <cmath>

QPointF PlaceToRead(const FloatingText& text, const QRectF& view, const std::vector<QRectF>& panels) {
    const QPointF wanted = text.position.toPointF();
    if (text.looks != FloatingText::Looks::Word) return wanted;
    // Where the middle of the word may be, and where not.
    const double wide = text.passes.width() / 2, high = text.passes.height() / 2;
    // Not valid when the word is larger than the view; then it stays where it was wanted.
    const QRectF inner = view.adjusted(wide, high, -wide, -high);
    if (!inner.isValid()) return wanted;
    const QPointF within(std::clamp(wanted.x(), inner.left(), inner.right()),
                         std::clamp(wanted.y(), inner.top(), inner.bottom()));
    std::vector<QRectF> closed;
    std::vector<double> columns{within.x()}, rows{within.y()};
    for (const QRectF& panel : panels) {
        if (panel.isEmpty()) continue;
        // A panel from 10 to 20 and a word 6 wide close 7 to 23 to the middle.
        const QRectF& around = closed.emplace_back(panel.adjusted(-wide, -high, wide, high));
        columns.insert(columns.end(), {around.left(), around.right()});
        rows.insert(rows.end(), {around.top(), around.bottom()});
    }
    QPointF nearest = within;
    double least = INFINITY;
    // The nearest free point keeps the wanted x or lies on a panel's edge, and likewise for y, so
    // trying these pairs is enough. The wanted point comes first and wins at distance 0 if free.
    // If all pairs are covered, the word stays there, under a panel.
    for (const double x : columns) {
        for (const double y : rows) {
            const double way = std::hypot(x - within.x(), y - within.y());
            const auto covers = [&](const QRectF& one) {
                // Strict comparisons leave the edges free; otherwise each candidate taken from an
                // edge would be refused.
                return x > one.left() && x < one.right() && y > one.top() && y < one.bottom();
            };
            if (way >= least || !inner.contains(x, y) || std::ranges::any_of(closed, covers)) continue;
            nearest = {x, y};
            least = way;
        }
    }
    return nearest;
}
