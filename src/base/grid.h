// A two-dimensional array as saves hold it: column by column, each from row 0 upward.
#pragma once

#include <cstddef>
#include <vector>

// Stores all cells in one vector whose length is fixed at construction, and finds a cell by its
// column times the number of rows plus its row: with 3 rows, at(2, 1) is cell 7. Access through
// at() checks no bounds, so uncertain coordinates go through contains() first. Iteration follows
// the stored order, down one column and then on to the next.
template <typename T>
class Grid {
  public:
    Grid() = default;
    Grid(int columns, int rows) : columns_(columns), rows_(rows), cells_(size_t(columns) * size_t(rows)) {}

    int columns() const { return columns_; }
    int rows() const { return rows_; }
    size_t size() const { return cells_.size(); }
    bool empty() const { return cells_.empty(); }
    bool contains(int column, int row) const {
        return column >= 0 && row >= 0 && column < columns_ && row < rows_;
    }
    T& at(int column, int row) { return cells_[size_t(column) * size_t(rows_) + size_t(row)]; }
    const T& at(int column, int row) const { return cells_[size_t(column) * size_t(rows_) + size_t(row)]; }

    auto begin() { return cells_.begin(); }
    auto end() { return cells_.end(); }
    auto begin() const { return cells_.begin(); }
    auto end() const { return cells_.end(); }
    friend bool operator==(const Grid&, const Grid&) = default;

  private:
    int columns_ = 0;
    int rows_ = 0;
    std::vector<T> cells_;
};
