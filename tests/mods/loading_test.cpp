/*
 * Writes small mods into the data folder, loads them and checks what reached the game's
 * catalogues, the lists of ModContent and the problems told to the player. The order of the names
 * given to Load matters, because a later mod overrides an earlier one. Faulty input is mixed with
 * good input, so that the tests show both what is turned down and that the rest still loads. Where
 * messages are checked, the recorder is made just before the load it watches.
 */
#include "core/content/mod_files.h"
#include "core/content/mod_pictures.h"
#include "core/content/mod_sounds.h"
#include "core/world/database.h"
#include "mods.h"
#include "mods/mod_item.h"
#include "mods/picture_sheet.h"
#include "ports/dialogs.h"
#include "ports/sound_files.h"

#include <QBuffer>
#include <QDir>
#include <QImage>

namespace {

class ModLoading : public ModsTest {
  protected:
    // Gives the bytes of a plain red picture in the format asked for, which need not fit the
    // ending of the file they are later written to.
    static QByteArray Picture(int width, int height, const char* format = "PNG") {
        QImage image(width, height, QImage::Format_ARGB32);
        image.fill(Qt::red);
        QByteArray bytes;
        // The buffer isn't opened here, because saving an image opens a closed device by itself.
        QBuffer buffer(&bytes);
        image.save(&buffer, format);
        return bytes;
    }
    // Keeps the order of the list, so the comparisons below check the order along with the names.
    static QStringList Names(const auto& list) {
        QStringList names;
        for (const auto& one : list) names << one.name;
        return names;
    }
    template <typename Files>
    static QStringList FileNames(const Files& files) {
        QStringList names;
        for (const QFileInfo& file : files) names << file.fileName();
        return names;
    }
};

}  // namespace

TEST_F(ModLoading, LaterModsAndTablesWinAndNothingAddsUp) {
    Load();
    const QString tank = OfficialUnits::GetInstance().Units->front()->Name;
    const QString country = OfficialUnits::GetInstance().Units->front()->Country;
    const auto armour = [&] { return Official(tank, country).Armour; };
    const int16_t shipped = armour();
    // Makes a store with two entries: a copy of the shipped unit with another armour, and a unit
    // whose name the game doesn't have. The second must be passed over, which the unchanged count
    // shows below.
    const auto changed = [&](int16_t value) {
        ModifiedBaseUnits store;
        store.Units = {std::make_shared<Unit>(Official(tank, country)),
                       std::make_shared<Unit>(Kinds::Tank())};
        store.Units[0]->Armour = value;
        store.Units[1]->Name = "Unknown to the game";
        return store;
    };
    Keep("One", changed(201));
    Keep("Two", changed(202));
    // A hidden file with no store in it, which must not keep the real one beside it from loading.
    Write("Two/Custom units/.secret.txt", "no store at all");
    const size_t count = OfficialUnits::GetInstance().Units->size();
    Load({"One", "Two"});
    EXPECT_EQ(armour(), 202);
    // The order is turned round, so One now wins with 201. A missing mod, a path that leads back
    // to Two and an empty name add nothing, which leaves two active mods.
    Load({"Two", "One", "Missing", "../MODS/Two", ""});
    EXPECT_EQ(armour(), 201);
    EXPECT_EQ(ModBase::activeMods.size(), 2u);
    EXPECT_EQ(OfficialUnits::GetInstance().Units->size(), count);
    // The table lies in a deeper folder and still counts. Its 203 replaces the 202 that the same
    // mod has in its store.
    Write("Two/CSV/deep/Units.csv", ("Country,Name,Armour\n" + country + ',' + tank + ",203\n").toUtf8());
    Load({"One", "Two"});
    EXPECT_EQ(armour(), 203) << "a mod's tables come after its changes";
    // Without mods the shipped armour must return, so nothing of the earlier loads may stick to
    // the catalogue.
    Load();
    EXPECT_EQ(armour(), shipped);

    ModifiedBaseTiles tiles;
    // The key is the name of the tile followed by its season.
    tiles.tiles["PlainSummer"] = std::make_shared<Tile>(Official(Symbol("Summer"), Symbol("Plain")));
    tiles.tiles["PlainSummer"]->MPCost = 9;
    // An owner belongs to a tile on a map and not to its kind, so this must not reach the
    // catalogue, while the movement cost must.
    tiles.tiles["PlainSummer"]->OwnerName = "Nobody";
    Keep("Land", tiles);
    Load({"Land"});
    EXPECT_EQ(Official(Symbol("Summer"), Symbol("Plain")).MPCost, 9);
    EXPECT_TRUE(Official(Symbol("Summer"), Symbol("Plain")).OwnerName.isEmpty());
}

TEST_F(ModLoading, TakesEachFileFromItsFolderOnly) {
    // Decides by the name alone which sound is faulty, since the files hold just an "x" and no
    // real sound. It is taken out again after the load.
    SoundFiles::FaultOf.install(
        [](const QString& file) { return QString(file.endsWith("Broken.ogg") ? "no sound" : ""); });
    // Maps are found in deeper folders but not with the ending in capitals, so the one from Deep
    // is listed. Videos are the other way round: Film.MP4 counts and the one in Deep doesn't.
    for (const char* file :
         {"Maps/Deep/Battle.sav", "Maps/Battle.SAV", "Videos/Film.MP4", "Videos/Deep/No.mp4",
          "Musics/March.ogg", "Musics/Broken.ogg", "Musics/notes.txt", "Musics/.DS_Store",
          "Sounds/Attack/Deep/Boom.wav", "Sounds/Movement/Boots.MP3"})
        Write(QString("Mod/") + file, "x");
    // The bytes are JPEG even where the ending says PNG. Loose.png has no country folder and isn't
    // listed, a hidden country folder is, and the flag among the units of Poland has to move to
    // the flags.
    for (const char* file : {"Units/Finland/Sissi.png", "Units/Finland/Tank.jpeg", "Units/Finland/T_26.png",
                             "Units/Loose.png", "Units/.Prussia/Guard.png", "Tiles/Winter/Plain.jpg",
                             "Heroes/Finland/Hayha.png", "Units/Poland/Flag.png"})
        Write(QString("Mod/Graphics/") + file, Picture(512, 300, "JPG"));
    Write("Mod/Wallpapers/Dusk.jpeg", Picture(64, 36));
    // Lies where the moved flag has to go. It must be kept under another name and not overwritten.
    Write("Mod/Graphics/Flags/Poland/Flag.png", "an older one");
    Write("Mod/Graphics/Units/Finland/Broken.png", "no picture");
    // Brings up the main menu without mods, before the quality is set and the recorder starts.
    Load();
    PlayerSettings::Instance().ModsImageQuality = 1;
    errors.Expect("[MOD:Mod]");
    PortRecorder calls;
    Load({"Mod"});
    SoundFiles::FaultOf.install({});

    using namespace ModContent;
    EXPECT_EQ(FileNames(moddedMaps), QStringList("Battle.sav"));
    EXPECT_EQ(FileNames(moddedVideos), QStringList("Film.MP4"));
    EXPECT_EQ(FileNames(moddedWallpapers), QStringList("Dusk.jpeg"));
    EXPECT_EQ(Names(moddedMusics), QStringList("March"));
    EXPECT_EQ(Names(moddedAttackSounds), QStringList("Boom"));
    EXPECT_EQ(Names(moddedMovementSounds), QStringList("Boots"));
    EXPECT_EQ(Names(moddedUnitsGraphics),
              (QStringList{".Prussia Guard", "Finland Sissi", "Finland T_26", "Finland Tank"}));
    EXPECT_EQ(Names(moddedTilesGraphics), QStringList("Winter Plain"));
    EXPECT_EQ(Names(moddedHeroesGraphics), QStringList("Finland Hayha"));
    EXPECT_EQ(Names(moddedFlagsGraphics), QStringList("Poland"));
    // At quality 1 a unit's picture is 256 wide, so 512 by 300 becomes 256 by 150.
    EXPECT_EQ(Assets::Pixels(moddedUnitsGraphics.find("Finland Sissi")).size(), QSize(256, 150));
    EXPECT_TRUE(moddedUnitsGraphics.find("Finland T/26")) << "no file has a slash in its name";
    // A flag is brought down to a height of 75, so 512 by 300 becomes 128 by 75.
    EXPECT_EQ(Assets::Pixels(moddedFlagsGraphics.find("Poland")).size(), QSize(128, 75));
    EXPECT_FALSE(QFileInfo::exists(Path("Mod/Graphics/Units/Poland/Flag.png")));
    EXPECT_EQ(Files::Read(Path("Mod/Graphics/Flags/Poland/Flag.png.replaced")), "an older one");

    const QStringList shown = calls.calls().filter("Dialogs::ShowMessage");
    ASSERT_EQ(shown.size(), 1) << "all that went wrong at once";
    for (const char* told : {"notes.txt", "Broken.ogg", "Broken.png"})
        EXPECT_TRUE(shown[0].contains(told)) << told;
    EXPECT_FALSE(shown[0].contains("DS_Store"));
    // The text file among the music, the faulty sound and the picture that is none. Hidden files
    // and the loose picture are not counted.
    EXPECT_EQ(ModsManager::ProblemsOf("Mod").size(), 3);
    // Maps, pictures and sounds leave the rules alone, so players may differ in them.
    EXPECT_FALSE(ModBase::activeMods[0]->HasGameplayImpact());
}

TEST_F(ModLoading, PicturesKeepToTheQualityAndToBounds) {
    struct Case {
        PictureKind kind;
        QSize original;
        int quality;
        // Empty when the picture is refused.
        QSize kept;
    };
    // A unit's width follows the quality: 128 at 0 and 512 at 2, even if that enlarges it. The
    // hero gets 512 at quality 0, with 400 * 512 / 300 rounded to 683. Flags shrink to a height of
    // 75 but never grow. The last two are refused, one for its sheer size and one because a width
    // of 256 would make it 1,280,000 high.
    const Case cases[] = {
        {PictureKind::Unit, {512, 300}, 0, {128, 75}},    {PictureKind::Unit, {100, 50}, 2, {512, 256}},
        {PictureKind::Tile, {1024, 1024}, 1, {256, 256}}, {PictureKind::Hero, {300, 400}, 0, {512, 683}},
        {PictureKind::Flag, {1000, 600}, 1, {125, 75}},   {PictureKind::Flag, {100, 60}, 1, {100, 60}},
        {PictureKind::Unit, {40000, 40000}, 1, {}},       {PictureKind::Unit, {1, 5000}, 1, {}},
    };
    for (const Case& c : cases) {
        const QSize kept = PictureSheet::SizeOf(c.kind, c.original, c.quality);
        // Brings each empty size to the same value, as QSize() is -1 by -1 and would differ from 0
        // by 0.
        EXPECT_EQ(kept.isEmpty() ? QSize() : kept, c.kept)
            << c.original.width() << 'x' << c.original.height();
    }
}

TEST_F(ModLoading, PicturesOfFewColoursKeepThem) {
    // One bit for each pixel, with the colours in a table. Filling with 1 picks the second entry,
    // the red, which has to survive the scaling.
    QImage flag(1000, 600, QImage::Format_Mono);
    flag.setColorTable({qRgb(255, 255, 255), qRgb(200, 0, 0)});
    flag.fill(1);
    QByteArray bytes;
    QBuffer buffer(&bytes);
    flag.save(&buffer, "PNG");
    Write("Mod/Graphics/Flags/Poland/Flag.png", bytes);
    Load({"Mod"});
    const QImage kept = Assets::Pixels(ModContent::moddedFlagsGraphics.find("Poland"));
    EXPECT_EQ(kept.size(), QSize(125, 75));
    EXPECT_EQ(kept.pixelColor(60, 40), QColor(200, 0, 0));
}

TEST_F(ModLoading, EndlessAndHugeFilesAreNeverRead) {
    CustomCountries countries;
    countries.ListOfCustomCountries = {"Bohemia"};
    for (const char* mod : {"Endless", "Huge"}) Keep(mod, countries);
    Files::Write(Path("shared.csv"), "Country\nMoravia\n");
    // A link to a short and harmless file isn't followed either, so Moravia must not turn up among
    // the countries.
    QFile::link(Path("shared.csv"), Path("Endless/Custom countries/shared.csv"));
    for (const char* file :
         {"Custom units/Custom units.txt", "CSV/Units.csv", "Libraries/zero", "Maps/zero.sav"}) {
        // Making a link doesn't make the folder it lies in.
        QDir(Path("Endless")).mkpath(QFileInfo(file).path());
        // Reading this device never ends, so the test would hang if one of the links were
        // followed.
        QFile::link("/dev/zero", Path(QString("Endless/") + file));
    }
    Write("Huge/Custom units/Custom units.txt", "");
    // Two gibibytes, counted in 64 bits because 2 << 30 overflows an int.
    ASSERT_TRUE(QFile::resize(Path("Huge/Custom units/Custom units.txt"), 2LL << 30));
    errors.Expect("[MOD:Huge]");
    Load({"Endless", "Huge"});
    EXPECT_EQ(ModsManager::GetModdedCountries(false), (std::vector<Symbol>{"Bohemia", "Bohemia"}));
    // The links are left out of the signature, so Endless still gets its sixteen digits. Huge has
    // a real file that is too big to read and ends up without a signature.
    EXPECT_EQ(ModBase::activeMods[0]->ContentSignature.size(), 16);
    EXPECT_EQ(ModBase::activeMods[1]->ContentSignature, "");
    EXPECT_TRUE(ModContent::moddedMaps.empty());
    for (const ModItem& mod : ModItem::ListAll())
        EXPECT_EQ(mod.Content().size(), 1u) << mod.name.toStdString();
}

TEST_F(ModLoading, ABrokenFileIsToldAndTheRestGoesOn) {
    Write("Broken/Custom units/Custom units.txt", "no store");
    Write("Broken/CSV/Odd.csv", "Colour,Taste\nred,sour\n");
    // Twenty faulty rows, more than one message shows, so the list has to be cut off with dots.
    Write("Broken/CSV/Units.csv", "Country,Name,Armour\n" + QByteArray("Finland,X,wrong\n").repeated(20));
    CustomCountries countries;
    countries.ListOfCustomCountries = {"Bohemia"};
    Keep("Good", countries);
    countries.ListOfCustomCountries = {"Older"};
    // A second store in the same folder, which must neither replace nor add to the one the editors
    // write.
    countries.Save(Path("Good/Custom countries/Zz.txt"));
    errors.Expect("[MOD:Broken]");
    PortRecorder calls;
    Load({"Broken", "Good"});
    const QStringList shown = calls.calls().filter("Dialogs::ShowMessage");
    // One message for the tables and one for the stores.
    ASSERT_EQ(shown.size(), 2);
    EXPECT_TRUE(shown[0].contains("Broken/CSV/Odd.csv")) << shown[0].toStdString();
    EXPECT_TRUE(shown[0].contains("\n...")) << "fifteen are enough";
    EXPECT_TRUE(shown[1].contains("Couldn't load: Custom units.txt from Custom units folder."));
    EXPECT_EQ(ModBase::GetModdedCountries(), std::vector<Symbol>{"Bohemia"})
        << "the editors' own file counts";
    EXPECT_EQ(ModBase::activeMods[1]->ContentSignature.size(), 16);

    ModsManager::SelectMod("Good");
    ModBase* const former = ModsManager::selectedMod();
    ASSERT_TRUE(former);
    // Edited and saved through the selected mod, so the next load has to find both countries on
    // the disk.
    former->CustomCountries.ListOfCustomCountries.push_back("Moravia");
    ModsManager::SaveCountriesAllMods();
    // The pointer taken above isn't used after this load; the selection is asked for again.
    Load({"Good"});
    ASSERT_TRUE(ModsManager::selectedMod()) << "found again by its name";
    EXPECT_EQ(ModsManager::GetModdedCountries(false), (std::vector<Symbol>{"Bohemia", "Moravia"}));
    Load();
    EXPECT_FALSE(ModsManager::selectedMod());
}
