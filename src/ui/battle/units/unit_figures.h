// What a class of units can do, as the rows of a table. Beside another class the rows tell what gets better
// and what gets worse.
#pragma once

#include "host/controls/controls.h"

struct Unit;

class UnitFigure : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    CONTROL(Label, value)
    CONTROL(Label, into)  // the figure of the other class; hidden without one
    Q_PROPERTY(QString icon MEMBER icon NOTIFY changed)
    Q_PROPERTY(int change MEMBER change NOTIFY changed)  // above 0 for the better, below 0 for the worse

  public:
    QString icon;
    int change = 0;

  Q_SIGNALS:
    void changed();
};

void ShowFigures(Rows<UnitFigure>& rows, const Unit& unit, const Unit* into = nullptr);

// The headings of the two columns: the unit that the player has or has chosen, then the one that he looks at.
class FigureColumns : public QObject {
    Q_OBJECT
    CONTROL(Label, unit)
    CONTROL(Label, into)

  public:
    using QObject::QObject;
    void Show(const Unit& unit, const Unit* into);  // hidden without another class
};
