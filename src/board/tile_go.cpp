/*
 * Keeps what a hex shows: its ground, fog tint, marks and highlight. Rarely used state is created
 * through Own() on first need, while the clearing methods leave a hex without Extras as it is. A
 * change of the ground goes through SetSprite, which picks a wood look, tells the board and then
 * brings the smoke up to date.
 */
#include "board/tile_go.h"

#include "base/log.h"
#include "base/random.h"
#include "board/board.h"
#include "board/counter_look.h"
#include "board/sprites.h"
#include "board/victory_flag.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_layout.h"
#include "core/world/tile.h"
#include "host/clock.h"

const QColor TileGO::fogOfWarColor = QColor::fromRgbF(0.5f, 0.5f, 0.5f);

TileGO::TileGO() = default;
TileGO::~TileGO() = default;

QPointF TileGO::position() const {
    return HexLayout::Centre(tile->PosX, tile->PosY);
}

TileGO::Extras& TileGO::Own() {
    if (!extras_) extras_ = std::make_unique<Extras>();
    return *extras_;
}

void TileGO::SetSprite(bool fades) {
    // Drawn before the board hears of the change, so that GetSprite already gives the new picture
    // during that call.
    woodLook_ = uint8_t(Random::looks().range(1, 4));
    if (Board::instance) Board::instance->onHexChanged(*this, fades);
    SetSmoke();
}

Sprite TileGO::GetSprite() const {
    return Utils::GetTileSprite(*tile, woodLook_);
}

void TileGO::RemoveFogOfWar(bool smooth) {
    if (!isInFogOfWar()) return;
    // The fog flag must fall first: GetSpriteColor returns the fading color_ only for a hex
    // outside the fog.
    Sight::now().setFog(index, false);
    ClearUnitSpotted();
    // A hex that is hidden and seen again in quick succession changes at once.
    const float now = float(Clock::Time());
    if (!smooth || now - lastTimeFogOfWarSet_ < 0.25f) {
        // A fade still under way would otherwise go on writing over the white.
        CancelTweens(*this);
        color_ = Qt::white;
        return;
    }
    lastTimeFogOfWarSet_ = now;
    color_ = fogOfWarColor;
    Tween(*this, color_, QColor(Qt::white), 0.15f, {.ease = Ease::OutSine});
}

UnitGO* TileGO::FindShownUnit() const {
    for (UnitGO* unitGO : {airUnitGO, groundUnitGO}) {
        if (unitGO && unitGO->IsCounterShown() && !unitGO->look().isHidden) return unitGO;
    }
    return nullptr;
}

void TileGO::SpotUnit(const Unit& unit) {
    ClearUnitSpotted();
    if (unit.Type == UnitTypes::Plane) {
        Own().spottedUnit = Assets::FindSprite("Prefabs/RADAR spot plane");
    } else if (unit.Type == UnitTypes::Boat) {
        Own().spottedUnit = Assets::FindSprite("Prefabs/Sonar spot ship");
    } else {
        Log::Error("Cannot find spotted unit icon for: " + unit.Name.text() + " | " + unit.Type.text());
    }
}

void TileGO::ClearUnitSpotted() {
    if (extras_) extras_->spottedUnit = {};
}

void TileGO::SetSmoke() {
    const bool isBurning = tile->NumberOfTurnsAtLowProd > 0;
    // Acts only on a change, so a hex that has never burned doesn't get Extras for it.
    if (isBurning == bool(extras_ && extras_->smoke)) return;
    Own().smoke = isBurning ? Assets::FindSprite("Destruction/Smoke") : Sprite();
}

void TileGO::SetCityName() {
    // With Extras present even an empty name is written, or the old one would stay. An asterisk in
    // the record is shown as a space.
    if (extras_ || !tile->CityName.isEmpty()) Own().cityName = QString(tile->CityName).replace('*', ' ');
}

BorderLine& TileGO::GetOrCreateBorder() {
    auto& border = Own().border;
    if (!border) border = std::make_unique<BorderLine>();
    return *border;
}

void TileGO::RemoveBorder() {
    if (extras_) extras_->border.reset();
}

void TileGO::HighlightTile() {
    // Stops an earlier run first; otherwise two routines would write the same opacity.
    EndHighlight();
    Own().highlighting = StartRoutine(CR_HighlightTile());
}

void TileGO::EndHighlight() {
    if (!extras_) return;
    extras_->highlighting.Stop();
    extras_->highlight = {};
}

Routine TileGO::CR_HighlightTile() {
    co_await Seconds(0.3f);
    Extras& own = Own();
    own.highlight = Assets::FindSprite("Prefabs/Highlight ring");
    // The first pass brightens the ring and the second dims it, half a second each: at t = 0.25
    // both stand at 0.5.
    for (const bool isGoing : {false, true}) {
        for (float t = 0; t < 0.5f; t += Clock::FrameTime()) {
            own.highlightAlpha = isGoing ? 1 - std::min(2 * t, 1.0f) : std::min(2 * t, 1.0f);
            co_await NextFrame();
        }
    }
    own.highlight = {};
}
