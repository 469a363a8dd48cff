/*
 * Turns a dice roll into the kind of purchase a nation makes next. ChooseCategory builds a Wishes,
 * which works out all needs once from the situation, and looks the roll up in the table for the
 * map's year. Each table splits the roll into bands, and a band names its category outright or
 * asks a helper that falls back to something else when the need is absent. Some helpers draw more
 * dice from the shared Shopping, so the same roll can give different answers.
 */
#include "ai/nation/market.h"
#include "ai/situation.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"

namespace {

// Whether there are planes enough for the army that they support. Small nations keep fewer.
bool HasTooManyPlanes(const Situation& s) {
    return s.own.planesToGroundUnits >= (s.player->IsMinor() ? 0.1f : 0.2f);
}

// Fighters come first: at least one, and no fewer than the enemies have. While fighters are on
// offer they must also keep up with the bombers, so 2 fighters and 3 bombers rule out another
// bomber.
bool MayBuyBombers(const Situation& s) {
    return s.hasAirport && s.own.fighters > 0 && !(s.offers.fighters && s.own.fighters < s.own.bombers) &&
           s.own.fighters >= s.enemies.fighters && !HasTooManyPlanes(s);
}

// Only arms on offer count as supported. With 3 artillery and 2 ships, both on offer, bombers are
// lacking below 5; without ships on offer, below 3. If the sum is 0, the number of fighters is the
// measure.
bool LacksSupportFromTheAir(const Situation& s) {
    const int32_t supported = (s.offers.artillery ? s.own.artillery : 0) + (s.offers.ships ? s.own.ships : 0);
    return s.own.bombers < (supported > 0 ? supported : s.own.fighters);
}

// The first fighter is wanted whatever the share of planes. After that, 3 enemy fighters against 6
// still call for more, since 2 * 3 >= 6, but against 7 the share of planes decides.
bool WantsFighters(const Situation& s) {
    if (!s.hasAirport || !s.offers.fighters) return false;
    if (s.own.fighters == 0) return true;
    if (s.enemies.fighters > 0 && 2 * s.enemies.fighters >= s.enemies.fightersAgainst) return true;
    return !HasTooManyPlanes(s);
}

// What the army needs, and dice for the rest. There is a table for each era; each entry is a rule.
class Wishes {
  public:
    // Members are initialised in the order of their declaration, not of this list. The needs read
    // s_, NeedsShips() also reads isNavalPower_, and isBombed_ reads needsAA_, so these must stay
    // declared above their readers. rulesTheAir_ and isBombed_ can't both be true, as their
    // conditions exclude each other.
    explicit Wishes(Shopping& shopping)
        : shopping_(shopping),
          s_(shopping.situation),
          isMinor_(shopping.player.IsMinor()),
          isNavalPower_(shopping.player.IsNavalMajor()),
          needsAA_(NeedsAntiAir(s_)),
          needsAT_(s_.offers.antitanks && s_.enemies.hasTanks && IsBelow(s_.own.antitanks, 3)),
          needsArtillery_(s_.offers.artillery && IsBelow(s_.own.artillery, 4)),
          needsTanks_(s_.offers.tanks && IsBelow(s_.own.tanks, 4) &&
                      (s_.enemies.antitanks == 0 || s_.enemies.antitanks < s_.own.tanks)),
          needsShips_(NeedsShips()),
          wantsFighters_(ShouldWeBuy(s_, UnitFilters::Fighter)),
          wantsCAS_(ShouldWeBuy(s_, UnitFilters::CAS)),
          wantsBombers_(ShouldWeBuy(s_, UnitFilters::Bomber)),
          rulesTheAir_(s_.areWeWinning || (s_.enemies.fighters >= 1 && s_.enemies.fightersAgainst >= 1 &&
                                           s_.enemies.fighters < s_.enemies.fightersAgainst)),
          isBombed_(!s_.areWeWinning && needsAA_ && s_.enemies.fighters >= s_.enemies.fightersAgainst) {}

    // Both limits differ from the members of the class: artillery stops at a fifth of the
    // infantry, not a quarter, and enemy antitanks don't hold tanks back. With 10 infantry, 2
    // artillery are enough here (2 * 5 = 10), while needsArtillery_ would ask for a third.
    Symbol Before1900(int r) {
        const bool mayArtillery = s_.offers.artillery && IsBelow(s_.own.artillery, 5);
        const bool mayTanks = s_.offers.tanks && IsBelow(s_.own.tanks, 4);
        const Symbol cavalry = mayTanks ? UnitFilters::Tank : UnitFilters::Infantry;
        if (r <= 60) return UnitFilters::Infantry;
        if (r <= 75) return cavalry;
        if (r <= 85) return needsShips_ ? UnitFilters::Boat : mayArtillery ? UnitFilters::Artillery : cavalry;
        if (r <= 90) return Building();
        return mayArtillery ? UnitFilters::Artillery : UnitFilters::Infantry;
    }

    // Each test relies on the ones above having taken the lower rolls. Naval powers look at ships
    // on 51 to 70, others on 51 to 55; the extra 15 rolls come out of the infantry at the end.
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
        // The naval power's extra rolls, 56 to 60, are taken from the artillery and strike band
        // below.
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
        // Rolls above 95 give a default Symbol instead of a category.
        return r <= 95 ? Building() : Symbol();
    }

  private:
    // With 10 infantry and `times` 4, 2 pieces are too few (8 < 10) and 3 are enough (12). Without
    // infantry the answer is false, so no such need arises.
    bool IsBelow(int32_t arms, int32_t times) const {
        return s_.own.infantry > 0 && arms * times < s_.own.infantry;
    }
    // Torpedo bombers that outnumber the fighters against them rule out ships altogether.
    // Otherwise, against 3 enemy ships, a naval power goes on until it has 15 and others until
    // they have 6; against none there is no limit.
    bool NeedsShips() const {
        const bool areHunted =
            s_.enemies.torpedoBombers > 0 && s_.enemies.fightersAgainst < s_.enemies.torpedoBombers;
        return s_.hasHarbour && s_.offers.ships && !areHunted &&
               (s_.own.ships == 0 || s_.enemies.ships == 0 ||
                s_.own.ships < (isNavalPower_ ? 5 : 2) * s_.enemies.ships);
    }

    Symbol Building() const { return s_.own.engineers > 0 ? UnitFilters::Building : UnitFilters::Infantry; }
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
    // Only a minor nation casts this die, because of the short circuit. It takes the planes on a
    // 0; others get them at once and leave the dice untouched.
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
    // When far behind, a fighter is left to chance: 1 against 5 enemy ones (4 < 5) means a draw
    // between a fighter and AA or infantry, while 1 against 4 follows the last line.
    Symbol FighterRule() {
        if (!wantsFighters_) return UnitFilters::Infantry;
        if (!s_.areWeWinning) {
            if (s_.enemies.fightersAgainst == 0) return isMinor_ ? FighterOneIn(5) : UnitFilters::Fighter;
            if (s_.enemies.fightersAgainst * 4 < s_.enemies.fighters) return FighterOneIn(2);
        }
        return isMinor_ && shopping_.Draw(5) != 0 ? UnitFilters::Infantry : UnitFilters::Fighter;
    }
    Symbol LateFighterRule() {
        if (!wantsFighters_) return UnitFilters::Infantry;
        const bool isWorthIt = s_.areWeWinning || s_.enemies.fightersAgainst == 0 ||
                               s_.enemies.fightersAgainst * 2 >= s_.enemies.fighters;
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
    return s.offers.AA && s.enemies.hasPlanes && s.own.infantry > 0 && s.own.activeAA * 3 < s.own.infantry;
}

// Families other than these three are refused. Bombers have one more reason than CAS: barrage
// balloons on offer while the enemy has more planes.
bool ShouldWeBuy(const Situation& s, Symbol family) {
    if (family == UnitFilters::Fighter) return WantsFighters(s);
    if (family == UnitFilters::CAS) return s.offers.CAS && MayBuyBombers(s) && LacksSupportFromTheAir(s);
    if (family != UnitFilters::Bomber || !s.offers.strategicBombers || !MayBuyBombers(s)) return false;
    return LacksSupportFromTheAir(s) || (s.offers.barrageBalloons && s.own.planes < s.enemies.planes);
}

// 1900 and 1950 both belong to the middle table. Wishes is built anew for each call, since its
// needs are fixed at construction.
Symbol ChooseCategory(Shopping& shopping, int32_t roll) {
    const int year = GameData::Instance().map->Date.year();
    Wishes wishes(shopping);
    if (year < 1900) return wishes.Before1900(roll);
    return year <= 1950 ? wishes.Until1950(roll) : wishes.Since1951(roll);
}
