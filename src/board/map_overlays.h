// What lies over the map for the unit that a person commands. The map draws it; no rule reads it.
#pragma once

#include "base/symbol.h"
#include "host/living.h"
#include "host/living_list.h"

#include <QRgb>
#include <QString>
#include <QVector2D>

#include <vector>

class TileGO;
class UnitGO;

// Colour over a hex where the selected unit can go or a reserve unit may be deployed.
struct HexCover {
    const TileGO* hex = nullptr;
    Symbol look;               // its picture: "Winter move horse"; a mod may bring one of that name
    bool isOutOfFuel = false;  // red: the plane would not get home from there
};

// The frame around the selected unit.
struct SelectionMark : Living {
    static constexpr float kBig = 3;  // the scale from and to which it grows as it comes and goes

    bool isShown = false;
    QVector2D position;
    float scale = 1;
    float alpha = 1;
};

// What a gun, a commander or a radar station reaches from where it stands.
struct RangeMarks {
    std::vector<const TileGO*> hexes;
    bool isOfCommand = false;
};

struct SupplyLine {
    std::vector<TileGO*> hexes;
    bool isCut = false;  // nothing gets through
};

// Turns around a town that the player has picked.
struct TownRing : Living {
    const TileGO* hex = nullptr;
    float scale = 0;
    float degrees = 0;
};

// What an editor marks on a hex.
struct HexMark {
    const TileGO* hex = nullptr;
    QRgb colour = 0;  // over all of it
    QString sign;     // a small picture, such as "Marks/Freezes"
    QVector2D place;  // where the sign stands, from the middle of the hex
};

struct MapOverlays {
    bool hidesUnits = false;  // the player looks at the land alone
    RangeMarks range;
    std::vector<HexCover> covers;
    std::vector<TileGO*> path;  // to the hex under the pointer, from the unit's own hex on
    SupplyLine supplyLine;
    // Turns until a unit may be deployed there, or why it can't
    std::vector<std::pair<const TileGO*, QString>> townNotes;
    std::vector<Handle<UnitGO>> withWaypoints;  // units whose waypoints are marked, each with its number
    SelectionMark selection;
    LivingList<TownRing> townRings;
    std::vector<HexMark> marks;
    std::vector<const TileGO*> brush;  // what a press would change
};
