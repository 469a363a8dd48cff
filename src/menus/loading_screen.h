// Covers everything while a game is being opened.
#pragma once

#include "host/input_lock.h"

class LoadingScreen : public LockingPanel {
    Q_OBJECT

  public:
    static inline LoadingScreen* instance = nullptr;
    static void Cover(bool isCovered) {  // the map editor has none
        if (instance) instance->SetShown(isCovered);
    }

  protected:
    void OnCreate() override { instance = this; }
    void OnDestroy() override { instance = nullptr; }
};
