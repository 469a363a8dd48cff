#include "app/map/map_item.h"

#include "app/fonts.h"
#include "app/map/map_material.h"
#include "board/board.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "host/assets.h"
#include "host/clock.h"
#include "view/camera_go.h"
#include "view/map_overlay_manager.h"
#include "view/overview_picture.h"

#include <QQuickWindow>
#include <QSGTexture>

#include <cmath>
#include <map>

namespace {

constexpr int kBlockSide = 12;    // hexes along a block's side
constexpr double kDistant = 230;  // from this height of view on the small picture stands for the terrain
constexpr double kOverviewWidth = 1600;  // of that picture at most, in pixels
constexpr double kFadeTime = 0.8;        // seconds until the old look of a block is gone
constexpr double kOverviewPause = 1;     // seconds between two of them while a season comes
constexpr size_t kKeptBlocks = 160;      // blocks out of sight that are kept for the way back
constexpr size_t kMuchDrawn = 40 << 20;  // bytes of meshes after which the layer is made anew

// Sheets of light and shade hold four values a pixel, none of them a colour or an opacity.
QImage LandSheet(const char* name) {
    QImage sheet(Assets::ContentFolder() + "/ground/" + name + ".png");
    sheet.reinterpretAsFormat(QImage::Format_ARGB32_Premultiplied);
    return sheet;
}

// A thin soft line, seen across.
QImage LinePicture() {
    QImage line(32, 4, QImage::Format_ARGB32_Premultiplied);
    for (int x = 0; x < line.width(); ++x) {
        const double away = std::abs(x + 0.5 - line.width() / 2.0) / (line.width() / 2.0);
        const int light = int(255 * std::clamp((0.62 - away) / 0.4, 0.0, 1.0));
        for (int y = 0; y < line.height(); ++y) line.setPixel(x, y, qRgba(light, light, light, light));
    }
    return line;
}

QImage WhitePicture() {
    QImage white(4, 4, QImage::Format_RGB32);
    white.fill(Qt::white);
    return white;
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
        QSGNode* node = nullptr;
        uint64_t seen = 0;
        QSGOpacityNode* before = nullptr;  // its old look
        double fadesUntil = 0;
    };
    QSGTransformNode* camera = new QSGTransformNode;
    QSGNode* blocks = new QSGNode;
    QSGNode* fading = new QSGNode;
    QSGNode* edge = new QSGNode;
    QSGNode* standing = new QSGNode;  // on the ground
    QSGNode* distant = nullptr;
    QSGNode* political = nullptr;
    int politicalRevision = 0;
    std::map<BlockPlace, Block> shown;
    std::array<std::shared_ptr<QSGTexture>, TerrainAtlases::kSeasons> seasons;
    std::array<std::shared_ptr<QSGTexture>, 3> land;
    std::shared_ptr<QSGTexture> white, line;
    std::unique_ptr<QSGTexture> overview, loose;
    std::map<QString, std::shared_ptr<QSGTexture>> sheets;  // of what stands on the ground
    int looseRevision = 0;
    uint64_t frame = 0;

    Nodes() {
        appendChildNode(camera);
        camera->appendChildNode(blocks);
        camera->appendChildNode(fading);
        camera->appendChildNode(edge);
        camera->appendChildNode(standing);
    }
    static void remove(QSGNode* node) {
        if (node && node->parent()) node->parent()->removeChildNode(node);
        delete node;
    }
    void drop(std::map<BlockPlace, Block>::iterator block) {
        remove(block->second.node);
        remove(block->second.before);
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
    if (board_) board_->onHexChanged.Remove(hexListener_);
}

void MapItem::SetCamera(Camera* camera) {
    if (camera_) camera_->disconnect(this);
    camera_ = camera;
    if (!camera) return;
    connect(camera, &Camera::frameDone, this, &MapItem::Follow);
    Follow();
}

void MapItem::Show(Board* board) {
    if (board_) board_->onHexChanged.Remove(hexListener_);
    board_ = board;
    isReplaced_ = true;
    if (!board) return;
    hexListener_ = board->onHexChanged += [this](TileGO& hex, bool fades) { HexChanged(hex, fades); };
    countryside_ = Countryside(board->map());
    if (!atlases_) atlases_ = TerrainAtlases::load(Assets::ContentFolder());
}

void MapItem::HexChanged(const TileGO& hex, bool fades) {
    isOverviewStale_ = true;
    // A hex colours the corners of its neighbours too; another kind of land is felt far around.
    const bool isOtherLand = !countryside_.Knows(*hex.tile);
    isCountrysideStale_ |= isOtherLand;
    const int reach = isOtherLand ? Countryside::kReach + 1 : 1;
    const auto blockOf = [](int place) { return int(std::floor(double(place) / kBlockSide)); };
    const int x = hex.tile->PosX, y = hex.tile->PosY;
    for (int column = blockOf(x - reach); column <= blockOf(x + reach); ++column) {
        for (int row = blockOf(y - reach); row <= blockOf(y + reach); ++row) {
            (fades ? turning_ : stale_).insert({column, row});
        }
    }
}

void MapItem::Follow() {
    if (board_.get() != Board::instance) Show(Board::instance);
    if (!board_ || !camera_ || width() <= 0 || height() <= 0) {
        if (isReplaced_) update();
        return;
    }
    const View view{camera_->position, 2 * double(camera_->orthographicSize), size()};
    const bool hasMoved = std::exchange(view_, view) != view;

    const double pixels = height() / view.height * (window() ? window()->effectiveDevicePixelRatio() : 1);
    const QPointF southWest = ToMap({0, height()}), northEast = ToMap({width(), 0});
    scene_.SetFont(Fonts::instance().text(34, QFont::DemiBold, Fonts::instance().language()));
    const auto& batches = scene_.Draw(*board_, {QRectF(southWest, northEast), pixels, TextScale()});
    const int political = board_->isPoliticalMapShown() ? board_->politicalRevision() : 0;
    const bool hasChanged = std::exchange(politicalRevision_, political) != political || batches != batches_;
    if (hasChanged) batches_ = batches;
    const bool isOverviewDue = isOverviewStale_ && IsDistant() && Clock::RealTime() >= overviewDue_;
    if (hasMoved || hasChanged || isReplaced_ || isFading_ || isOverviewDue || !stale_.empty() ||
        !turning_.empty()) {
        update();
    }
    if (hasMoved || drawn_ < kMuchDrawn) return;
    drawn_ = 0;
    outgrown();
}

// A window of 900 pixels shows texts as they are; large and fine ones enlarge them. The minimap has none.
double MapItem::TextScale() const {
    if (camera_ != CameraGO::instance) return 0;
    return std::max(1.0, height() * (window() ? window()->effectiveDevicePixelRatio() : 1) / 1000);
}

QPointF MapItem::ToMap(QPointF item) const {
    const double scale = view_.height / std::max(1.0, height());
    return {view_.centre.x() + (item.x() - width() / 2) * scale,
            view_.centre.y() - (item.y() - height() / 2) * scale};
}

QSGNode* MapItem::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    auto* nodes = static_cast<Nodes*>(old);
    if (isReplaced_ || !board_) {
        delete nodes;
        nodes = nullptr;
        isReplaced_ = false;
        stale_.clear();
        turning_.clear();
    }
    if (!board_ || !atlases_ || view_.height <= 0) return nodes;
    if (!nodes) nodes = MakeNodes();
    ++nodes->frame;
    PlaceCamera(*nodes);
    DrawDistant(*nodes);
    DrawBlocks(*nodes);
    DrawScene(*nodes);
    return nodes;
}

MapItem::Nodes* MapItem::MakeNodes() const {
    auto* nodes = new Nodes;
    const char* sheets[] = {"Heights", "Woodland", "Fields"};
    for (size_t i = 0; i < nodes->land.size(); ++i) {
        nodes->land[i] = SharedTexture(*window(), sheets[i], [&] { return LandSheet(sheets[i]); });
        nodes->land[i]->setHorizontalWrapMode(QSGTexture::Repeat);
        nodes->land[i]->setVerticalWrapMode(QSGTexture::Repeat);
    }
    nodes->white = SharedTexture(*window(), "white", WhitePicture);
    nodes->line = SharedTexture(*window(), "line", LinePicture);
    nodes->edge->appendChildNode(new MapNode(BuildSheetEdge(board_->map()), nodes->white.get()));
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

bool MapItem::IsDistant() const {
    return view_.height >= kDistant;
}

void MapItem::DrawDistant(Nodes& nodes) {
    const bool isDistant = IsDistant();
    if (isDistant && isOverviewStale_ && Clock::RealTime() >= overviewDue_) {
        Nodes::remove(std::exchange(nodes.distant, nullptr));
    }
    if (isDistant && !nodes.distant) {
        isOverviewStale_ = false;
        overviewDue_ = Clock::RealTime() + kOverviewPause;
        const QRectF area = HexLayout::MapArea(board_->map().SizeX, board_->map().SizeY);
        const double pixels = std::min(2.5, kOverviewWidth / area.width());
        nodes.overview.reset(MakeTexture(*window(), DrawOverview(board_->map(), pixels)));
        MapMesh mesh;
        mesh.picture(area, QRectF(0, 0, 1, 1));
        nodes.distant = new MapNode(mesh, nodes.overview.get());
    }
    if (nodes.distant && isDistant != (nodes.distant->parent() != nullptr)) {
        isDistant ? nodes.camera->prependChildNode(nodes.distant)
                  : nodes.camera->removeChildNode(nodes.distant);
    }
}

// A block that turns is drawn anew below its old look. What turns meanwhile waits until that is gone.
void MapItem::FadeBlocks(Nodes& nodes) {
    const double now = Clock::Time();
    isFading_ = false;
    for (auto& [place, block] : nodes.shown) {
        if (!block.before) continue;
        if (block.fadesUntil <= now) {
            Nodes::remove(std::exchange(block.before, nullptr));
        } else {
            block.before->setOpacity((block.fadesUntil - now) / kFadeTime);
            isFading_ = true;
        }
    }
    std::erase_if(turning_, [&](BlockPlace place) {
        const auto found = nodes.shown.find(place);
        if (found == nodes.shown.end()) return true;
        Nodes::Block& block = found->second;
        if (block.before) return false;
        if (block.node->parent()) {
            nodes.blocks->removeChildNode(block.node);
            block.before = new QSGOpacityNode;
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

void MapItem::DrawBlocks(Nodes& nodes) {
    if (!IsDistant() && std::exchange(isCountrysideStale_, false)) countryside_ = Countryside(board_->map());
    for (const auto& place : std::exchange(stale_, {})) {
        if (auto block = nodes.shown.find(place); block != nodes.shown.end()) nodes.drop(block);
    }
    FadeBlocks(nodes);
    const QPointF southWest = ToMap({0, height()}), northEast = ToMap({width(), 0});
    const auto blockOf = [](double place, double step) { return int(std::floor(place / step / kBlockSide)); };
    const int west = std::max(0, blockOf(southWest.x() - 4, HexLayout::kColumnStep));
    const int east =
        std::min((board_->map().SizeX - 1) / kBlockSide, blockOf(northEast.x() + 4, HexLayout::kColumnStep));
    const int south = std::max(0, blockOf(southWest.y() - 6, HexLayout::kRowStep));
    const int north =
        std::min((board_->map().SizeY - 1) / kBlockSide, blockOf(northEast.y() + 4, HexLayout::kRowStep));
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
            QSGNode* const node = block->second.node;  // none when its season has just turned
            if (node && node->parent()) nodes.blocks->removeChildNode(node);
            Nodes::remove(std::exchange(block->second.before, nullptr));
            if (!node || nodes.shown.size() > kKeptBlocks) nodes.drop(block);
        }
        block = next;
    }
}

QSGNode* MapItem::MakeBlock(Nodes& nodes, int column, int row) {
    const Map& map = board_->map();
    QRect hexes(column * kBlockSide, row * kBlockSide, kBlockSide, kBlockSide);
    // The outermost blocks reach over the edge, up to the sheet's margin.
    if (column == 0) hexes.setLeft(-1);
    if (row == 0) hexes.setTop(-1);
    if (hexes.right() >= map.SizeX - 1) hexes.setRight(map.SizeX);
    if (hexes.bottom() >= map.SizeY - 1) hexes.setBottom(map.SizeY);
    auto* block = new QSGNode;
    const LandMesh land = BuildLand(map, countryside_, hexes);
    if (!land.indices.empty()) {
        block->appendChildNode(
            new MapNode(land, {nodes.land[0].get(), nodes.land[1].get(), nodes.land[2].get()}));
    }
    const TerrainPictures pictures = BuildTerrain(map, *atlases_, hexes);
    for (size_t season = 0; season < pictures.size(); ++season) {
        if (pictures[season].empty()) continue;
        auto& texture = nodes.seasons[season];
        if (!texture) {
            const Atlas& atlas = atlases_->atlas(int(season));
            texture = SharedTexture(*window(), QString::number(season), [&] { return atlas.sheet(); });
        }
        block->appendChildNode(new MapNode(pictures[season], texture.get()));
    }
    block->appendChildNode(new MapNode(BuildGrid(map, hexes), nodes.line.get()));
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
        nodes.political = new MapNode(scene_.DrawPoliticalMap(*board_), nodes.white.get());
        nodes.camera->insertChildNodeBefore(nodes.political, nodes.standing);
        nodes.politicalRevision = politicalRevision_;
    }
    const MapOverlayManager* tracing = MapOverlayManager::instance;
    std::erase_if(nodes.sheets, [tracing](const auto& sheet) {  // large ones that nobody will see again
        return sheet.first.startsWith(MapOverlayManager::kPictureName) &&
               !(tracing && tracing->pictureName() == sheet.first);
    });
    for (const SceneBatch& batch : batches_) {
        auto& sheet = nodes.sheets[batch.sheet];
        if (!batch.sheet.isEmpty() && !sheet) {
            sheet = SharedTexture(*window(), batch.sheet, [&] {
                const bool isTracing = tracing && tracing->pictureName() == batch.sheet;
                return isTracing ? tracing->picture() : Assets::Sheet(batch.sheet)->sheet();
            });
        }
        drawn_ +=
            batch.mesh.vertices.size() * sizeof(MapVertex) + batch.mesh.indices.size() * sizeof(uint32_t);
        nodes.standing->appendChildNode(new MapNode(batch.mesh, sheet ? sheet.get() : nodes.loose.get()));
    }
}
