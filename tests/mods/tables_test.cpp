/*
 * Feeds tables as text straight into Mod objects, and checks the signatures that tell whether two
 * players have the same mods. A row may change a record of an earlier mod, make a new one in the
 * mod itself or become a patch for something the game ships, and the tests tell these apart by
 * where the result turns up. The signature tests go from the bytes of the files to the digest, and
 * then to comparing lists of names and digests.
 */
#include "mods.h"
#include "mods/mod.h"

#include <QCryptographicHash>

namespace {

class ModTables : public ModsTest {
  protected:
    // Loads without mods, so the shipped units and tiles are there to be told from new ones.
    ModTables() { Load(); }

    // Gives back the problems of the one table. The earlier mods are those whose records its rows
    // may change as well.
    static QStringList Read(Mod& mod, CSVTableKind kind, const QString& text,
                            const Mod::Earlier& earlier = {}) {
        QStringList errors;
        mod.LoadCSVFile(kind, text, "Test.csv", earlier, errors);
        return errors;
    }
    static std::shared_ptr<Unit> Own(const char* name) {
        auto unit = std::make_shared<Unit>(Kinds::Tank());
        unit->Country = "Finland";
        unit->Name = name;
        return unit;
    }
};

}  // namespace

TEST_F(ModTables, ARowChangesEveryRecordOfItsNameOrMakesOne) {
    const auto first = std::make_shared<Mod>("First", ""), second = std::make_shared<Mod>("Second", "");
    first->CustomUnits.ListOfCustomUnits = {Own("Sampo"), Own("Other")};
    second->CustomUnits.ListOfCustomUnits = {Own("Sampo")};
    Mod mod("Third", "");
    mod.CustomUnits.ListOfCustomUnits = {Own("Sampo")};
    const QString official = OfficialUnits::GetInstance().Units->front()->Name;
    const QString country = OfficialUnits::GetInstance().Units->front()->Country;
    // Sampo exists in three mods and becomes 77 in each. New is unknown, so its first row makes it
    // with 5 and its second changes that to 6. The shipped unit isn't touched here but noted as a
    // patch.
    const QStringList errors = Read(mod, CSVTableKind::Units,
                                    "Country,Name,Armour\nFinland,Sampo,77\nFinland,New,5\nFinland,New,6\n" +
                                        country + ',' + official + ",99\n",
                                    {first, second});
    EXPECT_TRUE(errors.isEmpty()) << errors.join('\n').toStdString();
    for (const ModBase* changed : std::initializer_list<ModBase*>{first.get(), second.get(), &mod})
        EXPECT_EQ(changed->CustomUnits.ListOfCustomUnits[0]->Armour, 77) << changed->Name.toStdString();
    EXPECT_NE(first->CustomUnits.ListOfCustomUnits[1]->Armour, 77);
    ASSERT_EQ(mod.CustomUnits.ListOfCustomUnits.size(), 2u)
        << "the second row of a new name changes the first";
    EXPECT_EQ(mod.CustomUnits.ListOfCustomUnits[1]->Armour, 6);
    // Just Sampo counts, as New came from the table and not from a store.
    EXPECT_EQ(mod.CustomUnits.BinaryCount(), 1);
    ASSERT_EQ(mod.UnitCSVPatches.size(), 1u) << "shipped units change later";
    EXPECT_EQ(mod.UnitCSVPatches[0].KeyValues, (QStringList{country, official}));
}

TEST_F(ModTables, TilesHeroesAndCountries) {
    Mod mod("Mod", "");
    EXPECT_FALSE(mod.HasGameplayImpact());
    // The game has Plain in summer, so that row becomes a patch. It has no Moon, so that one
    // becomes a tile of the mod.
    Read(mod, CSVTableKind::Tiles, "Season,Name,MPCost\nSummer,Plain,7\nSummer,Moon,9\n");
    EXPECT_EQ(mod.TileCSVPatches.size(), 1u);
    ASSERT_EQ(mod.CustomTiles.ListOfCustomTiles.size(), 1u);
    EXPECT_EQ(mod.CustomTiles.ListOfCustomTiles[0]->MPCost, 9);
    // The second row changes the hero that the first one made.
    Read(mod, CSVTableKind::Heroes, "Country,Name,MPBonus\nFinland,Hayha,1\nFinland,Hayha,2\n");
    ASSERT_EQ(mod.ModdedHeroes.heroes.size(), 1u);
    EXPECT_EQ(mod.ModdedHeroes.heroes[0]->MPBonus, 2);

    Mod nations("Nations", "");
    // A table with nothing but its heading counts as no table.
    Read(nations, CSVTableKind::Countries, "Country\n");
    EXPECT_FALSE(nations.HasCountriesCSV);
    Read(nations, CSVTableKind::Countries, "Country\nFinland\n");
    EXPECT_TRUE(nations.CustomCountries.ListOfCustomCountries.empty()) << "the game knows it";
    // The table had a row, and that is enough to count as changing the game, even though no
    // country was added.
    EXPECT_TRUE(nations.HasGameplayImpact());
    Read(nations, CSVTableKind::Countries, "Country\nBohemia\n");
    EXPECT_EQ(nations.CustomCountries.ListOfCustomCountries, std::vector<Symbol>{"Bohemia"});
    EXPECT_TRUE(nations.GetCSVKindsAlsoDefinedInBinaryFiles().empty());
    // Stands for a country that didn't come from the table. From here on the countries have two
    // sources, and the mod has to say so.
    nations.CustomCountries.ListOfCustomCountries.push_back("Moravia");
    EXPECT_EQ(nations.GetCSVKindsAlsoDefinedInBinaryFiles(), std::vector{CSVTableKind::Countries});
}

TEST_F(ModTables, TheSignatureTellsTheFilesThatChangeRules) {
    // Signs with a new Mod each time, so no earlier result can be carried over.
    const auto sign = [this] {
        Mod mod("Mod", Path("Mod"));
        mod.ComputeContentSignature();
        return mod.ContentSignature;
    };
    EXPECT_EQ(sign(), "e3b0c44298fc1c14") << "the digest of nothing";
    // Neither a picture nor a hidden file in the folder of tables changes the signature.
    Write("Mod/Graphics/Units/Finland/Sissi.png", "picture");
    Write("Mod/CSV/.hidden.csv", "secret");
    EXPECT_EQ(sign(), "e3b0c44298fc1c14");
    Write("Mod/Custom units/b.txt", "2");
    // A table in a hidden folder does count, unlike a hidden file.
    Write("Mod/CSV/.deep/Units.csv", "1");
    // For each file its path, a zero byte and its content, in the order of the paths. An octal
    // escape takes at most three digits, so \0001 is a zero byte and then the character 1. The
    // length is given because the text would otherwise end at the first zero: 19 + 1 + 1 and 18 +
    // 1 + 1 make 41.
    const QByteArray signedBytes("CSV/.deep/Units.csv\0001Custom units/b.txt\0002", 41);
    EXPECT_EQ(sign().toLatin1(),
              QCryptographicHash::hash(signedBytes, QCryptographicHash::Sha256).first(8).toHex());
}

TEST(ModSignatures, NamesTellAndHashesCount) {
    struct Case {
        std::vector<QString> local, remote, mismatches;
    };
    // The same hash under another name is no mismatch, and blank entries are skipped. A name may
    // hold a # itself, so the last one parts it from the hash. The result lists the remote mods
    // first and then the local ones, each name once: in the last case Zeta, Alpha with its other
    // hash, and then Beta.
    const Case cases[] = {
        {{"Alpha#a", "Beta#b"}, {"Alpha#a", "Gamma#b"}, {}},
        {{"Alpha#a"}, {"Alpha#b"}, {"Alpha"}},
        {{"Alpha#a"}, {"", "  "}, {"Alpha"}},
        {{}, {"War#2#a"}, {"War#2"}},
        {{"Alpha#"}, {"Beta#"}, {"Beta", "Alpha"}},  // mods without a hash have unknown content
        {{"Beta#b", "Alpha#a"}, {"Zeta#z", "Alpha#c"}, {"Zeta", "Alpha", "Beta"}},
    };
    for (const Case& c : cases) {
        for (const QString& signature : c.local) {
            const auto mod = std::make_shared<Mod>(ModsManager::GetSignatureModName(signature), "");
            mod->ContentSignature = ModsManager::GetSignatureHash(signature);
            // Gives the mod an effect on the game, since just such mods are listed with their
            // signatures.
            mod->HasUnitsCSV = true;
            ModBase::activeMods.push_back(mod);
        }
        EXPECT_EQ(ModsManager::GetGameplayModSignatures(), c.local);
        EXPECT_EQ(ModsManager::FindModSignatureMismatches(c.remote), c.mismatches);
        // The list is shared by the whole program, so the next case must not find these mods in
        // it.
        ModBase::activeMods.clear();
    }
}
