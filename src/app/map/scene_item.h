// Some of the triangles of a MapScene, as its view sees them.
#pragma once

#include "app/map/map_view.h"
#include "view/map_scene.h"

#include <QQuickItem>

#include <span>

class SceneItem : public QQuickItem {
  public:
    SceneItem(QQuickItem* parent, const MapScene& scene);

    bool Show(std::span<const SceneBatch> batches);  // whether the batches differ from those before
    void Follow(const MapView& view);
    size_t Bytes() const;  // of its meshes

  protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

  private:
    struct Nodes;

    QImage SheetOf(const SceneBatch& batch) const;

    const MapScene& scene_;
    MapView view_;
    std::vector<SceneBatch> batches_;
    bool isChanged_ = false;
};
