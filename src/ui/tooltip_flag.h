// Every flag tells whose it is, in all scenes.
#pragma once

#include "host/component.h"

class TooltipFlagGO : public Component {
    Q_OBJECT

  protected:
    void OnCreate() override;
};
