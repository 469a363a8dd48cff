/*
 * Keeps one shared OnTheMap, to which now() hands out a reference.
 */
#include "battle/on_the_map.h"

#include "core/of_battle.h"

static OfBattle<OnTheMap> foundOnTheMap;

OnTheMap& OnTheMap::now() {
    return *foundOnTheMap;
}
