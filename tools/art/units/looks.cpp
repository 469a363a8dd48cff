/*
 * Turns a unit's statistics, flags and name into one picture, and gives each nation its colours
 * from a single constant table. DrawUnit takes the nation's paint through PaintOf, lets CoatOf
 * make a coat of it, and hands a brush with that coat to DrawByKind. There a chain of tests, in
 * which the first match wins, picks one shape and derives its measures from the statistics.
 * Camouflage, a commander's star and the final scaling follow in that order. StandIns builds units
 * by hand that can go the same way.
 */
#include "looks.h"

#include "coats.h"
#include "craft_looks.h"
#include "tank_looks.h"

#include <QHash>
#include <QList>

namespace art {
namespace {

// The strings are literals, so the pointers stay valid as long as the program runs.
struct Nation {
    const char* country;
    // Also goes to MarkOf in DrawByKind, as the colour for planes of a nation without a mark.
    const char* border;
    const char* paint;  // of tanks and uniforms
};

// Likely enemies and neighbours get colours that stand apart, for the colour-blind too; a test measures them.
const QList<Nation> kNations = {{"Australia", "#915d25", "#7a7146"},
                                {"Belgium", "#d9b238", "#7b7557"},
                                {"British Raj", "#b0763b", "#86764a"},
                                {"Bulgaria", "#7fc8c4", "#6b6a4c"},
                                {"Canada", "#ae5a2a", "#66673f"},
                                {"China", "#5fa8a0", "#5c6a6e"},
                                {"Communist China", "#b35156", "#6a6f58"},
                                {"Croatia", "#815399", "#6c6a58"},
                                {"Denmark", "#bf6a6b", "#5f6a5c"},
                                {"Estonia", "#5ba0c8", "#6a6f62"},
                                {"Finland", "#8fc0e1", "#6e7566"},
                                {"France", "#407bd3", "#5f7a86"},
                                {"Great Britain", "#9d6019", "#7b6f45"},
                                {"Greece", "#4aa4ca", "#6d7060"},
                                {"Hungary", "#8c9b41", "#76704a"},
                                {"Iceland", "#8ab6c8", "#6b7478"},
                                {"Iran", "#56a688", "#82785a"},
                                {"Iraq", "#a68f20", "#86784f"},
                                {"Ireland", "#59a55d", "#5c6d4a"},
                                {"Italy", "#85ac89", "#7f7a55"},
                                {"Japan", "#e0ba34", "#7b7142"},
                                {"Latvia", "#8c556a", "#6b6a5a"},
                                {"Lithuania", "#c5a83b", "#6d6c55"},
                                {"Luxembourg", "#7ac0d7", "#6b7168"},
                                {"Manchukuo", "#d2b138", "#7d7348"},
                                {"Mongolia", "#b7874f", "#7a6f52"},
                                {"Nazi Germany", "#4a4f5d", "#6a7169"},
                                {"Netherlands", "#d87831", "#66705c"},
                                {"New Zealand", "#698b65", "#6f6d46"},
                                {"Norway", "#9c6479", "#64706a"},
                                {"Philippines", "#4e78c0", "#6f7348"},
                                {"Poland", "#d78f9a", "#6f7350"},
                                {"Portugal", "#4d7f4d", "#737052"},
                                {"Romania", "#deb536", "#73694a"},
                                {"Saudi Arabia", "#378c70", "#94855a"},
                                {"Slovakia", "#6a8acb", "#6d6f58"},
                                {"Soviet Union", "#912319", "#5d6b43"},
                                {"Spain", "#ca9a3c", "#78704c"},
                                {"Spanish Republic", "#8d64b7", "#7a6d50"},
                                {"Sweden", "#4f86b8", "#62705c"},
                                {"Switzerland", "#bc4c46", "#68705a"},
                                {"Thailand", "#836791", "#72704a"},
                                {"Turkey", "#a76a82", "#7c7250"},
                                {"USA", "#749e13", "#64683c"},
                                {"Vichy France", "#7b9fc8", "#66757a"},
                                {"Yugoslavia", "#7987ac", "#6c6d54"}};

// Compares the whole name, case included, and gives null for a country that isn't in the table, so
// callers need a colour of their own to fall back on. The pointer leads into the constant table
// and must not be deleted.
const Nation* Find(const QString& country) {
    for (const Nation& nation : kNations) {
        if (country == QLatin1String(nation.country)) return &nation;
    }
    return nullptr;
}

// DrawByKind draws such a commander as a tank instead of an officer, and DrawUnit then adds the
// star. Both ask here so that the two choices agree.
bool LeadsTanks(const Unit& unit) {
    return unit.IsCommander && unit.CommanderTargets == "FilterTank";
}

// The first match wins, so the order is a ranking: engineers with winter equipment are drawn as
// engineers, and mountaineers whose name has "Legion" as guards. Moving a line changes the
// pictures of units that fit several kinds.
Trooper TrooperOf(const Unit& unit) {
    if (unit.IsCommander) return Trooper::Officer;
    if (unit.IsEngineers) return Trooper::Engineer;
    if (unit.IsPartisans) return Trooper::Partisan;
    if (Named(unit, "Garrison")) return Trooper::Garrison;
    if (Named(unit, "Militia|Volkssturm|Conscript|Warlord|Ikhwan")) return Trooper::Militia;
    if (unit.IsWinterSpecialized) return Trooper::Ski;
    if (Named(unit, "AT infantry")) return Trooper::AntiTank;
    if (Named(unit, "NKVD|Imperial|Volksgrenadier|Legion|Tercio|1st Army|Blackshirts")) return Trooper::Guard;
    if (unit.IsMountaineer) return Trooper::Mountain;
    if (unit.IsParatrooper) return Trooper::Para;
    if (Named(unit, "Marines")) return Trooper::Marine;
    // Reached only by units without a speciality above: marines with a soft damage of 25 stay
    // marines, while plain infantry turns from Rifle to Heavy at 20.
    if (unit.SoftDamage >= 20) return Trooper::Heavy;
    return Trooper::Rifle;
}

// Draws exactly one shape, as each branch returns at once. Special cases stand before the general
// ones that would also catch them, and whatever no branch takes ends as soldiers on foot.
void DrawByKind(UnitBrush& b, const Unit& unit) {
    const QString name = unit.Name.lower();
    if (unit.Type == "Train") return DrawTrain(b, false);
    if (unit.Type == "Landing") return DrawBoat(b, true);
    // Must come before the test for boats, since a naval mine has the type Boat and would be drawn
    // as a ship.
    if (unit.IsMine) return DrawBuilding(b, unit.Type == "Boat" ? "naval mine" : "mine");
    if (unit.IsMissile) return DrawBuilding(b, name == "v2" ? "rocket" : "flying bomb");
    if (name.contains("balloon")) return DrawBuilding(b, "balloon");
    if (unit.FilterType == "FilterBuilding") {
        // The first flag that is set decides. A tile building passes its own name in lower case as
        // the kind, so renaming such a unit changes what DrawBuilding is asked for.
        return DrawBuilding(b, unit.IsSupplyDepot     ? "depot"
                               : unit.IsRADAR         ? "radar"
                               : unit.IsPontoonBridge ? "pontoon"
                               : unit.CoastalBattery  ? (name.contains("heavy") ? "heavy battery" : "battery")
                               : unit.IsLaunchSite    ? "ramp"
                               : unit.IsArmourObstacle ? (name.contains("teeth") ? "teeth" : "hedgehog")
                               : unit.TileBuilding     ? name
                                                       : "bunker");
    }
    if (unit.IsArmouredTrain) return DrawTrain(b, true);
    if (unit.Type == "Boat") {
        if (unit.IsSubmarine) {
            // Range and punch both lengthen the hull: an autonomy of 140 and a hard damage of 66
            // give 1.4 + 0.5 + 0.2 = 2.1. A hard damage under 50 shortens it, and the clamp keeps
            // extreme values between 1.7 and 2.9.
            const double length = 1.4 + unit.MaxAutonomy / 280.0 + (unit.HardDamage - 50) / 80.0;
            return DrawSubmarine(b, std::clamp(length, 1.7, 2.9), unit.MaxMP < 9 && unit.HardDamage > 46);
        }
        // A patrol boat with 9 movement points or fewer isn't caught here and goes on to the tests
        // for freighters and ships.
        if (unit.IsPatrolBoat && unit.MaxMP > 9) return DrawBoat(b, false);
        if (unit.IsConvoy || unit.IsSupplyShip) return DrawFreighter(b);
        return DrawShip(b, ShipOf(unit));
    }
    if (unit.Type == "Plane")
        return DrawPlane(b, PlaneOf(unit), MarkOf(unit.Country, BorderColour(unit.Country)));
    if (unit.Type == "Tank") {
        if (name.startsWith("nkl")) return DrawSled(b);
        // Tanks that sound motorized are drawn as cars; those with another sound go on to the
        // tests below and may still become a tank.
        if (unit.FilterType == "FilterTank" && unit.MovementSound == "Motorized")
            return DrawCar(b, CarOf(unit));
        // Thin armour means a gun on a truck; from 12 upwards an anti-aircraft vehicle is drawn as
        // a tank.
        if (unit.FilterType == "FilterAA" && unit.Armour < 12) return DrawFlakTruck(b);
        if (Named(unit, "Laffly")) return DrawCar(b, CarOf(unit));
        return DrawTank(b, TankOf(unit));
    }
    if (unit.Type == "AA")
        return DrawFlak(b, 0.55 + unit.AirDamage / 55.0, 0.05 + unit.HardDamage / 1400.0,
                        unit.AirDamage < 20 ? 2 : 1);
    if (unit.Type == "Artillery") {
        // The named weapons and mortars have shapes of their own, so they must be sorted out
        // before the general gun is measured.
        if (Named(unit, "Gustav")) return DrawRailwayGun(b, 0.9 + unit.SoftDamage / 60.0);
        if (Named(unit, "Katyusha|Xylophone")) return DrawTruckWithRockets(b);
        if (Named(unit, "Nebelwerfer|Mattress")) return DrawTowedRockets(b);
        if (name.contains("mort") || name.contains("granatwerfer")) return DrawMortar(b);
        GunShape gun;
        const bool antitank = unit.FilterType == "FilterAntitank";
        gun.length = antitank ? 0.55 + unit.HardDamage / 110.0 : 0.60 + unit.SoftDamage / 62.0;
        gun.thick = antitank ? 0.05 + unit.HardDamage / 2200.0 : 0.07 + unit.SoftDamage / 520.0;
        // Antitank guns lie level, while others rise with their range: a range of 2 gives 14 + 8 =
        // 22.
        gun.elevation = antitank ? 0 : 14 + unit.Range * 4;
        gun.wheel = antitank ? 0.22 : 0.30;
        gun.brake = unit.HardDamage >= 70;
        gun.shield = unit.SoftDamage < 28;
        return DrawGun(b, gun);
    }
    if (unit.IsCavalry) return DrawRider(b);
    if (LeadsTanks(unit))
        return DrawTank(b, {.run = TankShape::Run::Large, .turret = 0.5, .gun = 0.7, .cupola = true});
    // Scouts and commanders are kept out so that they reach the motorcycle or the officer below,
    // even if they are motorized.
    if (unit.FilterType == "FilterInfantry" && unit.MovementSound == "Motorized" && !unit.IsRecon &&
        !unit.IsCommander)
        return DrawCarrier(b, unit.Armour > 0);
    // Stands before the test for scouts, which would put a bicycle unit on a motorcycle.
    if (name.contains("bicycle")) return DrawMotorcycle(b, true);
    if (unit.IsRecon) return DrawMotorcycle(b, false);
    const Trooper kind = TrooperOf(unit);
    // Commanders and garrisons stand alone. Others show their strength by number: three soldiers
    // from 95 hit points, two below that.
    DrawTroopers(b, kind, unit.IsCommander || kind == Trooper::Garrison ? 1 : unit.MaxHP >= 95 ? 3 : 2);
}

}  // namespace

QColor PaintOf(const QString& country, bool naval) {
    const Nation* nation = Find(country);
    const QColor paint(nation ? nation->paint : "#6b6f62");
    if (!naval) return paint;
    const QColor grey("#8b979e");
    // One part of the nation's paint to four parts of grey, so that fleets look alike but keep a
    // hint of their nation. The fallback paint (107, 111, 98) becomes (132, 143, 146), as the
    // division drops fractions.
    return QColor((paint.red() + grey.red() * 4) / 5, (paint.green() + grey.green() * 4) / 5,
                  (paint.blue() + grey.blue() * 4) / 5);
}

QColor BorderColour(const QString& country) {
    const Nation* nation = Find(country);
    return QColor(nation ? nation->border : "#8d8a80");
}

QImage DrawUnit(const Unit& unit) {
    const Coat coat = CoatOf(unit, PaintOf(unit.Country, unit.Type == "Boat"));
    UnitBrush brush(coat.paint, coat.blotches);
    DrawByKind(brush, unit);
    brush.camouflage();
    // A commander drawn as an officer on foot gets no star, as his figure already shows the rank.
    // The star comes after the camouflage call, which therefore runs before the star is in the
    // picture.
    if (unit.IsCommander && (unit.Type != "Infantry" || LeadsTanks(unit))) DrawStar(brush, {-1.05, -0.62});
    // Small guns and ships stay smaller than large ones: size tells a destroyer from a battleship.
    return brush.finish(unit.Type == "Infantry" || unit.Type == "Plane" ? 0.8 : 0.3);
}

QList<std::pair<QString, Unit>> StandIns() {
    // The numbers steer DrawByKind: 100 hit points give the infantry three soldiers, and the range
    // and damages give the guns their measures.
    const auto kind = [](const char* name, const char* type, const char* filter, int soft = 15,
                         int hard = 30) {
        Unit unit;
        unit.Name = name;
        unit.Type = type;
        unit.FilterType = filter;
        unit.MaxHP = 100;
        unit.Range = 2;
        unit.SoftDamage = int16_t(soft);
        unit.HardDamage = int16_t(hard);
        unit.AirDamage = 24;
        // QLatin1String makes this compare the text; two plain char pointers would be compared by
        // address.
        unit.Armour = type == QLatin1String("Tank") ? 40 : 0;
        return unit;
    };
    // DrawUnit receives the unit without its path, so the two landing craft, which have equal
    // statistics, can't be told apart by it, nor can Null/Infantry and Null/Null.
    return {{"Shared/Train", kind("Train", "Train", "")},
            {"Shared/Droppable", kind("Transport", "Plane", "FilterBomber")},
            {"Shared/Landing craft", kind("Landing craft", "Landing", "")},
            {"Shared/Infantry Landing craft", kind("Landing craft", "Landing", "")},
            {"Null/Ship", kind("Ship", "Boat", "FilterBoat")},
            {"Null/Fighter", kind("Fighter", "Plane", "FilterFighter")},
            {"Null/CAS", kind("CAS", "Plane", "FilterCAS")},
            {"Null/Bomber", kind("Bomber", "Plane", "FilterBomber")},
            {"Null/AA", kind("AA", "AA", "FilterAA")},
            {"Null/AT", kind("AT", "Artillery", "FilterAntitank")},
            {"Null/Artillery", kind("Artillery", "Artillery", "FilterArtillery")},
            {"Null/Building", kind("Bunker", "Infantry", "FilterBuilding")},
            {"Null/Infantry", kind("Infantry", "Infantry", "FilterInfantry")},
            {"Null/Tank", kind("Tank", "Tank", "FilterTank")},
            {"Null/Null", kind("Infantry", "Infantry", "FilterInfantry")}};
}

}  // namespace art
