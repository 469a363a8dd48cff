// What may end while others still point at it: components, hexes, counters. Its routines, delayed calls and
// tweens belong to it. Costs four bytes until it is used.
#pragma once

#include <QString>

#include <cstdint>
#include <functional>
#include <vector>

class Routine;
class RunningRoutine;

class Living {
  public:
    Living() = default;
    Living(const Living&) = delete;
    Living& operator=(const Living&) = delete;

    // From here on every handle reads as none, and routines and delayed calls are over. The object itself may
    // stay a while, to be drawn as it fades: its tweens run on until it is deleted.
    void End();
    bool HasEnded() const { return slot_ == kEnded; }

    // Runs at once up to the first wait (routine.h).
    RunningRoutine StartRoutine(Routine routine);
    // For a lambda that captures: it is kept as long as the routine runs.
    RunningRoutine StartRoutine(std::function<Routine()> make);
    void StopRoutines();

    // A call in so many seconds of game time. The name finds it again; several may share one.
    void CallLater(const QString& name, float seconds, std::function<void()> call);
    bool IsCallPending(const QString& name) const;
    void CancelCall(const QString& name);

  protected:
    ~Living();

  private:
    template <typename T>
    friend class Handle;
    static constexpr uint32_t kEnded = UINT32_MAX;

    // Handles remember a slot and its generation, which changes when the object ends.
    uint32_t Slot() const;
    static uint32_t GenerationOf(uint32_t slot) { return generations_[slot]; }

    mutable uint32_t slot_ = 0;  // 0 until the first handle
    // Never deleted: objects may end while the program does, after its statics.
    static inline std::vector<uint32_t>& generations_ = *new std::vector<uint32_t>{0};
};

// Points at a living object, and at nothing once that has ended.
template <typename T>
class Handle {
  public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(T* object) {
        if (!object || object->HasEnded()) return;
        object_ = object;
        slot_ = object->Slot();
        generation_ = Living::GenerationOf(slot_);
    }

    T* get() const { return object_ && Living::GenerationOf(slot_) == generation_ ? object_ : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }
    operator T*() const { return get(); }

  private:
    T* object_ = nullptr;
    uint32_t slot_ = 0;
    uint32_t generation_ = 0;
};
