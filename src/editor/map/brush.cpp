/*
 * Turns the mouse and fingers on the map into painting, clicks and overlays. The board calls
 * PointAt() and Release() through Deeds(). With the mouse, a press begins a stroke, further frames
 * with the button down extend it from last_ to the hex under the pointer, and OnFrame() ends it
 * once the button is up. Fingers paint on release, after a short tap, while a resting finger is
 * watched by a routine. pointed_ carries the hex from PointAt() to Show(), which clears it, so it
 * has to be set anew for each frame.
 */
#include "editor/map/brush.h"

#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "editor/map/hand.h"
#include "editor/map/placement.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "host/touch_times.h"
#include "view/camera_go.h"

#include <QLineF>

#include <cmath>

static const InScene<Brush> kBrushInScene({Scene::MapEditor},
                                          {.creation = Creation::Tools, .frame = FrameStep::Pointer});

namespace {

constexpr QRgb kRemoval = qRgba(190, 50, 36, 100);

// Whether the picked kind is a road, a coast or the like, which joins what lies beside it.
bool IsJoining() {
    const Hand& hand = Hand::now();
    if (!hand.selectedTile) return false;
    static const Symbol kFilters[] = {"FilterRoad",     "FilterCoast", "FilterDesertRoad",
                                      "FilterRailroad", "FilterRiver", "FilterDesertRiver"};
    // One match is enough: the filter in the hand or the type of the picked tile itself.
    return std::ranges::any_of(kFilters, [&](Symbol filter) {
        return filter == hand.filter || filter == hand.selectedTile->FilterType;
    });
}

bool IsBlocked() {
    return InputLock::isUIOpen() || Pointer::IsOverInterface();
}

// The hexes on a straight line, without the first: the brush leaves no gaps when the mouse is fast.
std::vector<TileGO*> Between(const TileGO& from, const TileGO& to) {
    const Map& map = *GameData::Instance().map;
    const QLineF way(from.position(), to.position());
    // Keeps neighbouring points less than 1.2 apart: a way of 3.0 gives int(2.5) + 1 = 3 steps of
    // 1.0, the last of them at the end point.
    const int steps = int(way.length() / 1.2) + 1;
    std::vector<TileGO*> hexes;
    for (int step = 1; step <= steps; ++step) {
        const QPoint place = HexLayout::HexAt(way.pointAt(double(step) / steps));
        const Tile* tile = map.FindTile(place.x(), place.y());
        // Points off the map have no tile, and points in a row can fall in the same hex, which is
        // taken once.
        if (!tile || tile->tileGO == &from || (!hexes.empty() && hexes.back() == tile->tileGO)) continue;
        hexes.push_back(tile->tileGO);
    }
    return hexes;
}

}  // namespace

// The functions hold `this`, so they must not be called after the brush is gone.
PointerDeeds Brush::Deeds() {
    return {.overHex = [this](TileGO& hex) { PointAt(hex); },
            .releaseOnHex = [this](TileGO& hex) { Release(hex); }};
}

void Brush::PointAt(TileGO& hex) {
    if (!Input::Touches().empty()) {
        // One routine at a time: further calls while it runs start no second one.
        if (!resting_.IsRunning()) resting_ = StartRoutine(CR_CheckCameraMoving(&hex));
        return;
    }
    // Ending the stroke here keeps the next painted hex from being joined by a line across the
    // panel that the pointer passed over.
    if (IsBlocked()) return EndStroke();
    pointed_ = &hex;
    Hand& hand = Hand::now();
    const PlayerSettings& settings = PlayerSettings::Instance();
    // While the left control key is held, neither the eyedropper nor the unit keys react.
    const bool hearsKeys = !Input::IsHeld(KeyCode::LeftControl);
    if (hearsKeys && Input::WasPressed(settings.EyedropperTile)) TakeKindOf(hex);
    const bool isPressed = Input::WasPressed(KeyCode::Mouse0);
    if (isPressed && !hand.HoldsTool()) PerformClick(hex);
    // In the frame of the release the pointer is where the author let go: the stroke reaches that far.
    const bool isEnding = last_ && Input::WasReleased(KeyCode::Mouse0);
    // The frame of the release counts as long as last_ is set, so PointAt() has to run before
    // OnFrame() clears it.
    if ((isPressed || isEnding || Input::IsHeld(KeyCode::Mouse0)) && hand.HoldsTool()) {
        if (isPressed) {
            // With last_ cleared, PaintTo() paints the pressed hex alone and draws no line to it
            // from an earlier stroke.
            EndStroke();
            BeginStroke(hand, stroke_, *hex.tile);
        }
        PaintTo(hex);
    }
    if (Input::WasPressed(KeyCode::Mouse1)) RightClickOnTile(hex);
    if (hearsKeys) PressUnitKeys(hex);
}

void Brush::PaintTo(TileGO& hex) {
    std::vector<TileGO*> steps{&hex};
    if (last_ && last_ != &hex) steps = Between(*last_, hex);
    std::vector<TileGO*> changed;
    for (TileGO* step : steps) {
        const auto more = SetTile(Hand::now(), stroke_, *step, IsJoining());
        changed.insert(changed.end(), more.begin(), more.end());
    }
    // The land is refreshed once for the whole line, when all its hexes are set.
    RefreshLand(changed);
    last_ = &hex;
}

// Whether the brush sets or removes winter marks stays the same until the next press.
void Brush::EndStroke() {
    stroke_.way.reset();
    last_ = nullptr;
}

void Brush::TakeKindOf(const TileGO& hex) {
    Hand& hand = Hand::now();
    // An empty hand gets a new tile first, as TakeFrom() needs one to write to.
    if (!hand.selectedTile) hand.selectedTile = std::make_shared<Tile>();
    TakeFrom(*hand.selectedTile, *hex.tile);
    hand.selectedTileGO = hex.tile->Name;
}

// Only a short tap of one finger paints: longer touches and more fingers move the map.
void Brush::Release(TileGO& hex) {
    if (Input::Touches().size() != 1 || IsBlocked()) return;
    const Touch& finger = Input::Touches().front();
    if (!finger.isTap || finger.HeldMilliseconds() > 250) return;
    // Two fingers seldom lift at the same moment, so the last one could pass for a tap; for a
    // second after such a gesture no tap counts.
    if (TouchTimes::sinceTwoFingers.ElapsedMilliseconds() <= 1000) return;
    Hand& hand = Hand::now();
    if (!hand.HoldsTool()) return PerformClick(hex);
    BeginStroke(hand, stroke_, *hex.tile);
    RefreshLand(SetTile(hand, stroke_, hex, false));
}

// A finger that rests on a hex works like a right click.
Routine Brush::CR_CheckCameraMoving(Handle<TileGO> hex) {
    const size_t fingers = Input::Touches().size();
    if (IsBlocked()) co_return;
    const QPointF before = CameraGO::instance->position;
    co_await Seconds(0.1f);
    // The hex can go away during the wait, which is why it is held by a Handle and asked again
    // here.
    if (!hex || IsBlocked()) co_return;
    const QPointF moved = CameraGO::instance->position - before;
    // A camera that moved by more than 0.1 means that the finger drags the map, so the chosen hex
    // is let go and no click follows.
    if (std::hypot(moved.x(), moved.y()) > 0.1) {
        Hand::now().selectedPlacedTile = nullptr;
    } else if (fingers == 1 && TouchTimes::oneFingerOnScreen.ElapsedMilliseconds() >= 500) {
        RightClickOnTile(*hex);
    }
}

void Brush::OnFrame() {
    if (!Input::IsHeld(KeyCode::Mouse0)) EndStroke();
}

void Brush::Show(MapOverlays& overlays) {
    const Hand& hand = Hand::now();
    overlays.brush.clear();
    if (pointed_ && hand.HoldsTool()) {
        const Map& map = *GameData::Instance().map;
        const auto under = FindNeighboursWithBrushSize(map, *pointed_, hand.brushSize);
        overlays.brush.assign(under.begin(), under.end());
    } else if (const TileGO* atHand = hand.selectedPlacedTile) {
        overlays.brush = {atHand};
    }
    // Cleared ahead of the return below; otherwise a hex would stay marked after the pointer has
    // left the map.
    pointed_ = nullptr;
    if (hand.paintMode != PaintMode::UNIT_REMOVAL) return;
    // Adds to the marks already there, whereas the list of brush hexes was emptied above.
    for (const TileGO* hex : overlays.brush) overlays.marks.push_back({.hex = hex, .colour = kRemoval});
}
