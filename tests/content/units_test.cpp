// The shipped classes of units: each nation must have what the rules look for, in each year.
#include "core/content/official_catalogues.h"
#include "core/units/unit.h"
#include "core/world/database.h"
#include "folders.h"
#include "host/assets.h"
#include "support/official_content.h"

#include <QSet>

#include <gtest/gtest.h>

namespace {

using Fits = bool (*)(const Unit&);

// Holds the shipped catalogue of units against what rules, scenarios and pictures expect of it.
// The catalogue is loaded once for the suite, and the tests only read it. Several of them walk a
// table of rows with a description and predicates of type Fits, so a further demand is usually one
// more row. Where years matter, gaps looks for a fitting class year by year and returns the years
// without one, so an empty string is success. Failed expectations don't stop the loops, and one
// run can name many units at fault.
class Units : public testing::Test {
  protected:
    // Runs once before the first test of the suite, so a test that changed a unit would change it
    // for the tests after it.
    static void SetUpTestSuite() { LoadOfficial<OfficialUnits>(); }
    static const std::vector<std::shared_ptr<Unit>>& all() { return *OfficialUnits::GetInstance().Units; }
    static std::vector<Symbol> nations() {
        std::vector<Symbol> nations = Database::Countries();
        // These two entries of the list are no nations that have to field an army, so the demands
        // on nations leave them out.
        std::erase_if(nations, [](Symbol name) { return name == "None" || name == "Neutral"; });
        return nations;
    }
    // The years from 1930 to 1950 in which a nation finds nothing to buy.
    static std::string gaps(Symbol country, int from, Fits fits) {
        // If the only fitting class is produced from 1932 and used until 1940, a search from 1930
        // gives "1930 1931 1941 1942" and so on to 1950. The text goes straight into the message
        // of a failed comparison with "".
        std::string gaps;
        for (int year = from; year <= 1950; ++year) {
            const bool found = std::any_of(all().begin(), all().end(), [&](const auto& unit) {
                // Both the first and the last year count as on sale, and different classes may
                // cover different years. Prototypes never fill a gap.
                return unit->Country == country && unit->ProductionYear <= year && unit->EndUseYear >= year &&
                       !unit->IsPrototype && fits(*unit);
            });
            if (!found) gaps += std::to_string(year) + ' ';
        }
        return gaps;
    }
};

std::string Title(const Unit& unit) {
    return (unit.Country.text() + ", " + unit.Name.text()).toStdString();
}
// Has the form of Fits, so it can stand in a table by itself as well as inside other predicates.
bool Moves(const Unit& unit) {
    return unit.MaxMP > 0;
}

}  // namespace

TEST_F(Units, AreStoredFreshAndFull) {
    const auto& types = Database::unitTypes;
    const auto& families = Database::unitFilters;
    QSet<QString> titles;
    for (const auto& unit : all()) {
        SCOPED_TRACE(Title(*unit));
        // The nation is part of the key, because several nations may have a class of the same
        // name, such as Marines.
        const QString title = unit->Country.text() + '/' + unit->Name.text();
        EXPECT_FALSE(titles.contains(title)) << "stands twice";
        titles.insert(title);
        // The search starts at the second entry, so a unit that has the first entry of the list as
        // its type fails. The same holds for the families below.
        EXPECT_NE(std::find(types.begin() + 1, types.end(), unit->Type), types.end());
        EXPECT_NE(std::find(families.begin() + 1, families.end(), unit->FilterType), families.end());
        EXPECT_EQ(unit->Lvl, 1);
        EXPECT_EQ(unit->XP, 0);
        EXPECT_GT(unit->MaxHP, 0);
        // What a unit has now must equal its maximum: a class with a MaxHP of 10 must be stored
        // with a CurrHP of 10. Movement, ammunition and autonomy follow the same rule.
        EXPECT_EQ(unit->CurrHP, unit->MaxHP);
        EXPECT_EQ(unit->CurrMP, unit->MaxMP);
        EXPECT_EQ(unit->CurrAmmo, unit->MaxAmmo);
        EXPECT_EQ(unit->CurrAutonomy, unit->MaxAutonomy);
        // With the line above, this ties three figures together: if the maximum autonomy is 8, the
        // current and the base figure must be 8 too.
        EXPECT_EQ(unit->BaseMaxAutonomy, unit->MaxAutonomy);
        EXPECT_TRUE(unit->ProductionMonth >= 1 && unit->ProductionMonth <= 12);
        // The years may be equal, for a class that is on sale in a single year.
        EXPECT_GE(unit->EndUseYear, unit->ProductionYear);
        EXPECT_NE(unit->AllowedRotation, AllowedRotations::NOT_SETUP);
        EXPECT_FALSE(unit->HasBombs || unit->HasRockets || unit->HasTorpedo || unit->HasABomb ||
                     unit->HasDropTank || unit->IsHorsed || unit->IsMotorized || unit->IsMechanized)
            << "options are bought, no class has them";
    }
}

// Rules look for words in names: a unit whose name has the word by accident would be taken for one of that
// kind.
TEST_F(Units, NamesSayWhatTheRulesReadInThem) {
    struct Case {
        const char* word;  // in any letter case
        Fits fits;
    };
    // Being static, these two can be used in the lambdas below without a capture. A lambda with a
    // capture wouldn't convert to the plain function pointer that Fits is.
    static constexpr auto ship = [](const Unit& u) { return u.FilterType == "FilterBoat"; };
    // Commanders are left out, so one whose name has a word such as "grenadier" fails even if it
    // belongs to the infantry family.
    static constexpr auto infantry = [](const Unit& u) {
        return u.FilterType == "FilterInfantry" && !u.IsCommander;
    };
    // Each name is held against all rows, and one word may contain another. A "Battlecruiser" also
    // has "cruiser" in it, so it must be a ship by one row and have an armour of at least 50 by
    // the other.
    static const Case cases[] = {
        {"cruiser", ship},
        {"destroyer", [](const Unit& u) { return u.IsDestroyer; }},
        {"battleship", [](const Unit& u) { return ship(u) && u.Armour >= 50; }},
        {"battlecruiser", [](const Unit& u) { return ship(u) && u.Armour >= 50; }},
        {"dreadnought", ship},
        {"coastal", [](const Unit& u) { return ship(u) || u.CoastalBattery; }},
        {"carrier", [](const Unit& u) { return u.IsCarrier; }},
        {"submarine", [](const Unit& u) { return u.IsSubmarine; }},
        {"convoy", [](const Unit& u) { return u.IsConvoy; }},
        {"aux", ship},
        {"balloon", [](const Unit& u) { return u.Type == "Plane" && u.MaxMP == 0; }},
        {"bunker", [](const Unit& u) { return u.FilterType == "FilterBuilding" && u.BuiltByEngineers; }},
        {"garrison", infantry},
        {"militia", infantry},
        {"conscript", infantry},
        {"volkssturm", infantry},
        {"marines", infantry},
        {"rangers", infantry},
        {"commando", infantry},
        {"grenadier", infantry},
        {"nkvd", infantry},
        {"shock", infantry},
        {"imperial guards", infantry},
        {"infantry", [](const Unit& u) { return infantry(u) || u.FilterType == "FilterAntitank"; }},
        {"tiger", [](const Unit& u) { return u.Type == "Tank"; }},
        {"panther", [](const Unit& u) { return u.Type == "Tank"; }},
    };
    for (const auto& unit : all()) {
        for (const Case& rule : cases) {
            // Only the name is turned to lower case, so the words in the table must be written in
            // lower case, or they would never be found.
            const bool named = unit->GetNameToLower().contains(QLatin1String(rule.word));
            // The rule works one way: a name with the word needs the property, but a unit with the
            // property may have any name. A destroyer that is called after a town passes.
            EXPECT_TRUE(!named || rule.fits(*unit)) << Title(*unit) << " is no " << rule.word;
        }
    }
}

TEST_F(Units, HaveWhatTheirKindNeeds) {
    struct Case {
        const char* what;
        // The first predicate chooses the units that a row is about, the second says what they
        // must have.
        Fits kind, has;
    };
    // Rows are independent, and a unit must satisfy each one whose kind it belongs to. Infantry
    // with a MaxMP of 6, for example, needs a movement sound other than "Infantry" and also fuel;
    // cavalry with the same figure is free of the first demand but not of the second.
    static const Case cases[] = {
        // Guns that hardly move by themselves are sold with teams and lorries.
        {"towed guns without armour",
         [](const Unit& u) { return u.Type == "Artillery" && u.FilterType != "FilterBuilding"; },
         [](const Unit& u) { return u.Armour == 0; }},
        {"armour on tracks and wheels", [](const Unit& u) { return u.Type == "Tank"; },
         [](const Unit& u) { return u.Armour > 0; }},
        {"arms that a commander leads", [](const Unit& u) { return u.IsCommander; },
         [](const Unit& u) { return !u.CommanderTargets.isEmpty(); }},
        {"leave to fire at ships",
         [](const Unit& u) {
             // Any one of the three grounds is enough. A boat with a HardDamage of 0 that has
             // neither a torpedo nor a coastal battery isn't asked for the leave.
             return u.CanCarryTorpedo || u.CoastalBattery || (u.Type == "Boat" && u.HardDamage > 0);
         },
         [](const Unit& u) { return u.CanAttackShips; }},
        // Fighters reach a submarine only with bombs, rockets or a torpedo.
        {"a way to hurt submarines",
         [](const Unit& u) { return u.Type == "Plane" && u.IsRecon && u.CanAttackShips; },
         [](const Unit& u) { return u.FilterType != "FilterFighter" && u.HardDamage >= 20; }},
        // Lorries, which are sold to all infantry that marches, would add nothing to these.
        {"vehicles of its own",
         [](const Unit& u) { return u.FilterType == "FilterInfantry" && u.MaxMP >= 6 && !u.IsCavalry; },
         [](const Unit& u) { return u.MovementSound != "Infantry"; }},
        {"fuel to move with", Moves, [](const Unit& u) { return u.MaxAutonomy > 0; }},
        {"a fixed place", [](const Unit& u) { return u.FilterType == "FilterBuilding"; },
         [](const Unit& u) { return !Moves(u); }},
        // The computer doesn't buy units that can't move, unless their class says otherwise.
        {"a chance with the computer player", [](const Unit& u) { return u.IsRADAR && !Moves(u); },
         [](const Unit& u) { return u.AIPurchaseChanceOverride > 0; }},
    };
    for (const auto& unit : all()) {
        // A unit outside the kind passes at once, and its second predicate isn't called.
        for (const Case& need : cases)
            EXPECT_TRUE(!need.kind(*unit) || need.has(*unit)) << Title(*unit) << " lacks " << need.what;
    }
}

TEST_F(Units, EveryNationCanFieldAnArmyInEveryYear) {
    struct Case {
        const char* what;
        Fits fits;
    };
    // Garrison and Militia must have exactly these names, as later classes with longer names
    // wouldn't count. The rows with startsWith accept successors: "AT infantry 43" fills the years
    // of anti-tank infantry as well as a plain "AT infantry" does.
    static const Case cases[] = {
        {"garrison", [](const Unit& u) { return u.Name == "Garrison"; }},
        {"militia", [](const Unit& u) { return u.Name == "Militia"; }},
        {"light infantry", [](const Unit& u) { return u.GetNameToLower().startsWith("light infantry"); }},
        {"heavy infantry", [](const Unit& u) { return u.GetNameToLower().startsWith("heavy infantry"); }},
        {"anti-tank infantry", [](const Unit& u) { return u.GetNameToLower().startsWith("at infantry"); }},
        {"engineers", [](const Unit& u) { return u.IsEngineers && u.Type == "Infantry"; }},
        {"partisans", [](const Unit& u) { return u.IsPartisans; }},
        {"towed artillery",
         [](const Unit& u) {
             // The family alone isn't enough: the type keeps out pieces of other types, and a gun
             // with a range of 1 doesn't count either.
             return u.FilterType == "FilterArtillery" && u.Type == "Artillery" && u.Range > 1;
         }},
        {"towed anti-tank gun",
         [](const Unit& u) { return u.FilterType == "FilterAntitank" && u.Type == "Artillery"; }},
        {"towed anti-aircraft gun",
         [](const Unit& u) { return u.FilterType == "FilterAA" && u.Type == "AA"; }},
        {"supply depot", [](const Unit& u) { return u.IsSupplyDepot && u.BuiltByEngineers; }},
        {"pontoon bridge", [](const Unit& u) { return u.IsPontoonBridge && u.BuiltByEngineers; }},
        {"land mines", [](const Unit& u) { return u.IsMine && u.Type != "Boat" && u.BuiltByEngineers; }},
        {"naval mines", [](const Unit& u) { return u.IsMine && u.Type == "Boat" && u.BuiltByEngineers; }},
    };
    // Small nations are held to the same 14 rows as the great ones, for all 21 years from 1930 to
    // 1950. When a class is last used in 1941, another that fits must be produced by 1942 at the
    // latest.
    for (const Symbol nation : nations()) {
        for (const Case& need : cases)
            EXPECT_EQ(gaps(nation, 1930, need.fits), "") << nation.text().toStdString() << ": " << need.what;
    }
}

TEST_F(Units, GreatPowersHaveEveryArmOfTheWar) {
    struct Case {
        const char* what;
        // The first year in which the arm must be on sale. Tanks are asked for from 1935, so a
        // nation may lack them in 1934, but from then on no year up to 1950 may be empty.
        int from;
        Fits fits;
    };
    // Conditions such as !IsRecon and !IsSupplyShip keep special classes from hiding a gap: a
    // nation with nothing but a reconnaissance tank still has no tank here. For the same reason a
    // radar must be one that can't move, and a bomber one that can.
    static const Case cases[] = {
        {"tank", 1935, [](const Unit& u) { return u.FilterType == "FilterTank" && !u.IsRecon; }},
        {"fighter", 1934, [](const Unit& u) { return u.FilterType == "FilterFighter" && !u.IsRecon; }},
        {"light bomber", 1933, [](const Unit& u) { return u.FilterType == "FilterCAS"; }},
        {"bomber", 1934,
         [](const Unit& u) { return u.FilterType == "FilterBomber" && Moves(u) && !u.IsSupplyShip; }},
        {"supply plane", 1930, [](const Unit& u) { return u.Type == "Plane" && u.IsSupplyShip; }},
        {"patrol plane", 1940, [](const Unit& u) { return u.IsRecon && u.CanAttackShips; }},
        {"paratroopers", 1942, [](const Unit& u) { return u.IsParatrooper; }},
        {"destroyer", 1937, [](const Unit& u) { return u.IsDestroyer; }},
        {"submarine", 1935, [](const Unit& u) { return u.IsSubmarine; }},
        {"light cruiser", 1932, [](const Unit& u) { return u.GetNameToLower().contains("light cruiser"); }},
        {"battleship", 1938, [](const Unit& u) { return u.GetNameToLower().contains("battleship"); }},
        {"coastal battery", 1936, [](const Unit& u) { return u.CoastalBattery; }},
        {"balloon", 1940, [](const Unit& u) { return u.GetNameToLower().contains("balloon"); }},
        {"radar", 1942, [](const Unit& u) { return u.IsRADAR && !Moves(u); }},
        {"general", 1936, [](const Unit& u) { return u.IsCommander; }},
    };
    for (const Symbol nation : Database::Majors()) {
        // Counts all classes of the nation, whatever their years and prototypes included, unlike
        // gaps, which asks what is on sale in a given year.
        const auto classes = std::count_if(all().begin(), all().end(),
                                           [&](const auto& unit) { return unit->Country == nation; });
        EXPECT_GE(classes, 70) << nation.text().toStdString()
                               << ": research lives from the number of classes";
        for (const Case& arm : cases)
            EXPECT_EQ(gaps(nation, arm.from, arm.fits), "")
                << nation.text().toStdString() << ": " << arm.what;
    }
}

TEST_F(Units, ShipsThatCarryPlanesFindThemOnSale) {
    struct Case {
        const char* what;
        // The first predicate chooses the ships that make a demand, the second the planes that
        // meet it.
        Fits ship, plane;
    };
    // A carrier matches two rows and so needs both a fighter and a light bomber that can be
    // refuelled on it. Boats with catapults make their demand only if they are produced from 1936
    // on.
    static const Case cases[] = {
        {"fighter for its carriers", [](const Unit& u) { return u.IsCarrier; },
         [](const Unit& u) { return u.CanBeRefueledOnCarrier && u.FilterType == "FilterFighter"; }},
        {"bomber for its carriers", [](const Unit& u) { return u.IsCarrier; },
         [](const Unit& u) { return u.CanBeRefueledOnCarrier && u.FilterType == "FilterCAS"; }},
        {"plane for its catapults",
         [](const Unit& u) { return u.Type == "Boat" && u.CanCatapultPlanes && u.ProductionYear >= 1936; },
         [](const Unit& u) { return u.IsCatapultPlane; }},
    };
    for (const auto& ship : all()) {
        for (const Case& need : cases) {
            if (!need.ship(*ship)) continue;
            EXPECT_TRUE(std::any_of(all().begin(), all().end(),
                                    [&](const auto& plane) {
                                        // The plane must belong to the same nation and be on sale
                                        // in the year in which the ship is first produced. For a
                                        // ship of 1938, a plane from 1936 to 1938 will do, but one
                                        // from 1939 won't. Later years of the ship aren't looked
                                        // at.
                                        return need.plane(*plane) && plane->Country == ship->Country &&
                                               plane->ProductionYear <= ship->ProductionYear &&
                                               plane->EndUseYear >= ship->ProductionYear;
                                    }))
                << Title(*ship) << " finds no " << need.what;
        }
    }
}

// Classes whose names stand in rules, older scenarios and texts.
TEST_F(Units, NamedClassesExist) {
    // Names are compared whole, with the umlaut in Fallschirmjäger and the long dash in
    // Marmon–Herrington, so a class that is renamed or spelled differently fails here. The same
    // name under two nations, such as Sherman VC Firefly, is looked up for each of them.
    const std::pair<const char*, QStringList> cases[] = {
        {"Nazi Germany",
         {"Volkssturm", "Volksgrenadier", "Panzergrenadiers", "Fallschirmjäger", "V1", "V2", "Launch site",
          "Dragon's teeth", "Elefant", "Tiger I", "Panther Ausf. G"}},
        {"Soviet Union",
         {"Conscript", "NKVD infantry", "NKVD infantry 43", "Shock infantry", "NKL-26", "Paratroopers"}},
        {"USA",
         {"Rangers", "Marines", "Sherman M4A4 75mm", "Sherman M4A3 75mm", "Sherman M4A3 105mm",
          "Sherman M4A3E8 76mm", "Sherman M4A3E2 75mm Jumbo", "M4A3 T34 Calliope", "M4 T40 M17 Whizbang"}},
        {"Great Britain", {"Commandos", "Marines", "Sherman V Tulip", "Sherman VC Firefly", "Supply ship"}},
        {"Japan", {"Imperial Guards", "Bicycle light infantry"}},
        {"Italy", {"Paratroopers"}},
        {"Canada", {"Sherman VC Firefly"}},
        {"Australia", {"Churchill Mk. IV", "Marmon–Herrington Mk IV"}},
        {"Norway", {"Light coastal battery", "Medium coastal battery"}},
        {"Luxembourg",
         {"Cavalry", "AT infantry 43", "Bunker", "Convoy", "Airfield", "Factory", "Refinery", "Trenches",
          "Czech hedgehog", "Supply plane"}},
    };
    for (const auto& [nation, names] : cases) {
        for (const QString& name : names) {
            EXPECT_TRUE(std::any_of(all().begin(), all().end(),
                                    [&, nation = nation](const auto& unit) {
                                        // The capture nation = nation makes a copy under the same
                                        // name, because C++17 lambdas can't capture a structured
                                        // binding directly.
                                        return unit->Country == nation && unit->Name == name;
                                    }))
                << nation << " has no " << name.toStdString();
        }
    }
}

TEST_F(Units, HaveTheirPictures) {
    // Unlike the fixture of the sounds, this one doesn't set the folder, so the test sets it for
    // its own lookups and empties it at the end.
    Assets::SetContentFolder(CONTENT_FOLDER);
    const auto find = [](const QString& name) { return Assets::FindSprite("Units/" + name); };
    for (const auto& unit : all()) {
        EXPECT_TRUE(find(unit->Country.text() + '/' + unit->Name.text()) ||
                    find("Shared/" + unit->Name.text()))
            << Title(*unit);
    }
    QSet<QRgb> colours;
    for (const Symbol nation : nations()) {
        // These belong to the nation itself and have no shared substitute, so each nation needs
        // all twelve.
        for (const char* shape : {"ground", "navy", "infantry", "engineers", "marines", "paratroopers",
                                  "recon", "Fighter", "CAS", "Bomber", "full square", "full round"}) {
            EXPECT_TRUE(find(nation.text() + "/Counter " + shape))
                << nation.text().toStdString() << ": " << shape;
        }
        // Borders and the political map take their colour from the middle of this counter.
        const QImage counter = Assets::Pixels(find(nation.text() + "/Counter full square"));
        // Stops the test here, since a null image has no pixel to read below.
        ASSERT_FALSE(counter.isNull());
        // Whole division picks the middle: in a picture of 65 by 65 it is the pixel at 32, 32.
        const QRgb colour = counter.pixel(counter.width() / 2, counter.height() / 2);
        // Must be fully opaque, as the alpha value is part of the colour that is compared next.
        EXPECT_EQ(qAlpha(colour), 255);
        // Looked up before it is inserted, or each colour would find itself. Only exact equality
        // counts, so two shades that differ by one step in one channel pass as different.
        EXPECT_FALSE(colours.contains(colour))
            << nation.text().toStdString() << " has another nation's colour";
        colours.insert(colour);
    }
    // These symbols are looked up once under "Units/NATO/", without a nation in the path, so all
    // nations share them. A symbol that gets another file name must be renamed here too.
    for (const char* symbol : {"Naval mines",
                               "Land mines",
                               "RADAR",
                               "Supply depot",
                               "Gunboat",
                               "Armour obstacle",
                               "Bridge",
                               "Droppable",
                               "Partisans",
                               "Garrison",
                               "Paratroopers",
                               "Submarine",
                               "Carrier",
                               "Armoured artillery",
                               "Bunker",
                               "Train",
                               "Cavalry",
                               "Flamethrower tank",
                               "Supply plane",
                               "Supply ship",
                               "Plane recon",
                               "Infantry recon",
                               "Armoured recon",
                               "Marines",
                               "Motorized engineers infantry",
                               "Armoured engineers infantry",
                               "Engineers infantry",
                               "Motorized infantry",
                               "Armoured infantry",
                               "Infantry",
                               "Motorized artillery",
                               "Horse artillery",
                               "Artillery",
                               "Armoured AA",
                               "Motorized AA",
                               "Horse AA",
                               "AA",
                               "Armoured AT",
                               "Motorized AT",
                               "Horse AT",
                               "AT",
                               "Armoured engineers",
                               "Heavy tank",
                               "Tank",
                               "Battleship",
                               "Battlecruiser",
                               "Heavy cruiser",
                               "Light cruiser",
                               "Destroyer",
                               "Dreadnought",
                               "Boat",
                               "Fighter",
                               "CAS",
                               "Bomber",
                               "Commander"}) {
        EXPECT_TRUE(find(QString("NATO/") + symbol)) << symbol;
    }
    Assets::SetContentFolder({});
}
