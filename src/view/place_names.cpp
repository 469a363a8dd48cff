#include "view/place_names.h"

#include <QLineF>

#include <algorithm>
#include <cmath>
#include <tuple>

namespace {

// Pixels around the view in which names are laid too, so that they are there when the camera comes.
constexpr double kMargin = 260;
constexpr double kTown = 1.75;      // from a town's middle to where its name may begin, on the map
constexpr double kNeighbours = 14;  // closer than this a name isn't written twice
// When counters crowd around a capital, its name steps back from the town, as far as that costs less than to
// lie over them: a name that lies wholly over counters is as bad as one this far away.
constexpr double kFarthest = 8, kStepBack = 0.35;
constexpr double kAir = 0.2;  // share of a name's height that is free above its letters, and below them
// As bad as so many cells of counters: a name covers a unit's strength only when all other places do.
constexpr int kOverFigure = 10000;

// Where a name may stand, from the best place to the worst: steps from the town, and which part of the name
// faces the town. The second place is below a unit's strength.
constexpr QPointF kPlaces[] = {{0, -1},     {0, -1.35},   {1, 0},     {-1, 0},    {0, 1},
                               {0.8, -0.8}, {-0.8, -0.8}, {0.8, 0.8}, {-0.8, 0.8}};

}  // namespace

PlaceNames::PlaceNames(const QRectF& area, double pixels) : pixels_(pixels) {
    const auto cell = [&](double place) { return int(std::floor(place * pixels_ / kCell)); };
    const double margin = kMargin / pixels_;
    first_ = {cell(area.left() - margin), cell(area.top() - margin)};
    columns_ = cell(area.right() + margin) - first_.x() + 1;
    rows_ = cell(area.bottom() + margin) - first_.y() + 1;
    cells_.resize(size_t(columns_) * size_t(rows_));
}

QRect PlaceNames::CellsOf(const QRectF& space) const {
    const auto cell = [&](double place) { return int(std::floor(place * pixels_ / kCell)); };
    return QRect(QPoint(cell(space.left()), cell(space.top())) - first_,
                 QPoint(cell(space.right()), cell(space.bottom())) - first_) &
           QRect(0, 0, columns_, rows_);
}

double PlaceNames::TakenShare(const QRect& cells) const {
    int taken = 0;
    for (int row = cells.top(); row <= cells.bottom(); ++row) {
        for (int column = cells.left(); column <= cells.right(); ++column) {
            const Cell cell = cells_[size_t(row) * size_t(columns_) + size_t(column)];
            if (cell == Written) return HUGE_VAL;
            taken += cell == Kept ? kOverFigure : cell;
        }
    }
    return double(taken) / std::max(cells.width() * cells.height(), 1);
}

void PlaceNames::Mark(const QRectF& space, Cell value) {
    const QRect cells = CellsOf(space);
    for (int row = cells.top(); row <= cells.bottom(); ++row) {
        const auto from = cells_.begin() + ptrdiff_t(row) * columns_ + cells.left();
        std::fill_n(from, cells.width(), value);
    }
}

void PlaceNames::Take(const QRectF& space) {
    Mark(space, Taken);
}

void PlaceNames::Keep(const QRectF& space) {
    Mark(space, Kept);
}

void PlaceNames::Lay(std::vector<Name>& names) {
    std::stable_sort(names.begin(), names.end(), [](const Name& a, const Name& b) {
        return std::tie(a.rank, a.isWorks) < std::tie(b.rank, b.isWorks);
    });
    for (size_t i = 0; i < names.size(); ++i) {
        Name& name = names[i];
        // Works beside a town bear its name too.
        const bool isKnown = std::any_of(names.begin(), names.begin() + ptrdiff_t(i), [&](const Name& other) {
            return other.text == name.text && QLineF(other.place, name.place).length() < kNeighbours;
        });
        if (isKnown) continue;
        const QSizeF size = name.size / pixels_;
        const double farthest = name.rank == 1 ? kFarthest : 0;
        const double air = name.rank == 1 ? size.height() * kAir : 0;
        double least = HUGE_VAL;
        for (double away = 0; away <= farthest; away += kStepBack) {
            for (const QPointF step : kPlaces) {
                if (least <= away / kFarthest) break;
                const QPointF middle = name.place + QPointF(step.x() * (kTown + away + size.width() / 2),
                                                            step.y() * (kTown + away + size.height() / 2));
                const QRectF space(middle - QPointF(size.width(), size.height()) / 2, size);
                const double taken = TakenShare(CellsOf(space.adjusted(0, air, 0, -air)));
                const double cost = taken + away / kFarthest;
                if (cost >= least || (taken > 0 && name.rank > 1)) continue;
                least = cost;
                name.lies = space;
            }
        }
        if (!name.lies.isEmpty()) Mark(name.lies, Written);
    }
}
