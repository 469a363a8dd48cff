/*
 * Plays the sounds that calls name; those of movement and attack are heard only from hexes outside
 * the fog.
 */
#include "ports/sounds.h"
#include "realtime/calls/places.h"

static const ReceivedCall<Calls::PlaySound> kPlaySound([](Calls::PlaySound& call) {
    // Returns before FindHex, so a UI sound needs no valid hex.
    if (call.group == "UI") return Sounds::PlayUISound(call.sound);
    if (FindHex(call.column, call.row).isInFogOfWar()) return;
    if (call.group == "Movement") Sounds::PlayMovementSound(call.sound);
    if (call.group == "Attack") Sounds::PlayAttackSound(call.sound);
});
