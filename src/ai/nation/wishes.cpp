#include "ai/nation/market.h"
#include "ai/situation.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "units/unit_words.h"

namespace {

// Whether there are planes enough for the army that they support. Small nations keep fewer.
bool HasTooManyPlanes(const Situation& s) {
    return s.ourPlanesToGroundUnitsRatio >= (s.player->IsMinor() ? 0.1f : 0.2f);
}

bool MayBuyBombers(const Situation& s) {
    return s.hasAirport && s.numberOfOurFighters > 0 &&
           !(s.hasFighters && s.numberOfOurFighters < s.numberOfOurBombers) &&
           s.numberOfOurFighters >= s.numberOfEnemyFighters && !HasTooManyPlanes(s);
}

bool LacksSupportFromTheAir(const Situation& s) {
    const int32_t supported =
        (s.hasArtillery ? s.numberOfOurArtillery : 0) + (s.hasShips ? s.numberOfOurShips : 0);
    return s.numberOfOurBombers < (supported > 0 ? supported : s.numberOfOurFighters);
}

bool WantsFighters(const Situation& s) {
    if (!s.hasAirport || !s.hasFighters) return false;
    if (s.numberOfOurFighters == 0) return true;
    if (s.numberOfEnemyFighters > 0 && 2 * s.numberOfEnemyFighters >= s.numberOfAlliedFighters) return true;
    return !HasTooManyPlanes(s);
}

// What the army needs, and dice for the rest. The tables go by era; each entry is a rule.
class Wishes {
  public:
    explicit Wishes(Shopping& shopping)
        : shopping_(shopping),
          s_(shopping.situation),
          isMinor_(shopping.player.IsMinor()),
          isNavalPower_(shopping.player.IsNavalMajor()),
          needsAA_(NeedsAntiAir(s_)),
          needsAT_(s_.hasAT && s_.enemyHasTanks && IsBelow(s_.numberOfOurAntitanks, 3)),
          needsArtillery_(s_.hasArtillery && IsBelow(s_.numberOfOurArtillery, 4)),
          needsTanks_(s_.hasTanks && IsBelow(s_.numberOfOurTanks, 4) &&
                      (s_.numberOfEnemyAT == 0 || s_.numberOfEnemyAT < s_.numberOfOurTanks)),
          needsShips_(NeedsShips()),
          wantsFighters_(ShouldWeBuy(s_, UnitFilters::Fighter)),
          wantsCAS_(ShouldWeBuy(s_, UnitFilters::CAS)),
          wantsBombers_(ShouldWeBuy(s_, UnitFilters::Bomber)),
          rulesTheAir_(s_.areWeWinning || (s_.numberOfEnemyFighters >= 1 && s_.numberOfAlliedFighters >= 1 &&
                                           s_.numberOfEnemyFighters < s_.numberOfAlliedFighters)),
          isBombed_(!s_.areWeWinning && needsAA_ && s_.numberOfEnemyFighters >= s_.numberOfAlliedFighters) {}

    Symbol Before1900(int r) {
        const bool mayArtillery = s_.hasArtillery && IsBelow(s_.numberOfOurArtillery, 5);
        const bool mayTanks = s_.hasTanks && IsBelow(s_.numberOfOurTanks, 4);
        const Symbol cavalry = mayTanks ? UnitFilters::Tank : UnitFilters::Infantry;
        if (r <= 60) return UnitFilters::Infantry;
        if (r <= 75) return cavalry;
        if (r <= 85) return needsShips_ ? UnitFilters::Boat : mayArtillery ? UnitFilters::Artillery : cavalry;
        if (r <= 90) return Building();
        return mayArtillery ? UnitFilters::Artillery : UnitFilters::Infantry;
    }

    Symbol Until1950(int r) {
        if (r <= 5) return AirDefence();
        if (r <= 10) return AntiTank();
        if (r <= 20) return needsArtillery_ ? UnitFilters::Artillery : Strike();
        if (r <= 25) return FighterRule();
        if (r <= 35) {
            if (isBombed_) return UnitFilters::AA;
            const bool isForCAS = r <= 30;
            if (!(isForCAS ? wantsCAS_ : wantsBombers_) || !rulesTheAir_) return ArtilleryOneIn(3);
            return UnlessMinorSaves(isForCAS ? UnitFilters::CAS : UnitFilters::Bomber);
        }
        if (r <= 40) return Building();
        if (r <= 50) return needsTanks_ ? TankUnlessMinorSaves() : ArtilleryOneIn(3);
        return r <= (isNavalPower_ ? 70 : 55) ? ShipRule() : UnitFilters::Infantry;
    }

    Symbol Since1951(int r) {
        if (r <= 35) return UnitFilters::Infantry;
        if (r <= 50) return needsTanks_ ? TankUnlessMinorSaves() : ArtilleryCoin();
        if (r <= (isNavalPower_ ? 60 : 55)) return ShipRule();
        if (r <= 65) return needsArtillery_ ? UnitFilters::Artillery : Strike();
        if (r <= 70) return AirDefence();
        if (r <= 75) return AntiTank();
        if (r <= 85) {
            if (isBombed_) return UnitFilters::AA;
            const bool isForCAS = r <= 80;
            if (!(isForCAS ? wantsCAS_ : wantsBombers_) || !rulesTheAir_) return ArtilleryCoin();
            return UnlessMinorSaves(isForCAS ? UnitFilters::CAS : UnitFilters::Bomber);
        }
        if (r <= 90) return LateFighterRule();
        return r <= 95 ? Building() : Symbol();
    }

  private:
    bool IsBelow(int32_t arms, int32_t times) const {
        return s_.numberOfOurInfantry > 0 && arms * times < s_.numberOfOurInfantry;
    }
    bool NeedsShips() const {
        const bool areHunted =
            s_.numberOfEnemyTorpedoBombers > 0 && s_.numberOfAlliedFighters < s_.numberOfEnemyTorpedoBombers;
        return s_.hasHarbour && s_.hasShips && !areHunted &&
               (s_.numberOfOurShips == 0 || s_.numberOfEnemyShips == 0 ||
                s_.numberOfOurShips < (isNavalPower_ ? 5 : 2) * s_.numberOfEnemyShips);
    }

    Symbol Building() const {
        return s_.numberOfOurEngineers > 0 ? UnitFilters::Building : UnitFilters::Infantry;
    }
    Symbol ArtilleryIfNeeded() const {
        return needsArtillery_ ? UnitFilters::Artillery : UnitFilters::Infantry;
    }
    Symbol TankIfNeeded() const { return needsTanks_ ? UnitFilters::Tank : UnitFilters::Infantry; }
    Symbol AAOrInfantry() const { return needsAA_ ? UnitFilters::AA : UnitFilters::Infantry; }
    Symbol AntiTank() const { return needsAT_ ? UnitFilters::Antitank : TankIfNeeded(); }
    Symbol AirDefence() const {
        return needsAA_ ? UnitFilters::AA : wantsFighters_ ? UnitFilters::Fighter : UnitFilters::Infantry;
    }
    Symbol Strike() {
        if (wantsCAS_) return UnitFilters::CAS;
        if (wantsBombers_) return UnitFilters::Bomber;
        return shopping_.Draw(2) != 0 ? UnitFilters::Tank : UnitFilters::Infantry;
    }
    Symbol ArtilleryOneIn(int sides) {
        return needsArtillery_ && shopping_.Draw(sides) == 0 ? UnitFilters::Artillery : UnitFilters::Infantry;
    }
    Symbol ArtilleryCoin() { return shopping_.Draw(2) != 0 ? UnitFilters::Artillery : UnitFilters::Infantry; }
    Symbol UnlessMinorSaves(Symbol planes) {
        return isMinor_ && shopping_.DrawAndNote(4) != 0 ? ArtilleryIfNeeded() : planes;
    }
    Symbol TankUnlessMinorSaves() {
        return isMinor_ && shopping_.DrawAndNote(15) != 0 ? UnitFilters::Infantry : UnitFilters::Tank;
    }
    Symbol ShipRule() {
        if (needsShips_)
            return isMinor_ && shopping_.DrawAndNote(3) != 0 ? ArtilleryIfNeeded() : UnitFilters::Boat;
        if (needsArtillery_) return UnitFilters::Artillery;
        return wantsCAS_ ? UnitFilters::CAS : wantsBombers_ ? UnitFilters::Bomber : TankIfNeeded();
    }
    Symbol FighterOneIn(int sides) {
        return shopping_.Draw(sides) != 0 ? AAOrInfantry() : UnitFilters::Fighter;
    }
    Symbol FighterRule() {
        if (!wantsFighters_) return UnitFilters::Infantry;
        if (!s_.areWeWinning) {
            if (s_.numberOfAlliedFighters == 0) return isMinor_ ? FighterOneIn(5) : UnitFilters::Fighter;
            if (s_.numberOfAlliedFighters * 4 < s_.numberOfEnemyFighters) return FighterOneIn(2);
        }
        return isMinor_ && shopping_.Draw(5) != 0 ? UnitFilters::Infantry : UnitFilters::Fighter;
    }
    Symbol LateFighterRule() {
        if (!wantsFighters_) return UnitFilters::Infantry;
        const bool isWorthIt = s_.areWeWinning || s_.numberOfAlliedFighters == 0 ||
                               s_.numberOfAlliedFighters * 2 >= s_.numberOfEnemyFighters;
        if (!isWorthIt) return AAOrInfantry();
        return isMinor_ && shopping_.DrawAndNote(4) != 0 ? UnitFilters::Infantry : UnitFilters::Fighter;
    }

    Shopping& shopping_;
    const Situation& s_;
    const bool isMinor_;
    const bool isNavalPower_;
    const bool needsAA_;
    const bool needsAT_;
    const bool needsArtillery_;
    const bool needsTanks_;
    const bool needsShips_;
    const bool wantsFighters_;
    const bool wantsCAS_;
    const bool wantsBombers_;
    const bool rulesTheAir_;
    const bool isBombed_;
};

}  // namespace

bool NeedsAntiAir(const Situation& s) {
    return s.hasAA && s.enemyHasPlanes && s.numberOfOurInfantry > 0 &&
           s.numberOfOurActiveAA * 3 < s.numberOfOurInfantry;
}

bool ShouldWeBuy(const Situation& s, Symbol family) {
    if (family == UnitFilters::Fighter) return WantsFighters(s);
    if (family == UnitFilters::CAS) return s.hasCAS && MayBuyBombers(s) && LacksSupportFromTheAir(s);
    if (family != UnitFilters::Bomber || !s.hasStrategicBombers || !MayBuyBombers(s)) return false;
    return LacksSupportFromTheAir(s) || (s.hasBarrageBalloons && s.numberOfOurPlanes < s.numberOfEnemyPlanes);
}

Symbol ChooseCategory(Shopping& shopping, int32_t roll) {
    const int year = GameData::Instance().map->Date.year();
    Wishes wishes(shopping);
    if (year < 1900) return wishes.Before1900(roll);
    return year <= 1950 ? wishes.Until1950(roll) : wishes.Since1951(roll);
}
