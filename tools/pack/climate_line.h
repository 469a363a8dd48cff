// A line across a map from west to east, north of which winters are cold.
#pragma once

#include <QList>
#include <QPoint>
#include <QString>

class ClimateLine {
  public:
    // Hexes of the line in the order of their columns, "0,100 90,95 200,66". Without any, all the map is
    // cold.
    explicit ClimateLine(const QString& hexes);
    bool isCold(int column, int row) const;

  private:
    QList<QPoint> bends_;
};
