// Memory for searches over the whole map. Allocating and clearing it for every unit would take long, so the
// computer player keeps it. Each search borrows its own: several can run at once.
#pragma once

#include "ai/orders/common_ground.h"
#include "base/priority_queue.h"
#include "core/world/tile_marks.h"
#include "core/world/tile_notes.h"

#include <cstdint>
#include <limits>
#include <memory>
#include <vector>

template <typename T>
using Shelf = std::vector<std::unique_ptr<T>>;

// The memory still holds what the last search left in it: begin anew.
template <typename T>
class Lent {
  public:
    explicit Lent(Shelf<T>& shelf) : shelf_(shelf) {
        if (shelf.empty()) shelf.push_back(std::make_unique<T>());
        memory_ = std::move(shelf.back());
        shelf.pop_back();
    }
    ~Lent() { shelf_.push_back(std::move(memory_)); }
    Lent(const Lent&) = delete;
    Lent& operator=(const Lent&) = delete;

    T& operator*() const { return *memory_; }
    T* operator->() const { return memory_.get(); }

  private:
    Shelf<T>& shelf_;
    std::unique_ptr<T> memory_;
};

constexpr int32_t kUnknownCost = std::numeric_limits<int32_t>::max();

struct WayNote {
    int32_t cost = kUnknownCost;
    int32_t previous = -1;
    float distance = -1;      // to the goal
    bool isExpanded = false;  // the neighbours have been looked at with this cost
};
struct WayMemory {
    TileNotes<WayNote> notes;
    PriorityQueue<int32_t> open;
};

struct WaterNote {
    int32_t cost = kUnknownCost;
    bool isQueued = false;
};

struct SearchMemory {
    Shelf<TileMarks> marks;
    Shelf<WayMemory> ways;
    Shelf<TileNotes<WaterNote>> waters;
    CommonGround::All grounds;
};
