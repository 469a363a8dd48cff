/*
 * Sends each line to standard error and to the listeners, under one lock that keeps lines of
 * several threads apart. The threshold holds back only standard error.
 */
#include "base/log.h"

#include <atomic>
#include <cstdio>
#include <map>
#include <mutex>

namespace Log {
namespace {

struct State {
    std::recursive_mutex lock;  // a listener may write a line of its own
    std::map<int, std::function<void(Level, const QString&)>> listeners;
    int lastId = 0;
    std::atomic<Level> threshold{Level::Info};
};

State& state() {
    // Never deleted, so that objects destroyed at the program's end can still write lines.
    static auto* const shared = new State;
    return *shared;
}

}  // namespace

void Write(Level level, const QString& text) {
    static constexpr const char* kNames[] = {"debug", "info", "warning", "error"};
    std::scoped_lock lock(state().lock);
    if (level >= state().threshold) {
        std::fprintf(stderr, "%s: %s\n", kNames[static_cast<int>(level)], text.toUtf8().constData());
    }
    // A copy, because a listener may add or remove listeners while it hears the line, which would
    // upset a loop over the map itself.
    const auto listeners = state().listeners;
    for (const auto& [id, hear] : listeners) hear(level, text);
}

void SetThreshold(Level lowest) {
    state().threshold = lowest;
}

Listener::Listener(std::function<void(Level, const QString&)> hear) {
    std::scoped_lock lock(state().lock);
    id_ = ++state().lastId;
    state().listeners.emplace(id_, std::move(hear));
}

Listener::~Listener() {
    std::scoped_lock lock(state().lock);
    state().listeners.erase(id_);
}

}  // namespace Log
