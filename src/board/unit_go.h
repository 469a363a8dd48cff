// A unit on the board: its counter, its place and the state of its moves and fights. What it does are
// functions in the battle's folders moves/, combat/, sight/ and supply/.
#pragma once

#include "core/world/coordinates.h"
#include "host/clock.h"
#include "host/pointer.h"

#include <QColor>
#include <QVector2D>

#include <cstdint>
#include <memory>
#include <optional>

struct CounterLook;
struct Unit;
class TileGO;

class UnitGO : public PointerTarget {
  public:
    void SetSprite();      // builds the counter anew
    void UpdateCounter();  // after every change of what it shows
    // Two units can share a hex, one of them in the air: only one is shown.
    bool IsCounterShown() const;

    // What these do is set in Board::pointer
    void OnPointerOver() override;
    void OnPointerExit() override;

    // Shared, since a dying unit leaves its hex and its owner's list before its fight is over.
    std::shared_ptr<Unit> unit;
    TileGO* tileGO = nullptr;  // on a walk the hex it enters, whose slot it takes only at the end

    // Moves
    std::vector<TileGO*> currentPath;                 // to walk: without its own hex, the target last
    std::vector<TileGO*> listOfpotentialTiles;        // that the unit can reach now, without its own hex
    std::vector<TileGO*> listOfNewlyDiscoveredTiles;  // on the unit's last walk
    bool isMoving = false;
    TileGO* savedOn = nullptr;  // the slot that the walking unit holds, since the game was written meanwhile
    bool isRetreating = false;
    bool isAmbushed = false;  // the walk lasts until the ambusher's shot has fallen
    bool overrunning = false;
    // The last move may still be taken back; `beforeMove` is what it changed.
    bool canUndo = false;
    struct BeforeMove {
        TileGO* tile = nullptr;
        int32_t HP = 0;
        int16_t autonomy = 0;
        int16_t howManyTimesUnitMoved = 0;
        uint8_t howManyTilesTheUnitMoved = 0;
        uint8_t MP = 0;
        uint8_t entrenchmentLevel = 0;
        bool hasAttacked = false;
        bool hasSetOut = false;
        bool takesWaypoint = false;
        std::shared_ptr<std::vector<std::vector<int32_t>>> waypoints;
        std::optional<Coordinates> portLeft;
    } beforeMove;

    // Fights
    uint64_t lastAttackFrame = UINT64_MAX;
    int32_t HPsavedForRetaliation = 0;  // before the hit that the unit answers, as is its morale
    uint8_t moraleBackupRetaliation = 0;
    bool canOverrun = false;
    TileGO* tileToOverrun = nullptr;
    // How the unit left the map
    bool surrendered = false;
    bool captured = false;
    bool convoyArrived = false;
    bool missileArrived = false;

    std::vector<TileGO*> supplyLine;  // from its hex to the source that feeds it

    // The computer player's
    TileGO* goal = nullptr;
    std::vector<TileGO*> AIpathToVP;

    // The unit's counter
    bool isCovered = false;    // by the other unit on its hex, whichever the player has chosen to see
    QVector2D position;        // on the map; its hex's, unless it is on the way
    QColor color = Qt::white;  // tints all of it, as it blinks
    Stopwatch heldByTouch;
    int attackMotion = 0;  // the tween of its lunge
    int glide = 0;         // the tween of its step to the next hex
    const CounterLook& look() const;

  private:
    mutable std::shared_ptr<const CounterLook> look_;  // none after a change, until it is drawn
};

inline const Unit* UnitOf(const UnitGO* unitGO) {  // which may be missing
    return unitGO ? unitGO->unit.get() : nullptr;
}
