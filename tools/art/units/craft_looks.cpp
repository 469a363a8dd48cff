/*
 * Chooses the shape of a plane or ship and the mark on its wings from the unit's data and name.
 * PlaneOf and ShipOf begin with the shape's defaults, set rough values by class and strength, then
 * go through a table in order. Every row whose words fit is applied, so a later row overrides an
 * earlier one. Named does the matching for both tables. MarkOf is independent of them and returns
 * a painter for a mark of about radius 1, which fits the scale DrawPlane sets before it calls its
 * mark.
 */
#include "craft_looks.h"

#include <QHash>

#include <algorithm>
#include <cmath>

namespace art {
namespace {

using Wing = PlaneShape::Wing;

struct PlaneTrait {
    // A list for Named, split at '|'. Neighbouring literals are joined first, so "Hs " and "129"
    // are one word, and a space counts, as in "SOC ".
    const char* words;
    // A plain function pointer, so the lambdas in the table can't capture anything.
    void (*give)(PlaneShape& plane);
};

// The traits by which people recognise these planes from below.
const PlaneTrait kPlanes[] = {
    // Engines
    {"Ki-46|Fw 189|Bf 110|Me 410|He 219|Beaufighter|Mosquito|Ki-45|Pe-3|Potez 63|Fokker G|Black "
     "Widow|A-20|A-26|Hs "
     "129|Pe-2|"
     "Breguet 693|Hudson|Me 262|Meteor|Kikka|Ar 234|Catalina|Bizerte|He 177|SAAB 18|P-38|Vampire",
     [](PlaneShape& p) {
         // Both values are only provisional. "Vampire" fits this row and a later one that sets one
         // engine, so it ends up with one engine but keeps this span.
         p.engines = 2;
         p.span = 1.95;
     }},
    {"Sunderland|H8K|H6K|Condor|TB-3|Farman",
     [](PlaneShape& p) {
         p.engines = 4;
         p.span = 2.35;
     }},
    {"SM.81|Do 24|SM.79|Z.506|Z.1007|SM.82|Ju 52|Ca.101|Fokker F.VII", [](PlaneShape& p) { p.engines = 3; }},
    {"Fw 189|P-38|Fokker G|Black Widow|J 21|Vampire", [](PlaneShape& p) { p.booms = true; }},
    {"Me 262|Meteor|Vampire|P-80|Sabre|MiG-15|Yak-15|Kikka|Ar 234|Me 163",
     [](PlaneShape& p) { p.jet = true; }},
    {"MBR-2|J 21|P-80|Sabre|MiG-15|Yak-15|Me 163|Vampire", [](PlaneShape& p) { p.engines = 1; }},
    {"Fw 190 A|Fw 190 "
     "F|F4F|F6F|F8F|F4U|F2A|Buffalo|P-47|F-47|P-36|H-75|La-5|La-7|I-16|A5M|A6M|Ki-27|Ki-43|Ki-44|"
     "Ki-84|Ki-30|Ki-51|J2M|N1K|D.XXI|IAR|PZL|MB.152|G.50|C.200|J "
     "22|Boomerang|P-26|SBD|SB2C|TBF|TBD|D3A|B5N|B6N",
     [](PlaneShape& p) {
         // Fuselage makes the nose blunt for this only when the number of engines is odd.
         p.radial = true;
         p.width = 0.20;
     }},
    // Wings
    {"Spitfire|Seafire|P-47|F-47|He 111|Re.200|D3A|Héja", [](PlaneShape& p) { p.wing = Wing::Ellipse; }},
    {"Bf 109|P-51|F4F|F6F|F2A|Buffalo|TBF|TBD|SBD|Storch|Lysander|TB-3|TB-1|Ju 52|Yak-15|Bf 110|Hs 129",
     [](PlaneShape& p) { p.wing = Wing::Square; }},
    {"Ju 87|F4U|PZL P.",
     [](PlaneShape& p) {
         p.wing = Wing::Cranked;
         p.chord = 0.38;
         p.taper = 0.5;
     }},
    {"F4B|Flycatcher|T4M|SOC |Ripon|Nimrod|Osprey|PL.7|A1N|E8N|He "
     "60|KOR-1|C.XI|Gladiator|CR.20|CR.32|CR.42|I-15|^I-5|He "
     "51|He 45|Ar 65|Hs "
     "123|Swordfish|Albacore|Po-2|R-5|B-534|BH-33|Hawk III|"
     "Fury|Hind|Hart|Fox|Fairey Firefly|Siskin|Bulldog|Wapiti|Potez 25|Breguet 19|C.V|ANBO "
     "IV|Vildebeest|Virginia|"
     "Heyford|LeO 20|P-12|F3F|Falcon|Keystone|A4N|B1M|B2M|Ro.1|Ro.43|NiD|Walrus|Type 87",
     [](PlaneShape& p) {
         // The caps only shrink: a bomber's chord of 0.40 becomes 0.30 and its length of 1.62
         // becomes 1.35, while smaller values stay. The '^' in the list matters, since a plain
         // "I-5" would also be found in "Ki-51".
         p.biplane = true;
         p.chord = std::min(p.chord, 0.30);
         p.length = std::min(p.length, 1.35);
     }},
    {"Sabre|MiG-15",
     [](PlaneShape& p) {
         p.sweep = 0.45;
         p.taper = 0.7;
     }},
    {"Me 163",
     [](PlaneShape& p) {
         // Besides dropping the stabiliser, this makes DrawPlane move the wing behind the middle,
         // here to x = -0.05.
         p.tailless = true;
         p.sweep = 0.34;
         p.length = 1.0;
         p.width = 0.26;
     }},
    {"Me 262", [](PlaneShape& p) { p.sweep = 0.2; }},
    {"A6M", [](PlaneShape& p) { p.span = 1.85; }},
    {"I-16",
     [](PlaneShape& p) {
         // Has to come after the radial row, which also fits this name and would set the width
         // back to 0.20.
         p.length = 1.15;
         p.width = 0.26;
         p.span = 1.5;
     }},
    {"B-17",
     [](PlaneShape& p) {
         p.chord = 0.50;
         p.taper = 0.4;
         p.length = 1.75;
     }},
    {"B-24",
     [](PlaneShape& p) {
         p.chord = 0.27;
         p.length = 1.5;
         p.width = 0.24;
     }},
    {"B-29|Tu-4",
     [](PlaneShape& p) {
         p.span = 2.6;
         p.chord = 0.30;
         p.taper = 0.4;
         p.length = 1.9;
         p.width = 0.17;
     }},
    {"TB-3",
     [](PlaneShape& p) {
         p.chord = 0.55;
         p.taper = 0.5;
     }},
    // Tails and wheels
    {"Bf 110|Do 17|Do 217|Do 23|He "
     "219|B-24|B-25|Lancaster|Lincoln|Halifax|Whitley|Hampden|Pe-2|Pe-3|Tu-2|Hudson|LeO 451|"
     "Breguet 693|Potez 63|G3M|Yer-2|Ju 86|C-36",
     [](PlaneShape& p) { p.twinTail = true; }},
    {"Ju 87|D3A|Ki-27|Ki-30|Ki-32|Ki-51|A5M|Lysander|PZL|D.XXI|Hs 123|Gladiator|Storch",
     [](PlaneShape& p) { p.spats = true; }},
    {"GL.811|He 60|SOC |E8N|KOR-1|Osprey|C.XI|Ar 196|E13A|Z.506|Ro.43|Kingfisher|298|130",
     [](PlaneShape& p) { p.floats = true; }},
};

// A fitting row replaces all five values. A flag left out is false and clears what ShipOf had set,
// so a slanted funnel has to be written out.
struct ShipTrait {
    const char* words;
    int fore, aft, funnels;
    bool pagoda = false, slanted = false;
};
// Counts are turrets forward, turrets aft and funnels. Size of turrets, tower and length still
// come from the unit's data.
const ShipTrait kShips[] = {
    {"Bismarck", 2, 2, 1},
    {"Yamato", 2, 1, 1, true, true},
    {"Nagato", 2, 2, 1, true, true},
    {"Kongo", 2, 2, 2, true},
    {"Myoko|Takao|Mogami", 3, 2, 2, true, true},
    {"Nelson", 3, 0, 1},
    {"Fuso", 2, 3, 2, true},
    {"Ise class", 2, 2, 1, true},
    {"Revenge", 2, 2, 1},
    {"South Dakota", 2, 1, 1},
    {"Schleswig", 1, 1, 3},
    {"Richelieu", 2, 0, 1, false, true},
    {"Dunkerque", 2, 0, 1},
    {"Scharnhorst", 2, 1, 1},
    {"Deutschland", 1, 1, 1},
    {"Iowa|Alaska|North Carolina", 2, 1, 2},
    {"Littorio", 2, 1, 2},
    {"Gangut", 1, 3, 2},
    {"Omaha|Kuma", 1, 1, 4},
    {"County|Kent|Suffren", 2, 2, 3},
    {"Königsberg", 1, 2, 2},
};

void Rings(QPainter& p, std::initializer_list<const char*> colours) {
    // Discs from the outside in, each covering the middle of the last. Three colours have radii of
    // 1, 0.67 and 0.33; naming the innermost colour again makes its disc larger.
    double size = 1;
    for (const char* colour : colours) {
        p.setBrush(QColor(colour));
        p.drawEllipse(QPointF(0, 0), size, size);
        size -= 1.0 / double(colours.size());
    }
}
void WingStar(QPainter& p, const char* colour, double size) {
    QPolygonF star;
    for (int corner = 0; corner < 10; ++corner) {
        // Ten corners, 36 degrees apart, alternate between the points and the notches. Starting at
        // -90 degrees puts a point at the top.
        const double angle = corner * M_PI / 5 - M_PI / 2, out = corner % 2 ? size * 0.42 : size;
        star << QPointF(std::cos(angle) * out, std::sin(angle) * out);
    }
    p.setBrush(QColor(colour));
    p.drawPolygon(star);
}
void WingCross(QPainter& p, const char* rim, const char* colour) {
    // The rim goes first and wider. Both crosses are equally long, so the rim shows along the
    // sides of the arms but not at their ends.
    for (const auto& [tone, wide, long_] : {std::tuple(rim, 0.52, 1.0), std::tuple(colour, 0.26, 1.0)}) {
        p.setBrush(QColor(tone));
        p.drawRect(QRectF(-wide, -long_, wide * 2, long_ * 2));
        p.drawRect(QRectF(-long_, -wide, long_ * 2, wide * 2));
    }
}

}  // namespace

namespace {

// Any mark will do, as long as a type keeps it.
void GiveBand(PlaneShape& plane, const Unit& unit) {
    static const char* const colours[] = {"#f2c230", "#f4efe2", "#c8322b", "#2f5fa8", "#e07b28"};
    // The number depends on nothing but the letters of the name, so it is the same in every run.
    // Being unsigned, it may overflow and simply wraps around.
    uint32_t number = 7;
    for (const QChar letter : unit.Name.text()) number = number * 31 + letter.unicode();
    number ^= number >> 15;
    // Gives 1 to 3, never 0, so this depends on the order of the values in Band.
    plane.band = PlaneShape::Band(1 + number % 3);
    // Dividing by 3 first uses a part of the number that the band hasn't, so all 15 pairs can
    // occur. For 100 it is band 2 and 33 % 5 = 3, the blue.
    plane.bandColour = QColor(colours[number / 3 % std::size(colours)]);
}

}  // namespace

bool Named(const Unit& unit, const char* words) {
    // An empty word is part of every name, so a doubled '|' would make its row fit all units.
    const QStringList list = QString::fromUtf8(words).split('|');
    const QString& name = unit.Name.text();
    return std::any_of(list.begin(), list.end(), [&](const QString& word) {
        // '^' ties a word to the start of the name and '$' to its end, both with exact case. Other
        // words may stand anywhere in any case. '^' is looked at first, so a '$' in the same word
        // would be taken literally.
        if (word.startsWith('^')) return name.startsWith(word.mid(1));
        return word.endsWith('$') ? name.endsWith(word.chopped(1)) : name.contains(word, Qt::CaseInsensitive);
    });
}

PlaneShape PlaneOf(const Unit& unit) {
    PlaneShape plane;
    if (unit.FilterType == "FilterCAS") plane.span = 1.82;
    if (unit.FilterType == "FilterBomber") {
        // A first guess that the table may overrule: "He 177" with 120 MaxHP starts with four
        // engines and a span of 2.3, then its row makes that two and 1.95.
        const bool heavy = unit.MaxHP >= 115;
        plane.span = heavy ? 2.3 : 2.05;
        plane.chord = 0.40;
        plane.taper = 0.5;
        plane.length = heavy ? 1.68 : 1.62;
        plane.width = 0.19;
        plane.engines = heavy ? 4 : 2;
    }
    for (const PlaneTrait& trait : kPlanes) {
        if (Named(unit, trait.words)) trait.give(plane);
    }
    // Touches only the band, so its result doesn't depend on the traits.
    GiveBand(plane, unit);
    return plane;
}

ShipShape ShipOf(const Unit& unit) {
    // In lower case, so the words compared with it below have to be in lower case too.
    const QString name = unit.Name.lower();
    // A battlecruiser fits both, and as `battle` is tested first it is drawn like a battleship.
    const bool battle = name.contains("battle") || name.contains("dreadnought"),
               cruiser = name.contains("cruiser");
    ShipShape ship;
    // 135 MaxHP gives 2.25. Below about 61 the length stays at 1.7, above about 223 at 2.9.
    ship.length = std::clamp(1.25 + unit.MaxHP / 135.0, 1.7, 2.9);
    ship.flatDeck = unit.IsCarrier;
    if (battle) {
        ship.turretSize = unit.HardDamage >= 92 ? 0.26 : 0.21;
        ship.tower = unit.ProductionYear < 1936 ? 0.85 : 1.1;
        ship.funnels = 2;
    } else if (cruiser) {
        const bool isHeavy = name.contains("heavy");
        ship.turretSize = isHeavy ? 0.185 : 0.15;
        // The limit for a high tower depends on the kind: 40 for heavy cruisers, 28 for others.
        ship.tower = unit.Armour >= (isHeavy ? 40 : 28) ? 0.92 : 0.7;
        ship.turretsFore = unit.SoftDamage >= 32 && !isHeavy ? 3 : 2;
        // Older ships have more funnels: 1932 gives three, 1935 two, 1941 one.
        ship.funnels = unit.ProductionYear < 1933 ? 3 : unit.ProductionYear < 1941 ? 2 : 1;
    } else if (name.contains("coastal")) {
        ship.turretsFore = ship.turretsAft = 1;
        ship.turretSize = 0.20;
    } else if (!unit.IsCarrier) {
        // All that is left except carriers, such as destroyers. Carriers keep the default values,
        // and FlightDeck draws no turrets.
        const bool small = unit.MaxHP <= 80;
        ship.turretSize = 0.13;
        ship.tower = unit.ProductionYear < 1938 ? 0.5 : 0.68;
        ship.height = 0.27;
        // The first condition that holds decides. A ship of 90 MaxHP from 1936 with a HardDamage
        // of 20 passes all three and gets two funnels; with 30 it gets one.
        ship.funnels = small ? 1 : unit.ProductionYear < 1932 ? 3 : unit.HardDamage >= 30 ? 1 : 2;
        ship.turretsFore = small ? 1 : 2;
        ship.turretsAft = small || unit.SoftDamage < 24 ? 1 : 2;
        ship.slantedFunnel = unit.MaxMP >= 13 || unit.CanLayMines;
    }
    for (const ShipTrait& trait : kShips) {
        // Some words, like "Kent", could turn up in the names of other ships, so only battleships
        // and cruisers are compared with the table.
        if (!(battle || cruiser) || !Named(unit, trait.words)) continue;
        ship.turretsFore = trait.fore;
        ship.turretsAft = trait.aft;
        ship.funnels = trait.funnels;
        ship.pagoda = trait.pagoda;
        ship.slantedFunnel = trait.slanted;
    }
    return ship;
}

std::function<void(QPainter&)> MarkOf(const QString& country, const QColor& otherwise) {
    using Mark = void (*)(QPainter&);
    static constexpr Mark british = [](QPainter& p) { Rings(p, {"#1f3f7a", "#f4efe2", "#b3262a"}); };
    static constexpr Mark french = [](QPainter& p) { Rings(p, {"#b3262a", "#f4efe2", "#1f3f7a"}); };
    static constexpr Mark redStar = [](QPainter& p) {
        // The larger, light star shows as a rim around the red one and reaches a little beyond
        // radius 1.
        WingStar(p, "#f4efe2", 1.25);
        WingStar(p, "#b3262a", 1.0);
    };
    // Red is named three times, so it fills everything from radius 0.75 inwards and leaves a thin
    // light ring.
    static constexpr Mark sun = [](QPainter& p) { Rings(p, {"#f4efe2", "#b3262a", "#b3262a", "#b3262a"}); };
    static const QHash<QString, Mark> marks = {
        {"Great Britain", british},
        {"Australia", british},
        {"Canada", british},
        {"New Zealand", british},
        {"British Raj", british},
        {"France", french},
        {"Vichy France", french},
        {"Soviet Union", redStar},
        {"Mongolia", redStar},
        {"Communist China", redStar},
        {"Japan", sun},
        {"Nazi Germany", [](QPainter& p) { WingCross(p, "#f4efe2", "#15181a"); }},
        {"Hungary", [](QPainter& p) { WingCross(p, "#15181a", "#f4efe2"); }},
        {"Switzerland", [](QPainter& p) { WingCross(p, "#b3262a", "#f4efe2"); }},
        {"Portugal", [](QPainter& p) { WingCross(p, "#f4efe2", "#b3262a"); }},
        {"USA",
         [](QPainter& p) {
             // A single colour makes one full disc, and the star stays just inside it.
             Rings(p, {"#1f3f7a"});
             WingStar(p, "#f4efe2", 0.95);
         }},
        {"Italy",
         [](QPainter& p) {
             Rings(p, {"#15181a", "#f4efe2", "#15181a"});
         }},
        {"Finland",
         [](QPainter& p) {
             Rings(p, {"#f4efe2", "#3f7fc0"});
         }},
        {"Sweden",
         [](QPainter& p) {
             Rings(p, {"#e2bd3f", "#2a5fa0"});
         }},
        {"Poland",
         [](QPainter& p) {
             Rings(p, {"#f4efe2", "#b3262a"});
         }},
        {"Romania",
         [](QPainter& p) {
             Rings(p, {"#2a4f9e", "#e2bd3f", "#b3262a"});
         }},
        {"Belgium",
         [](QPainter& p) {
             Rings(p, {"#b3262a", "#e2bd3f", "#15181a"});
         }},
        {"Netherlands",
         [](QPainter& p) {
             Rings(p, {"#15181a", "#d9772b", "#d9772b"});
         }},
        {"China",
         [](QPainter& p) {
             Rings(p, {"#2b4f9e", "#f4efe2"});
         }},
        {"Greece",
         [](QPainter& p) {
             Rings(p, {"#2b6fae", "#f4efe2", "#2b6fae"});
         }},
        {"Yugoslavia",
         [](QPainter& p) {
             Rings(p, {"#2b4f9e", "#f4efe2", "#b3262a"});
         }},
        {"Spain",
         [](QPainter& p) {
             Rings(p, {"#b3262a", "#e2bd3f", "#b3262a"});
         }},
    };
    // The returned function outlives this call, so it holds copies. A country without an entry
    // gets a null pointer, which is tested when the mark is painted.
    return [mark = marks.value(country), otherwise](QPainter& p) {
        // Set here for every mark, so that none of them has an outline.
        p.setPen(Qt::NoPen);
        if (mark) return mark(p);
        // The mark for all other countries: a light disc with the given colour inside it, out to
        // 0.65 of the radius.
        Rings(p, {"#f4efe2"});
        p.setBrush(otherwise);
        p.drawEllipse(QPointF(0, 0), 0.65, 0.65);
    };
}

}  // namespace art
