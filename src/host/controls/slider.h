// A value between two ends, also used to show progress.
#pragma once

#include "host/controls/control.h"

class Slider : public ValueControl<float> {
    Q_OBJECT
    Q_PROPERTY(float value READ value WRITE SetValue NOTIFY changed)
    Q_PROPERTY(float minValue READ minValue NOTIFY changed)
    Q_PROPERTY(float maxValue READ maxValue NOTIFY changed)
    Q_PROPERTY(bool wholeNumbers READ wholeNumbers NOTIFY changed)

  public:
    using ValueControl::ValueControl;

    float minValue() const { return minValue_; }
    float maxValue() const { return maxValue_; }
    bool wholeNumbers() const { return wholeNumbers_; }

    // Moves the value into the new range without telling the listeners.
    void SetRange(float minValue, float maxValue, bool wholeNumbers = false);

    Q_INVOKABLE bool Drag(float value);  // the player moves it; says whether it was heard

  protected:
    float Admit(const float& value) const override;

  private:
    float minValue_ = 0;
    float maxValue_ = 1;
    bool wholeNumbers_ = false;
};
