/*
 * Turns a hex's type into a byte of SiteGround bits through a small table, so that a site search
 * can test the ground with a mask instead of comparing types. A type that the table lacks may hold
 * both towns and works.
 */
#include "generator/settlements/site_ground.h"

#include "core/world/tile.h"
#include "generator/terrain_words.h"

#include <algorithm>

uint8_t SiteGround::Of(const Tile& tile) {
    static const std::pair<Symbol, uint8_t> kKinds[] = {{Terrain::Sea, Sea},
                                                        {Terrain::Mountain, Mountain},
                                                        {Terrain::Marsh, Marsh},
                                                        {Terrain::River, 0},
                                                        {Terrain::Airport, 0},
                                                        {Terrain::Factory, 0},
                                                        {Terrain::Harbour, 0},
                                                        {Terrain::City, HoldsTown},
                                                        {Terrain::Plain, Plain | HoldsTown | HoldsWorks},
                                                        {Terrain::Hill, Hill | HoldsTown | HoldsWorks}};
    const auto kind = std::ranges::find(kKinds, tile.Type, &std::pair<Symbol, uint8_t>::first);
    const uint8_t ground = kind == std::end(kKinds) ? HoldsTown | HoldsWorks : kind->second;
    // A victory point keeps the bits for its terrain and loses only the two permissions: a plain
    // goes from 8 + 32 + 64 = 104 to 8.
    return tile.IsVictoryPoint ? ground & ~(HoldsTown | HoldsWorks) : ground;
}
