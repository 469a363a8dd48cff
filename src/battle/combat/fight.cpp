/*
 * Small helpers that the steps of a fight share: measuring range, playing sounds, showing words
 * and news, and returning an action. They keep no state of their own. What other players should
 * notice goes out through Peers. Several of them read the unit's hex without a check, so the unit
 * must still have its tileGO when they are called.
 */
#include "battle/combat/fight.h"

#include "board/facing.h"
#include "board/floating_texts.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "i18n/translate.h"
#include "ports/sounds.h"

namespace {

// A little more than the distance between neighbouring hexes.
constexpr float kStep = 5.2f;

}  // namespace

float DistanceBetween(const TileGO& from, const TileGO& to) {
    const QPointF way = WayBetween(from, to);
    return float(std::hypot(way.x(), way.y()));
}

// A Range of 2 reaches 10.4 units of distance, the limit included. A gun without a hex reaches
// nothing.
bool IsWithinRange(const UnitGO& gun, const TileGO& hex) {
    return gun.tileGO && DistanceBetween(*gun.tileGO, hex) <= float(gun.unit->Range) * kStep;
}

void TellPeersOfSound(const QString& sound, const TileGO& hex) {
    Peers::Tell(Calls::PlaySound{hex.tile->PosX, hex.tile->PosY, sound, "Attack"});
}

void PlayAttackSound(const QString& sound, const TileGO& hex) {
    if (!hex.isInFogOfWar()) Sounds::PlayAttackSound(sound);
    TellPeersOfSound(sound, hex);
}

void ShowWord(const TileGO& hex, const char* text) {
    ShowWord(Translate(text), hex.position() + QPointF(0, 5));
}

// The news appears at the unit's hex. DestroyUnit calls this after the unit has begun to fade from
// the map, so tileGO must outlast that step.
void TellOwner(const UnitGO& unitGO, NotificationTypes type, const QString& text, bool isImportant,
               int32_t unitID) {
    Notification::Add({.Type = type,
                       .OwnerName = unitGO.unit->OwnerName,
                       .Description = text,
                       .UnitID = unitID,
                       .IsImportant = isImportant},
                      unitGO.tileGO->position());
}

// Empty where the hex has no city, so a caller can append it without asking. In that case the
// closing full stop is missing as well.
QString PlaceOf(const UnitGO& unitGO) {
    const QString& city = unitGO.tileGO->tile->CityName;
    return city.isEmpty() ? QString() : " (" + city + ").";
}

// Belongs after the attack, whose cost it takes back; called alone, it would give the unit an
// extra action. Peers are told once, when both values have changed.
void GiveBackAction(UnitGO& unitGO) {
    unitGO.unit->HasAttacked = false;
    unitGO.unit->AddRemoveActionPoints(1);
    Peers::TellOfUnit(*unitGO.unit);
}
