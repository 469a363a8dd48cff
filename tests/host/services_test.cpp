/*
 * Checks the services around the game: finding packaged files and pictures in sheets, halving
 * pictures, reading curves, opening links and folders, playing clips and asking about the device.
 * Tests that need files write them below dataFolder and point Assets there, which is state shared
 * by the whole program. Where a service hands work to the platform, a PortRecorder lists the calls
 * that got through, so refused requests show up as absent lines.
 */
#include "host/assets.h"
#include "host/curve.h"
#include "host/desktop.h"
#include "host/device.h"
#include "host/halved_picture.h"
#include "host/sound_channel.h"
#include "host/whole_sheet.h"
#include "support/host.h"

#include <QDir>

namespace {

class ServicesTest : public HostTest {
  protected:
    // The content folder outlives the test, and later ones would otherwise look for their files in
    // the folder of this one.
    ~ServicesTest() override { Assets::SetContentFolder({}); }
};

}  // namespace

TEST_F(ServicesTest, PackagedFilesAreFoundByPathAndMissingOnesAreNone) {
    const QString content = dataFolder.path() + "/content";
    for (const char* file : {"/Flags/France.png", "/Flags/Null.png", "/Sounds/UI/Click.ogg",
                             "/Modding/README.rtf", "/Texts/tips.txt"}) {
        Files::Write(content + file, "text");
    }
    // Lies one level above the content folder, where "../secret" would lead. The file exists, so
    // the null text below means that the path was refused.
    Files::Write(dataFolder.path() + "/secret.txt", "secret");
    Assets::SetContentFolder(content);
    EXPECT_EQ(Assets::FindSprite("Flags/France"), (Sprite{"France", content + "/Flags/France.png"}));
    EXPECT_FALSE(Assets::FindSprite("Flags/Atlantis"));
    // The file is there, but it is a sound and must not be found as a sprite.
    EXPECT_FALSE(Assets::FindSprite("Sounds/UI/Click"));
    EXPECT_EQ(Assets::FindSound("Sounds/UI/Click").name, "Click");
    EXPECT_EQ(Assets::ReadText("Modding/README.rtf"), "text");
    EXPECT_EQ(Assets::ReadText("Texts/tips"), "text");
    EXPECT_TRUE(Assets::ReadText("Texts/nothing").isNull());
    EXPECT_TRUE(Assets::ReadText("../secret").isNull());
    EXPECT_EQ(Assets::List("Flags"), QStringList({"Flags/France", "Flags/Null"}));
}

TEST(Assets, ASheetMayOutliveItsAtlas) {
    const QTemporaryDir folder;
    QImage red(8, 8, QImage::Format_ARGB32_Premultiplied);
    red.fill(Qt::red);
    AtlasWriter writer;
    writer.add("Red", red);
    ASSERT_TRUE(writer.write(folder.filePath("red.atlas")));
    auto atlas = Atlas::load(folder.filePath("red.atlas"));
    ASSERT_TRUE(atlas);
    // Looked up while the atlas lives, since find returns a pointer. Only the sheet is used after
    // the reset, so it has to keep its pixels by itself.
    const QPoint place = atlas->find("Red")->place.topLeft();
    const QImage sheet = atlas->sheet();
    atlas.reset();
    EXPECT_EQ(sheet.pixelColor(place), QColor(Qt::red)) << "the thread that draws may come late";
}

TEST(Assets, ASheetMadeOfOnePictureStaysAsItIs) {
    const QTemporaryDir folder;
    QImage light(5, 3, QImage::Format_ARGB32);  // four values a pixel, none of them an opacity
    // The top byte, where this format keeps the opacity, is 0. Any conversion to premultiplied
    // colours would multiply the other three by it and lose them.
    light.fill(0x00ff8040u);
    ASSERT_TRUE(WriteWholeSheet(folder.filePath("light.atlas"), light));
    const auto atlas = Atlas::load(folder.filePath("light.atlas"));
    ASSERT_TRUE(atlas);
    EXPECT_EQ(atlas->sheet().size(), light.size());
    // Compares the raw value of the last pixel, column 4 of row 2, so no colour conversion comes
    // between.
    EXPECT_EQ(reinterpret_cast<const QRgb*>(atlas->sheet().constScanLine(2))[4], 0x00ff8040u);
}

TEST(HalvedPicture, HoldsTheMeanOfWhatLiesBelowEachPixel) {
    QImage picture(301, 200,
                   QImage::Format_ARGB32_Premultiplied);  // an odd width, and rows enough for several threads
    for (int y = 0; y < picture.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        // Red rises from 0 to 200 across the width and green equals the row, so the mean expected
        // at any place can be computed.
        for (int x = 0; x < picture.width(); ++x) line[x] = qRgba(x * 200 / 300, y, 90, 255);
    }
    const QImage half = Halved(picture);
    ASSERT_EQ(half.size(), QSize(150, 100));
    for (const QPoint place : {QPoint(0, 0), QPoint(75, 31), QPoint(149, 99)}) {
        const QRgb pixel = half.pixel(place);
        // Each new pixel covers 301 / 150 old ones. For x = 75 the middle lies at 75.5 * 301 / 150
        // - 0.5, about 151, which gives a red of about 100.7. Rows pair up evenly: y = 31 covers
        // rows 62 and 63, with a mean of 62.5.
        EXPECT_NEAR(qRed(pixel), ((place.x() + 0.5) * 301 / 150 - 0.5) * 200 / 300, 1) << place.x();
        EXPECT_NEAR(qGreen(pixel), place.y() * 2 + 0.5, 1) << place.y();
        EXPECT_EQ(qBlue(pixel), 90);
        EXPECT_EQ(qAlpha(pixel), 255);
    }
    QImage last = half;
    // More rounds than needed: sides are rounded down, so 150 x 100 is down to 1 x 1 after seven,
    // and the last two must not make it 0.
    for (int i = 0; i < 9; ++i) last = Halved(last);
    EXPECT_EQ(last.size(), QSize(1, 1));
}

TEST(Assets, PicturesOfSheetsAreFoundLikeFiles) {
    const Sprite flag = Assets::FindSprite("Flags/France");
    EXPECT_EQ(flag.name, "France");
    // A picture from a sheet names the atlas as its file, not a picture file of its own.
    EXPECT_TRUE(flag.file.endsWith("/atlas/Flags.atlas"));
    EXPECT_FALSE(Assets::FindSprite("Flags/Atlantis"));
}

TEST(Curve, IsStraightBetweenItsPointsAndLevelBeyondThem) {
    const Curve curve{{{10, 1}, {20, 0.5f}, {40, 0}}};
    // 15 lies halfway between the points at 10 and 20, so the value is halfway between 1 and 0.5.
    // Outside the points, 0 and 99 get the first and the last value.
    const std::pair<float, float> cases[] = {{0, 1}, {10, 1}, {15, 0.75f}, {20, 0.5f}, {30, 0.25f}, {99, 0}};
    for (const auto& [x, y] : cases) EXPECT_FLOAT_EQ(curve.At(x), y) << x;
    EXPECT_EQ(Curve().At(1), 0);
}

TEST_F(ServicesTest, OnlyWebAddressesAndFoldersAreOpened) {
    const PortRecorder recorder;
    EXPECT_TRUE(Desktop::OpenLink("https://example.org/rules"));
    EXPECT_TRUE(Desktop::OpenFolder(dataFolder.path()));
    // The last three lack a host, a scheme or both.
    for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "https://", "example.org", ""}) {
        EXPECT_FALSE(Desktop::OpenLink(address)) << address;
    }
    EXPECT_FALSE(Desktop::OpenFolder(dataFolder.path() + "/missing"));
    EXPECT_EQ(recorder.calls(), QStringList({"Markup::OpenWebAddress(\"https://example.org/rules\")",
                                             "Desktop::ShowFolder(\"" + dataFolder.path() + "\")"}));
}

TEST_F(ServicesTest, AChannelKeepsItsClipThroughAPause) {
    SoundChannel music("music");
    music.Play();
    EXPECT_FALSE(music.isPlaying());
    music.SetClip({"March", "march.ogg"});
    music.Play();
    music.Pause();
    EXPECT_EQ(music.state(), SoundChannel::State::Paused);
    music.Play();
    EXPECT_TRUE(music.isPlaying());
    // The end of a clip stops the channel but leaves the clip set, and a Pause after that does not
    // turn Stopped into Paused.
    music.ClipEnded();
    EXPECT_FALSE(music.isPlaying());
    EXPECT_EQ(music.clip().name, "March");
    music.Pause();
    EXPECT_EQ(music.state(), SoundChannel::State::Stopped);

    // Made only now, so the list holds nothing of the playing above. The empty clip must not reach
    // the output.
    const PortRecorder recorder;
    music.PlayOnce({"Click", "click.ogg"});
    music.PlayOnce({});
    EXPECT_EQ(recorder.calls(), QStringList("SoundOutput::PlayOnce(music, Click)"));
}

TEST_F(ServicesTest, TheDeviceKeepsItsIdentifierToItself) {
    EXPECT_EQ(Device::UniqueId().size(), 64);
    EXPECT_EQ(Device::UniqueId(), Device::UniqueId());
    EXPECT_GT(Device::MemoryMegabytes(), 0);
}
