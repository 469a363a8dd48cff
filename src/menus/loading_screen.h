// Covers everything while a game is being opened.
#pragma once

#include "host/input_lock.h"

class LoadingScreen : public LockingPanel {
    Q_OBJECT

  public:
    static inline Handle<LoadingScreen> instance;
    static void Cover(bool isCovered) {  // the map editor has none
        if (instance) instance->SetShown(isCovered);
    }

  protected:
    void OnCreate() override;
};
