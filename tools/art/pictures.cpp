#include "pictures.h"

namespace art {
namespace {

using Sides = QList<int>;

// Two sides a piece joins; the three families number them in their own order.
const QList<Sides> kRoadEnds = {{0, 3}, {5, 1}, {4, 2}, {4, 1}, {5, 2}};
const QMap<int, Sides> kRoadsFrom6 = {
    {6, {0, 3, 2}},  {7, {0, 3, 1}},  {8, {0, 3, 5}},  {9, {0, 3, 4}},  {10, {5, 3}},    {11, {4, 0}},
    {12, {2, 0}},    {13, {1, 3}},    {14, {0, 4, 2}}, {15, {3, 5, 1}}, {16, {4, 2, 1}}, {17, {0, 4, 1}},
    {18, {5, 1, 2}}, {19, {3, 5, 2}}, {20, {3, 4, 1}}, {21, {4, 5, 1}}, {22, {0, 5, 2}}, {23, {4, 5, 2}}};
const QList<Sides> kRailEnds = {{0, 3}, {1, 4}, {2, 5}, {1, 5}, {2, 4}, {0, 2}, {1, 3}, {3, 5}, {0, 4}};
const QList<Sides> kRiverEnds = {{0, 3}, {1, 4}, {2, 5}, {1, 5}, {2, 4}, {0, 4}, {0, 2}, {1, 3}, {3, 5}};
const QList<int> kRiverMouths = {3, 2, 1, 0, 5, 4};  // EndRiver1 to EndRiver6

struct Crossing {
    const char* name;
    Sides under, over;
};
const QList<Crossing> kRoadBridges = {
    {"River2Bridge", {1, 4}, {2, 5}},  {"River3Bridge", {2, 5}, {1, 4}},  {"River4Bridge", {1, 5}, {0, 3}},
    {"River5Bridge", {2, 4}, {0, 3}},  {"River6Bridge", {0, 4}, {2, 5}},  {"River7Bridge", {0, 2}, {1, 4}},
    {"River8Bridge", {1, 3}, {2, 5}},  {"River9Bridge", {3, 5}, {1, 4}},  {"River10Bridge", {0, 3}, {1, 4}},
    {"River11Bridge", {0, 3}, {2, 5}}, {"River12Bridge", {1, 4}, {0, 3}}, {"River13Bridge", {2, 5}, {0, 3}},
    {"River14Bridge", {0, 3}, {2, 4}}, {"River15Bridge", {0, 3}, {1, 5}}};
const QList<Crossing> kRailBridges = {
    {"River1BridgeRailroad", {1, 4}, {0, 3}},  {"River2BridgeRailroad", {1, 4}, {2, 5}},
    {"River3BridgeRailroad", {2, 5}, {1, 4}},  {"River4BridgeRailroad", {1, 5}, {0, 3}},
    {"River5BridgeRailroad", {2, 4}, {0, 3}},  {"River6BridgeRailroad", {0, 3}, {1, 4}},
    {"River7BridgeRailroad", {0, 3}, {2, 5}},  {"River8BridgeRailroad", {3, 5}, {2, 5}},
    {"River9BridgeRailroad", {0, 2}, {1, 4}},  {"River10BridgeRailroad", {1, 3}, {2, 5}},
    {"River11BridgeRailroad", {3, 5}, {1, 4}}, {"River12BridgeRailroad", {2, 5}, {0, 3}},
    {"River13BridgeRailroad", {0, 3}, {2, 4}}, {"River14BridgeRailroad", {0, 3}, {1, 5}}};
const QList<Crossing> kIntersections = {
    {"Road1Intersection", {0, 3}, {2, 5}},  {"Road2Intersection", {0, 3}, {1, 4}},
    {"Road3Intersection", {1, 5}, {0, 3}},  {"Road4Intersection", {1, 4}, {0, 3}},
    {"Road5Intersection", {2, 5}, {0, 3}},  {"Road6Intersection", {2, 5}, {1, 4}},
    {"Road7Intersection", {2, 4}, {0, 3}},  {"Road8Intersection", {1, 4}, {2, 5}},
    {"Road9Intersection", {1, 5}, {2, 4}},  {"Road10Intersection", {3, 5}, {1, 4}},
    {"Road11Intersection", {0, 4}, {2, 5}}, {"Road12Intersection", {0, 2}, {1, 4}},
    {"Road13Intersection", {1, 3}, {2, 5}}, {"Road14Intersection", {2, 4}, {1, 5}},
    {"Road15Intersection", {0, 3}, {1, 5}}, {"Road16Intersection", {0, 3}, {2, 4}},
    {"Road17Intersection", {2, 5}, {1, 3}}, {"Road18Intersection", {1, 4}, {0, 2}},
    {"Road19Intersection", {2, 5}, {0, 4}}, {"Road20Intersection", {1, 4}, {3, 5}}};
const QList<Crossing> kRailCrossings = {{"RailroadCross1", {0, 3}, {1, 4}},
                                        {"RailroadCross2", {0, 3}, {2, 5}},
                                        {"RailroadCross3", {1, 4}, {2, 5}}};

// The coast's number for each set of sides with land; the bits count as in the game's rules.
constexpr int kCoasts[64] = {0,  4,  1,  59, 5,  10, 57, 40, 3,  9,  54, 34, 60, 16, 32, 46,
                             6,  56, 12, 37, 11, 17, 18, 23, 62, 45, 42, 53, 36, 22, 48, 29,
                             2,  55, 7,  43, 61, 35, 38, 52, 8,  15, 14, 20, 44, 21, 50, 27,
                             58, 33, 13, 49, 41, 47, 24, 30, 39, 51, 19, 26, 63, 28, 25, 0};

void AddPlaces(QList<Picture>& list) {
    const QList<std::pair<const char*, Place>> places = {
        {"Village", Place::Village}, {"Town", Place::Town},         {"City", Place::City},
        {"Factory", Place::Factory}, {"Refinery", Place::Refinery}, {"Airport", Place::Airport}};
    for (const auto& [name, place] : places) {
        for (bool destroyed : {false, true}) {
            list << Picture{QString(name) + (destroyed ? " destroyed" : ""),
                            [place, destroyed](Canvas& canvas) { DrawPlace(canvas, place, destroyed); }};
        }
    }
    // Harbour1 faces the sea in the north, then clockwise.
    for (int side = 0; side < 6; ++side) {
        for (bool small : {false, true}) {
            for (bool destroyed : {false, true}) {
                list << Picture{QString(small ? "SmallHarbour%1%2" : "Harbour%1%2")
                                    .arg(side + 1)
                                    .arg(destroyed ? " destroyed" : ""),
                                [=](Canvas& canvas) { DrawHarbour(canvas, side, small, destroyed); }};
            }
        }
    }
    for (const auto& [name, place] : QList<std::pair<const char*, Place>>{
             {"Trench", Place::Trench}, {"Fort", Place::Fort}, {"Reinforcement", Place::Camp}}) {
        list << Picture{name, [place](Canvas& canvas) { DrawPlace(canvas, place, false); }};
    }
}

void AddWays(QList<Picture>& list) {
    const auto way = [&list](const QString& name, Way kind, const Sides& sides) {
        list << Picture{name, [=](Canvas& canvas) { DrawWay(canvas, kind, sides); }};
    };
    way("Road", Way::Road, {0, 3});
    for (int i = 0; i < kRoadEnds.size(); ++i) way(QString("Road%1").arg(i + 1), Way::Road, kRoadEnds[i]);
    for (auto road = kRoadsFrom6.begin(); road != kRoadsFrom6.end(); ++road)
        way(QString("Road%1").arg(road.key()), Way::Road, *road);
    for (int i = 0; i < kRailEnds.size(); ++i)
        way(QString("Railroad%1").arg(i + 1), Way::Railroad, kRailEnds[i]);
    for (int i = 0; i < kRiverEnds.size(); ++i) way(QString("River%1").arg(i + 1), Way::River, kRiverEnds[i]);
    for (int i = 0; i < kRiverMouths.size(); ++i)
        way(QString("EndRiver%1").arg(i + 1), Way::River, {kRiverMouths[i]});

    const auto cross = [&list](const QList<Crossing>& crossings, Way under, Way over) {
        for (const Crossing& at : crossings) {
            for (bool destroyed : {false, true}) {
                const bool bridge = under == Way::River;
                if (destroyed && !bridge) continue;
                list << Picture{QString(at.name) + (destroyed ? " destroyed" : ""), [=](Canvas& canvas) {
                                    DrawWay(canvas, under, at.under);
                                    DrawWay(canvas, over, at.over);
                                    if (bridge) {
                                        DrawBridge(canvas, at.over[0], at.over[1], over == Way::Railroad,
                                                   destroyed);
                                    }
                                }};
            }
        }
    };
    cross(kRoadBridges, Way::River, Way::Road);
    cross(kRailBridges, Way::River, Way::Railroad);
    cross(kIntersections, Way::Road, Way::Railroad);
    cross(kRailCrossings, Way::Railroad, Way::Railroad);
}

void AddWater(QList<Picture>& list, Season season) {
    for (bool frozen : {false, true}) {
        if (frozen && season == Season::Desert) continue;
        const QString folder = frozen ? "Frozen/" : "";
        list << Picture{folder + "Sea", [=](Canvas& canvas) { DrawWater(canvas, 0, frozen); }, 4};
        list << Picture{folder + "Lake", [=](Canvas& canvas) { DrawWater(canvas, 63, frozen); }, 2};
        for (int mask = 1; mask < 63; ++mask) {
            list << Picture{folder + QString("Coast%1").arg(kCoasts[mask]),
                            [=](Canvas& canvas) { DrawWater(canvas, mask, frozen); }, frozen ? 1 : 2};
        }
    }
    list << Picture{"Convoy", [](Canvas& canvas) {
                        DrawWater(canvas, 0, false);
                        DrawPlace(canvas, Place::Convoy, false);
                    }};
}

}  // namespace

QList<Picture> TerrainPictures(Season season) {
    QList<Picture> list;
    list << Picture{"Plain", [](Canvas& canvas) { DrawPlain(canvas); }, 6}
         << Picture{"Hill", [](Canvas& canvas) { DrawHills(canvas); }, 4}
         << Picture{"Mountain", [](Canvas& canvas) { DrawMountains(canvas); }, 5}
         << Picture{"Marsh", [](Canvas& canvas) { DrawMarsh(canvas); }, 3}
         << Picture{"Beach", [](Canvas& canvas) { DrawPlain(canvas); }, 2}
         << Picture{"HillForest",
                    [](Canvas& canvas) {
                        DrawHills(canvas);
                        DrawWoods(canvas, 48, 0.4, false);
                    },
                    3}
         << Picture{"Jungle", [](Canvas& canvas) { DrawWoods(canvas, 130, 0.27, true); }, 3}
         << Picture{"Hill jungle",
                    [](Canvas& canvas) {
                        DrawHills(canvas);
                        DrawWoods(canvas, 70, 0.34, true);
                    },
                    3}
         << Picture{"Dunes", [](Canvas& canvas) { DrawDunes(canvas); }, 4}
         << Picture{"Desert rocks", [](Canvas& canvas) { DrawRocks(canvas); }, 3};
    for (int variant = 1; variant <= 3; ++variant) {
        const QString number = QString::number(variant);
        list << Picture{"ThickForest" + number, [](Canvas& canvas) { DrawWoods(canvas, 130, 0.27, false); }}
             << Picture{"ThinForest" + number, [](Canvas& canvas) { DrawWoods(canvas, 36, 0.46, false); }}
             << Picture{"Bocage" + number, [](Canvas& canvas) { DrawBocage(canvas); }};
    }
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
