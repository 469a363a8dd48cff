/*
 * Works out what a counter shows, as plain data in a CounterLook. LookOf() first settles whether
 * the counter is hidden and stops there if so; otherwise it picks the pictures and lets the
 * helpers fill in rotation, badges, numbers, state and the mark for a second unit on the hex. The
 * result depends on who is watching as well as on the unit: seats, alliances, settings and the
 * NATO view decide how much is given away.
 */
#include "board/counter_look.h"

#include "base/numbers.h"
#include "board/counter_view.h"
#include "board/sprites.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/settings/rules.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "ports/peers.h"

namespace {

const QColor kRunsLow = QColor::fromRgbF(0.87f, 0.72f, 0.15f);

// `mine` tells the kind of mine: one of type Boat is found by destroyers, any other by engineers
// and mine flails.
bool FindsMines(const Unit& unit, const Unit& mine) {
    return mine.Type == UnitTypes::Boat ? unit.IsDestroyer : unit.IsEngineers || unit.IsMineFlail;
}

struct OptionBadge {
    const char* picture;
    bool (*isShown)(const Unit& unit);
};
// Badges appear in the order of this table, and each name is a picture under UI/Options/. The
// lambdas capture nothing, which lets them be stored as plain function pointers.
constexpr OptionBadge kOptions[] = {
    {"Horse", [](const Unit& unit) { return unit.IsHorsed; }},
    {"Mechanized", [](const Unit& unit) { return unit.IsMechanized; }},
    {"Motorized", [](const Unit& unit) { return unit.IsMotorized; }},
    {"Recon", [](const Unit& unit) { return unit.IsRecon; }},
    {"Drop tank", [](const Unit& unit) { return unit.HasDropTank; }},
    {"Bombs", [](const Unit& unit) { return unit.HasBombs; }},
    {"Rockets", [](const Unit& unit) { return unit.HasRockets; }},
    {"Torpedo", [](const Unit& unit) { return unit.HasTorpedo; }},
    {"Atomic bomb", [](const Unit& unit) { return unit.HasABomb; }},
    {"Winter",
     [](const Unit& unit) {
         // Immunity to winter earns the badge only on land. Ships, planes and buildings, or a unit
         // without a filter type, need IsWinterSpecialized for it.
         const bool isOnLand =
             !unit.FilterType.isEmpty() && unit.FilterType != UnitFilters::Boat &&
             unit.FilterType != UnitFilters::Fighter && unit.FilterType != UnitFilters::CAS &&
             unit.FilterType != UnitFilters::Bomber && unit.FilterType != UnitFilters::Building;
         return unit.IsWinterSpecialized || (unit.ImmuneToWinterDamage && isOnLand);
     }},
    {"Mountaineer", [](const Unit& unit) { return unit.IsMountaineer; }},
    {"Anchor", [](const Unit& unit) { return unit.CanBeRefueledOnCarrier || unit.IsCarrier; }},
    {"Seaplane", [](const Unit& unit) { return unit.IsCatapultPlane || unit.CanCatapultPlanes; }},
};

bool IsDone(const Unit& unit) {
    // Any one of these is enough. A unit that can't move is done after its attack, and one that
    // may either move or attack is done after the first of the two.
    return unit.ActionPoints == 0 || unit.AsleepState != AsleepStates::NONE ||
           (unit.HasAttacked && unit.MaxMP == 0) ||
           (unit.MoveOrAttack && (unit.HasMoved || unit.HasAttacked));
}

// The player who commands the unit sees at a glance that its turn is done. An author, who plays nobody, does
// not.
bool IsShownAsDone(const Unit& unit) {
    const Player* current = Turn::now().currPlayer;
    // In a realtime multiplayer game the owner must also be the player at this client; otherwise
    // it is enough that a person owns the unit and has the turn.
    const bool isOurs = Seats::now().here() && unit.OwnerPlayer && !unit.OwnerPlayer->IsComputer && current &&
                        unit.OwnerName == current->Name &&
                        (!Peers::IsRealtimeMultiplayer() || unit.OwnerPlayer->IsLocalClientPlayer());
    return PlayerSettings::Instance().UnitIsDoneIndicator && isOurs && IsDone(unit);
}

void TurnPicture(CounterLook& look, const Unit& unit) {
    if (CounterView::now().isNATO) return;
    using enum FacingRotations;
    // Such a picture is never rotated, only mirrored when the unit faces east.
    look.isMirrored = unit.AllowedRotation == AllowedRotations::LEFT_RIGHT && unit.FacingRotation == EAST;
    if (unit.AllowedRotation != AllowedRotations::ALL) return;
    // Indexed by the value of FacingRotations, so the order here must follow that enum. A value
    // beyond the table leaves the picture upright.
    static constexpr double kDegrees[] = {0, 180, -90, 90, -150, -30, 150, 30};
    const auto facing = size_t(unit.FacingRotation);
    look.degrees = facing < std::size(kDegrees) ? kDegrees[facing] : 0;
}

void ShowBadges(CounterLook& look, const Unit& unit) {
    const PlayerSettings& settings = PlayerSettings::Instance();
    for (const OptionBadge& option : kOptions) {
        if (option.isShown(unit))
            look.options.push_back(Assets::FindSprite(QString("UI/Options/") + option.picture));
    }
    if (unit.IsPoliticalUnit) look.politicalBadge = Utils::GetPoliticalSprite(unit);
    if (unit.Hero) look.heroBadge = Utils::GetHeroIconSprite(unit);
    // Rank is shown from level 2 and only for units with some attack: an armed unit at level 3
    // gets UI/Ranks/Outline/3, an unarmed one nothing.
    const bool isArmed = unit.SoftDamage > 0 || unit.HardDamage > 0 || unit.AirDamage > 0;
    if (unit.Lvl > 1 && isArmed && settings.DisplayUnitsLevelOnCounter) {
        look.rank = Assets::FindSprite("UI/Ranks/Outline/" + QString::number(unit.Lvl));
    }
    // Set whatever the settings say; only the outline can be switched off.
    look.isCore = unit.IsCoreUnit;
    if (unit.IsCoreUnit && !settings.HideVisualCueCoreUnits) {
        const bool isRound = unit.Type == UnitTypes::Boat || unit.Type == UnitTypes::Plane;
        look.coreOutline = Assets::FindSprite(isRound ? "UI/Core round" : "UI/Core square");
    }
}

void ShowNumbers(CounterLook& look, const Unit& unit) {
    const PlayerSettings& settings = PlayerSettings::Instance();
    const bool isFriend = unit.OwnerPlayer && unit.OwnerPlayer->IsAlliedWith(Seats::now().here());
    // Hit points of units that aren't allied become a question mark if the setting asks for it,
    // but not when only computers play.
    const bool isSecret = !Seats::now().onlyComputersPlay() && settings.HideEnemyHP && !isFriend;
    look.HP = isSecret ? QString("?") : QString::number(unit.CurrHP);
    if (settings.ShowShipNames && !CounterView::now().isNATO) look.shipName = unit.GetCounterDisplayName();
    // The unit's own number takes the place of the figures here, and only for units that have one
    // and can move.
    if (settings.HideUnitsStats) {
        if (settings.ShowUnitsNumbersOnCounters && unit.CategoryID != 0 && unit.MaxMP > 0) {
            look.number = QString::number(unit.CategoryID) + unit.GetSuffix();
        }
        return;
    }
    // Mines, and units with neither attack nor movement, carry no figures.
    if (unit.IsMine || (!unit.SoftDamage && !unit.HardDamage && !unit.AirDamage && !unit.MaxMP)) return;
    // Attacks are shown as weakened by lost hit points: at a strength of 0.5 an attack of 8
    // appears as 4. Range and movement stay as they are.
    const float strength = unit.GetHPPercent(true);
    const auto attack = [strength](int16_t value) {
        return QString::number(RoundHalfAway<int>(strength * float(value)));
    };
    look.range = QString::number(unit.Range);
    look.movement = QString::number(unit.MaxMP);
    look.softAttack = attack(unit.SoftDamage);
    look.hardAttack = attack(unit.HardDamage);
    look.airAttack = attack(unit.AirDamage);
}

QColor ColorOf(MoraleStates morale) {
    switch (morale) {
        case MoraleStates::EXCELLENT:
            return QColor::fromRgbF(0, 0.8f, 0);
        case MoraleStates::GOOD:
            return QColor::fromRgbF(0.05f, 0.53f, 0);
        case MoraleStates::BAD:
            return QColor::fromRgbF(0.82f, 0.82f, 0);
        case MoraleStates::AWFUL:
            return QColor::fromRgbF(0.85f, 0, 0);
        default:
            return QColor::fromRgbF(0.53f, 0.53f, 0.53f);
    }
}

// Bad weather keeps planes from attacking, except missiles and planes whose owner has the
// All_weather policy.
bool IsGrounded(const Unit& unit) {
    return unit.Type == UnitTypes::Plane && !unit.IsMissile && Turn::now().isBadWeather &&
           !OwnerHas(unit, Policies::Type::All_weather);
}

QColor FuelColor(const Unit& unit) {
    // Multiplying by 10 keeps the tenths exact without a division. With a MaxAutonomy of 50, up to
    // 5 counts as run out, up to 15 as low, and 16 gives an invalid colour, which stands for no
    // warning. Units with a MaxAutonomy of 0 get none.
    if (unit.MaxAutonomy > 0 && unit.CurrAutonomy * 10 <= unit.MaxAutonomy) return kRunOut;
    return unit.MaxAutonomy > 0 && unit.CurrAutonomy * 10 <= unit.MaxAutonomy * 3 ? kRunsLow : QColor();
}

QColor AmmoColor(const Unit& unit) {
    if (unit.MaxAmmo > 0 && unit.CurrAmmo == 0) return kRunOut;
    // Low means three tenths or less: 3 of 10, but not 4. For a MaxAmmo of 2 or 3 that would never
    // include the last shot, since 1 of 3 is more than three tenths, so it is named separately. A
    // unit that holds a single shot at most is never low.
    const bool isLow = unit.CurrAmmo != 0 && unit.MaxAmmo > 1 &&
                       (unit.CurrAmmo * 10 <= unit.MaxAmmo * 3 || (unit.CurrAmmo == 1 && unit.MaxAmmo <= 3));
    return isLow ? kRunsLow : QColor();
}

void ShowState(CounterLook& look, const Unit& unit) {
    const Player* human = Seats::now().here();
    const Player* owner = unit.OwnerPlayer;
    if (Rules::now().morale && unit.MaxMP > 0) look.morale = ColorOf(unit.GetMoraleState());
    // Allies see each other's fuel, but ammunition is shown to the owner alone. With no human
    // player here, both are shown.
    if (!human || (owner && owner->IsAlliedWith(human))) look.fuel = FuelColor(unit);
    if (!unit.IsCommander && (!human || !owner || owner == human)) {
        look.ammo = AmmoColor(unit);
    }
    look.hasActions = owner && !owner->IsComputer && owner->IsPlaying &&
                      (!Peers::IsRealtimeMultiplayer() || Turn::now().currPlayer->IsLocalClientPlayer());
    // Without actions, canMove, canAttack and isAsleep keep their defaults.
    if (!look.hasActions) return;
    const bool cannotAttack = unit.HasAttacked || unit.IsTrain || unit.CurrAmmo <= 0 || unit.IsDropable ||
                              unit.ActionPoints == 0 || IsGrounded(unit);
    look.canMove = unit.CanMove();
    look.canAttack = !cannotAttack;
    look.isAsleep = unit.AsleepState != AsleepStates::NONE;
}

Sprite SecondUnitOn(const UnitGO& shown) {
    const TileGO* hex = shown.tileGO;
    if (!hex || shown.isMoving || !hex->airUnitGO || !hex->groundUnitGO) return {};
    const Unit& ground = *hex->groundUnitGO->unit;
    const Player* human = Seats::now().here();
    // The mark would betray a mine under a plane, so only the mine's allies get it.
    if (ground.IsMine && !(human && human->IsAlliedWith(ground.OwnerPlayer))) return {};
    const bool isAirShown = hex->airUnitGO == &shown;
    const Player* other = (isAirShown ? ground : *hex->airUnitGO->unit).OwnerPlayer;
    const Player* viewer = Seats::now().viewer();
    // The mark describes the unit that isn't shown: a plane above an enemy's tank gives "Enemy
    // ground". Without a viewer or an owner it is "Neutral".
    const char* whose = !viewer || !other             ? "Neutral"
                        : viewer == other             ? "Own"
                        : viewer->IsAtWarWith(other)  ? "Enemy"
                        : viewer->IsAlliedWith(other) ? "Ally"
                                                      : "Neutral";
    return Assets::FindSprite(QString("UI/Two units indicator/") + whose + (isAirShown ? " ground" : " air"));
}

// A mine is seen by its friends, and by players who have a unit beside it that finds mines.
bool IsMineSeen(const UnitGO& mine) {
    const Player* viewer = Seats::now().viewer();
    // Without a viewer nothing is concealed.
    if (!viewer || viewer->IsAlliedWith(mine.unit->OwnerPlayer)) return true;
    const auto& around = mine.tileGO->tile->neighbours;
    return std::any_of(around.begin(), around.end(), [&](const Tile* tile) {
        // Only ground units on the neighbouring hexes are asked, and one of an ally serves as well
        // as the viewer's own.
        const Unit* unit = tile->GroundUnit.get();
        return unit && FindsMines(*unit, *mine.unit) && viewer->IsAlliedWith(unit->OwnerPlayer);
    });
}

}  // namespace

CounterLook LookOf(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    CounterLook look;
    // The order matters: IsMineSeen() dereferences tileGO, which has been tested by then.
    look.isHidden = !unitGO.tileGO || unitGO.tileGO->isInFogOfWar() || (unit.IsMine && !IsMineSeen(unitGO));
    if (look.isHidden) return look;
    look.background = Utils::GetUnitBackground(unit);
    look.sprite = Utils::GetUnitSprite(unit);
    look.tint = IsShownAsDone(unit) ? QColor::fromRgbF(0.5f, 0.5f, 0.5f) : QColor(Qt::white);
    // Has to follow the choice of the tint, which would overwrite the transparency.
    look.tint.setAlphaF(unit.IsSubmerged ? 0.35f : 1);
    TurnPicture(look, unit);
    ShowBadges(look, unit);
    ShowNumbers(look, unit);
    // A dead unit keeps its pictures and numbers but shows no morale, supplies or actions.
    if (!unit.IsDead) ShowState(look, unit);
    look.secondUnit = SecondUnitOn(unitGO);
    return look;
}
