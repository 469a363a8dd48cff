#include "app/map/map_item.h"

#include "app/map/map_material.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "view/hex_layout.h"
#include "view/overview_picture.h"

#include <QQuickWindow>
#include <QSGTexture>

#include <cmath>
#include <map>

namespace {

constexpr int kBlock = 12;        // hexes along a block's side
constexpr double kDistant = 230;  // from this height of view on the small picture stands for the terrain
constexpr double kOverviewPixels = 2.5;  // of that picture for one unit
constexpr size_t kKeptBlocks = 160;      // blocks out of sight that are kept for the way back

QImage PaperTexture() {
    // Soft spots that join at the picture's edges.
    constexpr int size = 256;
    QImage paper(size, size, QImage::Format_RGB32);
    const auto spot = [](int x, int y, int cells, uint32_t seed) {
        const double fx = double(x) / size * cells, fy = double(y) / size * cells;
        const auto corner = [&](int cx, int cy) {
            uint32_t h = uint32_t((cx % cells) * 374761393 + (cy % cells) * 668265263) + seed;
            h = (h ^ (h >> 13)) * 1274126177u;
            return double((h ^ (h >> 16)) & 0xffff) / 0xffff;
        };
        const int cx = int(fx), cy = int(fy);
        const double tx = (fx - cx) * (fx - cx) * (3 - 2 * (fx - cx)),
                     ty = (fy - cy) * (fy - cy) * (3 - 2 * (fy - cy));
        return std::lerp(std::lerp(corner(cx, cy), corner(cx + 1, cy), tx),
                         std::lerp(corner(cx, cy + 1), corner(cx + 1, cy + 1), tx), ty);
    };
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const double tone = spot(x, y, 4, 1) * 0.45 + spot(x, y, 11, 2) * 0.3 + spot(x, y, 61, 3) * 0.25;
            const int light = int(231 + tone * 24);
            paper.setPixel(x, y, qRgb(light, light, light));
        }
    }
    return paper;
}

}  // namespace

struct MapItem::Nodes : public QSGNode {
    struct Block {
        QSGNode* node;
        uint64_t seen;
    };
    QSGTransformNode* camera = new QSGTransformNode;
    QSGNode* blocks = new QSGNode;
    QSGNode* distant = nullptr;
    std::map<std::pair<int, int>, Block> shown;
    std::array<std::unique_ptr<QSGTexture>, TerrainAtlases::kSeasons> seasons;
    std::unique_ptr<QSGTexture> paper, overview;
    uint64_t frame = 0;

    Nodes() {
        appendChildNode(camera);
        camera->appendChildNode(blocks);
    }
    void drop(std::map<std::pair<int, int>, Block>::iterator block) {
        if (block->second.node->parent()) blocks->removeChildNode(block->second.node);
        delete block->second.node;
        shown.erase(block);
    }
    ~Nodes() override {
        while (!shown.empty()) drop(shown.begin());
    }
};

MapItem::MapItem(QQuickItem* parent) : QQuickItem(parent) {
    setFlag(ItemHasContents);
    setClip(true);
}

void MapItem::setMap(const Map* map, std::shared_ptr<const TerrainAtlases> atlases) {
    map_ = map;
    atlases_ = std::move(atlases);
    overview_ = map ? DrawOverview(*map, kOverviewPixels) : QImage();
    replaced_ = true;
    update();
}

void MapItem::hexChanged(int column, int row) {
    // A hex colours the corners of its neighbours too.
    for (int dx : {-1, 1}) {
        for (int dy : {-1, 1}) {
            stale_.insert(
                {int(std::floor(double(column + dx) / kBlock)), int(std::floor(double(row + dy) / kBlock))});
        }
    }
    update();
}

void MapItem::setCentre(QPointF centre) {
    if (centre == centre_) return;
    centre_ = centre;
    Q_EMIT cameraChanged();
    update();
}

void MapItem::setViewHeight(double height) {
    if (height == viewHeight_ || height <= 0) return;
    viewHeight_ = height;
    Q_EMIT cameraChanged();
    update();
}

QPointF MapItem::toMap(QPointF item) const {
    const double scale = viewHeight_ / std::max(1.0, height());
    return {centre_.x() + (item.x() - width() / 2) * scale, centre_.y() - (item.y() - height() / 2) * scale};
}

QPointF MapItem::fromMap(QPointF map) const {
    const double scale = height() / viewHeight_;
    return {width() / 2 + (map.x() - centre_.x()) * scale, height() / 2 - (map.y() - centre_.y()) * scale};
}

QSGNode* MapItem::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    auto* nodes = static_cast<Nodes*>(old);
    if (replaced_ || !map_) {
        delete nodes;
        nodes = nullptr;
        replaced_ = false;
        stale_.clear();
    }
    if (!map_ || !atlases_ || width() <= 0 || height() <= 0) return nodes;
    if (!nodes) nodes = new Nodes;
    ++nodes->frame;

    const double scale = height() / viewHeight_;
    QMatrix4x4 camera;
    camera.translate(float(width() / 2), float(height() / 2));
    camera.scale(float(scale), float(-scale));
    camera.translate(float(-centre_.x()), float(-centre_.y()));
    nodes->camera->setMatrix(camera);

    const bool distant = viewHeight_ >= kDistant;
    if (distant && !nodes->distant) {
        nodes->overview.reset(window()->createTextureFromImage(overview_, QQuickWindow::TextureHasMipmaps));
        nodes->overview->setFiltering(QSGTexture::Linear);
        nodes->overview->setMipmapFiltering(QSGTexture::Nearest);
        MapMesh mesh;
        mesh.picture(HexLayout::MapArea(map_->TilesTable.columns(), map_->TilesTable.rows()),
                     QRectF(0, 0, 1, 1));
        nodes->distant = new MapNode(mesh, nodes->overview.get());
    }
    if (nodes->distant && distant != (nodes->distant->parent() != nullptr)) {
        distant ? nodes->camera->prependChildNode(nodes->distant)
                : nodes->camera->removeChildNode(nodes->distant);
    }

    const QPointF southWest = toMap({0, height()}), northEast = toMap({width(), 0});
    const auto blockOf = [](double place, double step) { return int(std::floor(place / step / kBlock)); };
    const int columns = (map_->TilesTable.columns() - 1) / kBlock,
              rows = (map_->TilesTable.rows() - 1) / kBlock;
    const int west = std::max(0, blockOf(southWest.x() - 4, HexLayout::kColumnStep));
    const int east = std::min(columns, blockOf(northEast.x() + 4, HexLayout::kColumnStep));
    const int south = std::max(0, blockOf(southWest.y() - 6, HexLayout::kRowStep));
    const int north = std::min(rows, blockOf(northEast.y() + 4, HexLayout::kRowStep));
    for (const auto& place : stale_) {
        if (auto block = nodes->shown.find(place); block != nodes->shown.end()) nodes->drop(block);
    }
    stale_.clear();

    if (!distant) {
        if (!nodes->paper) {
            nodes->paper.reset(
                window()->createTextureFromImage(PaperTexture(), QQuickWindow::TextureHasMipmaps));
            nodes->paper->setHorizontalWrapMode(QSGTexture::Repeat);
            nodes->paper->setVerticalWrapMode(QSGTexture::Repeat);
            nodes->paper->setFiltering(QSGTexture::Linear);
            nodes->paper->setMipmapFiltering(QSGTexture::Nearest);
        }
        for (int row = north; row >= south; --row) {
            for (int column = west; column <= east; ++column) {
                auto& block = nodes->shown[{column, row}];
                block.seen = nodes->frame;
                if (!block.node) {
                    block.node = new QSGNode;
                    const TerrainBlock terrain =
                        BuildTerrain(*map_, *atlases_, QRect(column * kBlock, row * kBlock, kBlock, kBlock));
                    if (!terrain.ground.empty())
                        block.node->appendChildNode(new MapNode(terrain.ground, nodes->paper.get()));
                    for (size_t season = 0; season < terrain.pictures.size(); ++season) {
                        if (terrain.pictures[season].empty()) continue;
                        auto& texture = nodes->seasons[season];
                        if (!texture) {
                            texture.reset(window()->createTextureFromImage(
                                atlases_->atlas(int(season)).sheet(),
                                QQuickWindow::CreateTextureOptions(QQuickWindow::TextureHasMipmaps) |
                                    QQuickWindow::TextureHasAlphaChannel));
                            texture->setFiltering(QSGTexture::Linear);
                            texture->setMipmapFiltering(QSGTexture::Nearest);
                        }
                        block.node->appendChildNode(new MapNode(terrain.pictures[season], texture.get()));
                    }
                }
                if (!block.node->parent()) nodes->blocks->appendChildNode(block.node);
            }
        }
    }
    for (auto block = nodes->shown.begin(); block != nodes->shown.end();) {
        auto next = std::next(block);
        if (block->second.seen != nodes->frame) {
            if (block->second.node->parent()) nodes->blocks->removeChildNode(block->second.node);
            if (nodes->shown.size() > kKeptBlocks) nodes->drop(block);
        }
        block = next;
    }
    return nodes;
}
