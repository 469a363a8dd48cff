// Shows numbers over a hex as another device tells them: damage, losses of supplies, levels, experience.
#include "battle/combat/battle_motion.h"
#include "battle/combat/fight.h"
#include "board/floating_texts.h"
#include "realtime/calls/places.h"

namespace {

using Looks = FloatingText::Looks;

// The fog check here serves fuel, ammo and experience. Damage and levels are drawn by other
// functions, so their handlers check the fog themselves.
void Show(const TileGO& hex, Looks looks, const QString& text) {
    if (!hex.isInFogOfWar()) ShowFloatingText(looks, text, hex.position());
}

const ReceivedCall<Calls::ShowDamage> kDamage([](Calls::ShowDamage& call) {
    const TileGO& hex = FindHex(call.column, call.row);
    if (hex.isInFogOfWar()) return;
    // A text equal to kOverrun isn't shown as it came: the word for "action-overrun" takes its
    // place. Other texts are shown as a hit.
    call.text == call.kOverrun ? ShowWord(hex, "action-overrun") : ShowHit(hex.position(), call.text);
});
const ReceivedCall<Calls::DisplayFuelLoss> kFuel([](Calls::DisplayFuelLoss& call) {
    Show(FindHex(call.column, call.row), Looks::Fuel, call.text);
});
const ReceivedCall<Calls::DisplayAmmoLoss> kAmmo([](Calls::DisplayAmmoLoss& call) {
    Show(FindHex(call.column, call.row), Looks::Ammo, call.text);
});
const ReceivedCall<Calls::DisplayXPGain> kExperience([](Calls::DisplayXPGain& call) {
    // FindHex throws for coordinates outside the map. Asking the map first lets such a call end
    // with a warning instead, before Show is reached.
    if (!GameData::Instance().map->FindTile(call.column, call.row))
        return Log::Warning("Invalid map coordinates to display XP change.");
    Show(FindHex(call.column, call.row), Looks::XP, call.text);
});
const ReceivedCall<Calls::DisplayLevelUp> kLevel([](Calls::DisplayLevelUp& call) {
    const TileGO& hex = FindHex(call.column, call.row);
    if (!hex.isInFogOfWar()) ShowLevel(hex.position(), call.level);
});

}  // namespace
