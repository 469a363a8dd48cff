// How far a scrolled area has been moved: 0 at the start, 1 at the end.
#pragma once

#include "host/controls/control.h"

class ScrollView : public ValueControl<float> {
    Q_OBJECT
    Q_PROPERTY(float value READ value WRITE SetValue NOTIFY changed)

  public:
    using ValueControl::ValueControl;

  protected:
    float Admit(const float& value) const override;
};
