// The land: blocks of terrain that are built once, and a small picture of the whole map when the camera is
// far away.
#pragma once

#include "app/map/map_view.h"
#include "host/living.h"
#include "view/countryside.h"
#include "view/terrain_mesh.h"

#include <QQuickItem>

#include <memory>
#include <optional>
#include <set>

class Board;
class TileGO;

class LandItem : public QQuickItem {
  public:
    explicit LandItem(QQuickItem* parent);
    ~LandItem() override;

    void Show(Board* board);
    bool Follow(const MapView& view);  // whether the land is to be drawn anew
    // How many hexes were painted since the last call.
    int TakePainted() { return std::exchange(painted_, 0); }

  protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

  private:
    using BlockPlace = std::pair<int, int>;  // column and row
    struct Nodes;

    void HexChanged(const TileGO& hex, bool fades);
    bool IsDistant() const;  // the overview stands for the terrain
    double OverviewPixels() const;

    Nodes* MakeNodes() const;
    void DrawDistant(Nodes& nodes);
    void DrawBlocks(Nodes& nodes);
    void FadeBlocks(Nodes& nodes);
    QSGNode* MakeBlock(Nodes& nodes, int column, int row);

    Handle<Board> board_;
    int hexListener_ = 0;
    MapView view_;
    bool isReplaced_ = false;
    std::shared_ptr<const TerrainAtlases> atlases_;
    std::optional<Countryside> countryside_;  // only made for the first view from nearby
    QRect otherLand_;                         // hexes that have become another kind of land
    std::set<BlockPlace> stale_;              // blocks to draw anew
    std::set<BlockPlace> turning_;            // blocks to draw anew below their old look, which fades out
    bool isFading_ = false;
    int painted_ = 0;
    bool isOverviewStale_ = false;
    double overviewDue_ = 0;  // when the overview may be drawn again
    double overviewPixels_ = 0;
};
