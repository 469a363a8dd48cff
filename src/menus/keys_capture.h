// Waits for the key that an action shall have from now on.
#pragma once

#include "host/key_code.h"

#include <vector>

class KeyCapture {
  public:
    ~KeyCapture() { Cancel(); }

    void Begin(const QString& action);  // the action keeps its key until another comes
    bool Step();  // once a frame; says whether a key came. Escape leaves the action without one
    void Cancel();
    const QString& action() const { return action_; }  // empty while none is waited for

    // True also in the frame in which the key came: nothing else shall hear that key.
    static bool IsListening();

  private:
    QString action_;
    bool isNew_ = false;
    std::vector<KeyCode> held_;  // since before the capture began, as the button that began it
};
