// The program's window. It draws the stage; the map lies on the ground below it.
#pragma once

#include "app/screen_stage.h"

#include <QQuickView>

#include <memory>

class GameWindow : public QQuickView {
    Q_OBJECT

  public:
    explicit GameWindow(const QSize& size = {1600, 900});
    ~GameWindow() override;

    ScreenStage& stage() { return *stage_; }
    QQuickItem& ground();  // of the window's size, whatever the interface's scale

    // What a player would see; the window need not be shown.
    QImage Shot();

  private:
    std::unique_ptr<ScreenStage> stage_;
};
