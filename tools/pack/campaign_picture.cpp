/*
 * Paints the map of a scenario as a picture for the campaign menu. The constructor finds the towns
 * and then chooses the view, which fixes the image's size and the two values that join map and
 * picture, origin_ and scale_; all drawing depends on them. The ground is computed pixel by pixel
 * from the hexes around, and rivers, arrows and names are painted over it. The shapes of the
 * arrows are handed on to the names, which keep out of their way.
 */
#include "campaign_picture.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "generator/terrain/noise.h"

#include <QPainter>
#include <QPainterPath>
#include <QRegularExpression>

#include <cmath>

namespace {

// The sizes at which the campaign menu shows these pictures.
constexpr QSize kBattleSize(1200, 600), kWholeMapSize(1920, 1320);  // a whole continent needs fine lines

// The land is coloured by side: nations of one side have no front between them.
struct Side {
    const char* faction;
    // Ink fills the arrows of a side's troops, wash tints its land.
    QColor ink, wash;
};
const Side kSides[] = {{"Axis", "#33383c", "#a9aaa3"},
                       {"Allies", "#2f5475", "#9fb0b4"},
                       {"Communists", "#97352a", "#d3a083"},
                       {"", "#6d6350", "#e3d9bd"}};  // all others
// The last entry of kSides, which takes whoever matches no other. It also ends the search in
// SideOf and gives spotAt the size of its sums, so it must follow the table when that grows.
constexpr int kOthers = 3;

// An index into kSides. Land without owner and players of a faction that is not listed both end at
// kOthers, so there is no front between them.
int SideOf(const Player* player) {
    int side = 0;
    while (side < kOthers && (!player || player->Faction != kSides[side].faction)) ++side;
    return side;
}

float HeightOf(const Tile& tile) {
    const QString& name = tile.Name.text();
    return tile.Type == "Mountain" ? 1.0f : name.startsWith("Hill") ? 0.45f : 0.0f;
}

QPointF CentreOf(const Tile& tile) {
    return HexLayout::Centre(tile.PosX, tile.PosY);
}

// Keeps references to the scenario, the base map and the game, and pointers to tiles, so all of
// these must outlive it.
class Picture {
  public:
    Picture(const Scenario& scenario, const BaseMap& base, const GameData& game, PictureArea area)
        : scenario_(scenario), base_(base), game_(game), map_(*game.map), area_(area) {
        for (const auto& tile : map_.TilesTable) {  // a town's port and works bear the town's name, too
            // One tile stands for a town: the first with its name, until a primary objective of
            // that name takes its place. Distances, arrows and labels all start from this tile.
            if (!tile->CityName.isEmpty() && (tile->PrimaryObjective || !towns_.contains(tile->CityName)))
                towns_[tile->CityName] = tile.get();
        }
        // Comes last, as it looks up the objectives in towns_.
        frame();
    }

    QImage draw() {
        // Writes the pixels of image_ directly, so it comes before a painter is opened on it.
        ground();
        QPainter painter(&image_);
        painter.setRenderHint(QPainter::Antialiasing);
        rivers(painter);
        // The picture of a whole map stands for many wars, so it has no arrows.
        names(painter, area_ == PictureArea::Battle ? arrows(painter) : QPainterPath());
        return image_;
    }

  private:
    static constexpr double kEdge = 0.03;  // share of the width that is free beside an objective's name

    // Chooses the part of the map to show: the objectives and the troops around them.
    void frame() {
        const QRectF all = HexLayout::MapArea(map_.SizeX, map_.SizeY);
        QRectF shown = all;
        const QStringList towns = area_ == PictureArea::Battle ? storyTowns() : QStringList();
        if (!towns.isEmpty()) {
            // Three tenths of the map's longer side are added all around, so the troops near the
            // towns come into view.
            const double margin = 0.3 * std::max(all.width(), all.height());
            shown = areaOf(towns).adjusted(-margin, -margin, margin, margin);
        }
        const QStringList aims = aimedAt();
        QSize pixels = area_ == PictureArea::Battle ? kBattleSize : kWholeMapSize;
        double shape = double(pixels.width()) / pixels.height();
        // Wide enough for the shown part in both directions, but no wider than the map allows. At
        // shape 2 a part of 40 by 30 asks for 60; a map of 100 by 25 allows 50.
        const double width =
            std::min({std::max(shown.width(), shown.height() * shape), all.width(), all.height() * shape});
        // On a narrow map, objectives that lie far above each other ask for a taller picture.
        if (const double least = areaOf(aims).height() + 4 * kEdge * width; area_ == PictureArea::Battle) {
            // With a width of 50 and a least height of 31.25 the shape becomes 1.6, and the
            // picture 960 by 600 pixels. The least height holds twice the free edge that countAims
            // demands above and below.
            shape = std::clamp(width / least, 1.2, shape);
            pixels.setWidth(int(pixels.height() * shape));
        }
        image_ = QImage(pixels, QImage::Format_RGB32);
        wide_ = pixels.width();
        tall_ = pixels.height();
        const QSizeF size(width, width / shape);
        // The battle may reach further than the picture, which then shows as many of the objectives as it
        // can.
        std::vector<QRectF> views{around(shown.center(), size)};
        // Further views are centred between two objectives, or on a single one when both are the
        // same.
        for (const QString& one : aims) {
            for (const QString& other : aims) views.push_back(around(areaOf({one, other}).center(), size));
        }
        const auto count = [this](const QRectF& view) { return countAims(view); };
        // The first of equals wins, so the view around the battle stays unless another shows more
        // objectives. The top of a map rectangle is its south, as y grows to the north there.
        origin_ = std::ranges::max_element(views, {}, count)->topLeft();
        scale_ = wide_ / size.width();
    }
    // A part of the map, moved where it would reach beyond the edges.
    QRectF around(QPointF middle, QSizeF size) const {
        const QRectF all = HexLayout::MapArea(map_.SizeX, map_.SizeY);
        // Where the view is longer than the map, both limits become the map's edge, and the view
        // starts there. Without the inner max the upper limit could fall below the lower one,
        // which clamp does not allow.
        const auto within = [](double centre, double length, double from, double to) {
            return std::clamp(centre - length / 2, from, std::max(from, to - length));
        };
        return {{within(middle.x(), size.width(), all.left(), all.right()),
                 within(middle.y(), size.height(), all.top(), all.bottom())},
                size};
    }
    // Counts the objectives that keep 3% of the view's width free on all four sides, so that a
    // town at the very edge, where its name has no room, does not count.
    ptrdiff_t countAims(const QRectF& shown) const {
        const QStringList aims = aimedAt();
        const double edge = kEdge * shown.width();
        const QRectF inside = shown.adjusted(edge, edge, -edge, -edge);
        return std::ranges::count_if(
            aims, [&](const QString& town) { return inside.contains(CentreOf(*towns_[town])); });
    }
    // A single town gives a rectangle without size but with the right centre, which is what frame
    // needs when it pairs a town with itself.
    QRectF areaOf(const QStringList& towns) const {
        QPolygonF points;
        for (const QString& town : towns) points << CentreOf(*towns_[town]);
        return points.boundingRect();
    }
    // The towns of the goals must exist on the map, as their tiles are used without a check. A
    // town in two goals is listed twice and weighs double in countAims.
    QStringList aimedAt() const {
        QStringList towns;
        for (const auto& goal : scenario_.goals) towns << goal.towns;
        return towns;
    }
    // What the battle is about: the objectives, and the larger towns that the briefing names.
    QStringList storyTowns() const {
        QStringList towns = aimedAt();
        const QString briefing = scenario_.fact("description");
        for (const auto& town : base_.towns) {
            // Whole words only, so a short name is not found inside a longer one. Escaping makes
            // dots and brackets in a name stand for themselves.
            const QRegularExpression name("\\b" + QRegularExpression::escape(town.name) + "\\b");
            if (town.rank <= 2 && !towns.contains(town.name) && towns_.contains(town.name) &&
                briefing.contains(name))
                towns << town.name;
        }
        return towns;
    }
    // Turns y round, as pictures count downwards. With the origin at (10, 20), scale 8 and a
    // height of 600, the place (15, 30) lands on (40, 520); toMap leads back.
    QPointF toPicture(QPointF at) const {
        return {(at.x() - origin_.x()) * scale_, tall_ - (at.y() - origin_.y()) * scale_};
    }
    QPointF toMap(QPointF at) const {
        return {at.x() / scale_ + origin_.x(), (tall_ - at.y()) / scale_ + origin_.y()};
    }

    // The ground under one pixel. As spotAt leaves them, land, height and wood are shares from 0
    // to 1, and above 0.5 of land a pixel is drawn as dry. The defaults mean open sea.
    struct Spot {
        float land = 0, height = 0, wood = 0;
        int side = kOthers;
    };
    // Moves a place a little, so that coasts, woods and fronts don't follow the edges of hexes.
    static QPointF astray(QPointF at) {
        // A fixed seed gives the same coasts at each drawing. The noise is taken at places of the
        // map, in tenths of a unit because it wants whole numbers, and with another pattern for
        // each axis so that x and y stray independently.
        constexpr int32_t kSeed = 1941;
        constexpr double kWay = 2.2;
        const QPointF place = at * 10;
        const auto shift = [&place](float pattern) {
            return kWay * (SampleSeedNoise(kSeed, int(place.x()), int(place.y()), 0.016f, pattern) - 0.5f);
        };
        return at + QPointF(shift(0), shift(5000));
    }

    // The ground at a place: a mix of the hexes around it.
    Spot spotAt(QPointF at) const {
        constexpr float kSoftness = 11;
        Spot spot;
        float sides[kOthers + 1] = {}, all = 0, dry = 0;
        const QPoint hex = HexLayout::HexAt(at);
        // Side -1 stands for the hex itself, 0 to 5 for its neighbours.
        for (int side = -1; side < 6; ++side) {
            const QPoint next = side < 0 ? hex : HexLayout::Neighbour(hex.x(), hex.y(), side);
            const Tile* tile = map_.FindTile(next.x(), next.y());
            if (!tile) continue;
            const QPointF way = CentreOf(*tile) - at;
            // The weight falls with the square of the distance: 1 at a hex's centre, about 0.37 at
            // 3.3 units. A larger kSoftness blurs more.
            const float weight = std::exp(-float(QPointF::dotProduct(way, way)) / kSoftness);
            // Sea adds to the whole but not to the dry part: weights of 3 on land and 1 at sea
            // make a land share of 0.75. Hexes beyond the map were left out before this, so its
            // edge does not turn into a coast.
            all += weight;
            if (tile->Type == "Sea") continue;
            dry += weight;
            spot.height += weight * HeightOf(*tile);
            spot.wood += weight * (tile->FilterType == "FilterForest" ? 1.0f : 0.0f);
            sides[SideOf(tile->terrainOwner)] += weight;
        }
        // No hex is near, so there is nothing to divide by and the place stays sea.
        if (all <= 0) return spot;
        spot.land = dry / all;
        // Divided by the whole weight and not the dry one, so heights sink towards the coast.
        spot.height /= all;
        spot.wood /= all;
        spot.side = int(std::max_element(std::begin(sides), std::end(sides)) - std::begin(sides));
        return spot;
    }

    // A share of 0 gives the first colour, 1 the other: 100 and 200 at 0.25 make 125. Shares
    // outside that range could leave the bounds of a colour, so callers limit theirs.
    static QColor mix(const QColor& one, const QColor& other, float share) {
        const auto part = [share](int a, int b) { return int(std::lround(float(a) + float(b - a) * share)); };
        return {part(one.red(), other.red()), part(one.green(), other.green()),
                part(one.blue(), other.blue())};
    }

    // Mountains are drawn as ranges with rugged crests, not hex by hex, which would look like worms.
    void raiseRanges(std::vector<Spot>& spots) const {
        // Half the width of the blur, given in map units so that ranges look alike at any scale:
        // at 10 pixels a unit it is 32, and 65 pixels are averaged.
        const int soft = int(std::lround(3.2 * scale_));
        // Each pass averages along one direction; two rounds of both give soft, nearly round
        // slopes instead of boxes.
        for (const bool isAcross : {true, false, true, false}) {
            const int length = isAcross ? wide_ : tall_, step = isAcross ? 1 : wide_;
            // Results wait here until the line is done, because the running sum must later take
            // away the same heights that it added.
            std::vector<float> line(static_cast<size_t>(length));
            for (int first = 0; first < (isAcross ? tall_ : wide_); ++first) {
                Spot* const spot = &spots[size_t(first) * size_t(isAcross ? wide_ : 1)];
                // Beyond its ends a line goes on with its last height, so slopes don't drop at the
                // picture's edge.
                const auto at = [&](int i) { return spot[std::clamp(i, 0, length - 1) * step].height; };
                float sum = 0;
                // Starts one short of a full window; the loop below adds the newest height,
                // divides, and drops the oldest. The work for a pixel thus doesn't grow with the
                // blur.
                for (int i = -soft; i < soft; ++i) sum += at(i);
                for (int i = 0; i < length; ++i) {
                    sum += at(i + soft);
                    line[size_t(i)] = sum / float(2 * soft + 1);
                    sum -= at(i - soft);
                }
                for (int i = 0; i < length; ++i) spot[i * step].height = line[size_t(i)];
            }
        }
        for (int y = 0; y < tall_; ++y) {
            for (int x = 0; x < wide_; ++x) {
                constexpr int32_t kSeed = 1939;
                const QPointF place = toMap(QPointF(x, y)) * 10;
                const float noise = SampleSeedNoise(kSeed, int(place.x()), int(place.y()), 0.008f, 0);
                // Heights are multiplied by 1.4 where the noise is 0.5 and by less on both sides,
                // down to 0.4 at 0 or 1. The lines along which it crosses 0.5 become the crests.
                spots[size_t(y) * size_t(wide_) + size_t(x)].height *= 1.4f - 2 * std::abs(noise - 0.5f);
            }
        }
    }

    void ground() {
        std::vector<Spot> spots(size_t(wide_) * tall_);
        // Places outside the picture give the nearest pixel inside, so the comparisons below need
        // no special case at the edges.
        const auto at = [&](int x, int y) -> Spot& {
            return spots[size_t(std::clamp(y, 0, tall_ - 1)) * wide_ + size_t(std::clamp(x, 0, wide_ - 1))];
        };
        for (int y = 0; y < tall_; ++y) {
            for (int x = 0; x < wide_; ++x) at(x, y) = spotAt(astray(toMap(QPointF(x + 0.5, y + 0.5))));
        }
        // Needs all spots and must precede the colouring, which reads the heights of neighbours.
        raiseRanges(spots);
        // The larger the scale, the less heights differ from pixel to pixel; this makes up for
        // part of it. At scale 9 it is 6, and a slope of 0.05 shades by 0.3.
        const float relief = 2 * float(std::sqrt(scale_));
        const QColor sea("#3d5a6b"), shallows("#6d8b95"), ink("#2a251e"), wood("#7f8a5c");
        for (int y = 0; y < tall_; ++y) {
            for (int x = 0; x < wide_; ++x) {
                const Spot& spot = at(x, y);
                // Water grows lighter towards the coast: halfway at a land share of 0.25, fully at
                // 0.5, where land begins.
                QColor colour = mix(sea, shallows, std::min(1.0f, spot.land * 2));
                if (spot.land > 0.5f) {
                    colour =
                        mix(mix(QColor("#e6dcc0"), kSides[spot.side].wash, 0.6f), wood, 0.45f * spot.wood);
                    // Compares the lower right with the upper left. Ground that falls to the lower
                    // right is darkened and ground that rises is lightened, as if the light came
                    // from the upper left.
                    const float slope = at(x + 2, y + 2).height - at(x - 2, y - 2).height;
                    colour = mix(colour, slope < 0 ? QColor("#4a4030") : QColor("#fffaf0"),
                                 std::min(0.5f, std::abs(slope) * relief));
                }
                // Both places must be land, or coasts would be drawn as fronts.
                const auto differs = [&](const Spot& other) {
                    return spot.land > 0.5f && other.land > 0.5f && spot.side != other.side;
                };
                // Looks two pixels in four directions, so the front gets about two pixels on
                // either side. The coast looks only right and down and stays a fine line.
                const bool isFront = differs(at(x + 2, y)) || differs(at(x, y + 2)) ||
                                     differs(at(x - 2, y)) || differs(at(x, y - 2));
                const bool isCoast = (spot.land > 0.5f) != (at(x + 1, y).land > 0.5f) ||
                                     (spot.land > 0.5f) != (at(x, y + 1).land > 0.5f);
                if (isFront) colour = mix(colour, QColor("#d4522f"), 0.9f);
                if (isCoast) colour = mix(colour, ink, 0.6f);
                image_.setPixelColor(x, y, colour);
            }
        }
    }

    void rivers(QPainter& painter) const {
        painter.setPen(QPen(QColor("#5f8493"), std::clamp(scale_ * 0.7, 1.0, 3.0), Qt::SolidLine,
                            Qt::RoundCap, Qt::RoundJoin));
        for (const auto& river : base_.rivers) {
            QPainterPath path;
            QPointF before;
            for (QPoint hex : river.hexes) {
                const QPointF at = toPicture(HexLayout::Centre(hex.x(), hex.y()));
                // Hexes serve as control points and the curve passes through the middles between
                // them: from A to the middle of AB, then bending at B to the middle of BC. This
                // rounds off the corners of the hex path.
                path.elementCount() ? path.quadTo(before, (before + at) / 2) : path.moveTo(at);
                before = at;
            }
            painter.drawPath(path);
        }
    }

    // Where the enemies of a town's holder stand: the nearest dozen, from near to far.
    std::vector<const Tile*> enemiesNear(const Tile& town) const {
        const Player* holder = game_.TryFindPlayerByName(town.OwnerName);
        std::vector<std::pair<double, const Tile*>> near;
        for (const auto& tile : map_.TilesTable) {
            const Player* owner =
                tile->GroundUnit ? game_.TryFindPlayerByName(tile->GroundUnit->OwnerName) : nullptr;
            // A town whose holder is not found has no enemies here, and so gets no arrow.
            if (!owner || !holder || !owner->IsAtWarWith(holder) || tile->GroundUnit->IsPartisans) continue;
            near.emplace_back(QLineF(CentreOf(*tile), CentreOf(town)).length(), tile.get());
        }
        std::vector<const Tile*> nearest(std::min<size_t>(near.size(), 12));
        // Sorts just the part that is kept: of 30 enemies the nearest 12, of 5 all. The nearest
        // must come first, as arrows takes the attacker from it.
        std::partial_sort(near.begin(), near.begin() + std::ptrdiff_t(nearest.size()), near.end());
        for (size_t i = 0; i < nearest.size(); ++i) nearest[i] = near[i].second;
        return nearest;
    }

    // Draws arrows at towns from where most of their enemies stand.
    QPainterPath arrows(QPainter& painter) const {
        QPainterPath all;
        QList<QLineF> drawn;
        for (const auto& goal : scenario_.goals) {
            for (const QString& town : goal.towns) {
                const Tile& aim = *towns_[town];
                const std::vector<const Tile*> enemies = enemiesNear(aim);
                if (enemies.empty()) continue;
                QPointF start;
                // The mean place of these enemies, where the arrow begins.
                for (const Tile* tile : enemies) start += CentreOf(*tile) / double(enemies.size());
                QLineF way(toPicture(start), toPicture(CentreOf(aim)));
                // An arrow that would begin and end within 60 pixels of one already drawn is left
                // out, so neighbouring objectives share one.
                const auto isClose = [&way](const QLineF& other) {
                    return QLineF(way.p2(), other.p2()).length() < 60 &&
                           QLineF(way.p1(), other.p1()).length() < 60;
                };
                // The length divides below, so a way of almost none, which has no clear direction,
                // ends here.
                if (way.length() < 4 || std::any_of(drawn.begin(), drawn.end(), isClose)) continue;
                // An arrow has a least length, also when the enemies stand right beside the town.
                if (way.length() < 60) way.setP1(way.p2() - (way.p2() - way.p1()) / way.length() * 60);
                // Draws the tip back from the town, so its dot stays clear. A way of 20 pixels is
                // first stretched backwards to 60 and then ends up 48 long.
                way.setLength(way.length() - 12);
                drawn << way;
                const Player* attacker = game_.TryFindPlayerByName(enemies.front()->GroundUnit->OwnerName);
                const QPainterPath shape = arrow(way);
                painter.setPen(QPen(QColor("#f4ecd6"), 2));
                painter.setBrush(kSides[SideOf(attacker)].ink);
                painter.drawPath(shape);
                all.addPath(shape);
            }
        }
        // Where arrows overlap they still count as covered; by the default rule such places could
        // become holes, and names would be put there.
        all.setFillRule(Qt::WindingFill);
        return all;
    }

    // A bent shaft that widens towards the head. At 48 pixels the head is 21.6 long and wide is
    // 6.48, so the tail reaches 2.6 to each side and the head 14.3. The length must not be 0.
    static QPainterPath arrow(const QLineF& way) {
        const double length = way.length(), head = std::min(30.0, length * 0.45), wide = head * 0.3;
        const QPointF along = (way.p2() - way.p1()) / length, across(-along.y(), along.x());
        // Both edges of the shaft bend towards a point that is moved sideways by 14% of the
        // length.
        const QPointF bend = way.center() + across * length * 0.14, neck = way.p2() - along * head;
        QPainterPath path(way.p1() + across * wide * 0.4);
        path.quadTo(bend + across * wide, neck + across * wide);
        path.lineTo(neck + across * wide * 2.2);
        path.lineTo(way.p2());
        path.lineTo(neck - across * wide * 2.2);
        path.lineTo(neck - across * wide);
        path.quadTo(bend - across * wide, way.p1() - across * wide * 0.4);
        path.closeSubpath();
        return path;
    }

    // Each name stands beside its town, where it hides the least of the arrows and of other towns.
    void names(QPainter& painter, const QPainterPath& arrows) const {
        // The order decides who chooses first: objectives, then towns of the briefing, then other
        // primary objectives.
        QStringList towns = storyTowns();
        for (const auto& [name, tile] : towns_.asKeyValueRange()) {
            if (tile->PrimaryObjective && !towns.contains(name)) towns << name;
        }
        const bool isWhole = area_ == PictureArea::WholeMap;
        const int letters = isWhole ? 36 : 25;  // menus show them at half size
        const QRectF middle(0.14 * wide_, 0, 0.72 * wide_,
                            tall_);  // what a narrow menu leaves of the whole map
        QFont font("Roboto Condensed");
        font.setPixelSize(letters);
        font.setBold(true);
        const double dot = letters * 0.25, beside = dot + 5;
        const auto spotOf = [&](const QString& name) {
            const QPointF at = toPicture(CentreOf(*towns_[name])), reach(dot + 2, dot + 2);
            return QRectF(at - reach, at + reach);
        };
        // Holds the dots of all towns before any is drawn, so early names also keep off those that
        // come later.
        QPainterPath hidden = arrows;
        for (const QString& name : towns) hidden.addRect(spotOf(name));
        hidden.setFillRule(Qt::WindingFill);
        QList<QRectF> taken;
        for (const QString& name : towns) {
            const QRectF spot = spotOf(name);
            const double width = QFontMetricsF(font).horizontalAdvance(name);
            QPainterPath best;
            int least = std::numeric_limits<int>::max();
            // Right, left, below and above, then the four corners. Among places of equal cost the
            // earlier one wins. The offsets lead to the start of the text's baseline, hence the
            // different heights above and below.
            for (const QPointF way :
                 {QPointF(beside, letters * 0.35), QPointF(-beside - width, letters * 0.35),
                  QPointF(-width / 2, letters * 1.3), QPointF(-width / 2, -letters * 0.6),
                  QPointF(dot, letters), QPointF(dot, -letters * 0.3), QPointF(-dot - width, letters),
                  QPointF(-dot - width, -letters * 0.3)}) {
                QPainterPath text;
                text.addText(spot.center() + way, font, name);
                const QRectF room = text.boundingRect().adjusted(-4, -4, 4, 4);
                // Names and dots already placed rule a place out, while arrows and other dots
                // merely make it dearer.
                const auto overlaps = [&](const QRectF& other) {
                    return other.intersects(room) || other.intersects(spot);
                };
                // On a picture 1920 wide the middle runs from about 269 to 1651. A town inside it
                // whose name would stick out pays 1000 more, so such a place is taken only for
                // want of a cheaper one.
                const bool isCut = isWhole && middle.contains(spot) && !middle.contains(room);
                const int cost = countHidden(room, spot, hidden) + (isCut ? 1000 : 0);
                if (cost >= least || !QRectF(8, 8, wide_ - 16, tall_ - 16).contains(room | spot) ||
                    std::ranges::any_of(taken, overlaps))
                    continue;
                least = cost;
                best = text;
            }
            // No place was free or inside the picture, so the town gets no dot either.
            if (best.isEmpty()) continue;
            taken << best.boundingRect().adjusted(-4, -4, 4, 4) << spot;
            town(painter, spot.center(), best, dot);
        }
    }
    // Tests points 4 pixels apart: a room of 100 by 30 has 25 times 8 of them. The town's own dot
    // is left out, as it is part of the hidden shape as well.
    static int countHidden(const QRectF& room, const QRectF& own, const QPainterPath& below) {
        constexpr int kStep = 4;
        int count = 0;
        for (double y = room.top(); y < room.bottom(); y += kStep) {
            for (double x = room.left(); x < room.right(); x += kStep)
                count += !own.contains(x, y) && below.contains({x, y});
        }
        return count;
    }

    static void town(QPainter& painter, QPointF at, const QPainterPath& name, double dot) {
        // The pale rim comes first, since half of its stroke lies inside the letters and would
        // cover them.
        painter.strokePath(name,
                           QPen(QColor(244, 236, 214, 220), dot, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter.fillPath(name, QColor("#2a251e"));
        painter.setPen(QPen(QColor("#f4ecd6"), 2));
        painter.setBrush(QColor("#2a251e"));
        painter.drawEllipse(at, dot, dot);
    }

    const Scenario& scenario_;
    const BaseMap& base_;
    const GameData& game_;
    const Map& map_;
    const PictureArea area_;
    QImage image_;
    int wide_ = 0, tall_ = 0;
    // By name; filled in the constructor before frame runs. The map owns the tiles.
    QMap<QString, const Tile*> towns_;
    QPointF origin_;  // the south-western corner
    // Pixels to one unit of the map.
    double scale_ = 1;
};

}  // namespace

QImage DrawCampaignPicture(const Scenario& scenario, const BaseMap& base, const GameData& game,
                           PictureArea area) {
    return Picture(scenario, base, game, area).draw();
}
