/*
 * Shows a fight on the map, with short motions of the attacker's counter and with signs and
 * numbers that float over the hexes. TryPlayAttackMotion picks a motion by the kinds of the two
 * units and chains its tweens, out and back; attackMotion holds the one that runs and is 0 at
 * rest. The functions that report a loss or a gain tell the other devices first and look at fog
 * and camera afterwards, because another player may see what this one doesn't.
 */
#include "battle/combat/battle_motion.h"

#include "battle/combat/fight.h"
#include "board/facing.h"
#include "board/floating_texts.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "host/tween.h"
#include "ports/map_camera.h"

namespace {

constexpr float kFarthestTexts = 70, kFarthestMotion = 100;  // not shown when zoomed out further

// A negative `along` is a recoil away from the target, a positive one a lunge towards it. After
// the strike the counter waits for `hold`, then goes back to its hex.
struct Motion {
    float along, aside;  // towards the target and to its side, in units of the map
    float strikeTime;
    Ease strike;
    float hold, returnTime;
    Ease back;
};
constexpr Motion kArtillery{-0.18f, 0, 0.04f, Ease::OutExpo, 0.05f, 0.2f, Ease::OutBack};
constexpr Motion kSubmarine{0.22f, -0.06f, 0.085f, Ease::InOutSine, 0.02f, 0.13f, Ease::OutCubic};
constexpr Motion kShips{-0.14f, 0.05f, 0.065f, Ease::OutQuart, 0.02f, 0.16f, Ease::OutBack};
constexpr Motion kBombardment{-0.17f, 0.03f, 0.06f, Ease::OutQuart, 0.025f, 0.17f, Ease::OutBack};
constexpr Motion kDogfight{0.34f, 0.12f, 0.045f, Ease::InExpo, 0, 0.09f, Ease::OutExpo};
constexpr Motion kCloseCombat{0.26f, 0, 0.055f, Ease::InCubic, 0.015f, 0.07f, Ease::OutQuad};
constexpr Motion kDive{0.35f,  0.14f, 0.055f,       Ease::InCubic,
                       0.005f, 0.16f, Ease::OutExpo};  // the plane draws back first

bool IsOnGround(const Unit& unit) {
    return unit.Type != UnitTypes::Plane && unit.Type != UnitTypes::Boat && !unit.IsOnBoat;
}

bool FightsHandToHand(const Unit& unit) {
    return unit.Range == 1 && unit.MaxMP > 0 && unit.Type != UnitTypes::Plane &&
           (unit.Type != UnitTypes::Boat || unit.IsOnBoat) && !unit.IsTrain && !unit.IsCommander &&
           !unit.IsMine && unit.FilterType != UnitFilters::Building;
}

// The first match wins. Artillery is asked before ships and planes, so it recoils whatever it
// fires at. Null means that the attacker stays still, as anti-aircraft units do when they fire at
// planes.
const Motion* MotionOf(const Unit& attacker, const Unit& target) {
    const bool isPlane = attacker.Type == UnitTypes::Plane, isBoat = attacker.Type == UnitTypes::Boat;
    const bool isAtPlane = target.Type == UnitTypes::Plane, isAtBoat = target.Type == UnitTypes::Boat;
    if (attacker.FilterType == UnitFilters::AA && isAtPlane) return nullptr;
    if (attacker.FilterType == UnitFilters::Artillery) return &kArtillery;
    if (attacker.IsSubmarine && isAtBoat && !target.IsSubmarine) return &kSubmarine;
    if (isBoat && !attacker.IsSubmarine && isAtBoat) return &kShips;
    if (isBoat && !attacker.IsSubmarine && !attacker.IsOnBoat && IsOnGround(target)) return &kBombardment;
    if (isPlane && attacker.FilterType == UnitFilters::Fighter && isAtPlane) return &kDogfight;
    if (isPlane && !attacker.IsMissile && IsOnGround(target)) return &kDive;
    return FightsHandToHand(attacker) ? &kCloseCombat : nullptr;
}

// The way of a plane that strikes its own hex: along its nose.
QVector2D NoseOf(const UnitGO& plane) {
    // The sine of 45 degrees, which makes the slanting ways as long as the straight ones.
    constexpr float d = 0.70710677f;
    static const QVector2D kNoses[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}, {d, d}, {-d, d}, {d, -d}, {-d, -d}};
    const auto facing = size_t(plane.unit->FacingRotation);
    // A facing outside the table takes the first way; a negative one becomes a huge size_t and
    // ends there too.
    return kNoses[facing < std::size(kNoses) ? facing : 0];
}

bool IsMotionSeen(const UnitGO& unitGO) {
    const float zoom = MapCamera::OrthographicSize();
    // A unit on the move is left out, since the motion would set its position and pull it back to
    // its hex.
    return PlayerSettings::Instance().BattleAnimations && MapCamera::IsWatched() && !unitGO.isMoving &&
           unitGO.tileGO && !unitGO.tileGO->isInFogOfWar() && zoom > 0 && zoom <= kFarthestMotion &&
           MapCamera::IsWithinFOV(unitGO.position.toPointF());
}

void Return(UnitGO& unitGO, QVector2D base, const Motion& motion) {
    // The handle goes back to 0 only when the counter is home, so StopAttackMotionAndSnapToTile
    // can tell whether there is anything to cancel.
    unitGO.attackMotion =
        Tween(unitGO, unitGO.position, base, motion.returnTime,
              {.ease = motion.back, .delay = motion.hold, .onDone = [&unitGO] { unitGO.attackMotion = 0; }});
}

void Strike(UnitGO& unitGO, QVector2D base, QVector2D way, QVector2D side, const Motion& motion) {
    // The callback keeps a reference to the motion. That holds because the motions passed in are
    // constants that live as long as the program; a temporary would be gone when the strike ends.
    unitGO.attackMotion =
        Tween(unitGO, unitGO.position, base + way * motion.along + side * motion.aside, motion.strikeTime,
              {.ease = motion.strike, .onDone = [&unitGO, base, &motion] { Return(unitGO, base, motion); }});
}

}  // namespace

void StopAttackMotionAndSnapToTile(UnitGO& unitGO) {
    // Without a running attack motion the position is left alone, so a call can't disturb a
    // counter that something else is moving.
    if (!unitGO.attackMotion || !unitGO.tileGO) return;
    CancelTween(std::exchange(unitGO.attackMotion, 0));
    unitGO.position = QVector2D(unitGO.tileGO->position());
}

void TryPlayAttackMotion(UnitGO& attacker, const UnitGO& target) {
    if (!target.tileGO || !IsMotionSeen(attacker)) return;
    const Motion* const motion = MotionOf(*attacker.unit, *target.unit);
    if (!motion) return;
    const QVector2D base(attacker.tileGO->position());
    QVector2D way(WayBetween(*attacker.tileGO, *target.tileGO));
    // Over a shared hex there is no way from one unit to the other. A diving plane follows its
    // nose instead, and for other motions the next line gives up.
    if (way.lengthSquared() < 0.0001f && motion == &kDive) way = NoseOf(attacker);
    if (way.lengthSquared() < 0.0001f) return;
    way.normalize();
    // An earlier motion must end first, or two tweens would drive the same position.
    StopAttackMotionAndSnapToTile(attacker);
    attacker.position = base;
    if (motion != &kDive) {
        // Neighbours lunge to opposite sides.
        const bool isEven = (attacker.tileGO->tile->PosX + attacker.tileGO->tile->PosY) % 2 == 0;
        // At right angles to the way: for (1, 0) it is (0, -1), and a hex with an odd sum of
        // coordinates strikes towards (0, 1).
        const QVector2D side(way.y(), -way.x());
        Strike(attacker, base, way, isEven ? side : -side, *motion);
        return;
    }
    const QVector2D side(-way.y(), way.x());
    // The plane first swings to the side opposite its strike. For a way of (1, 0) it goes to
    // (-0.06, -0.08) from its hex, then through to (0.35, 0.14), and Return brings it home.
    attacker.attackMotion = Tween(attacker, attacker.position, base - way * 0.06f - side * 0.08f, 0.035f,
                                  {.ease = Ease::OutSine, .onDone = [&attacker, base, way, side] {
                                       Strike(attacker, base, way, side, kDive);
                                   }});
}

namespace {

// Unlike IsMotionSeen this doesn't ask for BattleAnimations: numbers appear with animations off,
// and ShowBurst asks for itself.
bool IsSeen(const UnitGO& unitGO) {
    const float zoom = MapCamera::OrthographicSize();
    return unitGO.tileGO && !unitGO.tileGO->isInFogOfWar() && !unitGO.unit->IsDead && zoom > 0 &&
           zoom <= kFarthestTexts && MapCamera::IsWithinFOV(unitGO.position.toPointF());
}

template <typename Call, typename Value>
void TellPeers(const UnitGO& unitGO, const Value& value) {
    // The call names the hex and not the unit, so a unit that stands nowhere sends nothing.
    if (unitGO.tileGO) Peers::Tell(Call{unitGO.tileGO->tile->PosX, unitGO.tileGO->tile->PosY, value});
}

// Two numbers over one hex stand side by side.
float ShiftOf(const UnitGO& attacking, const UnitGO& attacked) {
    const Unit& attacker = *attacking.unit;
    const Unit& target = *attacked.unit;
    // A plane and the unit below it may both show a number: the plane's goes 1.5 to one side, the
    // other's 1.5 to the other. When the plane's target can't answer, no second number is expected
    // and the first stays in the middle.
    if (attacking.tileGO != attacked.tileGO || attacker.IsMine) return 0;
    const bool answers = target.AirDamage != 0 && !target.IsCommander && target.CurrAmmo != 0;
    if (attacker.Type == UnitTypes::Plane && !answers) return 0;
    return target.Type == UnitTypes::Plane ? 1.5f : -1.5f;
}

}  // namespace

static void ShowBurst(QPointF place) {
    if (!PlayerSettings::Instance().BattleAnimations) return;
    FloatingText* burst = ShowSign(Assets::FindSprite("UI/Marks/Explosion"), place, 0.45f);
    if (!burst) return;
    burst->scale = 0.2f;
    Tween(*burst, burst->scale, 0.75f, 0.2f, {.ease = Ease::OutQuart});
    // The fade starts after 0.2 seconds and takes 0.25, so it is complete at the sign's 0.45.
    Tween(*burst, burst->alpha, 0, 0.25f, {.delay = 0.2f});
}

void ShowHit(QPointF place, const QString& loss, double aside) {
    // DisplayDamage writes no damage as "-0"; the number is still shown then, but without a burst.
    if (loss != "-0") ShowBurst(place);
    ShowFloatingText(FloatingText::Looks::Damage, loss, place + QPointF(aside, 1.5));
}

void DisplayDamage(const UnitGO& attacking, UnitGO& attacked) {
    // Reads the attacker's FinalDamage, so it must run before another fight sets that anew.
    // AttackUnit calls it ahead of support and retaliation.
    const QString text = '-' + QString::number(attacking.unit->FinalDamage);
    TellPeers<Calls::ShowDamage>(attacked, text);
    if (IsSeen(attacked)) ShowHit(attacked.position.toPointF(), text, double(ShiftOf(attacking, attacked)));
}

void DisplayAmmoLoss(UnitGO& unitGO, const QString& value) {
    TellPeers<Calls::DisplayAmmoLoss>(unitGO, value);
    if (!IsSeen(unitGO)) return;
    ShowFloatingText(FloatingText::Looks::Ammo, value, unitGO.position.toPointF());
}

void DisplayFuelLoss(UnitGO& unitGO, const QString& value) {
    TellPeers<Calls::DisplayFuelLoss>(unitGO, value);
    if (!unitGO.tileGO || unitGO.tileGO->isInFogOfWar() || unitGO.unit->IsDead) return;
    ShowFloatingText(FloatingText::Looks::Fuel, value, unitGO.position.toPointF());
}

void DisplayLevelUp(UnitGO& unitGO) {
    TellPeers<Calls::DisplayLevelUp>(unitGO, unitGO.unit->Lvl);
    if (IsSeen(unitGO)) ShowLevel(unitGO.tileGO->position(), unitGO.unit->Lvl);
}

void ShowLevel(QPointF place, int level) {
    const Sprite rank = Assets::FindSprite("UI/Ranks/Outline/" + QString::number(level));
    FloatingText* badge = ShowSign(rank, place + QPointF(2, 0), 2);
    if (!badge) return;
    // Starts at nothing and grows to full size while the second tween lifts it by 3.
    badge->scale = 0;
    Tween(*badge, badge->scale, 1, 0.4f);
    Tween(*badge, badge->position, badge->position + QVector2D(0, 3), 0.75f);
}

void DisplayXPGain(UnitGO& unitGO, const QString& value) {
    if (!unitGO.tileGO) return;
    // Built by hand, since this call takes the value first, while TellPeers puts the coordinates
    // first.
    Peers::Tell(Calls::DisplayXPGain{value, unitGO.tileGO->tile->PosX, unitGO.tileGO->tile->PosY});
    if (IsSeen(unitGO)) ShowFloatingText(FloatingText::Looks::XP, value, unitGO.tileGO->position());
}

void ShowExplosion(const UnitGO& unitGO) {
    // IsSeen would refuse a unit already marked dead, so fog alone is asked here.
    if (!unitGO.tileGO || unitGO.tileGO->isInFogOfWar()) return;
    FloatingText* blast =
        ShowSign(Assets::FindSprite("UI/Marks/Explosion"), unitGO.position.toPointF(), 0.8f);
    if (!blast) return;
    blast->scale = 0.3f;
    Tween(*blast, blast->scale, 1.6f, 0.5f, {.ease = Ease::OutQuart});
    Tween(*blast, blast->alpha, 0, 0.5f, {.delay = 0.3f});
}

void ShowSurrender(const UnitGO& unitGO) {
    if (!unitGO.tileGO || unitGO.tileGO->isInFogOfWar()) return;
    const Sprite flag = Assets::FindSprite("UI/Marks/Surrender");
    FloatingText* sign = ShowSign(flag, unitGO.tileGO->position() + QPointF(2, 2), 2);
    if (!sign) return;
    for (int i = 0; i < 3; ++i) {
        // The swings follow one another, to 20, -20 and 20 degrees, starting at 0, 0.55 and 1.1
        // seconds. The last ends at 1.65, within the 2 seconds given to the sign.
        Tween(*sign, sign->degrees, i % 2 ? -20 : 20, 0.55f,
              {.ease = Ease::InOutSine, .delay = 0.55f * float(i)});
    }
}
