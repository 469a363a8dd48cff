// The map on the screen. It shows what lies in view and builds nothing else: blocks of terrain that stand
// still, and a small picture of the whole map when the camera is far away.
#pragma once

#include "view/terrain_mesh.h"

#include <QImage>
#include <QPointF>
#include <QQuickItem>

#include <memory>
#include <set>

struct Map;

class MapItem : public QQuickItem {
    Q_OBJECT
    // What the camera looks at: the middle of the view and its height, in units of the map.
    Q_PROPERTY(QPointF centre MEMBER centre_ WRITE setCentre NOTIFY cameraChanged)
    Q_PROPERTY(double viewHeight MEMBER viewHeight_ WRITE setViewHeight NOTIFY cameraChanged)

  public:
    explicit MapItem(QQuickItem* parent = nullptr);

    // The map must stay until it is replaced; none clears the item.
    void setMap(const Map* map, std::shared_ptr<const TerrainAtlases> atlases);
    void hexChanged(int column, int row);  // draws its block anew

    void setCentre(QPointF centre);
    void setViewHeight(double height);
    QPointF toMap(QPointF item) const;
    QPointF fromMap(QPointF map) const;
    const QImage& overview() const { return overview_; }

  Q_SIGNALS:
    void cameraChanged();

  protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

  private:
    struct Nodes;

    const Map* map_ = nullptr;
    std::shared_ptr<const TerrainAtlases> atlases_;
    QImage overview_;
    QPointF centre_;
    double viewHeight_ = 60;
    bool replaced_ = false;
    std::set<std::pair<int, int>> stale_;  // blocks to draw anew
};
