/*
 * Turns a catalogue unit into the measurements and parts from which its side view is drawn. For a
 * tank, the unit's statistics give a first guess, the table then overwrites single fields for each
 * row whose words fit, and a last step adapts the gun to the picture. Give carries one word of the
 * table to one field of the shape. Cars take a shorter way without a table: one statistic and a
 * few tests with Named settle them. Both ways start from a fresh shape, so no result depends on an
 * earlier call.
 */
#include "tank_looks.h"

#include "craft_looks.h"

#include <QHash>

#include <algorithm>

namespace art {
namespace {

using Top = TankShape::Top;
using Form = TankShape::Form;
using Run = TankShape::Run;

// One row of the table. A row touches only the fields it mentions, so a general row can lay down a
// family and a later one change just the gun. General rows must therefore stand above the special
// ones: if "Panzer III" were moved below "Panzer III Ausf. L", a unit that fits both would get
// gun=0.36 in place of 0.95.
struct TankTrait {
    // Handed to Named as it stands, with | between the alternatives.
    const char* words;
    // Each word is name, no-name or name=value, with exactly one space between words. TankOf
    // splits at every space, so a doubled or trailing one yields an empty word, and Give ends the
    // program on it. Where a look runs over two string literals, the first must keep its last
    // space, or two words fuse into an unknown one.
    const char* look;  // members of the shape by name, and the values of its enumerations
};

// The traits by which people recognise these tanks. All rows that fit a unit count, and later ones win.
const TankTrait kTanks[] = {
    // Germany
    {"Panzer I Ausf", "round place=0.1 wheels=5 gun=0.2"},
    {"Panzer II Ausf", "pairs wheels=5 hull=0.3 gun=0.42"},
    {"Luchs", "interleaved wheels=7 hull=0.2 cupola"},
    {"Panzer 35|LT vz. 35", "wheels=9 hull=0.4 cupola gun=0.36"},
    {"Panzer 38|LT vz. 38|LT vz. 40|Panzerwagen 39|m/40", "large wheels=4 hull=0.26 gun=0.46"},
    {"Panzer III", "pairs wheels=6 slope=0.1 bustle cupola gun=0.36 gunThick=0.06"},
    {"Panzer III Ausf. G", "gun=0.4 gunThick=0.11 no-bustle no-cupola"},
    {"Panzer III Ausf. J", "gun=0.66 gunThick=0.08 hullGun"},
    {"Panzer III Ausf. L", "gun=0.95 gunThick=0.08 wedge"},
    {"Panzer III Ausf. N", "gun=0.34 gunThick=0.15 skirts"},
    {"Panzer IV", "wheels=8 hull=0.34 slope=0.1 cupola"},
    {"Panzer IV Ausf. C|Panzer IV Ausf. E", "gun=0.34 gunThick=0.15"},
    {"Panzer IV Ausf. E", "bustle length=2.0"},
    {"Panzer IV Ausf. F2", "gun=0.95 brake bustle"},
    {"Panzer IV Ausf. H", "gun=1.05 brake skirts bustle turret=0.56"},
    {"Panther|E-50", "interleaved wheels=8 slope=1 length=2.2 gun=1.3 hull=0.34 brake cupola box"},
    {"Panther Ausf. G", "skirts bustle"},
    {"E-50", "wedge bustle"},
    {"Tiger I|Tiger II",
     "interleaved wheels=9 slope=0 length=2.15 hull=0.36 turret=0.6 rise=0.42 gun=1.0 gunThick=0.1 brake "
     "cupola"},
    {"Tiger II", "slope=1 length=2.4 gun=1.45 bustle wedge place=0.1"},
    {"Maus", "length=2.6 hull=0.2 highTracks turret=0.8 rise=0.6 place=-0.3 gun=1.0 gunThick=0.15"},
    {"Neubaufahrzeug|T-28", "moreTurrets=1 length=2.3 wheels=10 gunThick=0.11 gun=0.34 rise=0.42"},
    {"Neubaufahrzeug", "moreTurrets=2 round"},
    {"Marder|Nashorn|Panzerjäger I|ZiS-30|TACAM|90/53|M3 GMC|Archer|Ho-Ni", "open elevation=1"},
    {"Marder III|Archer", "rise=0.46 large wheels=4"},
    {"Nashorn", "gun=1.5 length=2.2 wheels=8"},
    {"StuG|Semovente|Zrínyi", "rise=0.26 hull=0.24 cupola pairs"},
    {"StuG III Ausf. B", "gun=0.42 gunThick=0.17 no-cupola"},
    {"StuG III Ausf. G", "gun=0.95 brake skirts"},
    {"Hetzer|Mareșal", "slope=1.5 large wheels=4 length=1.6 hull=0.1 rise=0.46 gun=0.75"},
    {"Jagdpanzer IV", "slope=1 hull=0.1 rise=0.34 gun=1.15 skirts wheels=8"},
    {"Jagdpanther", "slope=1.1 interleaved wheels=8 length=2.2 hull=0.14 rise=0.5 gun=1.3"},
    {"Elefant", "slope=0 large wheels=6 length=2.4 hull=0.3 rise=0.52 place=-0.5 gun=1.35 brake"},
    {"Jagdtiger", "interleaved wheels=10 length=2.6 hull=0.34 rise=0.56 gun=1.5 gunThick=0.13"},
    {"Brummbär|Sturmtiger|AVRE|KV-2", "rise=0.62 gun=0.3 gunThick=0.2 no-brake"},
    {"Sturmtiger", "interleaved wheels=9 length=2.2 gunThick=0.28 slope=1"},
    {"Wirbelwind|Nimród|ZSU|Crusader AA|Whirlwind", "elevation=38 wedge rise=0.36 gun=0.8"},
    // Soviet Union
    {"T-26|7TP|Vickers 6-Ton|OT-133|m/38", "round wheels=8 hull=0.24 place=0.15 gun=0.42"},
    {"T-26 Model 1939", "wedge bustle"},
    {"OT-133", "gun=0.25"},
    {"BT-5|BT-7|10TP|T-50", "large wheels=4 hull=0.2 slope=0.8 round length=2.0 gun=0.5"},
    {"BT-7", "wedge bustle cupola"},
    {"BT-42", "box rise=0.6 gunThick=0.14"},
    {"T-35", "moreTurrets=2 length=2.8 wheels=13 rise=0.5 gun=0.3 gunThick=0.13 skirts"},
    {"T-60|T-70", "large wheels=5 hull=0.16 wedge slope=0.9 place=-0.2 length=1.5"},
    {"T-34|T-44|T-54", "large wheels=5 slope=1 hull=0.22 length=2.1 place=0.3 wedge no-brake gun=0.62"},
    {"T-34 Model 1940", "gun=0.4"},
    {"T-34 Model 1941", "gun=0.95 bustle"},
    {"T-34 Model 1942|PT-34", "gun=0.78 rise=0.46 cupola turret=0.4"},
    {"T-34-85", "round turret=0.56 rise=0.46 gun=1.1 cupola bustle"},
    {"T-44", "round place=0 gun=1.1 turret=0.56"},
    {"T-54", "round place=0 gun=1.4 turret=0.62 rise=0.36"},
    {"KV-", "pairs wheels=7 hull=0.28 slope=0.4 length=2.2 bustle gun=0.72 no-brake"},
    {"KV-2", "turret=0.6 rise=0.95 no-bustle gun=0.5 gunThick=0.2"},
    {"KV-85|IS-1", "round gun=1.15 rise=0.46"},
    {"IS-", "pairs wheels=7 hull=0.24 slope=0.7 length=2.2 round place=0.2 turret=0.55"},
    {"IS-2", "gun=1.35 gunThick=0.13 brake bustle cupola"},
    {"^IS-3", "gun=1.3 gunThick=0.13 brake rise=0.34 turret=0.75 slope=1.1"},
    {"SU-76", "open elevation=4 gun=0.7 rise=0.4"},
    {"SU-85|SU-100|SU-122", "large wheels=5 slope=1.2 length=2.1 hull=0.14 rise=0.42 gun=0.95 no-brake"},
    {"SU-100", "gun=1.35 cupola"},
    {"SU-122", "gun=0.5 gunThick=0.18"},
    {"SU-152|ISU", "pairs wheels=7 slope=0.2 length=2.2 rise=0.5 gun=0.7 gunThick=0.18 brake"},
    {"ISU-122", "gun=1.3 gunThick=0.11 no-brake"},
    // Great Britain
    {"Light Tank Mk|M1936|Model 1936", "large wheels=4 hull=0.34 length=1.4 gun=0.2 round"},
    {"Vickers Medium", "round wheels=10 skirts hull=0.42 place=0.1 gun=0.34"},
    {"Matilda", "skirts round hull=0.2 wheels=9 gun=0.4 rise=0.42"},
    {"Matilda I$", "no-skirts length=1.4 gun=0.15"},
    {"Valentine", "large wheels=6 hull=0.2 wedge length=1.75 gun=0.42 turret=0.42"},
    {"Valentine Mk. IX", "gun=0.8"},
    {"Churchill", "highTracks length=2.6 wheels=11 gun=0.6 place=0.15 rise=0.4"},
    {"Churchill Mk. VII", "round gun=0.72 brake cupola turret=0.55"},
    {"AVRE", "turreted rise=0.4 gun=0.24"},
    {"A9|A13|Crusader|Cromwell|Comet|Centurion|Tetrarch|Sentinel|Covenanter",
     "large wheels=5 hull=0.18 length=2.1 slope=0.3 no-cupola"},
    {"A9", "moreTurrets=1 round wheels=6 place=-0.1"},
    {"A13|Crusader", "wedge slope=0.8 gun=0.5 rise=0.34"},
    {"Crusader Mk. II$", "moreTurrets=1 place=-0.15"},
    {"Crusader Mk. III", "gun=0.9 turret=0.5"},
    {"Cromwell", "gun=0.62 brake turret=0.52"},
    {"Comet", "gun=1.1 brake bustle cupola turret=0.5"},
    {"Centurion", "gun=1.3 skirts bustle cupola wheels=6 turret=0.56 length=2.3"},
    {"Tetrarch", "wheels=4 length=1.6 hull=0.1 gun=0.46"},
    // USA
    {"Sherman|Ram|M4 |M4A|Sexton|Priest|M10|Achilles|M36|Calliope|Whizbang|M3 Lee|Grant|M12|M40",
     "pairs wheels=6 hull=0.44 slope=0.7 length=1.95"},
    {"Sherman|Ram|M4 |M4A|Calliope|Whizbang", "round turret=0.46 rise=0.4 gun=0.55 no-brake"},
    {"76mm", "gun=0.95 bustle cupola"},
    {"E8", "brake large length=2.1"},
    {"105mm", "gun=0.34 gunThick=0.16"},
    {"Jumbo", "rise=0.56 turret=0.58 hull=0.5 length=2.1"},
    {"Sherman M4A4", "length=2.2"},
    {"M4A4", "skirts"},
    {"Firefly", "gun=1.4 brake bustle"},
    {"M3 Lee|Grant", "hull=0.5 hullGun round turret=0.32 rise=0.3 gun=0.3 gunThick=0.05 place=-0.15"},
    {"M3 Lee", "cupola rise=0.36"},
    {"Stuart|M2A|LVT", "large wheels=4 hull=0.4 length=1.65 gun=0.4 rise=0.3"},
    {"M2A4", "round hull=0.34"},
    {"M3 Stuart|Stuart$", "cupola place=0.1"},
    {"M5A1 Stuart", "slope=0.9 bustle"},
    {"M2A2", "turret=0.26 gun=0.2 moreTurrets=1 place=-0.3"},
    {"LVT", "highTracks length=2.3 wheels=10 small"},
    {"Chaffee", "large wheels=5 hull=0.2 slope=0.9 round bustle gun=0.72"},
    {"Pershing|Patton",
     "large wheels=6 length=2.3 hull=0.22 slope=0.8 round gun=1.25 brake bustle cupola turret=0.56"},
    {"Patton", "skirts"},
    {"M10|Achilles|M36|M18", "turreted wedge slope=1 hull=0.3 gun=0.9 turret=0.52"},
    {"M18", "large wheels=5 hull=0.14 gun=1.0"},
    {"M36|Achilles", "gun=1.35 brake bustle"},
    {"M36", "round"},
    {"M12|M40|Hummel", "gun=1.2 gunThick=0.15 elevation=24 hull=0.24 length=2.2"},
    // France, Italy, Japan and others
    {"FT|M1917|Fiat 3000|T-18|Renault NC",
     "length=1.35 wheels=7 no-highTracks hull=0.34 slope=1 round turret=0.3 rise=0.42 gun=0.26 tail"},
    {"R35|H35|H39|Somua|Char D2|AMC|ACG1|FCM",
     "round pairs hull=0.28 slope=0.9 turret=0.34 rise=0.42 gun=0.26 gunThick=0.1 cupola"},
    {"H39", "gun=0.5 gunThick=0.06 length=1.75"},
    {"FCM", "wedge skirts"},
    {"Somua", "skirts length=2.1 gun=0.55 hull=0.36 turret=0.4"},
    {"Char D2", "length=2.1 gun=0.42 wheels=9 small"},
    {"Char B1", "highTracks hullGun length=2.5 wheels=12 round turret=0.36 gun=0.42 gunThick=0.06 cupola"},
    {"Char 2C",
     "highTracks length=2.8 wheels=15 round place=0.45 moreTurrets=1 gunThick=0.12 gun=0.4 rise=0.5"},
    {"L6/40|M11|M13|M14|M15|P26|Turán|Toldi", "pairs wheels=8 hull=0.34 slope=0.1 round gun=0.46"},
    {"L6/40|Toldi", "large wheels=4 length=1.45 turret=0.32 gun=0.34 gunThick=0.04"},
    {"M11/39", "hullGun turret=0.28 gun=0.15"},
    {"M15/42", "gun=0.72 length=2.05"},
    {"P26/40", "gun=0.72 gunThick=0.11 slope=0.8 wedge length=2.1"},
    {"Turán II", "gun=0.34 gunThick=0.14 skirts"},
    {"Type 95 Ha|Type 97|Type 98|Type 2|Type 89|Type 1 Chi|Type 3|Type 4 Chi",
     "round pairs hull=0.28 slope=0.9 turret=0.36 gun=0.36"},
    {"Type 95 Ha|Type 98|Type 97 Te", "wheels=4 large length=1.5 place=-0.1"},
    {"Type 98 Ke", "wheels=6 pairs wedge gun=0.5"},
    {"Type 97 Te", "length=1.25 turret=0.28"},
    {"Type 89", "wheels=9 small skirts tail cupola hull=0.36"},
    {"Type 97 Chi-Ha", "aerial gunThick=0.11 gun=0.26"},
    {"Shinhoto", "bustle gun=0.66 turret=0.46"},
    {"Type 1 Chi-He", "box gun=0.72 bustle cupola turret=0.46"},
    {"Type 3|Type 4 Chi", "wedge gun=0.95 turret=0.56 bustle brake"},
    {"Type 4 Chi", "length=2.3 gun=1.25 no-brake wheels=7"},
    {"Type 2 Ka", "length=2.2 cupola hull=0.4 slope=1.2 wheels=4"},
    {"Bob Semple", "hull=0.75 length=1.6 slope=0 turret=0.3"},
    {"m/42", "large wheels=6 gunThick=0.12 gun=0.5"},
    {"M40|Semovente da 105", "length=2.5 large brake"},
    {"ISU", "rise=0.42 cupola hull=0.36"},
    {"Whizbang", "length=2.3 skirts"},
    {"M14/41", "skirts cupola"},
    {"H35", "length=1.9 skirts"},
    {"AMC|ACG1", "wedge large gun=0.62 no-cupola"},
    {"T-60", "gunThick=0.03 wheels=4 length=1.35 turret=0.28"},
    {"T-70", "cupola length=1.7 place=0.1"},
    {"M4A3 105mm", "gunThick=0.2 gun=0.42 skirts"},
    {"M5A1 Stuart", "length=1.85 skirts"},
    {"Tankette|L3|TKS|T-27|T-15", "tankette length=1.3 wheels=4 pairs hull=0.16 slope=0.2"},
    {"TKS 20mm", "hullGun"},
    {"T-15", "turreted turret=0.28 gun=0.2"},
    {"T-37A", "length=1.35 large wheels=4 round turret=0.25 gun=0.15 place=-0.2 slope=0.8"},
};

// Applies one word of a look to the shape. The tables below map names to pointers to members, so a
// new field of a known type needs just one more entry to be usable in looks. The first table that
// knows a name takes it, so names must differ between tables: turret is a size, while turreted
// chooses the kind of top.
void Give(TankShape& tank, const QString& word) {
    // The tables are static so that they are built on the first call and not again for each word
    // of each unit.
    static const QHash<QString, double TankShape::*> sizes = {{"length", &TankShape::length},
                                                              {"hull", &TankShape::hull},
                                                              {"slope", &TankShape::slope},
                                                              {"turret", &TankShape::turret},
                                                              {"rise", &TankShape::rise},
                                                              {"place", &TankShape::place},
                                                              {"gun", &TankShape::gun},
                                                              {"gunThick", &TankShape::gunThick},
                                                              {"elevation", &TankShape::elevation}};
    // Whole numbers need a table of their own because a pointer to an int member has another type
    // than one to a double member.
    static const QHash<QString, int TankShape::*> counts = {{"wheels", &TankShape::wheels},
                                                            {"moreTurrets", &TankShape::moreTurrets}};
    // The flags are the only names that may also be written with no- in front. A later row needs
    // that form to take away what an earlier one gave, as no-cupola does.
    static const QHash<QString, bool TankShape::*> parts = {
        {"brake", &TankShape::brake},     {"bustle", &TankShape::bustle},
        {"cupola", &TankShape::cupola},   {"skirts", &TankShape::skirts},
        {"hullGun", &TankShape::hullGun}, {"highTracks", &TankShape::highTracks},
        {"tail", &TankShape::tail},       {"aerial", &TankShape::aerial}};
    // Kinds of top exclude one another, so a later word simply replaces an earlier one and needs
    // no no- form. AVRE uses this to return to a turret with turreted.
    static const QHash<QString, Top> tops = {
        {"turreted", Top::Turret}, {"casemate", Top::Casemate}, {"open", Top::Open}, {"tankette", Top::None}};
    // Used for the turret alone: the casemate and open tops in DrawTank have outlines of their
    // own.
    static const QHash<QString, Form> forms = {
        {"box", Form::Box}, {"round", Form::Round}, {"wedge", Form::Wedge}};
    // Decides the size of the wheels in Tracks, and for pairs and interleaved also their spacing
    // or drawing order.
    static const QHash<QString, Run> runs = {{"small", Run::Small},
                                             {"pairs", Run::Pairs},
                                             {"large", Run::Large},
                                             {"interleaved", Run::Interleaved}};
    // "gun=0.42" gives the name gun and the value 0.42. A word without = leaves the value empty,
    // which a flag or an enumeration ignores but a size or a count would read as 0.
    const QString name = word.section('=', 0, 0), value = word.section('=', 1);
    const bool isAbsent = name.startsWith("no-");
    if (sizes.contains(name)) {
        tank.*sizes[name] = value.toDouble();
    } else if (counts.contains(name)) {
        // The value must be a whole number: toInt turns "2.5" into 0, not 2.
        tank.*counts[name] = value.toInt();
    } else if (const QString part = isAbsent ? name.mid(3) : name; parts.contains(part)) {
        // For no-brake the part is brake and the flag becomes false. Any value is ignored, so
        // cupola=0 would still add a cupola.
        tank.*parts[part] = !isAbsent;
    } else if (tops.contains(name)) {
        tank.top = tops[name];
    } else if (forms.contains(name)) {
        tank.form = forms[name];
    } else if (runs.contains(name)) {
        tank.run = runs[name];
    } else {
        // Ends the program, so a misspelt word cannot go unnoticed. It shows only once some unit
        // fits the row, because the looks of other rows are not read.
        qFatal("no part of a tank: %s", qPrintable(word));
    }
}

}  // namespace

// Later steps overrule earlier ones: statistics, then FilterType, then the table, then the
// flamethrower and the final scaling. The numbers in the table are thus not the ones drawn:
// gun=0.95 with gunThick=0.08 ends as 0.7 + 0.25 * 0.6 = 0.85 and 0.108.
TankShape TankOf(const Unit& unit) {
    TankShape tank;
    // Armour beyond 130 and HardDamage beyond 120 no longer enlarge anything. The lower limit of
    // 0.05 leaves even a unit without HardDamage a stub of a gun, 0.195 long.
    const double weight = std::clamp(unit.Armour / 100.0, 0.0, 1.3),
                 punch = std::clamp(unit.HardDamage / 100.0, 0.05, 1.2);
    // Runs from 1.6 to 2.38. Armour of 80 gives 1.6 + 0.8 * 0.6 = 2.08.
    tank.length = 1.6 + weight * 0.6;
    tank.turret = 0.36 + weight * 0.2;
    tank.gun = 0.15 + punch * 0.9;
    // SoftDamage up to 10 keeps the thinnest barrel; 55 adds 0.1 to it.
    tank.gunThick = 0.045 + std::max(0, unit.SoftDamage - 10) / 450.0;
    tank.brake = unit.HardDamage >= 70;
    // Reads the length just computed, so it has to follow it. A length that the table sets later
    // does not change this count; such rows name their wheels themselves where it matters.
    tank.wheels = tank.length > 2 ? 7 : 5;
    // Thin armour suggests an open mount, thicker armour a closed casemate. Table rows such as the
    // one for Marder can still decide otherwise.
    if (unit.FilterType == "FilterAntitank") tank.top = unit.Armour < 30 ? Top::Open : Top::Casemate;
    // Artillery is measured by its SoftDamage instead, so gun, thickness and brake from above are
    // all replaced. SoftDamage of 35 gives a gun of 0.85.
    if (unit.FilterType == "FilterArtillery") {
        tank.top = Top::Open;
        tank.elevation = 24;
        tank.gun = 0.35 + unit.SoftDamage / 70.0;
        tank.gunThick = 0.13;
        tank.brake = false;
    }
    // Only a starting value: the row for Wirbelwind and its like lowers it to 38.
    if (unit.FilterType == "FilterAA") tank.elevation = 45;
    // Runs through the whole table without stopping at the first fit, since a unit is usually put
    // together from a family row and its own.
    for (const TankTrait& trait : kTanks) {
        if (!Named(unit, trait.words)) continue;
        for (const QString& word : QString(trait.look).split(' ')) Give(tank, word);
    }
    // Comes after the table so that no row can give a flamethrower a long gun.
    tank.flame = unit.HasFlamethrower;
    if (tank.flame) tank.gun = 0.3;
    // Longer guns would leave the tank no room.
    if (tank.gun > 0.7) tank.gun = 0.7 + (tank.gun - 0.7) * 0.6;
    // Thickens guessed and tabulated barrels alike, which is why it stands after the table and not
    // in the first guess.
    tank.gunThick *= 1.35;
    tank.flail = unit.IsMineFlail;
    tank.rockets = Named(unit, "Calliope|Whizbang|Tulip");
    return tank;
}

// Here the first fitting test decides the axles, but for length and height the later assignments
// win.
CarShape CarOf(const Unit& unit) {
    CarShape car;
    // DrawCar reads its thresholds from this length: above 0.5 the barrel is thicker, above 0.75
    // it has a brake. HardDamage of 32 gives 0.753 and so just earns the brake.
    car.gun = 0.22 + unit.HardDamage / 60.0;
    // Results are 4, 3 or 2 and never less, which DrawCar relies on when it divides by the number
    // of axles less one.
    car.axles = Named(unit, "231|234")                                                    ? 4
                : Named(unit, "BA-10|BA-6$|Laffly|Greyhound|Landsverk|1ZM|Type 92|AB-41") ? 3
                                                                                          : 2;
    car.bonnet = Named(unit, "BA-|Landsverk|1ZM|AB-41|Rolls|Type 92|wz. 34|Kfz. 13|Scout|Marmon");
    // An open car gets no turret, and DrawCar then ignores the gun length computed above.
    car.open = Named(unit, "Scout Car|Kfz. 13|Laffly");
    // Makes room for the additional wheels; it must follow the choice of axles.
    if (car.axles > 2) car.length = 2.25;
    if (Named(unit, "BA-6$")) car.height = 0.32;
    if (Named(unit, "BA-64")) car.length = 1.5;
    if (Named(unit, "Humber|AB 41|Panhard|Csaba|Daimler")) car.height = 0.3;
    return car;
}

}  // namespace art
