// What a component hears of the rooms, until its End. RoomClient may be gone by then.
#pragma once

#include "realtime/room_client.h"

#include <functional>
#include <utility>
#include <vector>

class RoomListener {
  public:
    void Add(auto& listeners, auto hear) {
        const auto id = listeners.Add(hear);
        ends_.push_back([&listeners, id] { listeners.Remove(id); });
    }
    bool isOn() const { return !ends_.empty(); }
    void End() {
        const auto ends = std::exchange(ends_, {});
        if (!RoomClient::Instance) return;
        for (const auto& end : ends) end();
    }

  private:
    std::vector<std::function<void()>> ends_;
};
