// Gives the interface the size that the player wants.
#pragma once

#include "host/component.h"

class CanvasRescaler : public Component {
    Q_OBJECT

  public:
    static void RescaleCanvases();  // to be called after the setting has changed

  protected:
    void OnFirstFrame() override { RescaleCanvases(); }
};
