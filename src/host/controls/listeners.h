// What is called when something happens. `= f` replaces every listener, `+= f` adds one. Listeners may add,
// remove and replace listeners, or destroy the owner, while they are being called. An error that one lets out
// is logged and the others are called.
#pragma once

#include "base/log.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

template <typename... Arguments>
class Listeners {
  public:
    using Function = std::function<void(Arguments...)>;
    using Id = int;

    Listeners& operator=(Function function) {
        Clear();
        Add(std::move(function));
        return *this;
    }
    Id operator+=(Function function) { return Add(std::move(function)); }

    Id Add(Function function) {
        if (!function) return 0;
        list_.push_back(std::make_shared<Entry>(Entry{++lastId_, std::move(function)}));
        return lastId_;
    }
    void Remove(Id id) {
        const auto found = std::find_if(list_.begin(), list_.end(), [&](auto& one) { return one->id == id; });
        if (found == list_.end()) return;
        (*found)->id = 0;
        list_.erase(found);
    }
    void Clear() {
        for (auto& one : list_) one->id = 0;
        list_.clear();
    }
    bool IsEmpty() const { return list_.empty(); }

    void operator()(Arguments... arguments) const {
        const auto heard = list_;
        for (const auto& one : heard) {
            if (one->id) Log::Guard("A listener", [&] { one->function(arguments...); });
        }
    }

  private:
    struct Entry {
        Id id;  // 0 once removed
        Function function;
    };
    std::vector<std::shared_ptr<Entry>> list_;
    Id lastId_ = 0;
};
