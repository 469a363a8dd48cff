#include "host/assets.h"
#include "host/curve.h"
#include "host/desktop.h"
#include "host/device.h"
#include "host/sound_channel.h"
#include "support/host.h"

#include <QDir>

namespace {

class ServicesTest : public HostTest {
  protected:
    ~ServicesTest() override { Assets::SetContentFolder({}); }
};

}  // namespace

TEST_F(ServicesTest, PackagedFilesAreFoundByPathAndMissingOnesAreNone) {
    const QString content = dataFolder.path() + "/content";
    for (const char* file : {"/Flags/France.png", "/Flags/Null.png", "/Sounds/UI/Click.ogg",
                             "/Modding/README.rtf", "/Texts/tips.txt"}) {
        Files::Write(content + file, "text");
    }
    Files::Write(dataFolder.path() + "/secret.txt", "secret");
    Assets::SetContentFolder(content);
    EXPECT_EQ(Assets::FindSprite("Flags/France"), (Sprite{"France", content + "/Flags/France.png"}));
    EXPECT_FALSE(Assets::FindSprite("Flags/Atlantis"));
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
    const QPoint place = atlas->find("Red")->place.topLeft();
    const QImage sheet = atlas->sheet();
    atlas.reset();
    EXPECT_EQ(sheet.pixelColor(place), QColor(Qt::red)) << "the thread that draws may come late";
}

TEST(Assets, PicturesOfSheetsAreFoundLikeFiles) {
    const Sprite flag = Assets::FindSprite("Flags/France");
    EXPECT_EQ(flag.name, "France");
    EXPECT_TRUE(flag.file.endsWith("/atlas/Flags.atlas"));
    EXPECT_FALSE(Assets::FindSprite("Flags/Atlantis"));
}

TEST(Curve, IsStraightBetweenItsPointsAndLevelBeyondThem) {
    const Curve curve{{{10, 1}, {20, 0.5f}, {40, 0}}};
    const std::pair<float, float> cases[] = {{0, 1}, {10, 1}, {15, 0.75f}, {20, 0.5f}, {30, 0.25f}, {99, 0}};
    for (const auto& [x, y] : cases) EXPECT_FLOAT_EQ(curve.At(x), y) << x;
    EXPECT_EQ(Curve().At(1), 0);
}

TEST_F(ServicesTest, OnlyWebAddressesAndFoldersAreOpened) {
    const PortRecorder recorder;
    EXPECT_TRUE(Desktop::OpenLink("https://example.org/rules"));
    EXPECT_TRUE(Desktop::OpenFolder(dataFolder.path()));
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
    music.ClipEnded();
    EXPECT_FALSE(music.isPlaying());
    EXPECT_EQ(music.clip().name, "March");
    music.Pause();
    EXPECT_EQ(music.state(), SoundChannel::State::Stopped);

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
