// Tools for the land of the whole map: seasons, woods and hills, generated rivers and railways and their
// undo.
#pragma once

#include "core/world/ground.h"
#include "host/component.h"

#include <memory>
#include <vector>

struct Map;

// A hex before a generator first changed it, and after its work.
struct TileUndoState {
    Tile* tile = nullptr;
    Ground before, after;
};

int CountCities(const Map& map);
void ChangeSeasonOfAllTiles(Map& map);  // to winter, or back to summer
void ResetTerrain(Map& map);            // hills and woods become plains
void RandomizeTerrain(Map& map);        // and plains hills and woods

// Rivers and railways are generated one at a time and can be undone one by one, the newest first. What the
// author has painted over them since stays.
class LandTools : public Component {
    Q_OBJECT

  public:
    enum Kind { River, Railroad };
    static inline Handle<LandTools> instance;

    void Generate(Kind kind);
    void Undo(Kind kind);
    void UndoNewest();  // of both kinds
    bool CanUndo(Kind kind) const;
    bool CanUndo() const { return !history_.empty(); }

  protected:
    void OnCreate() override { instance = this; }

  private:
    struct Batch {
        Kind kind;
        std::vector<TileUndoState> TileStates;
        QString PairKey;  // the two towns that a railway joins
    };
    bool TakeBack(const TileUndoState& state, size_t later);  // false when the hex has been changed since

    std::vector<Batch> history_;
};
