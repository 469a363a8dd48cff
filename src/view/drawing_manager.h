// The player's pen and eraser on the battle's map. What is drawn belongs to the player, is saved with the
// game and shown to allies in the same room.
#pragma once

#include "host/component.h"
#include "host/controls/color_picker.h"
#include "host/controls/controls.h"
#include "view/drawn_line.h"
#include "view/map_mesh.h"

#include <optional>

struct Player;

class DrawingManager : public Component {
    Q_OBJECT
    CONTROL(Button, draw_button)
    CONTROL(Button, erase_button)
    CONTROL(ColorPicker, colorPicker)
    CONTROL(Button, decreaseWidth)
    CONTROL(Button, increaseWidth)
    CONTROL(Label, width_text)
    CONTROL(Button, importOverlay)
    Q_PROPERTY(float width MEMBER width_ NOTIFY widthChanged)
    Q_PROPERTY(bool isDrawing READ isDrawing NOTIFY modeChanged)
    Q_PROPERTY(bool isErasing READ isErasing NOTIFY modeChanged)

  public:
    static inline Handle<DrawingManager> instance;

    void SpawnLinesForPlayer(const Player* player);  // the lines that `player` may see, anew from the records
    void SetDrawMode() { Toggle(Mode::Drawing); }
    void SetEraseMode() { Toggle(Mode::Erasing); }
    void IncreaseWidth() { SetWidth(width_ + 0.1f); }
    void DecreaseWidth() { SetWidth(width_ - 0.1f); }
    bool IsErasingOrDrawing() const { return mode_ != Mode::None; }
    bool isDrawing() const { return mode_ == Mode::Drawing; }
    bool isErasing() const { return mode_ == Mode::Erasing; }

    // Whether they cross, not merely touch.
    static bool AreSegmentsIntersecting(QPointF p1, QPointF p2, QPointF p3, QPointF p4);

    // In the order in which they were drawn.
    const std::vector<std::unique_ptr<LineObject>>& lines() const { return lines_; }
    // `white` is a white spot of the mesh's picture, `pixels` those of the screen for one unit of the map.
    void Draw(MapMesh& mesh, QPointF white, const QRectF& area, double pixels) const;

  Q_SIGNALS:
    void modeChanged();
    void widthChanged();

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    enum class Mode { None, Drawing, Erasing };

    void Toggle(Mode mode);
    void SetMode(Mode mode);
    void SetWidth(float width);
    void PressKeys();
    void ShowLines(const Player& player);
    void Remove(const LineObject& line);

    void StartDrawing();
    void UpdateDrawing();
    void StopDrawing();
    void UpdateErasing();
    void RemovePreviousLine();

    std::vector<std::unique_ptr<LineObject>> lines_;
    LineObject* activeLine_ = nullptr;  // the line that the pen is drawing now
    std::optional<QPointF> eraser_;     // where it last was in this stroke
    float width_ = 0.3f;
    Mode mode_ = Mode::None;
};
