// Whether there is any way at all from one hex to another: one answer for all units that move alike. It looks
// only as far as a search has asked, and never twice at one hex until a war, a capture or a bridge changes
// who may go where.
#pragma once

#include "battle/moves/passage.h"
#include "core/world/tile_notes.h"

#include <cstdint>
#include <memory>
#include <unordered_set>
#include <vector>

struct Traveller;

class CommonGround {
  public:
    using All = std::vector<std::unique_ptr<CommonGround>>;
    // Not for ships, nor for troops aboard: their voyages have an end.
    static CommonGround& For(const Traveller& traveller, All& all);

    bool IsJoined(const Traveller& traveller, const Tile& start, const Tile& goal);

  private:
    // What makes units move alike.
    struct Kind {
        explicit Kind(const Traveller& traveller);
        friend bool operator==(const Kind&, const Kind&) = default;

        Passage onFoot;
        int32_t strength;
        bool isPlane, isFastOnRoads, canMoveOnRivers, canGoBySea;
    };
    struct World {
        static World Now();
        friend bool operator==(const World&, const World&) = default;

        int32_t round = 0;
        uint64_t land = 0;
        std::vector<bool> relations;
    };
    struct Crossing {
        explicit Crossing(const Tile& tile);
        friend bool operator==(const Crossing&, const Crossing&) = default;

        const Tile* tile;
        bool isBroken, hasPontoon;
    };

    enum class Element : uint8_t { Unknown, Closed, Land, Sea };
    struct Note {
        int32_t region = -1;
        Element element = Element::Unknown;
    };
    // Hexes of one element that hang together, as far as is known.
    struct Region {
        int32_t partOf = -1;  // a larger one, which it has met
        // Of the smaller regions that it has met only those whose neighbours weren't known yet.
        std::vector<int32_t> hexes;
        size_t passed = 0;                     // hexes whose neighbours are known
        std::vector<int32_t> exits;            // hexes of the other element that can be entered from here
        std::unordered_set<int32_t> overseas;  // all regions to which its exits lead, once a search has asked
        bool isDone() const { return passed == hexes.size(); }
    };

    CommonGround(const Traveller& traveller, World world);
    void Begin(const Traveller& traveller, World world);
    bool HasOldCrossings() const;

    Element Look(const Traveller& traveller, int32_t hex);
    std::vector<int32_t> FindFirstSteps(const Traveller& traveller, const Tile& start);
    int32_t RegionOf(int32_t hex);
    Region& At(int32_t hex) { return regions_[size_t(RegionOf(hex))]; }
    void Unite(int32_t hex, int32_t other);
    void Spread(const Traveller& traveller, int32_t hex);
    int32_t Finish(const Traveller& traveller, int32_t hex);
    bool IsOverland(const Traveller& traveller, int32_t from, int32_t goal);
    bool IsOverseas(const Traveller& traveller, int32_t from, int32_t goal);

    Kind kind_;
    World world_;
    TileNotes<Note> notes_;
    std::vector<Region> regions_;
    std::vector<Crossing> crossings_;  // seen so far
};
