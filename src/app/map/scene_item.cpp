#include "app/map/scene_item.h"

#include "app/map/map_material.h"
#include "app/map/map_textures.h"
#include "host/assets.h"
#include "view/map_overlay_manager.h"

#include <QQuickWindow>

#include <algorithm>
#include <map>
#include <ranges>

// The most corners of triangles in a node. Qt lends its buffers to one node after the other, and each buffer
// stays as large as its largest content: hundreds of blocks of the land would soon have buffers for the fog
// of a continent.
constexpr size_t kPiece = 2400;

struct SceneItem::Nodes : public QSGTransformNode {
    std::map<QString, std::shared_ptr<QSGTexture>> sheets;

    void add(const MapMesh& mesh, QSGTexture* sheet) {
        const std::span corners(mesh.indices);
        for (size_t from = 0; from < corners.size(); from += kPiece) {
            const size_t length = std::min(kPiece, corners.size() - from);
            appendChildNode(MapNode::Part(mesh, corners.subspan(from, length), sheet));
        }
    }
    void clear() {
        while (QSGNode* child = firstChild()) {
            removeChildNode(child);
            delete child;
        }
    }
    ~Nodes() override { clear(); }  // the nodes go before the textures that they use
};

SceneItem::SceneItem(QQuickItem* parent, const MapScene& scene) : QQuickItem(parent), scene_(scene) {
    setFlag(ItemHasContents);
}

bool SceneItem::Show(std::span<const SceneBatch> batches) {
    if (std::ranges::equal(batches_, batches)) return false;
    batches_.assign(batches.begin(), batches.end());
    isChanged_ = true;
    update();
    return true;
}

void SceneItem::Follow(const MapView& view) {
    if (std::exchange(view_, view) != view) update();
}

size_t SceneItem::Bytes() const {
    size_t bytes = 0;
    for (const MapMesh& mesh : std::views::transform(batches_, &SceneBatch::mesh))
        bytes += mesh.vertices.size() * sizeof(MapVertex) + mesh.indices.size() * sizeof(uint32_t);
    return bytes;
}

// The scene's loose sheet has no name.
QImage SceneItem::SheetOf(const SceneBatch& batch) const {
    const MapOverlayManager* tracing = MapOverlayManager::instance;
    if (batch.sheet.isEmpty()) return scene_.loose().picture();
    return tracing && tracing->pictureName() == batch.sheet ? tracing->picture()
                                                            : Assets::Sheet(batch.sheet)->sheet();
}

QSGNode* SceneItem::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    auto* nodes = static_cast<Nodes*>(old);
    if (batches_.empty() || view_.height <= 0) {
        delete nodes;
        return nullptr;
    }
    if (!nodes) nodes = new Nodes;
    nodes->setMatrix(view_.FromMap());
    if (!std::exchange(isChanged_, false) && nodes->firstChild()) return nodes;
    nodes->clear();  // a texture may go only when no node uses it any more
    std::map<QString, std::shared_ptr<QSGTexture>> sheets;
    for (const SceneBatch& batch : batches_) {
        const QString name = batch.sheet.isEmpty() ? scene_.loose().name() : batch.sheet;
        auto& sheet = sheets[name];
        if (name == kWhiteSheet) sheet = WhiteTexture(*window());
        if (!sheet)
            sheet = SharedTexture(
                *window(), name, [&] { return SheetOf(batch); }, !batch.sheet.isEmpty());
        nodes->add(batch.mesh, sheet.get());
    }
    // Packed sheets stay while they are out of sight, or the game would stop to load each on the way back.
    for (const auto& [name, sheet] : nodes->sheets) {
        if (name.endsWith(".atlas")) sheets.try_emplace(name, sheet);
    }
    nodes->sheets = std::move(sheets);
    return nodes;
}
