// A colour that the player chooses.
#pragma once

#include "host/controls/control.h"

#include <QColor>

class ColorPicker : public ValueControl<QColor> {
    Q_OBJECT
    Q_PROPERTY(QColor value READ value WRITE SetValue NOTIFY changed)

  public:
    using ValueControl::ValueControl;

    // The player's choice; says whether it was heard.
    Q_INVOKABLE bool Pick(const QColor& color) {
        if (!CanBeUsed() || !color.isValid()) return false;
        SetValue(color);
        return true;
    }
};
