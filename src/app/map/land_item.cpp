/*
 * Draws the board's land, in blocks of hexes when the view is near and as a single overview
 * picture when it is far. A changed hex is only noted at first, as blocks to rebuild at once or to
 * fade. Follow then asks Qt for a redraw, and updatePaintNode brings the nodes up to date. The
 * view lives in the camera's matrix, so moving about rebuilds no block that is already there.
 * Blocks out of sight are taken from the tree but kept for a while. Show must come first, since
 * without a board nothing is drawn.
 */
#include "app/map/land_item.h"

#include "app/map/map_material.h"
#include "app/map/map_textures.h"
#include "board/board.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "host/assets.h"
#include "host/clock.h"
#include "view/overview_picture.h"

#include <cmath>
#include <map>

namespace {

constexpr int kBlockSide = 12;           // hexes along a block's side
constexpr double kDistant = 230;         // from this height of view on the overview stands for the terrain
constexpr double kOverviewWidth = 1600;  // of the overview at most, in pixels
constexpr double kFadeTime = 0.8;        // seconds until the old look of a block is gone
constexpr double kOverviewPause = 1;     // seconds between two overviews while a season comes
constexpr size_t kKeptBlocks = 160;      // blocks out of sight that are kept for the way back

// Sheets for relief, woods and fields hold four values a pixel, none of them a colour or an opacity.
QImage LandSheet(const char* name) {
    const auto atlas = Atlas::load(Assets::ContentFolder() + "/ground/" + name + ".atlas");
    return atlas ? atlas->sheet() : QImage();
}

// A thin soft line, seen across.
QImage LinePicture() {
    QImage line(32, 4, QImage::Format_ARGB32_Premultiplied);
    for (int x = 0; x < line.width(); ++x) {
        const double away = std::abs(x + 0.5 - line.width() / 2.0) / (line.width() / 2.0);
        // Full light up to 0.22 of the half width, none from 0.62 on, and half of it at 0.42. The
        // picture's sides thus stay transparent.
        const int light = int(255 * std::clamp((0.62 - away) / 0.4, 0.0, 1.0));
        for (int y = 0; y < line.height(); ++y) line.setPixel(x, y, qRgba(light, light, light, light));
    }
    return line;
}

}  // namespace

// Children are drawn in their order: the blocks, above them the old looks that fade, then the
// sheet's edge. The overview goes in front of them all in that order, and so lies lowest. The
// nodes of the meshes get bare pointers to textures, which the members here keep alive.
struct LandItem::Nodes : public QSGNode {
    struct Block {
        // Without a parent while the block is out of sight, and null from the start of a fade
        // until the new look is built.
        QSGNode* node = nullptr;
        uint64_t seen = 0;
        QSGOpacityNode* before = nullptr;  // the block's old look
        double fadesUntil = 0;
    };
    QSGTransformNode* camera = new QSGTransformNode;
    QSGNode* blocks = new QSGNode;
    QSGNode* fading = new QSGNode;
    QSGNode* edge = new QSGNode;
    QSGNode* distant = nullptr;
    std::map<BlockPlace, Block> shown;
    std::array<std::shared_ptr<QSGTexture>, TerrainAtlases::kSeasons> seasons;
    std::array<std::shared_ptr<QSGTexture>, 3> land;
    std::shared_ptr<QSGTexture> white, line;
    std::unique_ptr<QSGTexture> overview;
    uint64_t frame = 0;

    Nodes() {
        appendChildNode(camera);
        camera->appendChildNode(blocks);
        camera->appendChildNode(fading);
        camera->appendChildNode(edge);
    }
    static void remove(QSGNode* node) {
        if (node && node->parent()) node->parent()->removeChildNode(node);
        delete node;
    }
    // The iterator is dead afterwards, so a loop must take the next one beforehand.
    void drop(std::map<BlockPlace, Block>::iterator block) {
        remove(block->second.node);
        remove(block->second.before);
        shown.erase(block);
    }
    // Deleting the tree doesn't reach nodes without a parent: blocks kept out of sight, and the
    // overview while the view is near. They are deleted here.
    ~Nodes() override {
        while (!shown.empty()) drop(shown.begin());
        if (distant && !distant->parent()) delete distant;
    }
};

LandItem::LandItem(QQuickItem* parent) : QQuickItem(parent) {
    setFlag(ItemHasContents);
}

LandItem::~LandItem() {
    // The listener holds a pointer to this item and must not outlive it.
    if (board_) board_->onHexChanged.Remove(hexListener_);
}

void LandItem::Show(Board* board) {
    if (board_) board_->onHexChanged.Remove(hexListener_);
    board_ = board;
    // The old nodes show another map, but they belong to the scene graph. They are only marked
    // here, and the next updatePaintNode deletes them.
    isReplaced_ = true;
    stale_.clear();
    turning_.clear();
    update();
    if (!board) return;
    hexListener_ = board->onHexChanged += [this](TileGO& hex, bool fades) { HexChanged(hex, fades); };
    countryside_.reset();
    otherLand_ = {};
    if (!atlases_) atlases_ = TerrainAtlases::load(Assets::ContentFolder());
}

// Changes of hexes and running fades reach the screen only through this call, as nothing else here
// but Show asks for a redraw. It has to be repeated for a fade to go on. The result tells whether
// a redraw was asked for.
bool LandItem::Follow(const MapView& view) {
    const bool hasMoved = std::exchange(view_, view) != view;
    const bool isOverviewDue = isOverviewStale_ && IsDistant() && Clock::RealTime() >= overviewDue_;
    const bool hasChanged = hasMoved || isFading_ || isOverviewDue || !stale_.empty() || !turning_.empty();
    if (hasChanged) update();
    return hasChanged;
}

void LandItem::HexChanged(const TileGO& hex, bool fades) {
    isOverviewStale_ = true;
    if (!fades) ++painted_;
    // A hex colours the corners of its neighbours too; another kind of land changes the land far around it.
    const bool isOtherLand = countryside_ && !countryside_->Knows(*hex.tile);
    const int reach = isOtherLand ? Countryside::kReach + 1 : 1;
    // Rounds down below zero too: place -1 is in block -1, where a plain division would give 0.
    // With a reach of 1, a hex at 12 touches places 11 to 13 and so blocks 0 and 1, while one at 5
    // touches block 0 alone.
    const auto blockOf = [](int place) { return int(std::floor(double(place) / kBlockSide)); };
    const int x = hex.tile->PosX, y = hex.tile->PosY;
    // Grows to the rectangle around all such hexes, until DrawBlocks hands it to the countryside.
    if (isOtherLand) otherLand_ |= QRect(x, y, 1, 1);
    for (int column = blockOf(x - reach); column <= blockOf(x + reach); ++column) {
        for (int row = blockOf(y - reach); row <= blockOf(y + reach); ++row) {
            (fades ? turning_ : stale_).insert({column, row});
        }
    }
}

QSGNode* LandItem::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    auto* nodes = static_cast<Nodes*>(old);
    // The exchange stands first so that the mark is cleared even when there is no board.
    if (std::exchange(isReplaced_, false) || !board_) {
        delete nodes;
        nodes = nullptr;
    }
    // A view without height can't be drawn, and OverviewPixels divides by it.
    if (!board_ || !atlases_ || view_.height <= 0) return nodes;
    if (!nodes) nodes = MakeNodes();
    // Must precede DrawBlocks, which tells the blocks in sight by this number.
    ++nodes->frame;
    nodes->camera->setMatrix(view_.FromMap());
    DrawDistant(*nodes);
    DrawBlocks(*nodes);
    return nodes;
}

LandItem::Nodes* LandItem::MakeNodes() const {
    auto* nodes = new Nodes;
    const char* sheets[] = {"Heights", "Woodland", "Fields"};
    for (size_t i = 0; i < nodes->land.size(); ++i) {
        nodes->land[i] = SharedTexture(*window(), sheets[i], [&] { return LandSheet(sheets[i]); });
        nodes->land[i]->setHorizontalWrapMode(QSGTexture::Repeat);
        nodes->land[i]->setVerticalWrapMode(QSGTexture::Repeat);
    }
    nodes->white = WhiteTexture(*window());
    nodes->line = SharedTexture(*window(), "line", LinePicture);
    // Depends on the map alone, so it is built once for each board.
    nodes->edge->appendChildNode(new MapNode(BuildSheetEdge(board_->map()), nodes->white.get()));
    return nodes;
}

bool LandItem::IsDistant() const {
    return view_.height >= kDistant;
}

// How fine the overview is, in pixels for one unit of the map: at least twice as fine as the player sees it.
double LandItem::OverviewPixels() const {
    const double seen =
        std::max(1.0, view_.item.height()) * window()->effectiveDevicePixelRatio() / view_.height;
    const QRectF area = HexLayout::MapArea(board_->map().SizeX, board_->map().SizeY);
    // Halving in steps keeps the value the same over a range of heights, so zooming seldom asks
    // for a new overview. On a map 640 units wide it starts at 2.5. If the player sees 0.5 pixels
    // a unit, the bound is 2 and the result 1.25.
    double pixels = std::min(2.5, kOverviewWidth / area.width());
    while (pixels > 4 * seen) pixels /= 2;
    return pixels;
}

void LandItem::DrawDistant(Nodes& nodes) {
    const bool isDistant = IsDistant();
    const double pixels = OverviewPixels();
    const bool isStale = isOverviewStale_ && Clock::RealTime() >= overviewDue_;
    // An overview finer than needed stays in use; only a need for a finer one replaces it before
    // the pause is over. While the view is near, a stale one simply waits.
    if (isDistant && (isStale || pixels > overviewPixels_)) {
        // The node goes before the texture that it draws with.
        Nodes::remove(std::exchange(nodes.distant, nullptr));
        nodes.overview.reset();  // before a new overview is made
    }
    if (isDistant && !nodes.distant) {
        isOverviewStale_ = false;
        overviewDue_ = Clock::RealTime() + kOverviewPause;
        const QRectF area = HexLayout::MapArea(board_->map().SizeX, board_->map().SizeY);
        overviewPixels_ = pixels;
        nodes.overview.reset(MakeTexture(*window(), DrawOverview(board_->map(), pixels)));
        MapMesh mesh;
        mesh.picture(area, QRectF(0, 0, 1, 1));
        nodes.distant = new MapNode(mesh, nodes.overview.get());
    }
    // Acts only when the view crosses the limit. Seen from near, the overview leaves the tree but
    // is kept for the way back.
    if (nodes.distant && isDistant != (nodes.distant->parent() != nullptr)) {
        isDistant ? nodes.camera->prependChildNode(nodes.distant)
                  : nodes.camera->removeChildNode(nodes.distant);
    }
}

// A block whose season changes is drawn anew below its old look, which fades out. Further changes wait until
// the old look is gone.
void LandItem::FadeBlocks(Nodes& nodes) {
    const double now = Clock::Time();
    isFading_ = false;
    for (auto& [place, block] : nodes.shown) {
        if (!block.before) continue;
        if (block.fadesUntil <= now) {
            Nodes::remove(std::exchange(block.before, nullptr));
        } else {
            // Falls evenly from 1 to 0: with 0.2 of the 0.8 seconds left it is 0.25.
            block.before->setOpacity((block.fadesUntil - now) / kFadeTime);
            isFading_ = true;
        }
    }
    // True takes the block off the list, false leaves it there for a later frame. Blocks that
    // aren't built need no fade, as they will be built with the new season anyway.
    std::erase_if(turning_, [&](BlockPlace place) {
        const auto found = nodes.shown.find(place);
        if (found == nodes.shown.end()) return true;
        Nodes::Block& block = found->second;
        if (block.before) return false;
        // Only a block in sight fades. One that was kept out of sight is dropped and built anew
        // when it is next seen.
        if (block.node->parent()) {
            nodes.blocks->removeChildNode(block.node);
            block.before = new QSGOpacityNode;
            // The node moves into the old look and leaves its place empty, which makes DrawBlocks
            // build the new one in this same frame.
            block.before->appendChildNode(std::exchange(block.node, nullptr));
            nodes.fading->appendChildNode(block.before);
            block.fadesUntil = now + kFadeTime;
            isFading_ = true;
        } else {
            nodes.drop(found);
        }
        return true;
    });
}

void LandItem::DrawBlocks(Nodes& nodes) {
    // Only near blocks need the countryside, so it isn't made before the first of them. MakeBlock
    // relies on its being there.
    if (!IsDistant() && !countryside_) countryside_.emplace(board_->map());
    if (!IsDistant() && !otherLand_.isEmpty())
        countryside_->Refresh(board_->map(), std::exchange(otherLand_, {}));
    // Comes before the fades: a block that is both stale and turning is dropped here, and
    // FadeBlocks then takes it off its list.
    for (const auto& place : std::exchange(stale_, {})) {
        if (auto block = nodes.shown.find(place); block != nodes.shown.end()) nodes.drop(block);
    }
    FadeBlocks(nodes);
    // The item's y grows downwards and the map's northwards, so the lower left corner is the
    // southwest. The few units added below bring in blocks just outside the view. On a map 30
    // hexes wide the columns end at 29 / 12, which is 2.
    const QPointF southWest = view_.ToMap({0, height()}), northEast = view_.ToMap({width(), 0});
    const auto blockOf = [](double place, double step) { return int(std::floor(place / step / kBlockSide)); };
    const int west = std::max(0, blockOf(southWest.x() - 4, HexLayout::kColumnStep));
    const int east =
        std::min((board_->map().SizeX - 1) / kBlockSide, blockOf(northEast.x() + 4, HexLayout::kColumnStep));
    const int south = std::max(0, blockOf(southWest.y() - 6, HexLayout::kRowStep));
    const int north =
        std::min((board_->map().SizeY - 1) / kBlockSide, blockOf(northEast.y() + 4, HexLayout::kRowStep));
    // From afar no block is marked as seen, so the loop below puts all of them away.
    for (int row = north; !IsDistant() && row >= south; --row) {
        for (int column = west; column <= east; ++column) {
            auto& block = nodes.shown[{column, row}];
            block.seen = nodes.frame;
            if (!block.node) block.node = MakeBlock(nodes, column, row);
            if (!block.node->parent()) nodes.blocks->appendChildNode(block.node);
        }
    }
    for (auto block = nodes.shown.begin(); block != nodes.shown.end();) {
        auto next = std::next(block);
        if (block->second.seen != nodes.frame) {
            QSGNode* const node = block->second.node;  // none when the block's season has just changed
            if (node && node->parent()) nodes.blocks->removeChildNode(node);
            Nodes::remove(std::exchange(block->second.before, nullptr));
            // The limit counts the blocks in sight too. With 40 in sight and 130 kept, 170 in all,
            // ten are dropped, in the map's order and not by age. A block without a node has
            // nothing worth keeping; dropping it means that each block left has one when
            // FadeBlocks runs next.
            if (!node || nodes.shown.size() > kKeptBlocks) nodes.drop(block);
        }
        block = next;
    }
}

QSGNode* LandItem::MakeBlock(Nodes& nodes, int column, int row) {
    const Map& map = board_->map();
    QRect hexes(column * kBlockSide, row * kBlockSide, kBlockSide, kBlockSide);
    // The outermost blocks reach over the map's edge, up to the sheet's margin.
    if (column == 0) hexes.setLeft(-1);
    if (row == 0) hexes.setTop(-1);
    // The right side of a QRect is its last column. On a map 30 hexes wide block 2 spans 24 to 35
    // and is cut to 30, one past the last hex.
    if (hexes.right() >= map.SizeX - 1) hexes.setRight(map.SizeX);
    if (hexes.bottom() >= map.SizeY - 1) hexes.setBottom(map.SizeY);
    auto* block = new QSGNode;
    const LandMesh land = BuildLand(map, *countryside_, hexes);
    if (!land.indices.empty()) {
        block->appendChildNode(
            new MapNode(land, {nodes.land[0].get(), nodes.land[1].get(), nodes.land[2].get()}));
    }
    const TerrainPictures pictures = BuildTerrain(map, *atlases_, hexes);
    for (size_t season = 0; season < pictures.size(); ++season) {
        if (pictures[season].empty()) continue;
        auto& texture = nodes.seasons[season];
        // A season's sheet is fetched when the first block needs it, and later blocks share the
        // texture.
        if (!texture) {
            const Atlas& atlas = atlases_->atlas(int(season));
            texture = SharedTexture(*window(), QString::number(season), [&] { return atlas.sheet(); });
        }
        block->appendChildNode(new MapNode(pictures[season], texture.get()));
    }
    // Added last, so that the grid lies over the land and the terrain.
    block->appendChildNode(new MapNode(BuildGrid(map, hexes), nodes.line.get()));
    return block;
}
