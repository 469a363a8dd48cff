// The headings of a list: a press on one sorts by it, another press turns the order around.
#pragma once

#include "host/controls/control.h"

#include <QStringList>

class TableHead : public Control {
    Q_OBJECT
    Q_PROPERTY(QStringList titles READ titles NOTIFY changed)
    Q_PROPERTY(int column READ column NOTIFY changed)
    Q_PROPERTY(bool isDescending READ isDescending NOTIFY changed)

  public:
    using Control::Control;

    const QStringList& titles() const { return titles_; }
    int column() const { return column_; }  // by which the rows are sorted
    bool isDescending() const { return isDescending_; }

    void SetTitles(const QStringList& titles) { Set(titles_, titles); }
    void SortBy(int column, bool isDescending = false);

    Q_INVOKABLE bool Press(int column);  // by the player; says whether it was heard
    Listeners<> onSorted;

  private:
    QStringList titles_;
    int column_ = 0;
    bool isDescending_ = false;
};
