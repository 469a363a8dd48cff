#include "tank_looks.h"

#include "craft_looks.h"

#include <algorithm>

namespace art {
namespace {

using Top = TankShape::Top;
using Form = TankShape::Form;
using Run = TankShape::Run;

struct TankTrait {
    const char* words;
    void (*give)(TankShape& tank);
};

// By what one remembers of them. All rows that fit count, the last one has the last word.
const TankTrait kTanks[] = {
    // Germany
    {"Panzer I Ausf",
     [](TankShape& t) {
         t.form = Form::Round;
         t.place = 0.1;
         t.wheels = 5;
         t.gun = 0.2;
     }},
    {"Panzer II Ausf",
     [](TankShape& t) {
         t.run = Run::Pairs;
         t.wheels = 5;
         t.hull = 0.3;
         t.gun = 0.42;
     }},
    {"Luchs",
     [](TankShape& t) {
         t.run = Run::Interleaved;
         t.wheels = 7;
         t.hull = 0.2;
         t.cupola = true;
     }},
    {"Panzer 35|LT vz. 35",
     [](TankShape& t) {
         t.wheels = 9;
         t.hull = 0.4;
         t.cupola = true;
         t.gun = 0.36;
     }},
    {"Panzer 38|LT vz. 38|LT vz. 40|Panzerwagen 39|m/40",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 4;
         t.hull = 0.26;
         t.gun = 0.46;
     }},
    {"Panzer III",
     [](TankShape& t) {
         t.run = Run::Pairs;
         t.wheels = 6;
         t.slope = 0.1;
         t.bustle = t.cupola = true;
         t.gun = 0.36;
         t.gunThick = 0.06;
     }},
    {"Panzer III Ausf. G",
     [](TankShape& t) {
         t.gun = 0.4;
         t.gunThick = 0.11;
         t.bustle = t.cupola = false;
     }},
    {"Panzer III Ausf. J",
     [](TankShape& t) {
         t.gun = 0.66;
         t.gunThick = 0.08;
         t.hullGun = true;
     }},
    {"Panzer III Ausf. L",
     [](TankShape& t) {
         t.gun = 0.95;
         t.gunThick = 0.08;
         t.form = Form::Wedge;
     }},
    {"Panzer III Ausf. N",
     [](TankShape& t) {
         t.gun = 0.34;
         t.gunThick = 0.15;
         t.skirts = true;
     }},
    {"Panzer IV",
     [](TankShape& t) {
         t.wheels = 8;
         t.hull = 0.34;
         t.slope = 0.1;
         t.cupola = true;
     }},
    {"Panzer IV Ausf. C|Panzer IV Ausf. E",
     [](TankShape& t) {
         t.gun = 0.34;
         t.gunThick = 0.15;
     }},
    {"Panzer IV Ausf. E",
     [](TankShape& t) {
         t.bustle = true;
         t.length = 2.0;
     }},
    {"Panzer IV Ausf. F2",
     [](TankShape& t) {
         t.gun = 0.95;
         t.brake = true;
         t.bustle = true;
     }},
    {"Panzer IV Ausf. H",
     [](TankShape& t) {
         t.gun = 1.05;
         t.brake = t.skirts = t.bustle = true;
         t.turret = 0.56;
     }},
    {"Panther|E-50",
     [](TankShape& t) {
         t.run = Run::Interleaved;
         t.wheels = 8;
         t.slope = 1;
         t.length = 2.2;
         t.gun = 1.3;
         t.hull = 0.34;
         t.brake = t.cupola = true;
         t.form = Form::Box;
     }},
    {"Panther Ausf. G",
     [](TankShape& t) {
         t.skirts = true;
         t.bustle = true;
     }},
    {"E-50",
     [](TankShape& t) {
         t.form = Form::Wedge;
         t.bustle = true;
     }},
    {"Tiger I|Tiger II",
     [](TankShape& t) {
         t.run = Run::Interleaved;
         t.wheels = 9;
         t.slope = 0;
         t.length = 2.15;
         t.hull = 0.36;
         t.turret = 0.6;
         t.rise = 0.42;
         t.gun = 1.0;
         t.gunThick = 0.1;
         t.brake = t.cupola = true;
     }},
    {"Tiger II",
     [](TankShape& t) {
         t.slope = 1;
         t.length = 2.4;
         t.gun = 1.45;
         t.bustle = true;
         t.form = Form::Wedge;
         t.place = 0.1;
     }},
    {"Maus",
     [](TankShape& t) {
         t.length = 2.6;
         t.hull = 0.2;
         t.highTracks = true;
         t.turret = 0.8;
         t.rise = 0.6;
         t.place = -0.3;
         t.gun = 1.0;
         t.gunThick = 0.15;
     }},
    {"Neubaufahrzeug|T-28",
     [](TankShape& t) {
         t.moreTurrets = 1;
         t.length = 2.3;
         t.wheels = 10;
         t.gunThick = 0.11;
         t.gun = 0.34;
         t.rise = 0.42;
     }},
    {"Neubaufahrzeug",
     [](TankShape& t) {
         t.moreTurrets = 2;
         t.form = Form::Round;
     }},
    {"Marder|Nashorn|Panzerjäger I|ZiS-30|TACAM|90/53|Laffly|M3 GMC|Archer|Ho-Ni",
     [](TankShape& t) {
         t.top = Top::Open;
         t.elevation = 1;
     }},
    {"Marder III|Archer",
     [](TankShape& t) {
         t.rise = 0.46;
         t.run = Run::Large;
         t.wheels = 4;
     }},
    {"Nashorn",
     [](TankShape& t) {
         t.gun = 1.5;
         t.length = 2.2;
         t.wheels = 8;
     }},
    {"StuG|Semovente|Zrínyi",
     [](TankShape& t) {
         t.rise = 0.26;
         t.hull = 0.24;
         t.cupola = true;
         t.run = Run::Pairs;
     }},
    {"StuG III Ausf. B",
     [](TankShape& t) {
         t.gun = 0.42;
         t.gunThick = 0.17;
         t.cupola = false;
     }},
    {"StuG III Ausf. G",
     [](TankShape& t) {
         t.gun = 0.95;
         t.brake = t.skirts = true;
     }},
    {"Hetzer|Mareșal",
     [](TankShape& t) {
         t.slope = 1.5;
         t.run = Run::Large;
         t.wheels = 4;
         t.length = 1.6;
         t.hull = 0.1;
         t.rise = 0.46;
         t.gun = 0.75;
     }},
    {"Jagdpanzer IV",
     [](TankShape& t) {
         t.slope = 1;
         t.hull = 0.1;
         t.rise = 0.34;
         t.gun = 1.15;
         t.skirts = true;
         t.wheels = 8;
     }},
    {"Jagdpanther",
     [](TankShape& t) {
         t.slope = 1.1;
         t.run = Run::Interleaved;
         t.wheels = 8;
         t.length = 2.2;
         t.hull = 0.14;
         t.rise = 0.5;
         t.gun = 1.3;
     }},
    {"Elefant",
     [](TankShape& t) {
         t.slope = 0;
         t.run = Run::Large;
         t.wheels = 6;
         t.length = 2.4;
         t.hull = 0.3;
         t.rise = 0.52;
         t.place = -0.5;
         t.gun = 1.35;
         t.brake = true;
     }},
    {"Jagdtiger",
     [](TankShape& t) {
         t.run = Run::Interleaved;
         t.wheels = 10;
         t.length = 2.6;
         t.hull = 0.34;
         t.rise = 0.56;
         t.gun = 1.5;
         t.gunThick = 0.13;
     }},
    {"Brummbär|Sturmtiger|AVRE|KV-2",
     [](TankShape& t) {
         t.rise = 0.62;
         t.gun = 0.3;
         t.gunThick = 0.2;
         t.brake = false;
     }},
    {"Sturmtiger",
     [](TankShape& t) {
         t.run = Run::Interleaved;
         t.wheels = 9;
         t.length = 2.2;
         t.gunThick = 0.28;
         t.slope = 1;
     }},
    {"Wirbelwind|Nimród|ZSU|Crusader AA|Whirlwind",
     [](TankShape& t) {
         t.elevation = 38;
         t.form = Form::Wedge;
         t.rise = 0.36;
         t.gun = 0.8;
     }},
    // Soviet Union
    {"T-26|7TP|Vickers 6-Ton|OT-133|m/38",
     [](TankShape& t) {
         t.form = Form::Round;
         t.wheels = 8;
         t.hull = 0.24;
         t.place = 0.15;
         t.gun = 0.42;
     }},
    {"T-26 Model 1939",
     [](TankShape& t) {
         t.form = Form::Wedge;
         t.bustle = true;
     }},
    {"OT-133", [](TankShape& t) { t.gun = 0.25; }},
    {"BT-5|BT-7|10TP|T-50",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 4;
         t.hull = 0.2;
         t.slope = 0.8;
         t.form = Form::Round;
         t.length = 2.0;
         t.gun = 0.5;
     }},
    {"BT-7",
     [](TankShape& t) {
         t.form = Form::Wedge;
         t.bustle = t.cupola = true;
     }},
    {"BT-42",
     [](TankShape& t) {
         t.form = Form::Box;
         t.rise = 0.6;
         t.gunThick = 0.14;
     }},
    {"T-35",
     [](TankShape& t) {
         t.moreTurrets = 2;
         t.length = 2.8;
         t.wheels = 13;
         t.rise = 0.5;
         t.gun = 0.3;
         t.gunThick = 0.13;
         t.skirts = true;
     }},
    {"T-60|T-70",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 5;
         t.hull = 0.16;
         t.form = Form::Wedge;
         t.slope = 0.9;
         t.place = -0.2;
         t.length = 1.5;
     }},
    {"T-34|T-44|T-54",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 5;
         t.slope = 1;
         t.hull = 0.22;
         t.length = 2.1;
         t.place = 0.3;
         t.form = Form::Wedge;
         t.brake = false;
         t.gun = 0.62;
     }},
    {"T-34 Model 1940", [](TankShape& t) { t.gun = 0.4; }},
    {"T-34 Model 1941",
     [](TankShape& t) {
         t.gun = 0.95;
         t.bustle = true;
     }},
    {"T-34 Model 1942|PT-34",
     [](TankShape& t) {
         t.gun = 0.78;
         t.rise = 0.46;
         t.cupola = true;
         t.turret = 0.4;
     }},
    {"T-34-85",
     [](TankShape& t) {
         t.form = Form::Round;
         t.turret = 0.56;
         t.rise = 0.46;
         t.gun = 1.1;
         t.cupola = true;
         t.bustle = true;
     }},
    {"T-44",
     [](TankShape& t) {
         t.form = Form::Round;
         t.place = 0;
         t.gun = 1.1;
         t.turret = 0.56;
     }},
    {"T-54",
     [](TankShape& t) {
         t.form = Form::Round;
         t.place = 0;
         t.gun = 1.4;
         t.turret = 0.62;
         t.rise = 0.36;
     }},
    {"KV-",
     [](TankShape& t) {
         t.run = Run::Pairs;
         t.wheels = 7;
         t.hull = 0.28;
         t.slope = 0.4;
         t.length = 2.2;
         t.bustle = true;
         t.gun = 0.72;
         t.brake = false;
     }},
    {"KV-2",
     [](TankShape& t) {
         t.turret = 0.6;
         t.rise = 0.95;
         t.bustle = false;
         t.gun = 0.5;
         t.gunThick = 0.2;
     }},
    {"KV-85|IS-1",
     [](TankShape& t) {
         t.form = Form::Round;
         t.gun = 1.15;
         t.rise = 0.46;
     }},
    {"IS-",
     [](TankShape& t) {
         t.run = Run::Pairs;
         t.wheels = 7;
         t.hull = 0.24;
         t.slope = 0.7;
         t.length = 2.2;
         t.form = Form::Round;
         t.place = 0.2;
         t.turret = 0.55;
     }},
    {"IS-2",
     [](TankShape& t) {
         t.gun = 1.35;
         t.gunThick = 0.13;
         t.brake = t.bustle = t.cupola = true;
     }},
    {"IS-3",
     [](TankShape& t) {
         t.gun = 1.3;
         t.gunThick = 0.13;
         t.brake = true;
         t.rise = 0.34;
         t.turret = 0.75;
         t.slope = 1.1;
     }},
    {"SU-76",
     [](TankShape& t) {
         t.top = Top::Open;
         t.elevation = 4;
         t.gun = 0.7;
         t.rise = 0.4;
     }},
    {"SU-85|SU-100|SU-122",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 5;
         t.slope = 1.2;
         t.length = 2.1;
         t.hull = 0.14;
         t.rise = 0.42;
         t.gun = 0.95;
         t.brake = false;
     }},
    {"SU-100",
     [](TankShape& t) {
         t.gun = 1.35;
         t.cupola = true;
     }},
    {"SU-122",
     [](TankShape& t) {
         t.gun = 0.5;
         t.gunThick = 0.18;
     }},
    {"SU-152|ISU",
     [](TankShape& t) {
         t.run = Run::Pairs;
         t.wheels = 7;
         t.slope = 0.2;
         t.length = 2.2;
         t.rise = 0.5;
         t.gun = 0.7;
         t.gunThick = 0.18;
         t.brake = true;
     }},
    {"ISU-122",
     [](TankShape& t) {
         t.gun = 1.3;
         t.gunThick = 0.11;
         t.brake = false;
     }},
    // Great Britain
    {"Light Tank Mk|M1936|Model 1936",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 4;
         t.hull = 0.34;
         t.length = 1.4;
         t.gun = 0.2;
         t.form = Form::Round;
     }},
    {"Vickers Medium",
     [](TankShape& t) {
         t.form = Form::Round;
         t.wheels = 10;
         t.skirts = true;
         t.hull = 0.42;
         t.place = 0.1;
         t.gun = 0.34;
     }},
    {"Matilda",
     [](TankShape& t) {
         t.skirts = true;
         t.form = Form::Round;
         t.hull = 0.2;
         t.wheels = 9;
         t.gun = 0.4;
         t.rise = 0.42;
     }},
    {"Matilda I$",
     [](TankShape& t) {
         t.skirts = false;
         t.length = 1.4;
         t.gun = 0.15;
     }},
    {"Valentine",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 6;
         t.hull = 0.2;
         t.form = Form::Wedge;
         t.length = 1.75;
         t.gun = 0.42;
         t.turret = 0.42;
     }},
    {"Valentine Mk. IX", [](TankShape& t) { t.gun = 0.8; }},
    {"Churchill",
     [](TankShape& t) {
         t.highTracks = true;
         t.length = 2.6;
         t.wheels = 11;
         t.gun = 0.6;
         t.place = 0.15;
         t.rise = 0.4;
     }},
    {"Churchill Mk. VII",
     [](TankShape& t) {
         t.form = Form::Round;
         t.gun = 0.72;
         t.brake = t.cupola = true;
         t.turret = 0.55;
     }},
    {"AVRE",
     [](TankShape& t) {
         t.top = Top::Turret;
         t.rise = 0.4;
         t.gun = 0.24;
     }},
    {"A9|A13|Crusader|Cromwell|Comet|Centurion|Tetrarch|Sentinel|Covenanter",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 5;
         t.hull = 0.18;
         t.length = 2.1;
         t.slope = 0.3;
         t.cupola = false;
     }},
    {"A9",
     [](TankShape& t) {
         t.moreTurrets = 1;
         t.form = Form::Round;
         t.wheels = 6;
         t.place = -0.1;
     }},
    {"A13|Crusader",
     [](TankShape& t) {
         t.form = Form::Wedge;
         t.slope = 0.8;
         t.gun = 0.5;
         t.rise = 0.34;
     }},
    {"Crusader Mk. II$",
     [](TankShape& t) {
         t.moreTurrets = 1;
         t.place = -0.15;
     }},
    {"Crusader Mk. III",
     [](TankShape& t) {
         t.gun = 0.9;
         t.turret = 0.5;
     }},
    {"Cromwell",
     [](TankShape& t) {
         t.gun = 0.62;
         t.brake = true;
         t.turret = 0.52;
     }},
    {"Comet",
     [](TankShape& t) {
         t.gun = 1.1;
         t.brake = t.bustle = t.cupola = true;
         t.turret = 0.5;
     }},
    {"Centurion",
     [](TankShape& t) {
         t.gun = 1.3;
         t.skirts = t.bustle = t.cupola = true;
         t.wheels = 6;
         t.turret = 0.56;
         t.length = 2.3;
     }},
    {"Tetrarch",
     [](TankShape& t) {
         t.wheels = 4;
         t.length = 1.6;
         t.hull = 0.1;
         t.gun = 0.46;
     }},
    // USA
    {"Sherman|Ram|M4 |M4A|Sexton|Priest|M10|Achilles|M36|Calliope|Whizbang|M3 Lee|Grant|M12|M40",
     [](TankShape& t) {
         t.run = Run::Pairs;
         t.wheels = 6;
         t.hull = 0.44;
         t.slope = 0.7;
         t.length = 1.95;
     }},
    {"Sherman|Ram|M4 |M4A|Calliope|Whizbang",
     [](TankShape& t) {
         t.form = Form::Round;
         t.turret = 0.46;
         t.rise = 0.4;
         t.gun = 0.55;
         t.brake = false;
     }},
    {"76mm",
     [](TankShape& t) {
         t.gun = 0.95;
         t.bustle = t.cupola = true;
     }},
    {"E8",
     [](TankShape& t) {
         t.brake = true;
         t.run = Run::Large;
         t.length = 2.1;
     }},
    {"105mm",
     [](TankShape& t) {
         t.gun = 0.34;
         t.gunThick = 0.16;
     }},
    {"Jumbo",
     [](TankShape& t) {
         t.rise = 0.56;
         t.turret = 0.58;
         t.hull = 0.5;
         t.length = 2.1;
     }},
    {"Sherman M4A4", [](TankShape& t) { t.length = 2.2; }},
    {"M4A4", [](TankShape& t) { t.skirts = true; }},
    {"Firefly",
     [](TankShape& t) {
         t.gun = 1.4;
         t.brake = t.bustle = true;
     }},
    {"M3 Lee|Grant",
     [](TankShape& t) {
         t.hull = 0.5;
         t.hullGun = true;
         t.form = Form::Round;
         t.turret = 0.32;
         t.rise = 0.3;
         t.gun = 0.3;
         t.gunThick = 0.05;
         t.place = -0.15;
     }},
    {"M3 Lee",
     [](TankShape& t) {
         t.cupola = true;
         t.rise = 0.36;
     }},
    {"Stuart|M2A|LVT",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 4;
         t.hull = 0.4;
         t.length = 1.65;
         t.gun = 0.4;
         t.rise = 0.3;
     }},
    {"M2A4",
     [](TankShape& t) {
         t.form = Form::Round;
         t.hull = 0.34;
     }},
    {"M3 Stuart|Stuart$",
     [](TankShape& t) {
         t.cupola = true;
         t.place = 0.1;
     }},
    {"M5A1 Stuart",
     [](TankShape& t) {
         t.slope = 0.9;
         t.bustle = true;
     }},
    {"M2A2",
     [](TankShape& t) {
         t.turret = 0.26;
         t.gun = 0.2;
         t.moreTurrets = 1;
         t.place = -0.3;
     }},
    {"LVT",
     [](TankShape& t) {
         t.highTracks = true;
         t.length = 2.3;
         t.wheels = 10;
         t.run = Run::Small;
     }},
    {"Chaffee",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 5;
         t.hull = 0.2;
         t.slope = 0.9;
         t.form = Form::Round;
         t.bustle = true;
         t.gun = 0.72;
     }},
    {"Pershing|Patton",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 6;
         t.length = 2.3;
         t.hull = 0.22;
         t.slope = 0.8;
         t.form = Form::Round;
         t.gun = 1.25;
         t.brake = t.bustle = t.cupola = true;
         t.turret = 0.56;
     }},
    {"Patton", [](TankShape& t) { t.skirts = true; }},
    {"M10|Achilles|M36|M18",
     [](TankShape& t) {
         t.top = Top::Turret;
         t.form = Form::Wedge;
         t.slope = 1;
         t.hull = 0.3;
         t.gun = 0.9;
         t.turret = 0.52;
     }},
    {"M18",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 5;
         t.hull = 0.14;
         t.gun = 1.0;
     }},
    {"M36|Achilles",
     [](TankShape& t) {
         t.gun = 1.35;
         t.brake = t.bustle = true;
     }},
    {"M36", [](TankShape& t) { t.form = Form::Round; }},
    {"M12|M40|Hummel",
     [](TankShape& t) {
         t.gun = 1.2;
         t.gunThick = 0.15;
         t.elevation = 24;
         t.hull = 0.24;
         t.length = 2.2;
     }},
    // France, Italy, Japan and others
    {"FT|M1917|Fiat 3000|T-18|Renault NC",
     [](TankShape& t) {
         t.length = 1.35;
         t.wheels = 7;
         t.highTracks = false;
         t.hull = 0.34;
         t.slope = 1;
         t.form = Form::Round;
         t.turret = 0.3;
         t.rise = 0.42;
         t.gun = 0.26;
         t.tail = true;
     }},
    {"R35|H35|H39|Somua|Char D2|AMC|ACG1|FCM",
     [](TankShape& t) {
         t.form = Form::Round;
         t.run = Run::Pairs;
         t.hull = 0.28;
         t.slope = 0.9;
         t.turret = 0.34;
         t.rise = 0.42;
         t.gun = 0.26;
         t.gunThick = 0.1;
         t.cupola = true;
     }},
    {"H39",
     [](TankShape& t) {
         t.gun = 0.5;
         t.gunThick = 0.06;
         t.length = 1.75;
     }},
    {"FCM",
     [](TankShape& t) {
         t.form = Form::Wedge;
         t.skirts = true;
     }},
    {"Somua",
     [](TankShape& t) {
         t.skirts = true;
         t.length = 2.1;
         t.gun = 0.55;
         t.hull = 0.36;
         t.turret = 0.4;
     }},
    {"Char D2",
     [](TankShape& t) {
         t.length = 2.1;
         t.gun = 0.42;
         t.wheels = 9;
         t.run = Run::Small;
     }},
    {"Char B1",
     [](TankShape& t) {
         t.highTracks = true;
         t.hullGun = true;
         t.length = 2.5;
         t.wheels = 12;
         t.form = Form::Round;
         t.turret = 0.36;
         t.gun = 0.42;
         t.gunThick = 0.06;
         t.cupola = true;
     }},
    {"Char 2C",
     [](TankShape& t) {
         t.highTracks = true;
         t.length = 2.8;
         t.wheels = 15;
         t.form = Form::Round;
         t.place = 0.45;
         t.moreTurrets = 1;
         t.gunThick = 0.12;
         t.gun = 0.4;
         t.rise = 0.5;
     }},
    {"L6/40|M11|M13|M14|M15|P26|Turán|Toldi",
     [](TankShape& t) {
         t.run = Run::Pairs;
         t.wheels = 8;
         t.hull = 0.34;
         t.slope = 0.1;
         t.form = Form::Round;
         t.gun = 0.46;
     }},
    {"L6/40|Toldi",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 4;
         t.length = 1.45;
         t.turret = 0.32;
         t.gun = 0.34;
         t.gunThick = 0.04;
     }},
    {"M11/39",
     [](TankShape& t) {
         t.hullGun = true;
         t.turret = 0.28;
         t.gun = 0.15;
     }},
    {"M15/42",
     [](TankShape& t) {
         t.gun = 0.72;
         t.length = 2.05;
     }},
    {"P26/40",
     [](TankShape& t) {
         t.gun = 0.72;
         t.gunThick = 0.11;
         t.slope = 0.8;
         t.form = Form::Wedge;
         t.length = 2.1;
     }},
    {"Turán II",
     [](TankShape& t) {
         t.gun = 0.34;
         t.gunThick = 0.14;
         t.skirts = true;
     }},
    {"Type 95 Ha|Type 97|Type 98|Type 2|Type 89|Type 1 Chi|Type 3|Type 4 Chi",
     [](TankShape& t) {
         t.form = Form::Round;
         t.run = Run::Pairs;
         t.hull = 0.28;
         t.slope = 0.9;
         t.turret = 0.36;
         t.gun = 0.36;
     }},
    {"Type 95 Ha|Type 98|Type 97 Te",
     [](TankShape& t) {
         t.wheels = 4;
         t.run = Run::Large;
         t.length = 1.5;
         t.place = -0.1;
     }},
    {"Type 98 Ke",
     [](TankShape& t) {
         t.wheels = 6;
         t.run = Run::Pairs;
         t.form = Form::Wedge;
         t.gun = 0.5;
     }},
    {"Type 97 Te",
     [](TankShape& t) {
         t.length = 1.25;
         t.turret = 0.28;
     }},
    {"Type 89",
     [](TankShape& t) {
         t.wheels = 9;
         t.run = Run::Small;
         t.skirts = true;
         t.tail = t.cupola = true;
         t.hull = 0.36;
     }},
    {"Type 97 Chi-Ha",
     [](TankShape& t) {
         t.aerial = true;
         t.gunThick = 0.11;
         t.gun = 0.26;
     }},
    {"Shinhoto",
     [](TankShape& t) {
         t.bustle = true;
         t.gun = 0.66;
         t.turret = 0.46;
     }},
    {"Type 1 Chi-He",
     [](TankShape& t) {
         t.form = Form::Box;
         t.gun = 0.72;
         t.bustle = t.cupola = true;
         t.turret = 0.46;
     }},
    {"Type 3|Type 4 Chi",
     [](TankShape& t) {
         t.form = Form::Wedge;
         t.gun = 0.95;
         t.turret = 0.56;
         t.bustle = t.brake = true;
     }},
    {"Type 4 Chi",
     [](TankShape& t) {
         t.length = 2.3;
         t.gun = 1.25;
         t.brake = false;
         t.wheels = 7;
     }},
    {"Type 2 Ka",
     [](TankShape& t) {
         t.length = 2.2;
         t.cupola = true;
         t.hull = 0.4;
         t.slope = 1.2;
         t.wheels = 4;
     }},
    {"Bob Semple",
     [](TankShape& t) {
         t.hull = 0.75;
         t.length = 1.6;
         t.slope = 0;
         t.turret = 0.3;
     }},
    {"m/42",
     [](TankShape& t) {
         t.run = Run::Large;
         t.wheels = 6;
         t.gunThick = 0.12;
         t.gun = 0.5;
     }},
    {"Tankette|L3|TKS|T-27|T-15",
     [](TankShape& t) {
         t.top = Top::None;
         t.length = 1.3;
         t.wheels = 4;
         t.run = Run::Pairs;
         t.hull = 0.16;
         t.slope = 0.2;
     }},
    {"TKS 20mm", [](TankShape& t) { t.hullGun = true; }},
    {"T-15",
     [](TankShape& t) {
         t.top = Top::Turret;
         t.turret = 0.28;
         t.gun = 0.2;
     }},
    {"T-37A",
     [](TankShape& t) {
         t.length = 1.35;
         t.run = Run::Large;
         t.wheels = 4;
         t.form = Form::Round;
         t.turret = 0.25;
         t.gun = 0.15;
         t.place = -0.2;
         t.slope = 0.8;
     }},
};

}  // namespace

TankShape TankOf(const Unit& unit) {
    TankShape tank;
    const double weight = std::clamp(unit.Armour / 100.0, 0.0, 1.3),
                 punch = std::clamp(unit.HardDamage / 100.0, 0.05, 1.2);
    tank.length = 1.6 + weight * 0.6;
    tank.turret = 0.36 + weight * 0.2;
    tank.gun = 0.15 + punch * 0.9;
    tank.gunThick = 0.045 + std::max(0, unit.SoftDamage - 10) / 450.0;
    tank.brake = unit.HardDamage >= 70;
    tank.wheels = tank.length > 2 ? 7 : 5;
    if (unit.FilterType == "FilterAntitank") tank.top = unit.Armour < 30 ? Top::Open : Top::Casemate;
    if (unit.FilterType == "FilterArtillery") {
        tank.top = Top::Open;
        tank.elevation = 24;
        tank.gun = 0.35 + unit.SoftDamage / 70.0;
        tank.gunThick = 0.13;
        tank.brake = false;
    }
    if (unit.FilterType == "FilterAA") tank.elevation = 45;
    for (const TankTrait& trait : kTanks) {
        if (Named(unit, trait.words)) trait.give(tank);
    }
    tank.flame = unit.HasFlamethrower;
    if (tank.flame) tank.gun = 0.3;
    // Longer guns would leave the tank no room.
    if (tank.gun > 0.7) tank.gun = 0.7 + (tank.gun - 0.7) * 0.6;
    tank.gunThick *= 1.35;
    tank.flail = unit.IsMineFlail;
    tank.rockets = Named(unit, "Calliope|Whizbang|Tulip");
    return tank;
}

CarShape CarOf(const Unit& unit) {
    CarShape car;
    car.gun = 0.22 + unit.HardDamage / 60.0;
    car.axles = Named(unit, "231|234")                                             ? 4
                : Named(unit, "BA-10|BA-6$|Greyhound|Landsverk|1ZM|Type 92|AB-41") ? 3
                                                                                   : 2;
    car.bonnet = Named(unit, "BA-|Landsverk|1ZM|AB-41|Rolls|Type 92|wz. 34|Kfz. 13|Scout|Marmon");
    car.open = Named(unit, "Scout Car|Kfz. 13");
    if (car.axles > 2) car.length = 2.25;
    if (Named(unit, "BA-64")) car.length = 1.5;
    if (Named(unit, "Humber|AB 41|Panhard|Csaba|Daimler")) car.height = 0.3;
    return car;
}

}  // namespace art
