// A sheet beside the pointer that stays open while the pointer rests on the control that it explains.
#pragma once

#include "host/component.h"
#include "host/controls/control.h"

class HoverPanel : public Component {
    Q_OBJECT

  protected:
    // `open` fills the sheet and shows it, when there is something to tell.
    void OpenOver(Control& control, std::function<void()> open);
    void OnFrame() override;

  private:
    // The control below the pointer; the next control may hear of the pointer before the last one.
    const Control* under_ = nullptr;
};
