// The program's window. It draws the stage; the map lies on the ground below it.
#pragma once

#include "app/screen_stage.h"

#include <QQuickView>

#include <memory>

class GameWindow : public QQuickView {
    Q_OBJECT

  public:
    GameWindow();
    ~GameWindow() override;

    ScreenStage& stage() { return *stage_; }
    QQuickItem& ground();  // of the window's size, whatever the interface's scale

    // The picture of the window as a player would see it, without showing it.
    QImage Shot(const QSize& size);

  private:
    std::unique_ptr<ScreenStage> stage_;
};
