// A result that comes later, since the service has to be asked for it. Written from top to bottom, like the
// routines of the game (host/routine.h), but it gives a value, and what fails below reaches the caller:
//
//     Later<bool> ServerAuthService::Login(QString userName, QString password) {
//         const WebReply reply = co_await Send("POST", Routes::Auth::Login, ToJson(request));
//         co_return reply.isSuccess();
//     }
//
// A screen runs its work in its Errands and cancels them when it is hidden: requests under way are then
// abandoned and nothing after them happens. As with routines, give whatever is awaited a name before: GCC 12
// destroys what a co_await expression builds twice.
#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

namespace later {

struct PromiseBase {
    std::coroutine_handle<> caller;
    std::exception_ptr failure;

    struct Return {
        bool await_ready() noexcept { return false; }
        template <typename Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> frame) noexcept {
            const std::coroutine_handle<> caller = frame.promise().caller;
            return caller ? caller : std::noop_coroutine();
        }
        void await_resume() noexcept {}
    };
    std::suspend_always initial_suspend() noexcept { return {}; }
    Return final_suspend() noexcept { return {}; }
    void unhandled_exception() { failure = std::current_exception(); }
};

template <typename T>
struct Promise : PromiseBase {
    std::optional<T> value;
    void return_value(T result) { value = std::move(result); }
    T take() { return std::move(*value); }
};
template <>
struct Promise<void> : PromiseBase {
    void return_void() {}
    void take() {}
};

}  // namespace later

// Does nothing until it is awaited or run as an errand.
template <typename T>
class [[nodiscard]] Later {
  public:
    struct promise_type : later::Promise<T> {
        Later get_return_object() { return Later(std::coroutine_handle<promise_type>::from_promise(*this)); }
    };

    Later(Later&& other) noexcept : frame_(std::exchange(other.frame_, nullptr)) {}
    ~Later() {
        if (frame_) frame_.destroy();
    }

    bool await_ready() const { return false; }
    std::coroutine_handle<> await_suspend(std::coroutine_handle<> caller) {
        frame_.promise().caller = caller;
        return frame_;
    }
    T await_resume() {
        if (frame_.promise().failure) std::rethrow_exception(frame_.promise().failure);
        return frame_.promise().take();
    }

    std::coroutine_handle<> frame() const { return frame_; }

  private:
    explicit Later(std::coroutine_handle<promise_type> frame) : frame_(frame) {}
    std::coroutine_handle<promise_type> frame_;
};

// What a screen or a service has under way. Errands that fail tell the player why.
class Errands {
  public:
    Errands() = default;
    ~Errands() { Cancel(); }
    Errands(const Errands&) = delete;
    Errands& operator=(const Errands&) = delete;

    // Runs at once up to the first wait. What the function captures is kept as long as it runs.
    void Run(std::function<Later<void>()> make);
    void Cancel();  // one that cancels itself, by closing its own screen, is over at its next wait

  private:
    friend class Answer;
    struct Errand;
    std::vector<std::shared_ptr<Errand>> running_;
};

// A flag that is set while something is under way, however that ends.
class Busy {
  public:
    explicit Busy(bool& flag) : flag_(flag) { flag_ = true; }
    ~Busy() { flag_ = false; }
    Busy(const Busy&) = delete;
    Busy& operator=(const Busy&) = delete;

  private:
    bool& flag_;
};

// Awaited, it starts something that calls back, at once or later.
class Answer {
  public:
    Answer();
    ~Answer();
    Answer(const Answer&) = delete;
    Answer& operator=(const Answer&) = delete;

    bool await_ready() const { return false; }
    bool await_suspend(std::coroutine_handle<> caller);
    void await_resume() const {}

    // Starts it, with what to call in the end, and gives what abandons it, or nothing.
    std::function<std::function<void()>(std::function<void()> done)> start;

  private:
    struct State;
    std::shared_ptr<State> state_;
};
