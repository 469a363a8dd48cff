// Finds sites for settlements of one size in one region. What speaks for a site is worked out once: a new
// settlement changes the land only so close around it that no other may stand there.
#pragma once

#include "generator/context.h"
#include "generator/scores.h"

class SettlementSiteSearch {
  public:
    SettlementSiteSearch(ScenarioGenerationContext& context, const ScenarioPlayerRegion& region,
                         ScenarioSettlementTier tier);

    Tile* FindBestOwnedCandidate(bool isHarbourRequired);  // none when the region is full
    void AddSettlement(const Tile& core);                  // a new one of the region

  private:
    struct Site {
        Tile* tile;
        float land;       // what speaks for the place and the land around it
        int32_t nearest;  // steps to the region's nearest settlement, 0 without one
        int32_t crowd;    // the region's settlements that are rather near
    };
    void FindSites(const ScenarioPlayerRegion& region);
    float ScoreLand(const ScenarioPlayerRegion& region, Tile& tile, float wantedDistance) const;

    ScenarioGenerationContext& context_;
    ScenarioSettlementTier tier_;
    float spread_;
    std::vector<Site> sites_;
};
