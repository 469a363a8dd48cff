/*
 * Colours the land by owner and writes each nation's name over every connected piece of it. The
 * first toggle builds the grid of political hexes over several frames; later ones reuse it and
 * only refresh colours and names. For the names, the hexes are gathered into areas, each area gets
 * a middle and a width from its size, and NameGround then moves and shrinks the name until it lies
 * over land. The flags isPoliticalMapShown_ and isPoliticalMapGenerating_ decide what a toggle
 * does and whether a refresh does anything.
 */
#include "base/ordered.h"
#include "board/board.h"
#include "board/country_colour.h"
#include "board/country_name.h"
#include "core/players/player.h"
#include "core/world/hex_grid.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "host/curve.h"
#include "host/routine.h"
#include "i18n/translate.h"
#include "ports/map_camera.h"
#include "ports/map_looks.h"

#include <QLineF>
#include <QRect>

#include <cmath>
#include <unordered_map>

namespace {

// A name's width follows from the tiles that it stands over, its opacity from the camera's height.
const Curve kNameWidth{{{2, 12}, {20, 24}, {100, 50}, {500, 100}, {2000, 210}, {8000, 380}}};
const Curve kNamesAlpha{{{12, 0}, {30, 0.55f}, {60, 0.95f}, {200, 1}}};

QColor PoliticalColorOf(const Player& player, float opacity) {
    QColor color = CountryColour(player.Country, player.Country == "Neutral" ? Qt::white : Qt::magenta);
    color.setAlphaF(opacity);
    return color;
}

// The land of one nation that hangs together around the hex. Marks its hexes as part of an area.
std::vector<Tile*> TakeArea(const Map& map, Tile& start) {
    // Tiles are marked when they enter the list, not when their turn comes, so none can enter
    // twice by way of two neighbours.
    start.isPartOfArea = true;
    std::vector<Tile*> area{&start};
    // The list is also the queue and grows inside the loop. That calls for an index, since
    // push_back may move the elements and break iterators.
    for (size_t next = 0; next < area.size(); ++next) {
        for (Tile* neighbour : area[next]->neighbours) {
            // Land that goes on beyond the seam becomes an area of its own. Otherwise the middle
            // of both parts could lie far from either, and their bounding box could span the whole
            // map.
            if (neighbour->isPartOfArea || neighbour->terrainOwner != start.terrainOwner ||
                Utils::IsCrossingMapSeam(map, *area[next], *neighbour))
                continue;
            neighbour->isPartOfArea = true;
            area.push_back(neighbour);
        }
    }
    return area;
}

QPointF MiddleOf(const std::vector<Tile*>& area) {
    QPointF sum;
    for (const Tile* tile : area) sum += tile->tileGO->position();
    return sum / double(area.size());
}

// A piece of a nation's land, where its name must fit in.
class NameGround {
  public:
    // Builds a table of running sums over the area's bounding box, so that Holds can count the
    // land in any rectangle with four lookups. The extra first column and row stand for no land
    // and spare the sums a special case at the edge.
    explicit NameGround(const std::vector<Tile*>& tiles) {
        QRect area;
        for (const Tile* tile : tiles) area |= QRect(tile->PosX, tile->PosY, 1, 1);
        corner_ = area.topLeft();
        // Each cell counts the land to its south-west.
        land_ = Grid<int>(area.width() + 1, area.height() + 1);
        for (const Tile* tile : tiles)
            land_.at(tile->PosX - corner_.x() + 1, tile->PosY - corner_.y() + 1) = 1;
        for (int column = 1; column < land_.columns(); ++column) {
            for (int row = 1; row < land_.rows(); ++row) {
                land_.at(column, row) +=
                    land_.at(column - 1, row) + land_.at(column, row - 1) - land_.at(column - 1, row - 1);
            }
        }
    }

    // Places the name as large and as near to the middle as it can be with almost all of it over land.
    void Fit(CountryName& name) const {
        // Tries shares of the wanted width from 1.2 down to 0.33. For each it tests the middle
        // first, then the hex centre nearest to it where the name fits. Size therefore goes before
        // nearness: a larger name further off wins over a smaller one in the middle.
        const QPointF middle = name.position;
        const float widest = name.width;
        for (const float share : {1.2f, 1.0f, 0.85f, 0.7f, 0.58f, 0.48f, 0.4f, 0.33f}) {
            name.width = widest * share;
            if (Holds(name)) return;
            double nearest = 1e9;
            QPointF best;
            for (int column = 0; column < land_.columns() - 1; ++column) {
                for (int row = 0; row < land_.rows() - 1; ++row) {
                    name.position = HexLayout::Centre(corner_.x() + column, corner_.y() + row);
                    const double away = QLineF(name.position, middle).length();
                    if (away >= nearest || !Holds(name)) continue;
                    nearest = away;
                    best = name.position;
                }
            }
            // The search has moved the name about, so it goes to the best place or back to the
            // middle for the next share. If no share fits, the name stays in the middle at 0.33 of
            // its width.
            name.position = nearest < 1e9 ? best : middle;
            if (nearest < 1e9) return;
        }
    }

  private:
    bool Holds(const CountryName& name) const {
        const auto cell = [](double place, double step) { return int(std::floor(place / step)); };
        const double wide = double(name.width) / 2, high = double(HeightOf(name)) / 2;
        // Both corners belong to the rectangle, counted from the corner of the area's box.
        const QRect cells(QPoint(cell(name.position.x() - wide, HexLayout::kColumnStep),
                                 cell(name.position.y() - high, HexLayout::kRowStep)) -
                              corner_,
                          QPoint(cell(name.position.x() + wide, HexLayout::kColumnStep),
                                 cell(name.position.y() + high, HexLayout::kRowStep)) -
                              corner_);
        const QRect inside = cells & QRect(0, 0, land_.columns() - 1, land_.rows() - 1);
        // A name that sticks out of the area's box is refused, which also keeps the lookups below
        // within the table.
        if (inside != cells) return false;
        const int east = cells.right() + 1, north = cells.bottom() + 1;
        // Land up to the north-east corner, less what lies west and what lies south; the part
        // taken off twice is added again.
        const int count = land_.at(east, north) - land_.at(cells.left(), north) -
                          land_.at(east, cells.top()) + land_.at(cells.left(), cells.top());
        // At least 95 per cent must be land, in whole numbers: of 40 cells 38 are enough (760
        // against 760), 37 are not (740).
        return count * 20 >= cells.width() * cells.height() * 19;
    }

    QPoint corner_;
    Grid<int> land_;
};

}  // namespace

void Board::TogglePoliticalMap() {
    if (isPoliticalMapShown_) {
        isPoliticalMapShown_ = false;
    } else if (isPoliticalMapGenerating_) {
        // Must come before the test of politicalHexes_, which is already set while the routine is
        // still filling it. A toggle in that time does nothing.
        return;
    } else if (politicalHexes_) {
        ShowPoliticalMap();
    } else {
        StartRoutine(CR_GenerateAndShowPoliticalMap());
    }
}

void Board::ShowPoliticalMap() {
    if (MapLooks::IsSupplyMapShown()) MapLooks::ToggleSupplyMap();
    // The flag is still false on the first showing, so the refresh has to be forced.
    RefreshPoliticalMap(true);
    isPoliticalMapShown_ = true;
    // Does nothing until the flag above is set, so it comes last.
    UpdateCountryNamesOpacity();
}

Routine Board::CR_GenerateAndShowPoliticalMap() {
    isPoliticalMapGenerating_ = true;
    co_await CR_GeneratePoliticalMap();
    isPoliticalMapGenerating_ = false;
    ShowPoliticalMap();
}

Routine Board::CR_GeneratePoliticalMap() {
    // A map of 300 by 200 hexes does 1000 a frame and is done in about 60 frames; one of 100 by 90
    // does 500, not 150.
    const int hexesPerFrame = std::max(500, map_.SizeX * map_.SizeY / 60);
    politicalHexes_.emplace(map_.SizeX, map_.SizeY);
    int placed = 0;
    for (TileGO& hex : hexes_) {
        const Tile& tile = *hex.tile;
        if (!tile.terrainOwner) continue;
        // White only marks the hex as one to be coloured: the refresh skips clear ones and gives
        // the others their owner's colour.
        politicalHexes_->at(tile.PosX, tile.PosY).color = Qt::white;
        if (++placed % hexesPerFrame == 0) co_await NextFrame();
    }
}

void Board::RefreshPoliticalMap(bool overwriteBeingDisabled) {
    if (!isPoliticalMapShown_ && !overwriteBeingDisabled) return;
    std::unordered_map<const Player*, QColor> colors;
    if (politicalHexes_) {
        for (const std::shared_ptr<Tile>& tile : map_.TilesTable) {
            PoliticalHexRenderer& hex = politicalHexes_->at(tile->PosX, tile->PosY);
            const Player* owner = tile->terrainOwner;
            if (!owner || !hex.color.alpha()) continue;
            // Each owner's colour is worked out once per refresh, at the first of its tiles.
            const auto [color, isNew] = colors.try_emplace(owner);
            if (isNew) color->second = PoliticalColorOf(*owner, opacity_);
            hex.SetSpriteAndColor(color->second, tile->isOccupied);
        }
    }
    ++politicalRevision_;
    GenerateCountryNames();
}

void Board::SetPoliticalMapOpacity(float opacity) {
    opacity_ = std::clamp(opacity, 0.1f, 1.0f);  // a clear hex would count as one that nobody holds
    // While the map is hidden this returns at once; the stored opacity is used at the next
    // showing.
    RefreshPoliticalMap(false);
}

void Board::GenerateCountryNames() {
    // TakeArea passes over marked tiles, so the marks of the last run must go first.
    for (TileGO& hex : hexes_) hex.tile->isPartOfArea = false;
    OrderedMap<const Player*, std::vector<std::vector<Tile*>>> areas;
    for (TileGO& hex : hexes_) {
        if (!hex.tile->terrainOwner || hex.tile->isPartOfArea) continue;
        std::vector<Tile*> area = TakeArea(map_, *hex.tile);
        // A single hex gets no name. Its mark stays, which does no harm as it has no neighbour to
        // join.
        if (area.size() > 1) areas[hex.tile->terrainOwner].push_back(std::move(area));
    }
    countryNames_.clear();
    for (const auto& [owner, pieces] : areas) {
        const QString text = LocalizedCountry(QString(owner->Country.text()).remove('.'));
        for (const std::vector<Tile*>& area : pieces) {
            // The width grows more slowly than the land: 20 tiles give 24, 100 give 50. The middle
            // may lie off the land, as with a crescent, and Fit then looks for a better place.
            countryNames_.push_back({text, MiddleOf(area), kNameWidth.At(float(area.size()))});
            NameGround(area).Fit(countryNames_.back());
        }
    }
}

void Board::UpdateCountryNamesOpacity() {
    if (isPoliticalMapShown_) countryNamesAlpha_ = kNamesAlpha.At(MapCamera::OrthographicSize());
}
