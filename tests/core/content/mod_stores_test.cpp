/*
 * Saves and loads the stores of mod content in a temporary folder and checks which items come
 * back, then checks what an active mod adds to the nations of the database. The fixture derives a
 * file's path from the type of the store, so saving to path() and calling loaded() with the same
 * type meet in one file.
 */
#include "core/content/mod_stores.h"

#include "base/files.h"
#include "core/persistence/object_blob.h"
#include "core/units/hero.h"
#include "core/world/database.h"
#include "support/active_mods.h"
#include "support/battlefield.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

class ModStores : public testing::Test {
  protected:
    template <typename Store>
    QString path() {
        return Store::PathIn(folder.path());
    }
    template <typename Store>
    Store loaded() {
        // A new store for each call, so that nothing left in the memory of the store that saved
        // can pass for something read from disk.
        Store store;
        store.Load(path<Store>());
        return store;
    }
    QTemporaryDir folder;
};

}  // namespace

TEST_F(ModStores, TablesStayTheSourceOfTheirItems) {
    EXPECT_EQ(path<CustomUnits>(), folder.path() + "/Custom units/Custom units.txt");
    CustomUnits units;
    units.ListOfCustomUnits = {std::make_shared<Unit>(Kinds::Tank())};
    // A unit from a table joins the list in memory but isn't written: two units are listed before
    // and after Save, one after Load.
    units.AddFromCSV(std::make_shared<Unit>(Kinds::Tank()));
    EXPECT_EQ(units.BinaryCount(), 1);
    units.Save(path<CustomUnits>());
    EXPECT_EQ(units.ListOfCustomUnits.size(), 2u);
    units.Load(path<CustomUnits>());
    EXPECT_EQ(units.ListOfCustomUnits.size(), 1u);
    units.Load(folder.path() + "/missing.txt");
    EXPECT_EQ(units.ListOfCustomUnits.size(), 1u);

    CustomCountries countries;
    countries.ListOfCustomCountries = {"Prussia", "Saxony"};
    // The table also holds the stored name "Prussia", so that only "Saxony" still counts for the
    // file.
    countries.AddFromCSV("Prussia");
    EXPECT_EQ(countries.BinaryCount(), 1) << "names are compared as text";
    countries.Save("Custom countries.txt");
    EXPECT_FALSE(QFileInfo::exists("Custom countries.txt")) << "no folder";
}

TEST_F(ModStores, ABrokenFileIsNeverLost) {
    const QString file = path<ModdedHeroes>();
    Files::Write(file, "broken");
    ModdedHeroes heroes;
    EXPECT_THROW(heroes.Load(file), StoredDataError);
    // A second failed load, of another file, must not make the store forget that the first file
    // was unreadable.
    const QString another = folder.path() + "/another.txt";
    Files::Write(another, "broken too");
    EXPECT_THROW(heroes.Load(another), StoredDataError);
    heroes.Reset();
    // An empty store leaves the unreadable file alone. Once there is a hero to write, Save keeps
    // the old bytes under the added suffix.
    heroes.Save(file);
    EXPECT_EQ(Files::Read(file), "broken");
    heroes.heroes = {std::make_shared<Hero>()};
    heroes.Save(file);
    EXPECT_EQ(Files::Read(file + ".unreadable"), "broken");
    EXPECT_EQ(loaded<ModdedHeroes>().heroes.size(), 1u);
    CustomUnits units;
    EXPECT_THROW(units.Load(file), StoredDataError) << "another kind of content";
}

TEST_F(ModStores, DeletedUnitsOfOlderFilesStayDeleted) {
    const auto tank = std::make_shared<Unit>(Kinds::Tank()), gun = std::make_shared<Unit>(Kinds::Gun());
    ModifiedBaseUnits older;
    older.Units = {gun};
    // Of these four entries only the tank is new: it stands under two keys, the gun is in the list
    // already and one entry is null. Loading thus gives gun and tank.
    older.units = {{"a", tank}, {"b", tank}, {"c", gun}, {"d", nullptr}};
    older.Save(path<ModifiedBaseUnits>());
    ModifiedBaseUnits units = loaded<ModifiedBaseUnits>();
    ASSERT_EQ(units.Units.size(), 2u);
    EXPECT_EQ(units.Units[1]->Type, "Tank");
    EXPECT_EQ(units.Units[1]->AllowedRotation, AllowedRotations::LEFT_RIGHT);
    // If the old map were merged again after this Save, the removed tank would come back.
    units.Units.pop_back();
    units.Save(path<ModifiedBaseUnits>());
    EXPECT_EQ(loaded<ModifiedBaseUnits>().Units.size(), 1u);
}

TEST_F(ModStores, CommandersGetTheirTargets) {
    CustomUnits units;
    for (const Unit& kind : {Kinds::Ship(), Kinds::Infantry(), Kinds::Tank(), Kinds::Plane(), Kinds::Gun()}) {
        units.ListOfCustomUnits.push_back(std::make_shared<Unit>(kind));
        units.ListOfCustomUnits.back()->IsCommander = true;
    }
    units.ListOfCustomUnits[0]->CommanderTargets = "";
    units.CheckInvalidData();
    QStringList targets;
    for (const auto& unit : units.ListOfCustomUnits) targets << unit->CommanderTargets;
    EXPECT_EQ(targets, QStringList({"", "FilterInfantryFilterArtilleryFilterAntitank",
                                    "FilterTankFilterArtilleryFilterAntitank",
                                    "FilterAAFilterFighterFilterCASFilterBomber", ""}));
}

TEST(Database, NationsOfOtherErasComeWithMods) {
    EXPECT_EQ(Database::Countries().size(), 48u);
    EXPECT_EQ(Database::Countries().front(), "None");
    EXPECT_FALSE(Database::Majors().contains(".Prussia"));
    Player prussia(".Prussia");
    prussia.Country = ".Prussia";
    EXPECT_FALSE(prussia.IsMajor());
    ActiveMods mods;
    // Two names raise the count by only one, from 48 to 49, since "Nazi Germany" is known without
    // mods.
    mods.add().CustomCountries.ListOfCustomCountries = {"Nazi Germany", ".Prussia"};
    EXPECT_EQ(Database::Countries().size(), 49u);
    EXPECT_EQ(Database::Countries()[1], ".Prussia");
    EXPECT_TRUE(Database::Majors().contains(".Prussia") && prussia.IsMajor());
    EXPECT_TRUE(Database::NavalMajors().contains(".Japan"));
}
