#include "app/map/map_item.h"

#include "app/fonts.h"
#include "app/map/map_material.h"
#include "battle/map_go.h"
#include "core/persistence/game_data.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "host/assets.h"
#include "view/overview_picture.h"

#include <QQuickWindow>
#include <QSGTexture>

#include <cmath>
#include <map>

namespace {

constexpr int kBlock = 12;        // hexes along a block's side
constexpr double kDistant = 230;  // from this height of view on the small picture stands for the terrain
constexpr double kOverviewWidth = 1600;  // of that picture at most, in pixels
constexpr size_t kKeptBlocks = 160;      // blocks out of sight that are kept for the way back

QImage PaperTexture() {
    // Soft spots that join at the picture's edges.
    constexpr int size = 256;
    QImage paper(size, size, QImage::Format_RGB32);
    const auto spot = [](int x, int y, int cells, uint32_t seed) {
        const double fx = double(x) / size * cells, fy = double(y) / size * cells;
        const auto corner = [&](int cx, int cy) {
            uint32_t h = uint32_t(cx % cells) * 374761393u + uint32_t(cy % cells) * 668265263u + seed;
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

QSGTexture* MakeTexture(QQuickWindow& window, const QImage& picture, bool hasSmallerCopies = true) {
    auto* texture = window.createTextureFromImage(
        picture, (hasSmallerCopies ? QQuickWindow::TextureHasMipmaps : QQuickWindow::CreateTextureOptions()) |
                     (picture.hasAlphaChannel() ? QQuickWindow::TextureHasAlphaChannel
                                                : QQuickWindow::TextureIsOpaque));
    texture->setFiltering(QSGTexture::Linear);
    if (hasSmallerCopies) texture->setMipmapFiltering(QSGTexture::Nearest);
    return texture;
}

// The large and the small map of a window show the same pictures.
std::shared_ptr<QSGTexture> SharedTexture(QQuickWindow& window, const QString& name,
                                          const std::function<QImage()>& picture) {
    static std::map<std::pair<QQuickWindow*, QString>, std::weak_ptr<QSGTexture>> textures;
    auto& known = textures[{&window, name}];
    std::shared_ptr<QSGTexture> texture = known.lock();
    if (!texture) known = texture = std::shared_ptr<QSGTexture>(MakeTexture(window, picture()));
    return texture;
}

}  // namespace

struct MapItem::Nodes : public QSGNode {
    struct Block {
        QSGNode* node;
        uint64_t seen;
    };
    QSGTransformNode* camera = new QSGTransformNode;
    QSGNode* blocks = new QSGNode;
    QSGNode* standing = new QSGNode;  // on the ground
    QSGNode* distant = nullptr;
    QSGNode* political = nullptr;
    int politicalRevision = 0;
    std::map<std::pair<int, int>, Block> shown;
    std::array<std::shared_ptr<QSGTexture>, TerrainAtlases::kSeasons> seasons;
    std::shared_ptr<QSGTexture> paper, white;
    std::unique_ptr<QSGTexture> overview, loose;
    std::map<QString, std::shared_ptr<QSGTexture>> sheets;  // of what stands on the ground
    int looseRevision = 0;
    uint64_t frame = 0;

    Nodes() {
        appendChildNode(camera);
        camera->appendChildNode(blocks);
        camera->appendChildNode(standing);
    }
    void drop(std::map<std::pair<int, int>, Block>::iterator block) {
        if (block->second.node->parent()) blocks->removeChildNode(block->second.node);
        delete block->second.node;
        shown.erase(block);
    }
    static void clear(QSGNode& node) {
        while (QSGNode* child = node.firstChild()) {
            node.removeChildNode(child);
            delete child;
        }
    }
    ~Nodes() override {
        while (!shown.empty()) drop(shown.begin());
        if (distant && !distant->parent()) delete distant;
    }
};

MapItem::MapItem(QQuickItem* parent) : QQuickItem(parent) {
    setFlag(ItemHasContents);
    setClip(true);
}

MapItem::~MapItem() {
    if (map_) map_->onHexChanged.Remove(hexListener_);
}

void MapItem::SetCamera(Camera* camera) {
    if (camera_) camera_->disconnect(this);
    camera_ = camera;
    if (!camera) return;
    connect(camera, &Camera::frameDone, this, &MapItem::Follow);
    Follow();
}

void MapItem::Show(MapGO* map) {
    if (map_) map_->onHexChanged.Remove(hexListener_);
    map_ = map;
    isReplaced_ = true;
    if (!map) return;
    hexListener_ = map->onHexChanged += [this](TileGO& hex) { HexChanged(hex); };
    if (!atlases_) atlases_ = TerrainAtlases::load(Assets::ContentFolder());
}

const Map& MapItem::TheMap() const {
    return *GameData::Instance().map;
}

void MapItem::HexChanged(const TileGO& hex) {
    // A hex colours the corners of its neighbours too.
    for (int dx : {-1, 1}) {
        for (int dy : {-1, 1}) {
            stale_.insert({int(std::floor(double(hex.tile->PosX + dx) / kBlock)),
                           int(std::floor(double(hex.tile->PosY + dy) / kBlock))});
        }
    }
}

void MapItem::Follow() {
    if (map_ != MapGO::instance) Show(MapGO::instance);
    if (!map_ || !camera_ || width() <= 0 || height() <= 0) {
        if (isReplaced_) update();
        return;
    }
    const View view{camera_->position, 2 * double(camera_->orthographicSize), size()};
    const bool hasMoved = std::exchange(view_, view) != view;

    const double pixels = height() / view.height * (window() ? window()->effectiveDevicePixelRatio() : 1);
    const QPointF southWest = ToMap({0, height()}), northEast = ToMap({width(), 0});
    scene_.SetFont(Fonts::instance().text(34, QFont::DemiBold, Fonts::instance().language()));
    const auto& batches = scene_.Draw(*map_, {QRectF(southWest, northEast), pixels});
    const int political = map_->isPoliticalMapShown() ? map_->politicalRevision() : 0;
    const bool hasChanged = std::exchange(politicalRevision_, political) != political || batches != batches_;
    if (hasChanged) batches_ = batches;
    if (hasMoved || hasChanged || isReplaced_ || !stale_.empty()) update();
}

QPointF MapItem::ToMap(QPointF item) const {
    const double scale = view_.height / std::max(1.0, height());
    return {view_.centre.x() + (item.x() - width() / 2) * scale,
            view_.centre.y() - (item.y() - height() / 2) * scale};
}

QSGNode* MapItem::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    auto* nodes = static_cast<Nodes*>(old);
    if (isReplaced_ || !map_) {
        delete nodes;
        nodes = nullptr;
        isReplaced_ = false;
        stale_.clear();
    }
    if (!map_ || !atlases_ || view_.height <= 0) return nodes;
    if (!nodes) nodes = new Nodes;
    ++nodes->frame;
    PlaceCamera(*nodes);
    DrawDistant(*nodes);
    DrawBlocks(*nodes);
    DrawScene(*nodes);
    return nodes;
}

void MapItem::PlaceCamera(Nodes& nodes) const {
    const double scale = height() / view_.height;
    QMatrix4x4 camera;
    camera.translate(float(width() / 2), float(height() / 2));
    camera.scale(float(scale), float(-scale));
    camera.translate(float(-view_.centre.x()), float(-view_.centre.y()));
    nodes.camera->setMatrix(camera);
}

void MapItem::DrawDistant(Nodes& nodes) {
    const bool isDistant = view_.height >= kDistant;
    if (!stale_.empty() && nodes.distant) {
        if (nodes.distant->parent()) nodes.camera->removeChildNode(nodes.distant);
        delete std::exchange(nodes.distant, nullptr);
    }
    if (isDistant && !nodes.distant) {
        const QRectF area = HexLayout::MapArea(TheMap().SizeX, TheMap().SizeY);
        const double pixels = std::min(2.5, kOverviewWidth / area.width());
        nodes.overview.reset(MakeTexture(*window(), DrawOverview(TheMap(), pixels)));
        MapMesh mesh;
        mesh.picture(area, QRectF(0, 0, 1, 1));
        nodes.distant = new MapNode(mesh, nodes.overview.get());
    }
    if (nodes.distant && isDistant != (nodes.distant->parent() != nullptr)) {
        isDistant ? nodes.camera->prependChildNode(nodes.distant)
                  : nodes.camera->removeChildNode(nodes.distant);
    }
}

void MapItem::DrawBlocks(Nodes& nodes) {
    for (const auto& place : std::exchange(stale_, {})) {
        if (auto block = nodes.shown.find(place); block != nodes.shown.end()) nodes.drop(block);
    }
    const QPointF southWest = ToMap({0, height()}), northEast = ToMap({width(), 0});
    const auto blockOf = [](double place, double step) { return int(std::floor(place / step / kBlock)); };
    const int west = std::max(0, blockOf(southWest.x() - 4, HexLayout::kColumnStep));
    const int east =
        std::min((TheMap().SizeX - 1) / kBlock, blockOf(northEast.x() + 4, HexLayout::kColumnStep));
    const int south = std::max(0, blockOf(southWest.y() - 6, HexLayout::kRowStep));
    const int north =
        std::min((TheMap().SizeY - 1) / kBlock, blockOf(northEast.y() + 4, HexLayout::kRowStep));
    for (int row = north; view_.height < kDistant && row >= south; --row) {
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
            if (block->second.node->parent()) nodes.blocks->removeChildNode(block->second.node);
            if (nodes.shown.size() > kKeptBlocks) nodes.drop(block);
        }
        block = next;
    }
}

QSGNode* MapItem::MakeBlock(Nodes& nodes, int column, int row) {
    if (!nodes.paper) {
        nodes.paper = SharedTexture(*window(), "paper", PaperTexture);
        nodes.paper->setHorizontalWrapMode(QSGTexture::Repeat);
        nodes.paper->setVerticalWrapMode(QSGTexture::Repeat);
    }
    auto* block = new QSGNode;
    const TerrainBlock terrain =
        BuildTerrain(TheMap(), *atlases_, QRect(column * kBlock, row * kBlock, kBlock, kBlock));
    if (!terrain.ground.empty()) block->appendChildNode(new MapNode(terrain.ground, nodes.paper.get()));
    for (size_t season = 0; season < terrain.pictures.size(); ++season) {
        if (terrain.pictures[season].empty()) continue;
        auto& texture = nodes.seasons[season];
        if (!texture) {
            const Atlas& atlas = atlases_->atlas(int(season));
            texture = SharedTexture(*window(), QString::number(season), [&] { return atlas.sheet(); });
        }
        block->appendChildNode(new MapNode(terrain.pictures[season], texture.get()));
    }
    return block;
}

void MapItem::DrawScene(Nodes& nodes) {
    // A texture may go only when no node uses it any more.
    Nodes::clear(*nodes.standing);
    if (!nodes.loose ||
        std::exchange(nodes.looseRevision, scene_.loose().revision()) != scene_.loose().revision()) {
        nodes.loose.reset(MakeTexture(*window(), scene_.loose().picture(), false));
    }
    if (nodes.political && nodes.politicalRevision != politicalRevision_) {
        nodes.camera->removeChildNode(nodes.political);
        delete std::exchange(nodes.political, nullptr);
    }
    if (politicalRevision_ && !nodes.political) {
        if (!nodes.white) {
            nodes.white = SharedTexture(*window(), "white", [] {
                QImage white(4, 4, QImage::Format_RGB32);
                white.fill(Qt::white);
                return white;
            });
        }
        nodes.political = new MapNode(scene_.DrawPoliticalMap(*map_), nodes.white.get());
        nodes.camera->insertChildNodeBefore(nodes.political, nodes.standing);
        nodes.politicalRevision = politicalRevision_;
    }
    for (const SceneBatch& batch : batches_) {
        auto& sheet = nodes.sheets[batch.sheet];
        if (!batch.sheet.isEmpty() && !sheet) {
            sheet =
                SharedTexture(*window(), batch.sheet, [&] { return Assets::Sheet(batch.sheet)->sheet(); });
        }
        nodes.standing->appendChildNode(new MapNode(batch.mesh, sheet ? sheet.get() : nodes.loose.get()));
    }
}
