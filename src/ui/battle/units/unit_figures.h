// What a class of units can do, as the rows of a table. Beside another class they tell what gets better and
// what gets worse.
#pragma once

#include "host/controls/controls.h"

struct Unit;

class UnitFigure : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    CONTROL(Label, value)
    CONTROL(Label, into)  // what it becomes; hidden without another class
    Q_PROPERTY(QString icon MEMBER icon NOTIFY changed)
    Q_PROPERTY(int change MEMBER change NOTIFY changed)  // above 0 for the better

  public:
    QString icon;
    int change = 0;

  Q_SIGNALS:
    void changed();
};

void ShowFigures(Rows<UnitFigure>& rows, const Unit& unit, const Unit* into = nullptr);

// Whose figures stand in the two columns: what one has or has chosen, then what one looks at.
class FigureColumns : public QObject {
    Q_OBJECT
    CONTROL(Label, unit)
    CONTROL(Label, into)

  public:
    using QObject::QObject;
    void Show(const Unit& unit, const Unit* into);  // hidden without another class
};
