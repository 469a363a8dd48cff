/*
 * Draws the commander's aids in layers: supplies, then coloured hexes with their outlines, then
 * ways, and after the counters the marks, pins, signs and rising texts. What to show is read anew
 * at each call from the board's overlays, the current selection and the settings; nothing is kept
 * here between calls. Most sizes are the larger of a length on the map and a number of pixels, so
 * that things grow with the map when it is near and stay readable when it is far. Lines are mostly
 * drawn twice, first a wide dark rim and then the colour on top.
 */
#include "view/drawn_overlays.h"

#include "battle/on_the_map.h"
#include "battle/selection.h"
#include "board/board.h"
#include "core/content/mod_pictures.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_layout.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "view/building_icons.h"
#include "view/drawn_counters.h"
#include "view/objective_marks.h"
#include "view/supply_map.h"
#include "view/word_place.h"

#include <QLineF>
#include <QSet>

#include <cmath>

namespace {

constexpr QRgb kReach = 0xfffff3c4;
constexpr QRgb kMajor = 0xffc24624, kSecondary = 0xff3f6c93;  // the colours of their pins

// Swaps the colour's own opacity for 0x2c, which is 44 of 255 or about a sixth.
QRgb Faint(QRgb colour) {
    return (colour & 0xffffffu) | 0x2c000000u;
}

// Adds hexes that are surrounded by others, such as the one on which the gun itself stands.
QSet<QPoint> WithoutHoles(QSet<QPoint> hexes) {
    // Each hex proposes its neighbour on side 0. Side 3 of that neighbour isn't asked about,
    // because it leads back to the hex itself. All questions go to the untouched copy, so a filled
    // hole can't help to fill the next one: a gap of two hexes stays open, as each of them misses
    // the other.
    const auto neighbour = [](QPoint hex, int side) { return HexLayout::Neighbour(hex.x(), hex.y(), side); };
    const QSet<QPoint> before = hexes;
    for (const QPoint hex : before) {
        const QPoint next = neighbour(hex, 0);
        const auto isInside = [&](int side) { return before.contains(neighbour(next, side)); };
        if (isInside(0) && isInside(1) && isInside(2) && isInside(4) && isInside(5)) hexes.insert(next);
    }
    return hexes;
}

// `way` is compared with the end of a cover's name, so names may differ in what comes before it.
struct CoverLook {
    const char* way;
    QRgb fill;
};
// The last entry must remain the general one: LookOf leaves it out of the search and falls back on
// it when no other fits.
constexpr CoverLook kCovers[] = {
    {"deploy", qRgba(58, 118, 178, 95)},        {"move horse", qRgba(150, 112, 52, 52)},
    {"move motorized", qRgba(62, 116, 96, 52)}, {"move mechanized", qRgba(96, 92, 122, 52)},
    {"move", qRgba(70, 122, 58, 46)},
};

// A plane flies over other units and may end above one, so its way is drawn over their counters.
bool IsPlaneSelected() {
    const UnitGO* selected = Selection::now().selectedUnitGO;
    return selected && selected->unit->Type == UnitTypes::Plane;
}

const CoverLook& LookOf(const HexCover& cover) {
    static constexpr CoverLook kOutOfFuel{"", qRgba(196, 42, 30, 100)};
    if (cover.isOutOfFuel) return kOutOfFuel;
    return *std::find_if(std::begin(kCovers), std::end(kCovers) - 1, [&](const CoverLook& look) {
        return cover.look.text().endsWith(QLatin1String(look.way));
    });
}

}  // namespace

// The hatching comes after the hex's colour, which would otherwise cover it.
void DrawnOverlays::DrawSupplies() {
    if (!SupplyMap::instance) return;
    for (const SupplyMap::Hex& supplied : SupplyMap::instance->FindHexes()) {
        const QPointF at = supplied.hex->position();
        if (!pen_.Sees(at)) continue;
        pen_.Hex(at, 1, SupplyMap::Print(supplied.color).rgba());
        Hatch(at, supplied.lack);
    }
}

// The more supplies a unit lacks, the closer the lines: nobody needs colours to tell them apart.
void DrawnOverlays::Hatch(QPointF centre, int lack) {
    // Indexed by `lack`, which must lie between 0 and 4. A gap of 0 would keep the loop below from
    // ending, hence the early return. The last two gaps are equal, since at 4 the second set of
    // lines makes the difference.
    static constexpr double kGaps[] = {0, 2.2, 1.4, 0.9, 0.9};
    if (lack == 0) return;
    for (const double lean : {1.0, -1.0}) {
        if (lean < 0 && lack < 4) break;  // crossed lines for a unit that has nothing left
        // `along` has a length of 1 and leans 60 degrees from the horizontal; `aside` stands at a
        // right angle to it.
        const QPointF along(0.5 * lean, 0.866), aside(0.866, -0.5 * lean);
        // Starting at half a gap and drawing on both sides of the centre keeps the spacing even:
        // with a gap of 1.4 the lines lie at -2.1, -0.7, 0.7 and 2.1.
        for (double at = kGaps[lack] / 2; at < HexLayout::kHalfHeight; at += kGaps[lack]) {
            // 0.577 is the tangent of 30 degrees. Shortening the line by that much for each unit
            // away from the centre lets it end at the hex's outline.
            const QPointF reach = along * (HexLayout::kHalfWidth - at * 0.577);
            for (const double side : {at, -at}) {
                const QPointF middle = centre + aside * side;
                pen_.Line(middle - reach, middle + reach, std::max(0.2, 1.2 * pen_.pixel()),
                          qRgba(30, 20, 10, 130));
            }
        }
    }
}

void DrawnOverlays::Cover(const HexCover& cover) {
    const QPointF at = cover.hex->position();
    // A mod's picture takes the place of the fill altogether, for planes too. Without fuel it is
    // tinted red and made fainter.
    if (const Sprite picture = ModContent::moddedTilesGraphics.find(cover.look.text())) {
        MapPen::Place place{at, HexLayout::kHalfWidth * 2};
        if (cover.isOutOfFuel) place.tint = qRgb(255, 0, 0), place.alpha = 0.4f;
        return pen_.Picture(picture, place);
    }
    // A plane's reach covers half a continent, which keeps its colours: the outline tells where the reach
    // ends.
    if (cover.isOutOfFuel || !IsPlaneSelected()) pen_.Hex(at, 1, LookOf(cover).fill);
}

// Under the counters
void DrawnOverlays::DrawHexes(const Board& board) {
    const auto isNear = [&](const TileGO* hex) { return pen_.Sees(hex->position()); };
    for (const HexCover& cover : board.overlays.covers) {
        if (isNear(cover.hex)) Cover(cover);
    }
    // A mark with a wholly transparent colour has nothing to paint here; its sign, if it has one,
    // comes later in Signs.
    for (const HexMark& mark : board.overlays.marks) {
        if (qAlpha(mark.colour) && isNear(mark.hex)) pen_.Hex(mark.hex->position(), 1, mark.colour);
    }
    ReachOutline(board);
    const bool isBlue = PlayerSettings::Instance().ColorBlindMode;
    const QRgb range = board.overlays.range.isOfCommand ? qRgb(226, 184, 92)
                       : isBlue                         ? qRgb(20, 110, 220)
                                                        : qRgb(190, 50, 36);
    QSet<QPoint> inRange;
    // Hexes out of view are still added to the set. Otherwise the outline would treat the edge of
    // the screen as the edge of the range.
    for (const TileGO* hex : board.overlays.range.hexes) {
        inRange.insert({hex->tile->PosX, hex->tile->PosY});
        if (isNear(hex)) pen_.Hex(hex->position(), 1, Faint(range));
    }
    Surround(WithoutHoles(inRange), 0.7, range);
}

void DrawnOverlays::DrawWays(const Board& board) {
    SupplyWay(board.overlays.supplyLine);
    // For a plane, DrawMarks draws the path instead, above the counters.
    if (!IsPlaneSelected()) Way(board.overlays.path);
}

// One strong line around all hexes that the unit can reach: pale for dark ground, with dark sides for snow.
void DrawnOverlays::ReachOutline(const Board& board) {
    if (board.overlays.covers.empty()) return;
    QSet<QPoint> inside;
    std::vector<const TileGO*> friends;
    const auto add = [&inside](const TileGO& hex) { inside.insert({hex.tile->PosX, hex.tile->PosY}); };
    for (const HexCover& cover : board.overlays.covers) add(*cover.hex);
    const UnitGO* selected = Selection::now().selectedUnitGO;
    // The unit's own hex may be missing from the covers and would then be ringed as a hole.
    if (selected && selected->tileGO) add(*selected->tileGO);
    // A unit may pass through friends, so they leave no holes in its reach. Planes, ships and troops are only
    // in the way of their like.
    for (const auto& unitGO : board.units().objects()) {
        if (!selected || !unitGO->tileGO || !AreOwnersAllied(*selected->unit, *unitGO->unit)) continue;
        // True if both units are of this type or neither is. A tank and a plane differ on Plane
        // and are skipped; two kinds of land troops agree on both questions below.
        const auto isLike = [&](Symbol type) {
            return (unitGO->unit->Type == type) == (selected->unit->Type == type);
        };
        if (!isLike(UnitTypes::Plane) || !isLike(UnitTypes::Boat)) continue;
        const Tile& tile = *unitGO->tileGO->tile;
        const auto known = std::ranges::count_if(tile.neighbours, [&](const Tile* next) {
            return inside.contains({next->PosX, next->PosY});
        });
        // With a single neighbour in reach the friend stands at the outer rim, where adding its
        // hex would make a bulge.
        if (known > 1) friends.push_back(unitGO->tileGO);
    }
    // Added only after all friends have been judged. Adding them at once would let one friend's
    // hex count for the next, and the result would depend on the order of the units.
    for (const TileGO* hex : friends) add(*hex);
    AreaOutline(inside);
}

void DrawnOverlays::AreaOutline(const QSet<QPoint>& inside) {
    Surround(inside, 1, kReach);
}

// A line between two dark ones, so that it can be seen on any ground.
void DrawnOverlays::Surround(const QSet<QPoint>& inside, double strength, QRgb colour) {
    // Only sides whose neighbour lies outside the set are kept, so inner sides vanish and separate
    // areas each get their own line. Side 0 runs from corner 5 to corner 0, side 1 from corner 0
    // to corner 1.
    std::vector<QLineF> sides;
    for (const QPoint hex : inside) {
        const QPointF centre = HexLayout::Centre(hex.x(), hex.y());
        if (!pen_.Sees(centre)) continue;
        for (int side = 0; side < 6; ++side) {
            if (inside.contains(HexLayout::Neighbour(hex.x(), hex.y(), side))) continue;
            sides.emplace_back(centre + HexLayout::kCorners[(side + 5) % 6],
                               centre + HexLayout::kCorners[side]);
        }
    }
    // With a strength and scale of 1, 4 pixels a unit give a width of 0.6, while at 20 the floor
    // of 0.26 replaces 0.12.
    const double width = strength * std::max(0.26, 2.4 * std::max(1.0, view_.scale) / view_.pixels);
    // The whole rim is laid before any of the colour, or the rim of one side would cut into the
    // coloured end of the next. It is made opaque so that overlapping pieces don't show as darker
    // spots.
    for (const auto& [wide, tint] : {std::pair(width * 2.1, kRim | 0xff000000u), std::pair(width, colour)}) {
        for (const QLineF& side : sides) {
            pen_.Line(side.p1(), side.p2(), wide, tint);
            // All sides run the same way round their hexes, so where one ends the next begins, and
            // a knot at the start is enough to close each joint.
            pen_.Knot(side.p1(), wide, tint);
        }
    }
}

void DrawnOverlays::SupplyWay(const SupplyLine& line) {
    const double width = std::max(0.55, 3.5 / view_.pixels);
    // The rim goes down for the whole way first, so that it never covers the colour of an earlier
    // step. Starting at 1 below, a way with fewer than two hexes draws nothing.
    for (const bool isRim : {true, false}) {
        const QRgb colour = isRim ? kRim : line.isCut ? qRgb(190, 50, 36) : qRgb(226, 184, 92);
        const double wide = isRim ? width * 1.6 : width;
        for (size_t i = 1; i < line.hexes.size(); ++i) {
            const QPointF from = line.hexes[i - 1]->position(), to = line.hexes[i]->position();
            // Over the seam of a round map.
            if (std::abs(from.x() - to.x()) > 2 * HexLayout::kColumnStep) continue;
            pen_.Line(from, to, wide, colour);
            pen_.Knot(to, wide * 1.15, colour);
        }
    }
}

void DrawnOverlays::Way(const std::vector<TileGO*>& path) {
    if (path.size() < 2 || !PlayerSettings::Instance().ShowUnitMovePath) return;
    // 0.55 on the map, but held between 3.5 and 5 pixels, the latter more on screens with a larger
    // scale. With a scale of 1 and pixels of 0.1 the width is 0.5; with pixels of 0.2 it is 0.7.
    const double width = std::clamp(0.55, 3.5 * pen_.pixel(), 5 * std::max(1.0, view_.scale) * pen_.pixel());
    for (const bool isRim : {true, false}) {
        const QRgb colour = isRim ? kRim : kPale;
        const double wide = isRim ? width * 1.7 : width;
        for (size_t i = 1; i < path.size(); ++i) {
            const QPointF from = path[i - 1]->position(), to = path[i]->position();
            // Over the seam of a round map.
            if (std::abs(from.x() - to.x()) > 2 * HexLayout::kColumnStep) continue;
            const bool isLast = i + 1 == path.size();
            // The first step begins beside the counter.
            const QPointF start = i == 1 ? from + (to - from) * 0.42 : from;
            // The last line stops a fifth of the step short, leaving the end to the arrowhead.
            pen_.Line(start, isLast ? to - (to - from) * 0.2 : to, wide, colour);
            pen_.Knot(start, wide * 1.15, colour);
            if (!isLast) continue;
            // `way` is the step's direction with a length of 1 and `side` is at a right angle to
            // it. The tip reaches a little past the hex's centre, and the two back corners lie one
            // `size` behind the centre. As `size` follows `wide`, the rim's head comes out larger
            // than the pale one on top.
            const QPointF way = (to - from) / std::hypot((to - from).x(), (to - from).y());
            const QPointF side(-way.y(), way.x());
            const double size = wide * 1.7;
            const QPointF head[] = {to + way * size * 0.35, to - way * size + side * size,
                                    to - way * size - side * size};
            pen_.Shape(head, colour);
        }
    }
}

// Dots in place of pins: on the minimap a pin would hide a province.
void DrawnOverlays::SmallObjectives() {
    for (const auto& [hex, isMajor] : VPindicators) {
        // The larger pale dot goes first and remains visible as a ring around the coloured one.
        pen_.Knot(hex->position(), 10 * pen_.pixel(), kPale);
        pen_.Knot(hex->position(), 7 * pen_.pixel(), isMajor ? kMajor : kSecondary);
    }
}

// Above the counters
void DrawnOverlays::DrawMarks(const Board& board) {
    // A scale of 0 stands for the minimap, which gets the dots and none of the other marks.
    if (view_.scale == 0) return SmallObjectives();
    if (IsPlaneSelected()) Way(board.overlays.path);
    Selection(board);
    Targets(board);
    for (const Handle<UnitGO>& walker : board.overlays.withWaypoints) {
        // The list may still name a unit that is gone or has no waypoints left.
        if (walker && walker->unit->Waypoints) Waypoints(*walker);
    }
    if (showsBuildingIcons) Buildings();
    Objectives();
    Signs(board);
    QSet<QPoint> brush;
    for (const TileGO* hex : board.overlays.brush) brush.insert({hex->tile->PosX, hex->tile->PosY});
    AreaOutline(brush);
    for (const auto& text : board.floatingTexts.objects()) Rising(*text);
}

void DrawnOverlays::Selection(const Board& board) {
    const SelectionMark& selection = board.overlays.selection;
    const UnitGO* selected = Selection::now().selectedUnitGO;
    // A moving unit goes without the mark until it stands still again.
    if (!selection.isShown || !selected || selected->isMoving) return;
    // Winter ground gets the stronger picture whatever the setting says.
    const bool isStrong = PlayerSettings::Instance().MoreContrastSelectedUnit ||
                          selected->tileGO->tile->enumSeason == TileSeason::WINTER;
    pen_.Picture(
        Assets::FindSprite(isStrong ? "UI/Marks/Selected unit more contrast" : "UI/Marks/Selected unit"),
        {selected->position.toPointF(), CounterWidth() * 1.25 * double(selection.scale), 0, selection.alpha});
}

// Each mark surrounds a counter and leaves its strength readable, which decides the fight.
void DrawnOverlays::Targets(const Board& board) {
    const Sprite target =
        Assets::FindSprite(board.targetMarks.areForSupplies ? "UI/Marks/Supply" : "UI/Marks/Target");
    for (const TileGO* hex : board.targetMarks.hexes)
        pen_.Picture(target, {hex->position(), CounterWidth() * 1.4, 0, 0.95f});
}

// Pins: their points stand in the middle of the hex, and of the picture.
void DrawnOverlays::Objectives() {
    const Sprite major = Assets::FindSprite("UI/Marks/Major VP indicator");
    const Sprite secondary = Assets::FindSprite("UI/Marks/Secondary VP indicator");
    for (const auto& [hex, isMajor] : VPindicators) {
        // A major pin is 11 units wide when near and at least 84 pixels when far: at 4 pixels a
        // unit that makes 21 units. The change comes at about 7.6 pixels a unit.
        pen_.Picture(isMajor ? major : secondary,
                     {hex->position(), std::max(isMajor ? 11.0 : 9.0, (isMajor ? 84 : 68) / view_.pixels)});
    }
}

// Rings around towns, turns until something comes, and what else marks a hex.
void DrawnOverlays::Signs(const Board& board) {
    const Sprite townRing = Assets::FindSprite("Prefabs/Highlight ring 2");
    for (const auto& ring : board.overlays.townRings.objects()) {
        pen_.Picture(townRing, {ring->hex->position(), std::max(6.2, 40 / view_.pixels) * double(ring->scale),
                                double(ring->degrees)});
    }
    for (const auto& [hex, note] : board.overlays.townNotes) {
        // A note must not be empty, since its first character decides: words are smaller and
        // centred sideways, numbers larger and set off to one side.
        const bool isWord = !note.front().isDigit();
        const double high = isWord ? std::max(1.7, 17 / view_.pixels) : std::max(2.4, 22 / view_.pixels);
        pen_.Text(note, {hex->position() + (isWord ? QPointF(0, 1.6) : QPointF(1, 1)), high}, 48, kPale,
                  kRim);
    }
    for (const HexMark& mark : board.overlays.marks) {
        // Marks without a sign are only colours, which DrawHexes has already painted.
        if (mark.sign.isEmpty() || !pen_.Sees(mark.hex->position())) continue;
        pen_.Picture(Assets::FindSprite("UI/" + mark.sign),
                     {mark.hex->position() + mark.place.toPointF(), std::max(1.9, 16 / view_.pixels)});
    }
}

void DrawnOverlays::Buildings() {
    const auto show = [this](const TileGO& hex) {
        const QPointF at = hex.position() + QPointF(0, 3);
        // The icon sits 3 units off the hex's centre, so the view is asked about the icon's place
        // and not the hex's.
        if (!HasBuildingIcon(*hex.tile) || !pen_.Sees(at)) return;
        pen_.Picture(GetBuildingIcon(*hex.tile), {at, std::max(3.6, 26 / view_.pixels)});
    };
    for (const TileGO* bridge : OnTheMap::now().bridges) show(*bridge);
    for (const Tile* town : Towns::now().victoryPoints) show(*town->tileGO);
}

void DrawnOverlays::Waypoints(const UnitGO& walker) {
    const Sprite disc = Assets::FindSprite("UI/Marks/Waypoint");
    QPointF from = walker.position.toPointF();
    int number = 0;
    // The lines start where the unit is now and run through the places in order. Each place needs
    // its column and row as the first two numbers.
    for (const std::vector<int32_t>& place : *walker.unit->Waypoints) {
        const QPointF to = HexLayout::Centre(place[0], place[1]);
        pen_.Line(from, to, 0.75, kRim);
        pen_.Line(from, to, 0.42, qRgb(226, 184, 92));
        from = to;
    }
    // A second round, so that the discs and their numbers, which count from 1, lie over all the
    // lines.
    for (const std::vector<int32_t>& place : *walker.unit->Waypoints) {
        const QPointF at = HexLayout::Centre(place[0], place[1]);
        pen_.Picture(disc, {at, 2.2});
        pen_.Text(QString::number(++number), {at, 1.5}, 34, kInk, 0);
    }
}

void DrawnOverlays::Rising(const FloatingText& text) {
    // The margin of 9 keeps a text whose own position is just out of view, as its letters may
    // still reach in.
    if (text.HasEnded() || text.scale <= 0 || !pen_.Sees(text.position.toPointF(), 9)) return;
    // The place to draw at is worked out from the visible area and the panels, and may differ from
    // the text's own position.
    const QPointF at = PlaceToRead(text, view_.area, view_.panels);
    if (text.sprite) {
        const double wide = text.sprite.name == "Explosion" ? 6.0 : 2.4;
        pen_.Picture(text.sprite, {at, wide * double(text.scale), double(text.degrees), text.alpha});
        return;
    }
    pen_.Text(text.text, {at, double(HighNow(text) * text.scale), 0, text.alpha}, 48, text.color.rgba(),
              text.looks == FloatingText::Looks::Word ? kPaper : kPale);
}
