// Long work in small steps, written from top to bottom. The caller decides when it goes on:
//
//     Steps LayRoads(Map& map) {
//         for (size_t i = 0; i < towns.size(); ++i) {
//             Link(towns[i]);
//             co_yield double(i) / double(towns.size());  // the share that is done
//         }
//     }
//
//     for (Steps roads = LayRoads(map); roads.GoOn();) Show(roads.done());
//     LayRoads(map).Finish();  // the whole at once
//
// `co_yield Steps::Until(0.5, LayRoads(map), "Roads")` does the steps of other work, after which half of this
// one is done; meanwhile name() is "Roads".
#pragma once

#include <coroutine>
#include <memory>
#include <utility>

class [[nodiscard]] Steps {
  public:
    struct promise_type;
    struct Until {
        Until(double done, Steps steps, const char* name = "")
            : done(done), steps(std::make_unique<Steps>(std::move(steps))), name(name) {}
        double done;
        std::unique_ptr<Steps> steps;
        const char* name;
    };

    explicit Steps(std::coroutine_handle<promise_type> frame) : frame_(frame) {}
    Steps(Steps&& other) noexcept : frame_(std::exchange(other.frame_, {})) {}
    ~Steps() {
        if (frame_) frame_.destroy();
    }

    bool GoOn();  // one step; false once all is done. An error ends the work.
    void Finish() {
        while (GoOn()) {
        }
    }
    double done() const;       // the share that is done, 0 to 1
    const char* name() const;  // of the other work that runs now, or empty

  private:
    std::coroutine_handle<promise_type> frame_;
};

struct Steps::promise_type {
    promise_type() = default;  // without it the work's own parameters would fill the members

    Steps get_return_object() { return Steps(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    [[noreturn]] void unhandled_exception() { throw; }
    std::suspend_always yield_value(double share) {
        done = share;
        return {};
    }
    std::suspend_always yield_value(Until until) {
        other = std::move(until.steps);
        nameOfOther = until.name;
        doneAfterOther = until.done;
        return {};
    }

    double done = 0;
    std::unique_ptr<Steps> other;  // its steps come before the next ones of this work
    const char* nameOfOther = "";
    double doneAfterOther = 0;
};

inline bool Steps::GoOn() {
    promise_type& work = frame_.promise();
    if (work.other) {
        if (work.other->GoOn()) return true;
        work.other.reset();
        work.done = work.doneAfterOther;
    }
    frame_.resume();
    return !frame_.done();
}

inline double Steps::done() const {
    const promise_type& work = frame_.promise();
    return work.other ? work.done + (work.doneAfterOther - work.done) * work.other->done() : work.done;
}

inline const char* Steps::name() const {
    const promise_type& work = frame_.promise();
    if (!work.other) return "";
    const char* const inner = work.other->name();
    return *inner ? inner : work.nameOfOther;
}
