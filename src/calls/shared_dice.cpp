/*
 * Folds the map's weather seed, its turn count and the caller's facts into one seed for the rules'
 * generator.
 */
#include "calls/shared_dice.h"

#include "core/persistence/game_data.h"
#include "core/world/map.h"
#include "ports/peers.h"

SharedDice::SharedDice(std::initializer_list<int64_t> facts) {
    if (!Peers::IsRealtimeMultiplayer()) return;
    own_ = Random::rules();
    const Map& map = *GameData::Instance().map;
    uint64_t seed = uint32_t(map.WeatherSeed);
    // Each fact is mixed into what the former ones left, so their order matters too.
    const auto add = [&seed](int64_t fact) {
        Random next(seed ^ uint64_t(fact));
        seed = (uint64_t(next.next()) << 32) | next.next();
    };
    add(map.turnCount);
    for (const int64_t fact : facts) add(fact);
    Random::rules().seed(seed);
}
