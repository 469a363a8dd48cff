// The families of units as a line of pictures, one of which is chosen. The store and the research have one.
#pragma once

#include "base/symbol.h"
#include "host/controls/controls.h"

class UnitFamily : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    CONTROL(Picture, image)
    Q_PROPERTY(bool isChosen MEMBER isChosen NOTIFY changed)

  public:
    Symbol filter;
    bool isChosen = false;

  Q_SIGNALS:
    void changed();
};

class UnitFamilies : public QObject {
    Q_OBJECT
    CONTROL_ROWS(UnitFamily, rows)
    CONTROL(Label, chosenName)

  public:
    using QObject::QObject;
    void Offer(std::function<void(Symbol filter)> choose);
    void Show(Symbol chosen, Symbol country);  // with the units of that country
};
