/*
 * Turns pointer and key input into freehand lines over the map, and erases or undoes them. Each
 * frame goes from keys to the pen, then the eraser, and a released button ends the stroke last.
 * The shown lines live in lines_, while the lasting records are the LineData in a player's
 * LineDatas. A finished stroke becomes a record, and showing a player's lines builds the objects
 * anew from such records. activeLine_ points into lines_ without owning, so it has to be cleared
 * before its line is destroyed.
 */
#include "view/drawing_manager.h"

#include "battle/nation/holdings.h"
#include "core/core_helpers.h"
#include "core/display_utils.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/key_hint.h"
#include "core/settings/player_settings.h"
#include "host/controls/text_field.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "ports/map_looks.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "view/camera_go.h"
#include "view/map_overlay_manager.h"
#include "view/stroke_mesh.h"

static const InScene<DrawingManager> kDrawingManagerInScene({Scene::Game}, {.creation = Creation::Overlays});

namespace {

constexpr double kEraserStep = 0.5;  // shorter movements erase nothing yet
constexpr float kThinnest = 0.1f, kWidest = 1;

// The player for whom this device draws lines.
Player* DrawingPlayer() {
    // May be null, so callers test the result before they touch the records.
    return Peers::IsRealtimeMultiplayer() ? GameData::Instance().TryFindLocalPlayer() : Seats::now().here();
}

bool IsPersonsTurn() {
    const Player* player = Turn::now().currPlayer;
    return player && !player->IsComputer;
}

// In map units. A single touch is preferred; with none or several the mouse position counts.
QPointF PlaceOfPointer() {
    const auto& touches = Input::Touches();
    return CameraGO::instance->ScreenToWorldPoint(touches.size() == 1 ? touches.front().position
                                                                      : Input::MousePosition());
}

// The sign tells on which side of a the vector b lies; 0 means that they are parallel.
double Cross(QPointF a, QPointF b) {
    return a.x() * b.y() - a.y() * b.x();
}

}  // namespace

// Each segment's ends must lie strictly on opposite sides of the other's line. For (0,0)-(2,2) and
// (0,2)-(2,0) the values are d1 = 4, d2 = -4, d3 = -4, d4 = 4, so both products are -16 and they
// cross. An end that lies on the other line gives 0, hence false, and so do segments along one
// line.
bool DrawingManager::AreSegmentsIntersecting(QPointF p1, QPointF p2, QPointF p3, QPointF p4) {
    const double d1 = Cross(p2 - p1, p3 - p1), d2 = Cross(p2 - p1, p4 - p1);
    const double d3 = Cross(p4 - p3, p1 - p3), d4 = Cross(p4 - p3, p2 - p3);
    return d1 * d2 < 0 && d3 * d4 < 0;
}

void DrawingManager::OnCreate() {
    instance = this;
    Install(MapLooks::IsErasingOrDrawing, [this] { return IsErasingOrDrawing(); });
    Install(MapLooks::ShowLinesOf, [this](const Player* player) { SpawnLinesForPlayer(player); });
    Install(MapLooks::EraseLine, [this](LineObject& line) { Remove(line); });
    ExplainWithKey(draw_button, "kbd-select pen", &PlayerSettings::SelectPen);
    draw_button.onClick = [this] { SetDrawMode(); };
    ExplainWithKey(erase_button, "kbd-select eraser", &PlayerSettings::SelectEraser);
    erase_button.onClick = [this] { SetEraseMode(); };
    decreaseWidth.onClick = [this] { DecreaseWidth(); };
    increaseWidth.onClick = [this] { IncreaseWidth(); };
    LocalizeTooltip(importOverlay, MapOverlayManager::Tooltip);
    importOverlay.onClick = [] { MapOverlayManager::instance->OpenFileManager(); };
    colorPicker.SetValue(Qt::red);
    // Passing the starting width through SetWidth fills width_text before anyone has changed it.
    SetWidth(width_);
}

void DrawingManager::OnFirstFrame() {
    SpawnLinesForPlayer(Turn::now().currPlayer);
}

// --- What is shown

void DrawingManager::SpawnLinesForPlayer(const Player* player) {
    // Must come before clear(): SetMode below calls StopDrawing, which would otherwise use a line
    // already destroyed.
    activeLine_ = nullptr;
    lines_.clear();
    SetMode(Mode::None);
    if (!player || player->IsComputer) return;
    // Without realtime play just this player's own lines appear, and only if the current player is
    // allied with him.
    if (!Peers::IsRealtimeMultiplayer()) {
        const Player* current = Turn::now().currPlayer;
        if (current && current->IsAlliedWith(player)) ShowLines(*player);
        return;
    }
    const auto& players = GameData::Instance().listOfPlayers;
    const bool isOurSide = std::any_of(players.begin(), players.end(), [player](const auto& one) {
        return one->IsLocalClientPlayer() && one->IsAlliedWith(player);
    });
    if (!isOurSide) return;
    ShowLines(*player);
    for (const std::shared_ptr<Player>& other : players) {
        // The player's own lines were added above; leaving him out here keeps them from being
        // shown twice.
        if (other.get() != player && player->IsAlliedWith(other.get())) ShowLines(*other);
    }
}

void DrawingManager::ShowLines(const Player& player) {
    for (const std::shared_ptr<LineData>& data : player.LineDatas) {
        lines_.push_back(std::make_unique<LineObject>());
        lines_.back()->GenerateLineFromLineData(data);
    }
}

// Destroys the object behind `line`, so the caller must not use the reference afterwards. The
// player's record is left alone.
void DrawingManager::Remove(const LineObject& line) {
    if (activeLine_ == &line) activeLine_ = nullptr;
    std::erase_if(lines_, [&](const auto& one) { return one.get() == &line; });
}

void DrawingManager::Draw(MapMesh& mesh, QPointF white, const QRectF& area, double pixels) const {
    for (const auto& line : lines_) {
        // The area grows by one map unit on each side, as a stroke has width around its points and
        // may reach in from outside.
        if (!area.adjusted(-1, -1, 1, 1).intersects(line->area())) continue;
        AddStroke(mesh, line->points(), {white, pixels, double(line->width()), line->color().rgba()});
    }
}

// --- Modes and width

void DrawingManager::Toggle(Mode mode) {
    if (!IsPersonsTurn()) return;
    Sounds::PlayUISound("Click");
    // Choosing the mode that is already on switches it off.
    SetMode(mode_ == mode ? Mode::None : mode);
}

void DrawingManager::SetMode(Mode mode) {
    // A stroke in progress is finished first, even if the mode stays the same.
    StopDrawing();
    eraser_.reset();
    if (std::exchange(mode_, mode) != mode) Q_EMIT modeChanged();
}

void DrawingManager::SetWidth(float width) {
    // At the ends the steps have no effect: 1 + 0.1 stays 1, and 0.1 - 0.1 stays 0.1.
    width_ = std::clamp(width, kThinnest, kWidest);
    width_text = InFigures(double(Utils::Truncate(width_, 1)));
    Q_EMIT widthChanged();
}

// --- Frames

void DrawingManager::OnFrame() {
    const Player* player = Turn::now().currPlayer;
    // IsPersonsTurn() has to be tested first, as it rules out a null `player` before the
    // dereference.
    const bool isOurTurn =
        IsPersonsTurn() && (!Peers::IsRealtimeMultiplayer() || player->IsLocalClientPlayer());
    draw_button.SetVisible(isOurTurn);
    if (!IsPersonsTurn() || Seats::now().isSheetOpen()) {
        activeLine_ = nullptr;
        return;
    }
    PressKeys();
    if (mode_ == Mode::None) return;
    const bool isPinch = Input::Touches().size() > 1;  // the fingers want to zoom
    if (isPinch || Input::WasPressed(KeyCode::Escape)) {
        // Ends the stroke but leaves the mode on; drawing resumes only with a new press.
        StopDrawing();
        eraser_.reset();
        return;
    }
    if (Input::WasPressed(KeyCode::Mouse0) && isDrawing()) StartDrawing();
    // The test for isDrawing() matters: in erasing mode the same call would switch the eraser off.
    if (Input::WasPressed(KeyCode::Mouse1) && isDrawing()) SetEraseMode();
    UpdateDrawing();
    if (Input::IsHeld(KeyCode::Mouse1) || (isErasing() && Input::IsHeld(KeyCode::Mouse0))) {
        UpdateErasing();
    } else {
        // Forgetting the place keeps the next stroke from erasing along a line from where this one
        // ended.
        eraser_.reset();
    }
    // Comes after UpdateDrawing, so that the place of release still gets into the line.
    if (Input::WasReleased(KeyCode::Mouse0)) StopDrawing();
}

void DrawingManager::PressKeys() {
    const PlayerSettings& settings = PlayerSettings::Instance();
    if (Input::WasPressed(settings.SelectPen)) {
        SetDrawMode();
    } else if (Input::WasPressed(settings.SelectEraser)) {
        SetEraseMode();
    }
    // While text is being typed, the undo command belongs to the text field.
    const bool isUndo = Input::WasCommanded(KeyCode::Z) && !TextField::IsTyping();
    if (IsErasingOrDrawing() && isUndo) RemovePreviousLine();
}

// --- Pen

void DrawingManager::StartDrawing() {
    if (Utils::IsPointerOverUIObject()) return;
    lines_.push_back(std::make_unique<LineObject>());
    activeLine_ = lines_.back().get();
    activeLine_->Setup(colorPicker.value(), width_);
}

void DrawingManager::UpdateDrawing() {
    if (activeLine_) activeLine_->UpdateLine(PlaceOfPointer());
}

void DrawingManager::StopDrawing() {
    // The pointer is taken and cleared at once, so a second call in the same frame does nothing
    // and no line is recorded twice.
    LineObject* line = std::exchange(activeLine_, nullptr);
    if (!line) return;
    if (line->IsInvalidLine()) {
        Remove(*line);
    } else if (Player* player = DrawingPlayer()) {
        AddLineData(*player, line->GenerateLineData());
    }
}

// --- Eraser

// Erases only lines that this player drew and sees: a stroke must not take away what lies hidden.
void DrawingManager::UpdateErasing() {
    if (Utils::IsPointerOverUIObject()) {
        eraser_.reset();
        return;
    }
    const QPointF now = PlaceOfPointer();
    if (!eraser_) eraser_ = now;
    // eraser_ stays put until the step is exceeded, so slow movements add up: after 0.3 and
    // another 0.3 straight on, the whole 0.6 is tested as one segment. The first frame of a stroke
    // has distance 0 and erases nothing.
    if (std::hypot(now.x() - eraser_->x(), now.y() - eraser_->y()) <= kEraserStep) return;
    const QPointF before = std::exchange(*eraser_, now);
    Player* player = DrawingPlayer();
    if (!player) return;
    const auto isCrossed = [&](const std::shared_ptr<LineData>& data) {
        if (!data->lineObject) return false;
        const std::vector<QPointF>& points = data->lineObject->points();
        for (size_t i = 1; i < points.size(); ++i) {
            if (AreSegmentsIntersecting(now, before, points[i - 1], points[i])) return true;
        }
        return false;
    };
    // Crossed records are gathered first, so that removing them cannot disturb the walk over
    // LineDatas.
    std::vector<std::shared_ptr<LineData>> crossed;
    std::copy_if(player->LineDatas.begin(), player->LineDatas.end(), std::back_inserter(crossed), isCrossed);
    for (const auto& data : crossed) RemoveLineData(*player, data);
}

// The last line that the player drew himself: an ally's may have come after it.
void DrawingManager::RemovePreviousLine() {
    // An unfinished line has no record yet, so taking it off the map is enough.
    if (activeLine_) {
        Remove(*activeLine_);
        return;
    }
    Player* player = DrawingPlayer();
    // If the newest record has no line on the map, nothing happens; older ones are not tried.
    if (player && !player->LineDatas.empty() && player->LineDatas.back()->lineObject) {
        RemoveLineData(*player, player->LineDatas.back());
    }
}
