/*
 * Turns a class picked for purchase into a unit ready for delivery, with whatever training,
 * transport and arms the nation can afford and luck grants. FitOut turns down hopeless purchases,
 * raises the unit, passes it through a short-lived Outfitter unless it is a building, and then
 * prepares it for delivery. The steps in Outfitter share the unit's running Cost and the draws of
 * the Shopping, so their order affects both what is still affordable and which draws are made. A
 * null result means that nothing was bought.
 */
#include "ai/nation/market.h"
#include "ai/situation.h"
#include "battle/purchase/purchase.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/database.h"
#include "core/world/map.h"

namespace {

// Holds references to the shopping and the unit, so it must not outlive them. The constructor
// dereferences the current map, which must therefore be loaded.
class Outfitter {
  public:
    Outfitter(Shopping& shopping, Unit& unit)
        : shopping_(shopping),
          s_(shopping.situation),
          player_(shopping.player),
          unit_(unit),
          map_(*GameData::Instance().map),
          level_(Rules::now().difficulty) {}

    // Adds the options; false when the unit is a gun that nothing would tow.
    bool Run() {
        // Immobile units and commanders are accepted as they are, without extras.
        if (unit_.MaxMP == 0 || unit_.IsCommander) return true;
        TrainForWinter();
        TrainForMountains();
        if (NeedsTransport()) {
            AddTransport();
            // AddTransport may leave the unit as it was, so success is read from the unit's flags.
            // Infantry without transport can still walk, but a gun makes Run fail and FitOut then
            // drops the purchase.
            const bool isTowed = unit_.IsHorsed || unit_.IsMotorized || unit_.IsMechanized;
            if (!isTowed && unit_.Type != UnitTypes::Infantry) return false;
        }
        if (unit_.Type == UnitTypes::Plane) ArmPlane();
        ChoosePoliticalTroops();
        return true;
    }

  private:
    enum class Transport { Horses, Motors, HalfTracks };

    // The price comes on top of the unit's own Cost, and spending the last coin is allowed: with
    // 300 in hand and a unit of 200, an extra of 100 leaves 0 and passes.
    bool CanPay(int32_t price) const { return player_.MoneyAmount - unit_.Cost - price >= 0; }
    // Succeeds on a draw of 0, so callers pass more sides for a rarer event. Conditions ask for
    // money first, so that no draw is made for something unaffordable.
    bool IsLucky(int32_t sides) const { return shopping_.Draw(sides) == 0; }
    bool IsVehicle() const { return unit_.Type == UnitTypes::Plane || unit_.Type == UnitTypes::Boat; }

    void TrainForWinter() {
        if (!map_.IsWinter || !map_.AllowSnowInWinter || IsVehicle()) return;
        // These two nations skip the tests of price and luck. For others the unit must cost more
        // than 150, so one of exactly 150 goes untrained.
        const bool isFree =
            player_.Country == Countries::SovietUnion || player_.Country == Countries::Finland;
        if (isFree || (unit_.Cost > 150 && CanPay(Database::winterCost) && IsLucky(6)))
            unit_.ApplyModification(Database::winterTrainedOption());
    }

    void TrainForMountains() {
        const float heights = s_.hillAndMountainsPercentage;
        const bool isFootSoldier = unit_.FilterType == UnitFilters::Infantry && !unit_.IsMine &&
                                   !unit_.IsSupplyDepot && !unit_.IsCavalry;
        if (heights < 1.5f || !isFootSoldier || !CanPay(Database::mountaineerCost)) return;
        // The higher the share of hills and mountains, the fewer the sides: 12 percent gives 4 and
        // 35 percent gives 3. Below 1.5 percent the method has already returned.
        const int32_t sides = heights >= 50   ? 1
                              : heights >= 30 ? 3
                              : heights >= 10 ? 4
                              : heights >= 5  ? 5
                                              : 6;
        if (!IsLucky(sides)) return;
        unit_.ApplyModification(Database::mountaineersOption());
        // The surcharge goes straight onto Cost, so the later CanPay tests for transport and
        // political troops take it into account.
        if (player_.HasPolicy(Policies::Type::Highlands_experts)) unit_.Cost += 25;
    }

    bool NeedsTransport() const {
        const bool isGun = unit_.Type == UnitTypes::Artillery || unit_.Type == UnitTypes::AA;
        // Infantry qualifies at any speed that Run lets through, while guns do so just when MaxMP
        // is 1. Any armour rules transport out.
        return unit_.Armour == 0 && (unit_.Type == UnitTypes::Infantry || (isGun && unit_.MaxMP == 1));
    }

    Transport ChooseForInfantry() const {
        const bool isLevy = UnitWords::HasMilitia(unit_.Name) || UnitWords::HasVolkssturm(unit_.Name) ||
                            unit_.GetNameToLower().contains("conscript");
        // Written as a negated comparison, so that a ratio that is not a number also counts as too
        // dear.
        const bool isTooDear = Rules::now().upkeep && !(GetUpkeepToBaseIncomeRatio(s_, player_) <= 0.5f);
        if (shopping_.isForBorderGuarding || isTooDear || isLevy) return Transport::Horses;
        const int year = map_.Date.year();
        // Fewer sides mean better odds of vehicles. Level 3 in 1944 while not winning gives 5 - 1
        // + 2 = 6; the lowest possible value is 4 - 2 = 2.
        int32_t sides = level_ == 4 ? 4 : level_ == 3 ? 5 : level_ == 2 ? 7 : 8;
        sides -= year >= 1945 ? 2 : year == 1944 ? 1 : 0;
        if (!s_.areWeWinning) sides += 2;
        // Half-tracks and motors get separate draws with the same sides, the dearer wish first.
        // Horses are the fallback.
        if (CanPay(Database::mechanizeCost) && IsLucky(sides)) return Transport::HalfTracks;
        if (CanPay(Database::motorizeCost) && IsLucky(sides)) return Transport::Motors;
        return Transport::Horses;
    }

    Transport ChooseForGun() const {
        if (map_.Date.year() < 1914) return Transport::Horses;
        // From 1914 on a heavy gun is never given horses. If motors can't be paid for either,
        // AddTransport adds nothing and the gun is refused, whereas a light gun falls back on
        // horses.
        const bool isHeavy = unit_.HardDamage > 99 || (unit_.SoftDamage > 29 && unit_.Range > 1);
        if (!isHeavy)
            return CanPay(Database::motorizeCost) && IsLucky(5) ? Transport::Motors : Transport::Horses;
        return CanPay(Database::mechanizeCost) && IsLucky(10) ? Transport::HalfTracks : Transport::Motors;
    }

    void AddTransport() {
        const bool isInfantry = unit_.Type == UnitTypes::Infantry;
        switch (isInfantry ? ChooseForInfantry() : ChooseForGun()) {
            case Transport::Horses:
                // The choosers can return a fallback without having tested its price, so money is
                // checked here again, together with what the unit can take.
                if (CanPay(Database::horseCost) && unit_.CanBeHorseTowed())
                    unit_.ApplyModification(Database::horseTowedOption());
                break;
            case Transport::Motors:
                if (CanPay(Database::motorizeCost) && unit_.CanBeMotorized())
                    unit_.ApplyModification(Database::motorizedOption());
                break;
            case Transport::HalfTracks:
                if (CanPay(Database::mechanizeCost) && unit_.CanBeMechanized())
                    unit_.ApplyModification(Database::mechanizedOption());
                break;
        }
    }

    // The weapons don't exclude one another here. Each is tested against the Cost as it stands
    // after the ones before it.
    void ArmPlane() {
        const bool mayCarryBombs =
            unit_.FilterType != UnitFilters::Fighter || s_.enemies.fighters < s_.enemies.fightersAgainst;
        const int32_t sides = level_ == 4 ? 2 : level_ == 3 ? 3 : 4;
        // No luck is involved, but the date must be past 1 August 1945; that day itself doesn't
        // count.
        if (unit_.CanCarryABomb && CanPay(Database::AtomBombCost) && map_.Date > Date(1945, 8, 1))
            unit_.ApplyModification(Database::atomBombOption());
        if (unit_.CanCarryBombs && mayCarryBombs && CanPay(Database::bombCost) && IsLucky(sides))
            unit_.ApplyModification(Database::bombsOption());
        if (unit_.CanCarryTorpedo && s_.enemies.ships > 2 && CanPay(Database::torpedoCost))
            unit_.ApplyModification(Database::torpedoOption());
        // A map of 50 by 60 tiles, 3000 in all, is just large enough.
        const bool isFar = map_.SizeX * map_.SizeY > 2999;
        if (unit_.CanCarryDropTank && isFar && CanPay(Database::dropTankCost) && IsLucky(6))
            unit_.ApplyModification(Database::dropTankOption());
        if (unit_.CanCarryRockets && mayCarryBombs && CanPay(Database::rocketsCost) && IsLucky(sides))
            unit_.ApplyModification(Database::rocketsOption());
    }

    void ChoosePoliticalTroops() {
        const int year = map_.Date.year();
        const bool hasThem =
            player_.Country == Countries::Germany || player_.Country == Countries::SovietUnion;
        // The draw comes before the test of the nation, so within these years other nations that
        // can pay use up a draw as well.
        if (year < 1935 || year > 1945 || !CanPay(Database::politicalUnitCost) || !IsLucky(40) || !hasThem)
            return;
        // The search is case-sensitive. Leaving out the first letter lets "ilitia" match both
        // "Militia" and "militia".
        const QString& name = unit_.Name.text();
        const bool isLevy =
            name.contains("AT") || name.contains("ilitia") || name.contains("cript") || name.contains("olk");
        if (unit_.BaseMaxMP > 1 && !IsVehicle() && !isLevy)
            unit_.ApplyModification(Database::politicalOption());
    }

    Shopping& shopping_;
    const Situation& s_;
    const Player& player_;
    Unit& unit_;
    const Map& map_;
    const int32_t level_;
};

}  // namespace

std::shared_ptr<Unit> FitOut(Shopping& shopping, const Unit& unitClass) {
    const Player& player = shopping.player;
    // Refuses a slow unit before it is raised if not even horses would be affordable. With 500 in
    // hand, a cost of 480 and horses at 30, the rest is -10 and the purchase ends here.
    const bool hasNoHorses = unitClass.MaxMP == 1 && unitClass.CanBeHorseTowed() &&
                             player.MoneyAmount - unitClass.Cost - Database::horseCost < 0;
    // A MaxPurchaseTime of 0 means that there is no limit to test.
    const bool areAllSold = unitClass.MaxPurchaseTime > 0 && player.HasReachedMaxPurchaseLimit(unitClass);
    if (hasNoHorses || areAllSold) return nullptr;
    const std::shared_ptr<Unit> unit = RaiseUnit(shopping.player, unitClass);
    unit->GenerateNewID();
    if (unit->FilterType != UnitFilters::Building && !Outfitter(shopping, *unit).Run()) return nullptr;
    // Run gives commanders no training, so their winter flag is set here directly, without a
    // price.
    if (unit->IsCommander && unit->Type != UnitTypes::Boat) unit->IsWinterSpecialized = true;
    PrepareForDelivery(*unit);
    return unit;
}
