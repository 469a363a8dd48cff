// Figures of all nations, a line each, sorted by the column whose heading is pressed.
#pragma once

#include "host/controls/controls.h"

#include <QVariantList>

struct Player;

struct NationFigure {
    double value = 0;
    const char* tone = "";  // as a label's
    QString text;           // shown in place of `value`
};

struct NationColumn {
    const char* name;
    const char* caption;                                   // the key of its heading
    NationFigure (*read)(const Player& player) = nullptr;  // null for the column of nations' names
};

class NationHeading : public QObject {
    Q_OBJECT
    CONTROL(Button, sort)
    Q_PROPERTY(int order MEMBER order NOTIFY sorted)

  public:
    QString column;
    int order = 0;  // 1 from the lowest, -1 from the highest, 0 when another column sorts

  Q_SIGNALS:
    void sorted();
};

class NationLine : public QObject {
    Q_OBJECT
    CONTROL(Picture, flag)
    CONTROL(Label, country)
    Q_PROPERTY(QVariantList figures MEMBER figures CONSTANT)
    Q_PROPERTY(bool isOwn MEMBER isOwn CONSTANT)

  public:
    QVariantList figures;  // each with its text and tone
    bool isOwn = false;    // the nation of the player who looks at the table
};

class NationTable : public QObject {
    Q_OBJECT
    CONTROL_ROWS(NationHeading, headings)
    CONTROL_ROWS(NationLine, nations)

  public:
    using QObject::QObject;

    void SetColumns(std::vector<NationColumn> columns);
    // All players with their figures of this moment: the reader's own nation first, then in the order of
    // turns. `name` gives what the first column shows and sorts by.
    void Fill(QString (*name)(const Player& player));
    bool Sort(const QString& column, bool isAscending);  // does nothing and gives false for an unknown column
    bool SortNext(const QString& column);  // in the other direction than the last sorting, in any table
    void Clear();

    Listeners<QString> onHeading;  // the player asks to sort by a column

  private:
    struct Line {
        QString flag, name;
        bool isOwn = false;
        std::vector<NationFigure> figures;
    };
    void Show();

    std::vector<NationColumn> columns_;
    std::vector<Line> lines_;
};
