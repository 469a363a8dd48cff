// Many plain objects of one kind, such as counters. They keep their address. A removed one is none to every
// handle at once, but stays to be drawn while it fades.
#pragma once

#include "host/tween.h"

#include <memory>
#include <vector>

template <typename T>
class LivingList {
  public:
    template <typename... Arguments>
    T& Make(Arguments&&... arguments) {
        objects_.push_back(std::make_unique<T>(std::forward<Arguments>(arguments)...));
        return *objects_.back();
    }
    // Deleted after so many seconds of game time, at this frame's end or the next one's at the earliest.
    void Remove(T& object, float fadeSeconds = 0) {
        if (object.HasEnded()) return;
        object.End();
        Tween(object, fadeSeconds, [](float) {}, {.onDone = [this, &object] {
                  std::erase_if(objects_, [&](const auto& one) { return one.get() == &object; });
              }});
    }
    void Clear() { objects_.clear(); }

    const std::vector<std::unique_ptr<T>>& objects() const { return objects_; }  // fading ones too: HasEnded

  private:
    std::vector<std::unique_ptr<T>> objects_;
};
