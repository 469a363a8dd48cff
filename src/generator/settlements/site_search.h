// Finds sites for settlements of one size in one region. The worth of a site's land is worked out once: a new
// settlement changes the land only so close around it that no other may stand there.
#pragma once

#include "generator/context.h"
#include "generator/scores.h"

#include <unordered_set>

class SettlementSiteSearch {
  public:
    SettlementSiteSearch(ScenarioGenerationContext& context, const ScenarioPlayerRegion& region,
                         ScenarioSettlementTier tier);

    using Places = std::unordered_set<const Tile*>;
    // Null when the region is full.
    Tile* FindBestOwnedCandidate(bool isHarbourRequired, const Places* among = nullptr);
    void AddSettlement(const Tile& core);  // tells the search of a new settlement in its region

  private:
    struct Site {
        Tile* tile;     // null once a settlement stands too near
        float land;     // what speaks for the place and the land around it
        int32_t crowd;  // the region's settlements that are rather near
        float score;    // the land's worth, more for distance from the region's settlements, less for a crowd
    };
    void FindSites(const ScenarioPlayerRegion& region);
    float ScoreLand(const ScenarioPlayerRegion& region, const Tile& tile, float wantedDistance) const;
    void Crowd(const Tile& core);
    void ComeNear(const Tile& core);
    void Rate(Site& site) const;
    Site* SiteOn(int32_t hex);

    ScenarioGenerationContext& context_;
    ScenarioSettlementTier tier_;
    float spread_;
    bool hasSettlements_ = false;     // the region has any
    std::vector<Site> sites_;         // in the order of the map
    std::vector<int32_t> places_;     // the place of each hex in that list, -1 without a site
    std::vector<int32_t> distances_;  // from each hex to the region's nearest settlement
};
