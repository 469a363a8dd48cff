// Routines: work that spans frames, written from top to bottom.
//
//     Routine UnitGO::CR_Fade() {
//         co_await Seconds(0.3f);
//         while (alpha > 0) {
//             alpha -= Clock::FrameTime();
//             co_await NextFrame();
//         }
//     }
//     unit.StartRoutine(unit.CR_Fade());
//
// A routine belongs to what started it and ends with it. `co_await CR_Other()` runs another one to its end.
// Every wait lasts to the next frame at least. Give a lambda that captures by value a name before it goes
// into a co_await expression: GCC 12 destroys it twice otherwise.
#pragma once

#include <coroutine>
#include <cstdint>
#include <type_traits>

// What a routine waits for; it lies in the routine's own frame.
struct Wait {
    enum class Kind : uint8_t { Frame, EndOfFrame, GameTime, RealTime, Condition };
    Kind kind;
    double until = 0;  // seconds on the clock that is meant
    bool (*holds)(void* condition) = nullptr;
    void* condition = nullptr;

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<>);
    void await_resume() const {}
};

Wait NextFrame();
Wait EndOfFrame();                // after this frame's late updates
Wait Seconds(float seconds);      // of game time: longer while the game is slow, for ever while it stands
Wait RealSeconds(float seconds);  // whatever the time scale

// Waits until the condition holds; looks once a frame.
template <typename Condition>
class Until {
    static_assert(std::is_trivially_destructible_v<Condition>, "capture references or plain values only");

  public:
    explicit Until(Condition condition) : condition_(condition) {}

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<> caller) {
        wait_.holds = [](void* condition) -> bool { return (*static_cast<Condition*>(condition))(); };
        wait_.condition = &condition_;
        wait_.await_suspend(caller);
    }
    void await_resume() const {}

  private:
    Condition condition_;
    Wait wait_{Wait::Kind::Condition};
};

// Made by calling a coroutine; does nothing until it is started or awaited, which must follow.
class [[nodiscard]] Routine {
  public:
    struct promise_type {
        Routine get_return_object() {
            return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
        }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        [[noreturn]] void unhandled_exception() { throw; }
    };

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<>);
    void await_resume() const {}

    std::coroutine_handle<> frame() const { return frame_; }

  private:
    explicit Routine(std::coroutine_handle<> frame) : frame_(frame) {}
    std::coroutine_handle<> frame_;
};

// A routine that was started. Stopping one that is over does nothing.
class RunningRoutine {
  public:
    RunningRoutine() = default;
    explicit RunningRoutine(uint64_t id) : id_(id) {}

    bool IsRunning() const;
    void Stop();

  private:
    uint64_t id_ = 0;
};
