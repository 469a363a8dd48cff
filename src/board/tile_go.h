// A hex on the board: what stands on it and how it looks. There may be 90,000 of them, so what few of them
// have lies apart, in `Extras`.
#pragma once

#include "core/world/sight.h"
#include "host/assets.h"
#include "host/pointer.h"
#include "host/routine.h"
#include "host/tween.h"

#include <QColor>

#include <array>
#include <memory>

struct Tile;
struct Unit;
struct VPFlag;
class UnitGO;

// The line inside a hex along the sides that face other nations, in the hex's own coordinates.
struct BorderLine {
    // Clockwise from the north-west corner: side k runs from corner k to the next.
    static constexpr QPointF kCorners[6] = {{-1.33, 2.31}, {1.33, 2.31},   {2.65, 0},
                                            {1.33, -2.31}, {-1.33, -2.31}, {-2.65, 0}};

    bool Has(unsigned side) const { return (sides >> (side % 6) & 1) != 0; }

    QColor color;
    uint8_t sides = 0;  // as bits
};

class TileGO : public PointerTarget {
  public:
    // Hidden hexes are half as bright; rules know them by this colour.
    static const QColor fogOfWarColor;

    TileGO();
    ~TileGO();
    QPointF position() const;

    // Ground
    // After every change of the hex's kind, season or ice. The old look may fade out over the new one.
    void SetSprite(bool fades = false);
    Sprite GetSprite() const;
    QColor GetSpriteColor() const { return isInFogOfWar() ? fogOfWarColor : color_; }

    // Fog of war: what the person at the screen doesn't see. Rules ask the tile whether it is visible.
    bool isInFogOfWar() const { return Sight::now().isInFog(index); }
    void SetFogOfWar() { Sight::now().setFog(index, true); }
    void RemoveFogOfWar(bool smooth);
    // A mark for a unit that radar or sonar hears, as long as the hex lies in the fog.
    void SpotUnit(const Unit& unit);
    void ClearUnitSpotted();

    // What stands on the ground
    void SetSmoke();
    void SetCityName();
    BorderLine& GetOrCreateBorder();
    void RemoveBorder();
    void HighlightTile();
    void EndHighlight();

    // Sets the victory point's flag, of the owner that the record names. Near the camera a change is
    // animated.
    void SetVPFlag();
    void RemoveVPFlag();

    // What these do is set in Board::pointer
    void OnPointerEnter() override;
    void OnPointerOver() override;
    void OnPointerUp() override;

    Tile* tile = nullptr;
    int32_t index = -1;  // the tile's
    UnitGO* groundUnitGO = nullptr;
    UnitGO* airUnitGO = nullptr;
    UnitGO* FindShownUnit() const;  // the unit whose counter is seen here

    struct Extras {
        std::unique_ptr<VPFlag> flagGO;
        std::vector<std::unique_ptr<VPFlag>> leavingFlags;  // replaced, still drawn as they go
        std::unique_ptr<BorderLine> border;
        QString cityName;  // as it is shown
        Sprite smoke;
        Sprite spottedUnit;
        RunningRoutine highlighting;
        Sprite highlight;
        float highlightAlpha = 0;
    };
    const Extras* extras() const { return extras_.get(); }

  private:
    Extras& Own();
    Routine CR_HighlightTile();

    QString GetVPFlagHolderName() const;
    QString ResolveVPFlagCountry();
    QVector2D FlagPlace() const;
    std::unique_ptr<VPFlag> CreateVPFlagHolder(const QString& holderName) const;
    bool ShouldAnimateVPFlag() const;
    void SetVPFlagInstant(VPFlag& holder, const Sprite& sprite) const;
    void AnimateVPFlagHolderSwitch(std::unique_ptr<VPFlag> previous, VPFlag& next);
    void AnimateVPFlagSpriteSwitch(VPFlag& holder, const Sprite& sprite) const;
    void AnimateVPFlagHolderAccent(VPFlag& holder) const;

    std::unique_ptr<Extras> extras_;
    QColor color_ = Qt::white;  // brightens as the fog leaves
    float lastTimeFogOfWarSet_ = -1;
    uint8_t woodLook_ = 1;
};
