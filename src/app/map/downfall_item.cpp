/*
 * Draws the mesh that the panel makes for the item's size, with one soft dot as the texture of it
 * all. A change of the panel asks for a redraw, which replaces the mesh but keeps the dot. When
 * the mesh is empty the nodes and the dot go, and they are made again with the next drops.
 */
#include "app/map/downfall_item.h"

#include "app/map/map_material.h"

#include <QQuickWindow>

#include <cmath>
#include <memory>

namespace {

QImage DotPicture() {
    constexpr int size = 32;
    QImage dot(size, size, QImage::Format_ARGB32_Premultiplied);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const double away = std::hypot(x + 0.5 - size / 2.0, y + 0.5 - size / 2.0) / (size / 2.0);
            // Full light up to 0.3 of the radius, none at the rim: at 0.65 it is half, 127. The
            // same value stands in all four channels because the format is premultiplied.
            const int light = int(255 * std::clamp((1 - away) / 0.7, 0.0, 1.0));
            dot.setPixel(x, y, qRgba(light, light, light, light));
        }
    }
    return dot;
}

// Members are destroyed from the last to the first, so the mesh goes before the texture it draws
// with.
struct Drops : public QSGNode {
    std::unique_ptr<QSGTexture> dot;
    std::unique_ptr<MapNode> drawn;

    ~Drops() override {
        if (drawn) removeChildNode(drawn.get());
    }
};

}  // namespace

void DownfallItem::SetPanel(Downfall* panel) {
    if (panel_) panel_->disconnect(this);
    panel_ = panel;
    if (panel) connect(panel, &Downfall::changed, this, &QQuickItem::update);
}

QSGNode* DownfallItem::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    auto* drops = static_cast<Drops*>(old);
    const MapMesh mesh = panel_ ? panel_->Draw(size()) : MapMesh();
    if (mesh.empty()) {
        delete drops;
        return nullptr;
    }
    if (!drops) {
        drops = new Drops;
        drops->dot.reset(
            window()->createTextureFromImage(DotPicture(), QQuickWindow::TextureHasAlphaChannel));
        drops->dot->setFiltering(QSGTexture::Linear);
    }
    if (drops->drawn) drops->removeChildNode(drops->drawn.get());
    drops->drawn = std::make_unique<MapNode>(mesh, drops->dot.get());
    // The unique_ptr owns this node, so the tree must not delete it as well.
    drops->drawn->setFlag(QSGNode::OwnedByParent, false);
    drops->appendChildNode(drops->drawn.get());
    return drops;
}
