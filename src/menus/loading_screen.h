// Covers everything while a game is being opened.
#pragma once

#include "host/input_lock.h"

class LoadingScreen : public LockingPanel {
    Q_OBJECT

  public:
    static inline LoadingScreen* instance = nullptr;

  protected:
    void OnCreate() override { instance = this; }
    void OnDestroy() override { instance = nullptr; }
};
