// Where a word over a hex can be read as a whole: within the view, and beside the panels that cover it.
#pragma once

#include <QRectF>

#include <vector>

struct FloatingText;

// All places are on the map. A floating text that isn't a word stays where it is.
QPointF PlaceToRead(const FloatingText& text, const QRectF& view, const std::vector<QRectF>& panels);
