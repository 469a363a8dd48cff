// What lies over the map for the one who commands: reach, ranges, ways, targets; what counters tell; and what
// rises from a fight.
#include "board/board.h"
#include "board/counter_look.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_layout.h"
#include "core/world/tile.h"
#include "units/unit.h"
#include "units/unit_owner.h"
#include "units/unit_words.h"
#include "view/building_icons.h"
#include "view/map_scene.h"
#include "view/objective_marks.h"
#include "view/supply_map.h"

#include <QLineF>
#include <QSet>

#include <cmath>

namespace {

constexpr QRgb kPale = 0xfff7f2e4, kRim = 0xd0161a1e;
constexpr QRgb kReach = 0xfffff3c4;
constexpr QRgb kMajor = 0xffc24624, kSecondary = 0xff3f6c93;  // as their pins
constexpr double kFigure = 0.17;                              // of a counter's width is a figure high
constexpr double kLeastDigit = 11;                            // pixels: from here on figures can be read
constexpr double kMarksFrom = 48;                             // pixels that a counter is wide
constexpr double kLargestMark = 16, kLeastStrength = 13;  // pixels; the digits of a text are 0.7 of it high

QRgb Tinted(const QColor& colour, float alpha) {
    // The colour's own alpha counts too: 240 at an alpha of 0.5 becomes 120.
    return qRgba(colour.red(), colour.green(), colour.blue(),
                 int(std::lround(alpha * float(colour.alpha()))));
}

QRgb Faint(QRgb colour) {
    // Replaces the alpha, whatever it was, with 0x2c, which is 44 of 255.
    return (colour & 0xffffffu) | 0x2c000000u;
}

// With the hex in the middle, where the gun itself stands.
QSet<QPoint> WithoutHoles(QSet<QPoint> hexes) {
    const auto neighbour = [](QPoint hex, int side) { return HexLayout::Neighbour(hex.x(), hex.y(), side); };
    // Tests go against this copy, so a hole that has just been filled cannot help to fill the
    // next, and the loop does not walk a set that it changes.
    const QSet<QPoint> before = hexes;
    for (const QPoint hex : before) {
        const QPoint next = neighbour(hex, 0);
        // Side 3 is left out because it leads back to the hex we came from. So a hex is added only
        // if all six of its neighbours are in the set; two holes side by side stay open.
        const auto isInside = [&](int side) { return before.contains(neighbour(next, side)); };
        if (isInside(0) && isInside(1) && isInside(2) && isInside(4) && isInside(5)) hexes.insert(next);
    }
    return hexes;
}

// A fill and the ending of the cover's text for which it is used.
struct CoverLook {
    const char* way;
    QRgb fill;
};
// The last entry must stay last, since LookOf falls back on it when no other ending fits.
constexpr CoverLook kCovers[] = {
    {"deploy", qRgba(58, 118, 178, 95)},        {"move horse", qRgba(150, 112, 52, 80)},
    {"move motorized", qRgba(62, 116, 96, 85)}, {"move mechanized", qRgba(96, 92, 122, 85)},
    {"move", qRgba(70, 122, 58, 80)},
};

// It flies over others, and may end above one.
bool IsPlaneSelected() {
    const UnitGO* selected = Session::now().selectedUnitGO;
    return selected && selected->unit->Type == UnitTypes::Plane;
}

const CoverLook& LookOf(const HexCover& cover) {
    static constexpr CoverLook kOutOfFuel{"", qRgba(196, 42, 30, 100)};
    // Lack of fuel goes before the way of moving.
    if (cover.isOutOfFuel) return kOutOfFuel;
    // The search stops before the last entry and then returns that one, so a look is found for any
    // text. One that ends in "move horse" gives the second entry.
    return *std::find_if(std::begin(kCovers), std::end(kCovers) - 1, [&](const CoverLook& look) {
        return cover.look.text().endsWith(QLatin1String(look.way));
    });
}

}  // namespace

void MapScene::Hex(QPointF centre, double size, QRgb colour) {
    MapMesh& mesh = MeshOf({});
    uint32_t corners[6];
    for (int i = 0; i < 6; ++i)
        corners[i] = mesh.vertex(centre + HexLayout::kCorners[i] * size, loose_.white(), colour);
    // Four triangles fan out from corner 0: 0-1-2, 0-2-3, 0-3-4 and 0-4-5. The edges are hard, so
    // hexes of size 1 meet without a pale seam between them.
    for (int i = 1; i < 5; ++i) mesh.triangle(corners[0], corners[i], corners[i + 1]);
}

void MapScene::Line(QPointF from, QPointF to, double width, QRgb colour) {
    const QPointF way = to - from;
    const double length = std::hypot(way.x(), way.y());
    // Without a length there is no direction, and the division below would fail.
    if (length <= 0) return;
    const QPointF side = QPointF(-way.y(), way.x()) / length;
    MapMesh& mesh = MeshOf({});
    // Its edges fade over a pixel.
    const double full = std::max(0.0, (width - pixel_) / 2), end = (width + pixel_) / 2;
    // The same colour with an alpha of 0, so that only the alpha changes across the edge.
    const QRgb clear = colour & 0xffffffu;
    // Four rows of points across the line. With a width of 3 and a pixel of 1 they lie at 2, 1, -1
    // and -2, solid between 1 and -1. A line thinner than a pixel has its two middle rows at 0, so
    // it keeps its full colour only along the middle.
    const std::pair<double, QRgb> across[] = {{end, clear}, {full, colour}, {-full, colour}, {-end, clear}};
    uint32_t before = 0;
    for (const auto& [away, tint] : across) {
        const uint32_t first = mesh.vertex(from + side * away, loose_.white(), tint);
        mesh.vertex(to + side * away, loose_.white(), tint);
        // The first row has no row before it. Each later one closes a strip of two triangles with
        // the row before, which makes three strips; this needs the two points of a row to have
        // successive numbers.
        if (away != end) {
            mesh.triangle(before, before + 1, first + 1);
            mesh.triangle(before, first + 1, first);
        }
        before = first;
    }
}

// Each corner becomes two points, half a pixel inside and half a pixel outside along the ray from
// the centre, and the outer one is clear. The corners must go round a convex shape in order, and
// none may lie on the centre, where the ray has no direction.
void MapScene::Shape(std::span<const QPointF> corners, QRgb colour) {
    QPointF centre;
    for (const QPointF& corner : corners) centre += corner / double(corners.size());
    MapMesh& mesh = MeshOf({});
    const auto count = uint32_t(corners.size());
    // The mesh may hold other shapes already, so numbers count from here: corner i has its inner
    // point at first + 2 * i and its outer one just after.
    const auto first = uint32_t(mesh.vertices.size());
    for (const QPointF& corner : corners) {
        const QPointF out = corner - centre, half = out / std::hypot(out.x(), out.y()) * pixel_ / 2;
        mesh.vertex(corner - half, loose_.white(), colour);
        mesh.vertex(corner + half, loose_.white(), colour & 0xffffffu);
    }
    for (uint32_t i = 0; i < count; ++i) {
        const uint32_t here = first + 2 * i, next = first + 2 * ((i + 1) % count);
        // The inside is a fan from the first corner, so the first and last corners add no triangle
        // to it. Six corners give 4 triangles inside and 12 in the soft edge.
        if (i > 0 && i + 1 < count) mesh.triangle(first, here, next);
        mesh.triangle(here, here + 1, next + 1);
        mesh.triangle(here, next + 1, next);
    }
}

// Round enough for the joints and ends of lines.
void MapScene::Knot(QPointF centre, double width, QRgb colour) {
    QPointF corners[6];
    for (int i = 0; i < 6; ++i) {
        // Scales the hex so that it is as wide as asked from corner to corner.
        corners[i] = centre + HexLayout::kCorners[i] * (width / 2 / HexLayout::kHalfWidth);
    }
    Shape(corners, colour);
}

void MapScene::Supplies(const View& view) {
    if (!SupplyMap::instance) return;
    for (const SupplyMap::Hex& supplied : SupplyMap::instance->hexes()) {
        const QPointF at = supplied.hex->position();
        // A hex whose centre lies just outside may still reach into view, hence the margin.
        if (!view.area.adjusted(-4, -4, 4, 4).contains(at)) continue;
        Hex(at, 1, SupplyMap::Print(supplied.color).rgba());
        Hatch(at, supplied.lack);
    }
}

// The more a unit lacks, the closer the lines: nobody needs colours to tell them apart.
void MapScene::Hatch(QPointF centre, int lack) {
    // The distance between lines for each lack, which must be from 0 to 4. The last two are alike,
    // as 4 is told apart by its crossed lines.
    static constexpr double kGaps[] = {0, 2.2, 1.4, 0.9, 0.9};
    // Also keeps the gap of 0 away from the loop below, which would never end with it.
    if (lack == 0) return;
    for (const double lean : {1.0, -1.0}) {
        if (lean < 0 && lack < 4) break;  // crossed ones for who has nothing
        // Two directions at right angles, each of length 1: along the lines, at 60 degrees, and
        // from one line to the next.
        const QPointF along(0.5 * lean, 0.866), aside(0.866, -0.5 * lean);
        // Starting at half a gap keeps the spacing even across the middle. A gap of 1.4 puts lines
        // at 0.7 and 2.1 on both sides, which are 1.4 apart throughout.
        for (double at = kGaps[lack] / 2; at < HexLayout::kHalfHeight; at += kGaps[lack]) {
            // A line along the hex's diagonal is longest in the middle and loses 0.577, the
            // tangent of 30 degrees, at each end for each unit away from it. So the lines end on
            // the sides of the hex.
            const QPointF reach = along * (HexLayout::kHalfWidth - at * 0.577);
            for (const double side : {at, -at}) {
                const QPointF middle = centre + aside * side;
                Line(middle - reach, middle + reach, std::max(0.2, 1.2 * pixel_), qRgba(30, 20, 10, 130));
            }
        }
    }
}

// Under the counters
void MapScene::Overlays(const Board& board, const View& view) {
    const auto isNear = [&](const TileGO* hex) {
        return view.area.adjusted(-4, -4, 4, 4).contains(hex->position());
    };
    for (const HexCover& cover : board.overlays.covers) {
        if (!isNear(cover.hex)) continue;
        const CoverLook& look = LookOf(cover);
        Hex(cover.hex->position(), 1, look.fill);
    }
    for (const HexMark& mark : board.overlays.marks) {
        // Marks with a clear colour have no fill; signs are drawn later, by Marks.
        if (qAlpha(mark.colour) && isNear(mark.hex)) Hex(mark.hex->position(), 1, mark.colour);
    }
    // Comes after the fills, which would otherwise tint the line.
    ReachOutline(board, view);
    const bool isBlue = PlayerSettings::Instance().ColorBlindMode;
    const QRgb range = board.overlays.range.isOfCommand ? qRgb(226, 184, 92)
                       : isBlue                         ? qRgb(20, 110, 220)
                                                        : qRgb(190, 50, 36);
    QSet<QPoint> inRange;
    for (const TileGO* hex : board.overlays.range.hexes) {
        // Hexes out of view go into the set as well. Without them, their neighbours in view would
        // seem to lie on the border and get a line.
        inRange.insert({hex->tile->PosX, hex->tile->PosY});
        if (isNear(hex)) Hex(hex->position(), 1, Faint(range));
    }
    // Holes are closed for the outline only; the hexes added here get no fill.
    Surround(WithoutHoles(inRange), 0.7, range, view);
}

void MapScene::Ways(const Board& board, const View& view) {
    SupplyWay(board.overlays.supplyLine, view);
    // The way of a plane is left to Marks, which draws it above the counters.
    if (!IsPlaneSelected()) Way(board.overlays.path, view);
}

// One strong line around all that the unit can reach: pale for dark ground, with dark sides for snow.
void MapScene::ReachOutline(const Board& board, const View& view) {
    if (board.overlays.covers.empty()) return;
    QSet<QPoint> inside;
    std::vector<const TileGO*> friends;
    const auto add = [&inside](const TileGO& hex) { inside.insert({hex.tile->PosX, hex.tile->PosY}); };
    for (const HexCover& cover : board.overlays.covers) add(*cover.hex);
    const UnitGO* selected = Session::now().selectedUnitGO;
    // The covers need not hold the unit's own hex, and without it the outline could run around the
    // unit too.
    if (selected && selected->tileGO) add(*selected->tileGO);
    // Friends who stand in the way are passed, so they leave no holes.
    for (const auto& unitGO : board.units().objects()) {
        if (!selected || !unitGO->tileGO || !AreOwnersAllied(*selected->unit, *unitGO->unit)) continue;
        const Tile& tile = *unitGO->tileGO->tile;
        // Two neighbours within reach are enough for a friend's hex to count as passed; with only
        // one it stays outside.
        const auto known = std::ranges::count_if(tile.neighbours, [&](const Tile* next) {
            return inside.contains({next->PosX, next->PosY});
        });
        if (known > 1) friends.push_back(unitGO->tileGO);
    }
    // Added only after the loop, so that one friend does not count as a neighbour of the next and
    // the order of the units makes no difference.
    for (const TileGO* hex : friends) add(*hex);
    AreaOutline(inside, view);
}

void MapScene::AreaOutline(const QSet<QPoint>& inside, const View& view) {
    Surround(inside, 1, kReach, view);
}

// Between two dark lines, so that it can be seen on any ground.
void MapScene::Surround(const QSet<QPoint>& inside, double strength, QRgb colour, const View& view) {
    std::vector<QLineF> sides;
    for (const QPoint hex : inside) {
        const QPointF centre = HexLayout::Centre(hex.x(), hex.y());
        if (!view.area.adjusted(-4, -4, 4, 4).contains(centre)) continue;
        for (int side = 0; side < 6; ++side) {
            // A side between two hexes of the set is skipped by both, so only the outer border and
            // the rims of holes remain.
            if (inside.contains(HexLayout::Neighbour(hex.x(), hex.y(), side))) continue;
            // Side n runs from corner n - 1 to corner n: side 0 from 5 to 0, side 3 from 2 to 3.
            sides.emplace_back(centre + HexLayout::kCorners[(side + 5) % 6],
                               centre + HexLayout::kCorners[side]);
        }
    }
    // At 4 pixels per unit and a scale of 1, the line is 2.4 / 4 = 0.6 units wide, or 0.42 with a
    // strength of 0.7. Close up it does not get thinner than 0.26 times the strength.
    const double width = strength * std::max(0.26, 2.4 * std::max(1.0, view.scale) / view.pixels);
    // All dark lines come before the first bright one, or the rim of one side would cover the end
    // of another. The rim is made opaque so that overlaps of lines and knots do not show as darker
    // spots.
    for (const auto& [wide, tint] : {std::pair(width * 2.1, kRim | 0xff000000u), std::pair(width, colour)}) {
        for (const QLineF& side : sides) {
            Line(side.p1(), side.p2(), wide, tint);
            // The sides run the same way round each hex, so along a closed border each joint is
            // the start of a side, and a knot there is enough.
            Knot(side.p1(), wide, tint);
        }
    }
}

void MapScene::SupplyWay(const SupplyLine& line, const View& view) {
    const double width = std::max(0.55, 3.5 / view.pixels);
    // The whole rim first, then the whole line, so that no step's rim cuts across the one before.
    for (const bool isRim : {true, false}) {
        const QRgb colour = isRim ? kRim : line.isCut ? qRgb(190, 50, 36) : qRgb(226, 184, 92);
        const double wide = isRim ? width * 1.6 : width;
        for (size_t i = 1; i < line.hexes.size(); ++i) {
            const QPointF from = line.hexes[i - 1]->position(), to = line.hexes[i]->position();
            // Successive hexes are normally a column apart at most. A wider step goes from one
            // edge of the map to the other and would draw a line across all of it.
            if (std::abs(from.x() - to.x()) > 2 * HexLayout::kColumnStep) continue;  // over the seam
            Line(from, to, wide, colour);
            Knot(to, wide * 1.15, colour);
        }
    }
}

void MapScene::Way(const std::vector<TileGO*>& path, const View& view) {
    if (path.size() < 2) return;
    // 3.5 pixels wide from afar: at 5 pixels per unit that is 0.7 units. From about 6.4 pixels per
    // unit on, 0.55 units is more and holds.
    const double width = std::max(0.55, 3.5 / view.pixels);
    for (const bool isRim : {true, false}) {
        const QRgb colour = isRim ? kRim : kPale;
        const double wide = isRim ? width * 1.7 : width;
        for (size_t i = 1; i < path.size(); ++i) {
            const QPointF from = path[i - 1]->position(), to = path[i]->position();
            if (std::abs(from.x() - to.x()) > 2 * HexLayout::kColumnStep) continue;  // over the seam
            const bool isLast = i + 1 == path.size();
            // The first step begins beside the counter.
            const QPointF start = i == 1 ? from + (to - from) * 0.42 : from;
            // The last step ends early to leave room for the head. On a way of a single step of 10
            // units, the line runs from 4.2 to 8.
            Line(start, isLast ? to - (to - from) * 0.2 : to, wide, colour);
            Knot(start, wide * 1.15, colour);
            if (!isLast) continue;
            const QPointF way = (to - from) / std::hypot((to - from).x(), (to - from).y());
            const QPointF side(-way.y(), way.x());
            const double size = wide * 1.7;
            // The tip goes a little beyond the middle of the hex, by 0.35 of the size, and the
            // base lies one size before it. The rim's head is larger by the same 1.7 as its line,
            // so it shows all round.
            const QPointF head[] = {to + way * size * 0.35, to - way * size + side * size,
                                    to - way * size - side * size};
            Shape(head, colour);
        }
    }
}

// On the minimap a pin would hide a province.
void MapScene::SmallObjectives() {
    for (const auto& [hex, isMajor] : VPindicators) {
        // The pale disc leaves a rim of 1.5 pixels around the coloured one.
        Knot(hex->position(), 10 * pixel_, kPale);
        Knot(hex->position(), 7 * pixel_, isMajor ? kMajor : kSecondary);
    }
}

// Above the counters
void MapScene::Marks(const Board& board, const View& view) {
    // A map without names, such as a small one, gets the objectives and none of the marks below.
    if (view.scale == 0) return SmallObjectives();
    if (IsPlaneSelected()) Way(board.overlays.path, view);
    const SelectionMark& selection = board.overlays.selection;
    const UnitGO* selected = Session::now().selectedUnitGO;
    // The ring is hidden while the unit moves.
    if (selection.isShown && selected && !selected->isMoving) {
        const bool isStrong = PlayerSettings::Instance().MoreContrastSelectedUnit ||
                              selected->tileGO->tile->enumSeason == TileSeason::WINTER;
        Picture(
            Assets::FindSprite(isStrong ? "UI/Marks/Selected unit more contrast" : "UI/Marks/Selected unit"),
            {selected->position.toPointF(), CounterWidth() * 1.25 * double(selection.scale), 0,
             selection.alpha});
    }
    // Around the counter, whose strength decides the fight.
    const Sprite target =
        Assets::FindSprite(board.targetMarks.areForSupplies ? "UI/Marks/Supply" : "UI/Marks/Target");
    for (const TileGO* hex : board.targetMarks.hexes)
        Picture(target, {hex->position(), CounterWidth() * 1.4, 0, 0.95f});
    for (const Handle<UnitGO>& walker : board.overlays.withWaypoints) {
        // The unit may be gone while its handle is still listed, so the handle is tested before it
        // is used.
        if (walker && walker->unit->Waypoints) Waypoints(*walker);
    }
    if (showsBuildingIcons) Buildings(view);
    // Pins: their points stand in the middle of the hex, and of the picture.
    const Sprite major = Assets::FindSprite("UI/Marks/Major VP indicator");
    const Sprite secondary = Assets::FindSprite("UI/Marks/Secondary VP indicator");
    for (const auto& [hex, isMajor] : VPindicators) {
        // Pins keep their size on the screen from afar and grow with the map close up. A major one
        // is 84 / 4 = 21 units wide at 4 pixels per unit, and 11 from about 7.6 pixels on.
        Picture(isMajor ? major : secondary,
                {hex->position(), std::max(isMajor ? 11.0 : 9.0, (isMajor ? 84 : 68) / view.pixels)});
    }
    const Sprite townRing = Assets::FindSprite("Prefabs/Highlight ring 2");
    for (const auto& ring : board.overlays.townRings.objects()) {
        Picture(townRing, {ring->hex->position(), std::max(6.2, 40 / view.pixels) * double(ring->scale),
                           double(ring->degrees)});
    }
    for (const auto& [hex, turns] : board.overlays.countdowns) {
        const double high = std::max(2.4, 22 / view.pixels);
        Text(QString::number(turns), {hex->position() + QPointF(1, 1), high}, 48, kPale, kRim);
    }
    for (const HexMark& mark : board.overlays.marks) {
        // Marks without a sign have had their colour from Overlays already.
        if (mark.sign.isEmpty() || !view.area.adjusted(-4, -4, 4, 4).contains(mark.hex->position())) continue;
        Picture(Assets::FindSprite("UI/" + mark.sign),
                {mark.hex->position() + mark.place.toPointF(), std::max(1.9, 16 / view.pixels)});
    }
    QSet<QPoint> brush;
    for (const TileGO* hex : board.overlays.brush) brush.insert({hex->tile->PosX, hex->tile->PosY});
    // An empty brush has no sides and draws nothing.
    AreaOutline(brush, view);
    for (const auto& text : board.floatingTexts.objects()) Rising(*text, view);
}

void MapScene::Buildings(const View& view) {
    const Session& session = Session::now();
    for (const auto* hexes : {&session.listOfAllBridgesOnTheMap, &session.victoryPoints}) {
        for (const TileGO* hex : *hexes) {
            // The icon stands 3 units north of the middle, and the test of the view uses that
            // raised place.
            const QPointF at = hex->position() + QPointF(0, 3);
            if (!HasBuildingIcon(*hex->tile) || !view.area.adjusted(-4, -4, 4, 4).contains(at)) continue;
            Picture(GetBuildingIcon(*hex->tile), {at, std::max(3.6, 26 / view.pixels)});
        }
    }
}

void MapScene::Waypoints(const UnitGO& walker) {
    const Sprite disc = Assets::FindSprite("UI/Marks/Waypoint");
    QPointF from = walker.position.toPointF();
    int number = 0;
    // Lines first, from where the unit is now; the discs of the second loop then cover the joints.
    // Each place must hold at least a column and a row.
    for (const std::vector<int32_t>& place : *walker.unit->Waypoints) {
        const QPointF to = HexLayout::Centre(place[0], place[1]);
        Line(from, to, 0.75, kRim);
        Line(from, to, 0.42, qRgb(226, 184, 92));
        from = to;
    }
    for (const std::vector<int32_t>& place : *walker.unit->Waypoints) {
        const QPointF at = HexLayout::Centre(place[0], place[1]);
        Picture(disc, {at, 2.2});
        // Counted up before use, so the first waypoint bears a 1.
        Text(QString::number(++number), {at, 1.5}, 34, kInk, 0);
    }
}

void MapScene::Rising(const FloatingText& text, const View& view) {
    const QPointF at = text.position.toPointF();
    // The margin is wider than for hexes, since a text reaches far to both sides of its middle.
    if (text.HasEnded() || text.scale <= 0 || !view.area.adjusted(-9, -9, 9, 9).contains(at)) return;
    if (text.sprite) {
        // Widths are in units of the map, so these pictures shrink with it from afar.
        const double wide = text.sprite.name == "Explosion" ? 6.0 : 2.4;
        Picture(text.sprite, {at, wide * double(text.scale), double(text.degrees), text.alpha});
        return;
    }
    // Words get a pale rim, other texts a dark one.
    Text(text.text, {at, double(text.high * text.scale), 0, text.alpha}, 48, text.color.rgba(),
         text.looks == FloatingText::Looks::Word ? kPaper : kPale);
}

// At the counter's upper left corner: an arrow for who can still move, swords for who can attack, a moon for
// who sleeps.
void MapScene::Orders(const UnitGO& unitGO, const View& view, double width, float alpha) {
    const CounterLook& look = unitGO.look();
    const double fine = std::max(1.0, view.scale);
    // On a fine screen with a scale of 2 the counter must be 96 pixels wide.
    if (width * view.pixels < kMarksFrom * fine) return;
    // At a scale of 1, a counter of 50 pixels gets marks of 12, and one of 100 would get 24 but
    // stops at 16.
    const double size = std::min(width * 0.24, kLargestMark * fine * pixel_);
    // Half a size is added because pictures are placed by their middle: the first mark's left edge
    // lies at -0.46 of the width.
    QPointF at = unitGO.position.toPointF() + QPointF(-0.46 * width + size / 2, 0.37 * width);
    const auto mark = [&](const char* sign) {
        Picture(Assets::FindSprite(QString("UI/Marks/") + sign), {at, size, 0, alpha});
        at.rx() += size * 0.95;
    };
    // Sleep stands alone, even if the unit could move or attack.
    if (look.isAsleep) return mark("Asleep");
    if (look.canMove) mark("Can move");
    if (look.canAttack) mark("Can attack");
}

// Hit points: as large as can be read, on a plate that is as wide as they are.
void MapScene::Strength(const UnitGO& unitGO, const View& view, double width, float alpha) {
    const CounterLook& look = unitGO.look();
    if (look.HP.isEmpty()) return;
    QFont font = font_;
    font.setWeight(QFont::Medium);
    // A counter of 50 pixels would get figures of 10 and is raised to 13; one of 100 gets 20. The
    // font is set in pixels of the screen, so the text is drawn as large as it was written.
    font.setPixelSize(
        int(std::lround(std::max(kLeastStrength * std::max(1.0, view.scale), width * view.pixels * 0.2))));
    const auto found =
        loose_.FindText(look.HP, font, look.isCore ? qRgb(255, 214, 110) : kPale, kPale & 0xffffffu);
    // Only ever set here, so a later text that fits does not hide that this one is missing.
    isFull_ |= !found;
    if (!found) return;
    const QSizeF size = QSizeF(found->size()) * pixel_;
    const QPointF centre = unitGO.position.toPointF() + QPointF(0, -0.38 * width);
    const double high = font.pixelSize() * 0.98 * pixel_;
    // The plate is a thick level line as long as the text, nearly as thick as the font is high. It
    // comes before the letters, which must lie on it.
    Line(centre - QPointF(size.width() / 2, 0), centre + QPointF(size.width() / 2, 0), high,
         Tinted(QColor(20, 25, 30, 240), alpha));
    Letters(*found, centre - QPointF(size.width(), size.height()) / 2, view, alpha);
}

void MapScene::CounterDetails(const UnitGO& unitGO, const View& view, double width, float alpha) {
    const CounterLook& look = unitGO.look();
    const QPointF centre = unitGO.position.toPointF();
    // Places are shares of the counter's width from its middle, with y to the north, so the whole
    // counter scales together. At a width of 8, an x of 0.43 is 3.44 units to the east.
    const auto at = [&](double x, double y) { return centre + QPointF(x, y) * width; };
    const auto badge = [&](const Sprite& sprite, double x, double y, double size) {
        Picture(sprite, {at(x, y), width * size, 0, alpha});
    };
    const auto number = [&](const QString& text, double x, double y, double size, QRgb ink) {
        Text(text, {at(x, y), width * size, 0, alpha}, 30, ink, kRim);
    };
    badge(look.coreOutline, 0, 0, 1.04);
    badge(look.secondUnit, 0.43, 0.4, 0.2);
    badge(look.heroBadge, 0.41, 0.14, 0.2);
    badge(look.politicalBadge, -0.41, 0.14, 0.19);
    badge(look.rank, -0.4, -0.03, 0.15);
    if (look.hasActions) Orders(unitGO, view, width, alpha);
    Strength(unitGO, view, width, alpha);
    const std::pair<QColor, double> states[] = {{look.morale, 0.3}, {look.fuel, 0.2}, {look.ammo, 0.1}};
    for (const auto& [colour, x] : states) {
        // An invalid colour means that there is nothing to tell about this state, and its place
        // stays empty.
        if (colour.isValid()) Hex(at(x, 0.32), width * 0.018, Tinted(colour, alpha));
    }
    // Digits are 0.17 * 0.7 = 0.119 of the width high, so at a scale of 1 they reach 11 pixels on
    // a counter about 93 pixels wide. On a smaller one the numbers, the ship's name and the
    // options are left out.
    if (width * kFigure * 0.7 * view.pixels < kLeastDigit * std::max(1.0, view.scale)) return;
    number(look.number, 0, 0.34, 0.15, kPale);
    number(look.shipName, 0, -0.58, 0.15, kPale);
    // Attack on the left: men, armour, planes; reach and speed on the right.
    number(look.softAttack, -0.38, -0.125, kFigure, qRgb(238, 226, 186));
    number(look.hardAttack, -0.38, -0.235, kFigure, qRgb(250, 176, 132));
    number(look.airAttack, -0.26, -0.235, kFigure, qRgb(170, 212, 246));
    number(look.range, 0.4, -0.125, kFigure, qRgb(238, 226, 186));
    number(look.movement, 0.4, -0.235, kFigure, qRgb(190, 236, 176));
    for (size_t i = 0; i < look.options.size(); ++i) {
        // Each step is as wide as a badge, so they stand in a row without gaps: the third is at
        // -0.43 + 0.26 = -0.17.
        badge(look.options[i], -0.43 + 0.13 * double(i), 0.43, 0.13);
    }
}
