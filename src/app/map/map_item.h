// The map on the screen. It shows what lies in a camera's view and builds nothing else: blocks of terrain
// that stand still, what stands on them, and a small picture of the whole map when the camera is far away.
#pragma once

#include "host/living.h"
#include "view/camera.h"
#include "view/countryside.h"
#include "view/map_scene.h"
#include "view/terrain_mesh.h"

#include <QPointer>
#include <QQuickItem>

#include <memory>
#include <set>

struct Map;
class Board;

class MapItem : public QQuickItem {
    Q_OBJECT
    // The item follows it from frame to frame and shows the running battle.
    Q_PROPERTY(Camera* camera MEMBER camera_ WRITE SetCamera)

  public:
    explicit MapItem(QQuickItem* parent = nullptr);
    ~MapItem() override;

    void SetCamera(Camera* camera);

  Q_SIGNALS:
    // The map stands still after much was drawn. Qt keeps each of its buffers as large as the largest mesh
    // that ever lay in it, for as long as the item's layer lives: the screen makes a new one.
    void outgrown();

  protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

  private:
    using BlockPlace = std::pair<int, int>;  // column and row
    struct Nodes;
    struct View {
        QPointF centre;
        double height = 0;
        QSizeF item;
        bool operator==(const View&) const = default;
    };

    void Follow();  // looks at what the camera sees now, and draws anew when that has changed
    void Show(Board* board);
    void HexChanged(const TileGO& hex, bool fades);
    QPointF ToMap(QPointF item) const;
    double TextScale() const;
    bool IsDistant() const;  // a small picture stands for the terrain

    Nodes* MakeNodes() const;
    void PlaceCamera(Nodes& nodes) const;
    void DrawDistant(Nodes& nodes);
    void DrawBlocks(Nodes& nodes);
    void FadeBlocks(Nodes& nodes);
    QSGNode* MakeBlock(Nodes& nodes, int column, int row);
    void DrawScene(Nodes& nodes);

    QPointer<Camera> camera_;
    Handle<Board> board_;
    int hexListener_ = 0;
    std::shared_ptr<const TerrainAtlases> atlases_;
    Countryside countryside_;
    View view_;
    bool isCountrysideStale_ = false;
    bool isReplaced_ = false;
    std::set<BlockPlace> stale_;    // to draw anew
    std::set<BlockPlace> turning_;  // to draw anew below their old look, which fades out
    bool isFading_ = false;
    bool isOverviewStale_ = false;
    double overviewDue_ = 0;  // when it may be drawn again
    MapScene scene_;
    std::vector<SceneBatch> batches_;
    size_t drawn_ = 0;           // bytes of meshes since the last new layer
    int politicalRevision_ = 0;  // 0 while the political map is hidden
};
