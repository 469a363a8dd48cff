// The hands of players who press whatever they find: through the models of the controls, which takes no time,
// or with mouse and keys at the real window.
#pragma once

#include "dice.h"
#include "host/key_code.h"

#include <QPointF>
#include <QString>

#include <memory>
#include <vector>

class Control;
class TileGO;
class UnitGO;

class Hands {
  public:
    virtual ~Hands() = default;
    virtual void Wait(double seconds) = 0;             // at least a frame
    virtual std::vector<Control*> FindControls() = 0;  // all that can be used now
    virtual void Use(Control& control) = 0;            // presses, drags or fills it in, as its kind wants
    virtual void PressKey(KeyCode key, double seconds) = 0;  // or a mouse button, where the pointer is
    virtual void Click(QPointF place, bool isRight) = 0;     // in shares of the window, from the lower left
};
std::unique_ptr<Hands> HandsOnModels(Dice& dice);
std::unique_ptr<Hands> HandsOnWindow(Dice& dice);

// A hex that the selected unit can attack or reach, or none.
const TileGO* AnyAimOf(const UnitGO& selected, Dice& dice);
QString NameOf(const Control& control);  // for diaries
