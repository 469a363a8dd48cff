/*
 * Builds the list of pictures for a season, each a name paired with a closure that paints it on a
 * canvas. Nothing is painted while the list is built: TerrainPictures puts in the land kinds and
 * hands the same list to AddWater, AddWays and AddPlaces, which append to it. The closures run
 * later, after the loops that made them have ended, so they hold their sides, kinds and flags by
 * value. The season decides which names exist; the painting code asks the canvas for its own
 * colours.
 */
#include "pictures.h"

#include "core/world/tile_catalogue.h"
#include "core/world/way_pieces.h"

namespace art {
namespace {

void AddPlaces(QList<Picture>& list) {
    const QList<std::pair<const char*, Place>> places = {
        {"Village", Place::Village},   {"Town", Place::Town},         {"City", Place::City},
        {"Factory", Place::Factory},   {"Refinery", Place::Refinery}, {"Airport", Place::Airport},
        {"Reinforcement", Place::Camp}};
    for (const auto& [name, place] : places) {
        for (bool destroyed : {false, true}) {
            list << Picture{QString(name) + (destroyed ? " destroyed" : ""),
                            [place, destroyed](Canvas& canvas) { DrawPlace(canvas, place, destroyed); }};
        }
    }
    // Harbour1 faces the sea in the north, the others follow clockwise.
    for (int side = 0; side < 6; ++side) {
        // The drawing counts sides from 0 but the names count from 1: side 2, small and destroyed,
        // becomes "SmallHarbour3 destroyed".
        for (bool small : {false, true}) {
            for (bool destroyed : {false, true}) {
                list << Picture{QString(small ? "SmallHarbour%1%2" : "Harbour%1%2")
                                    .arg(side + 1)
                                    .arg(destroyed ? " destroyed" : ""),
                                [=](Canvas& canvas) { DrawHarbour(canvas, side, small, destroyed); }};
            }
        }
    }
    // These two have no destroyed picture, so no such name may be asked for.
    for (const auto& [name, place] :
         QList<std::pair<const char*, Place>>{{"Trenches", Place::Trench}, {"Fort", Place::Fort}}) {
        list << Picture{name, [place](Canvas& canvas) { DrawPlace(canvas, place, false); }};
    }
}

void AddWays(QList<Picture>& list) {
    // The outer closure may hold the list by reference because it is used only inside this
    // function. The inner one outlives the call and takes copies of kind and sides.
    const auto way = [&list](const QString& name, Way kind, const QList<int>& sides) {
        list << Picture{name, [=](Canvas& canvas) { DrawWay(canvas, kind, sides); }};
    };
    way("Road", Way::Road, {0, 3});
    for (const WayPiece& piece : WayPieces::kRoads) way(piece.name, Way::Road, piece.sides);
    for (const WayPiece& piece : WayPieces::kRailroads) way(piece.name, Way::Railroad, piece.sides);
    for (const WayPiece& piece : WayPieces::kRivers) way(piece.name, Way::River, piece.sides);

    // The way below is painted first, so that the one above covers it where they meet.
    const auto cross = [&list](const QList<WayCrossing>& crossings, Way under, Way over) {
        for (const WayCrossing& at : crossings) {
            // Calling draw with a flag makes the closure for that state. Both levels copy the
            // crossing itself, not the loop's reference to it.
            const auto draw = [=](bool destroyed) {
                return [=](Canvas& canvas) {
                    DrawWay(canvas, under, at.under);
                    DrawWay(canvas, over, at.over);
                    // Only a way over a river gets a bridge, and its ends are the first two sides
                    // of the upper way, so every river crossing needs at least two sides there. A
                    // crossing on land has nothing to destroy and gets one picture.
                    if (under == Way::River) {
                        DrawBridge(canvas, at.over[0], at.over[1], over == Way::Railroad, destroyed);
                    }
                };
            };
            list << Picture{at.name, draw(false)};
            if (under == Way::River) list << Picture{QString(at.name) + " destroyed", draw(true)};
        }
    };
    cross(WayPieces::kBridges, Way::River, Way::Road);
    cross(WayPieces::kRailroadBridges, Way::River, Way::Railroad);
    cross(WayPieces::kIntersections, Way::Road, Way::Railroad);
    cross(WayPieces::kRailroadCrossings, Way::Railroad, Way::Railroad);

    // Spurs are laid under towns and junctions where a way arrives, and over a coast where a river does.
    for (int side = 0; side < 6; ++side) {
        // A single side makes a way that arrives and ends. These names count from 0, unlike those
        // of the harbours.
        way(QString("Spur/Road%1").arg(side), Way::Road, {side});
        way(QString("Spur/Railroad%1").arg(side), Way::Railroad, {side});
        way(QString("Spur/River%1").arg(side), Way::River, {side});
        list << Picture{QString("Mouth%1").arg(side), [side](Canvas& canvas) { DrawMouth(canvas, side); }};
    }
}

void AddWater(QList<Picture>& list, Season season) {
    // Winter gets both sets, open water under the plain names and ice under "Frozen/"; the other
    // seasons get open water alone.
    for (bool frozen : {false, true}) {
        if (frozen && season != Season::Winter) continue;
        const QString folder = frozen ? "Frozen/" : "";
        for (int land = 0; land < 64; ++land) {
            // Open sea (0) has 4 variants, frozen or not. Ice with land from 1 to 62 has 1, and
            // the rest have 2: all open water from 1 to 63, and ice with 63.
            const int variants = land == 0 ? 4 : frozen && land < 63 ? 1 : 2;
            list << Picture{folder + Utils::CoastWith(uint8_t(land)).text(),
                            [=](Canvas& canvas) { DrawWater(canvas, land, frozen); }, variants};
        }
        for (const auto& [name, place] : QList<std::pair<const char*, Place>>{
                 {"Naval convoy route", Place::Convoy}, {"Sea reinforcement", Place::Roadstead}}) {
            // DrawPlace paints only the ships and buoys, so the sea has to be laid first.
            list << Picture{folder + name, [=](Canvas& canvas) {
                                DrawWater(canvas, 0, frozen);
                                DrawPlace(canvas, place, false);
                            }};
        }
    }
    // Starts at 1, so there is no "Shore0".
    for (int sides = 1; sides < 64; ++sides) {
        list << Picture{QString("Shore%1").arg(sides), [sides](Canvas& canvas) { DrawShore(canvas, sides); }};
    }
}

}  // namespace

QList<Picture> TerrainPictures(Season season) {
    QList<Picture> list;
    // The map's land shows these kinds without a picture; panels and editors show one picture of each.
    list << Picture{"Plain", [](Canvas& canvas) { DrawPlain(canvas); }}
         << Picture{"Hill", [](Canvas& canvas) { DrawHills(canvas); }}
         << Picture{"Mountain", [](Canvas& canvas) { DrawMountains(canvas); }}
         << Picture{"Marsh", [](Canvas& canvas) { DrawMarsh(canvas); }}
         << Picture{"Beach", [](Canvas& canvas) { DrawPlain(canvas); }}
         << Picture{"HillForest",
                    [](Canvas& canvas) {
                        // Hills come first, since the trees stand on them.
                        DrawHills(canvas);
                        DrawWoods(canvas, 48, 0.4, false);
                    }}
         << Picture{"Jungle", [](Canvas& canvas) { DrawWoods(canvas, 130, 0.27, true); }}
         << Picture{"Hill jungle",
                    [](Canvas& canvas) {
                        DrawHills(canvas);
                        DrawWoods(canvas, 70, 0.34, true);
                    }}
         << Picture{"Dunes", [](Canvas& canvas) { DrawDunes(canvas); }};
    // These are three separate names, "ThickForest1" to "ThickForest3", each with one variant,
    // whereas "Desert rocks" below is one name with three variants.
    for (int variant = 1; variant <= 3; ++variant) {
        const QString number = QString::number(variant);
        list << Picture{"ThickForest" + number, [](Canvas& canvas) { DrawWoods(canvas, 130, 0.27, false); }}
             << Picture{"ThinForest" + number, [](Canvas& canvas) { DrawWoods(canvas, 36, 0.46, false); }}
             << Picture{"Bocage" + number, [](Canvas& canvas) { DrawBocage(canvas); }};
    }
    list << Picture{"Desert rocks", [](Canvas& canvas) { DrawRocks(canvas); }, 3};
    // The desert has these names without a number as well as the numbered ones above, with fewer
    // and sparser woods in the arguments.
    if (season == Season::Desert) {
        list << Picture{"ThickForest", [](Canvas& canvas) { DrawWoods(canvas, 110, 0.3, false); }}
             << Picture{"ThinForest", [](Canvas& canvas) { DrawWoods(canvas, 26, 0.5, false); }}
             << Picture{"Bocage", [](Canvas& canvas) { DrawBocage(canvas); }};
    }
    AddWater(list, season);
    AddWays(list);
    AddPlaces(list);
    return list;
}

}  // namespace art
