/*
 * Looks up the received kind in a table of moves and carries out the matching one on the unit's
 * counter.
 */
#include "base/log.h"
#include "battle/moves/dive.h"
#include "battle/moves/transport.h"
#include "realtime/calls/places.h"

#include <map>

static const ReceivedCall<Calls::EmbarkDisembark> kEmbarkDisembark([](Calls::EmbarkDisembark& call) {
    static const std::map<QString, void (*)(UnitGO&)> kinds = {{"Ship", EmbarkDisembarkBoat},
                                                               {"Train", EmbarkDisembarkTrain},
                                                               {"DropPara", LandParatrooper},
                                                               {"LoadPara", LoadParatrooper},
                                                               {"Submarine", DiveUndiveSubmarine}};
    const auto unit = FindUnit(call.unitID, call.owner);
    const auto kind = kinds.find(call.kind);
    // A unit that isn't found or an unlisted kind is dropped silently; a unit without a counter is
    // logged, since the moves take a reference to it.
    if (!unit || kind == kinds.end()) return;
    if (!unit->unitGO) return Log::Error("THIS UNIT DOESNT EXIST " + QString::number(call.unitID));
    kind->second(*unit->unitGO);
});
