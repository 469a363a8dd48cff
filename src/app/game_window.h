// The program's window: it draws the stage, tells the host what the player does and lets its frames run.
#pragma once

#include "app/double_click.h"
#include "app/held_key.h"
#include "app/machine.h"
#include "app/no_graphics.h"
#include "app/player_input.h"
#include "app/resting_finger.h"
#include "app/screen_stage.h"

#include <QElapsedTimer>
#include <QQuickView>
#include <QTimer>

#include <memory>

class GameWindow : public QQuickView {
    Q_OBJECT

  public:
    explicit GameWindow(const QSize& size = {1600, 900});
    ~GameWindow() override;

    ScreenStage& stage() { return *stage_; }
    // The item below the screens that holds the map: of the window's size, whatever the screens' scale.
    QQuickItem& ground();

    void SetMaxFrameRate(int frames) { maxFrameRate_ = frames; }  // a second; 0 for as many as can be
    void SetBeats(int beats) { beats_ = beats; }  // beats of the monitor for each frame, when above 1

    const QString& graphicsDevice() const { return graphicsDevice_; }  // none before the first frame

    // A picture of what a player would see; the window need not be shown.
    QImage Shot();

  protected:
    bool event(QEvent* event) override;

  private:
    void Step();
    void HoldBack();                            // waits until the next frame is due
    QQuickItem* ScreenAt(QPointF scene) const;  // the highest that takes the pointer there, or none
    QPoint HexAt(QPointF scene) const;          // the hex of the map, which lies below all screens
    void FollowPointer(QEvent& event);
    bool MayClose();
    void EndWritingBeside(QPointF press);  // ends typing when the press was outside the text field
    bool WalkByTab(const QKeyEvent& tab);
    void RefreshSafeArea();
    void RememberSize();
    void HearDesktop(QEvent::Type news);
    void StayInSight();

    std::unique_ptr<ScreenStage> stage_;
    PortInstallations ports_;
    Machine machine_{*this};
    PlayerInput input_;
    RestingFinger finger_;
    DoubleClick doubleClick_{[this](QPointF scene) { return ScreenAt(scene); },
                             [this](QPointF scene) { return HexAt(scene); }};
    HeldKey heldKey_;
    QElapsedTimer sinceStep_, sinceDrawn_;
    QTimer tidying_;
    QTimer idle_;  // the host's frames go on while there is nothing to draw
    QString graphicsDevice_;
    std::unique_ptr<NoGraphics> noGraphics_;  // shown where no picture can be drawn
    int maxFrameRate_ = 0;
    int beats_ = 1;
    int quitListener_ = 0;
};
