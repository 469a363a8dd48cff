// Charts of the nations' figures: totals as bars, the values of each round as lines.
#pragma once

#include "host/controls/controls.h"
#include "host/input_lock.h"

#include <QVariantList>

class GraphPanelGO : public LockingPanel {
    Q_OBJECT
    CONTROL(Label, graphTitle_text)
    CONTROL_ROWS(Button, statistics)  // of the kind of chart that is shown
    CONTROL(Button, swap)
    CONTROL(Button, close)
    Q_PROPERTY(bool isBarChart MEMBER isBarChart_ NOTIFY drawn)
    Q_PROPERTY(bool isMoving MEMBER isMoving_ NOTIFY drawn)  // bars may grow: the game isn't paused
    Q_PROPERTY(int chosen MEMBER chosen_ NOTIFY drawn)       // the place of the statistic shown
    // Each has a name and a color, and a value or points of round and value.
    Q_PROPERTY(QVariantList series MEMBER series_ NOTIFY drawn)
    Q_PROPERTY(QVariantMap dates MEMBER dates_ NOTIFY drawn)  // how a round is written below the lines

  public:
    static inline Handle<GraphPanelGO> instance;

    void ManageGraphPanel();  // opens or closes it
    void SwitchGraphBarChart();
    void GenerateBarChart(const QString& statName);
    void GenerateGraphChart(const QString& statName);

  Q_SIGNALS:
    void drawn();

  protected:
    void OnCreate() override;

  private:
    void ShowStatistics(bool asBars, const QString& chosen);

    bool isBarChart_ = false;
    bool isMoving_ = false;
    int chosen_ = 0;
    QVariantList series_;
    QVariantMap dates_;
};
