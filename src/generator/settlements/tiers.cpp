/*
 * Keeps one row of rules for each tier and finds it by the tier's number, so the rows must follow
 * the enum's order.
 */
#include "generator/settlements/tiers.h"

const SettlementRules& RulesOf(ScenarioSettlementTier tier) {
    static constexpr SettlementRules kRules[] = {{"Village", 50, 3, 6, 2.2f, 0.4f, 4, 0.14f, 1.6f, 9},
                                                 {"Town", 120, 4, 5, 3.2f, 1.2f, 6, 0.18f, 2.2f, 9},
                                                 {"City", 300, 6, 3, 3.2f, 0.4f, 8, 0.24f, 2.2f, 14}};
    return kRules[static_cast<size_t>(tier)];
}
