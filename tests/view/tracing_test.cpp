// The tracing image over the map, and which files it may open.
#include "core/content/mod_base.h"
#include "core/settings/player_settings.h"
#include "host/desktop.h"
#include "host/input.h"
#include "host/scenes.h"
#include "ports/peers.h"
#include "support/host.h"
#include "support/patience.h"
#include "support/world.h"
#include "view/map_overlay_manager.h"
#include "view/tracing_files.h"

#include <QDir>
#include <QElapsedTimer>
#include <QThread>
#include <QUuid>

namespace {

// A fixture with one nation, one active mod in the data folder and a picture that lies outside
// that mod. Members are made before the constructor's body runs, so world can be used there.
class TracingTest : public HostTest {
  protected:
    TracingTest() {
        PlayerSettings::Reset();
        world.nation("Poland").town("Warsaw", 2, 2);
        picture = MakePicture("pictures/old map.png");
        const auto mod = std::make_shared<ModBase>();
        mod->Name = "Baltic";
        mod->InstallLocation = dataFolder.filePath("MODS/Baltic");
        ModBase::activeMods = {mod};
    }
    // activeMods is static and would otherwise carry the mod into the next test.
    ~TracingTest() override {
        Host::Reset();
        ModBase::activeMods.clear();
    }

    // Saving does not create missing folders, so mkpath goes first. The size of 40 by 20 pixels is
    // what the expected corners rest on.
    QString MakePicture(const QString& name) {
        const QString path = dataFolder.filePath(name);
        QDir().mkpath(QFileInfo(path).path());
        QImage image(40, 20, QImage::Format_RGB32);
        image.fill(Qt::gray);
        image.save(path);
        return path;
    }
    static void Open() {
        Scenes::Load(Scene::Game);
        Host::RunFor(0.1);
    }
    // Gives up after kPatience of real time, while the game's clock moves by 0.01 a turn. The
    // sleep leaves the reading thread time to work, and a timeout yields false.
    static bool Arrives() {
        QElapsedTimer time;  // the file is read in another thread
        for (time.start(); !tracing().IsPictureShown() && time.elapsed() < kPatience;) {
            Host::Frame(0.01);
            QThread::msleep(1);
        }
        return tracing().IsPictureShown();
    }
    // A frame is 0.01 seconds, so 100 frames are one second of holding. The last frame lets the
    // release be noticed before another key is pressed.
    static void Hold(KeyCode key, int frames) {
        Input::Press(key);
        for (int i = 0; i < frames; ++i) Host::Frame(0.01);
        Input::ReleaseAll();
        Host::Frame(0.01);
    }
    static MapOverlayManager& tracing() { return *MapOverlayManager::instance; }

    World world{9, 9};
    QString picture;
};

}  // namespace

TEST_F(TracingTest, APickedPictureIsPlacedByKeysAndComesBackWithTheMap) {
    PortInstallations ports;
    ports.Install(Desktop::AskForFile, [&](const Desktop::FileQuestion&,
                                           std::function<void(const QString&)> answer) { answer(picture); });
    Open();
    tracing().OpenFileManager();
    ASSERT_TRUE(Arrives());
    MapMesh mesh;
    tracing().Draw(mesh);
    // A pixel covers scale / 100 units, so the far corner is at 40 * 0.15 = 6 and 20 * 0.15 = 3.
    EXPECT_EQ(mesh.vertices[0].x, 0);
    EXPECT_FLOAT_EQ(mesh.vertices[2].x, 6);  // 40 pixels at scale 15
    EXPECT_FLOAT_EQ(mesh.vertices[2].y, 3);
    EXPECT_EQ(mesh.vertices[0].a, 255);

    // A second of PageUp adds one per cent to the scale, a tenth of a second of the arrow moves
    // the picture by 1, and one press of Q takes 0.1 from the opacity.
    Hold(KeyCode::PageUp, 100);
    Hold(KeyCode::RightArrow, 10);
    Hold(KeyCode::Q, 1);
    const OverlaySettings overlay = MapOverlayManager::GetMapOverlay(world.map());
    EXPECT_NEAR(overlay.Scale, 15 * 1.01, 0.02);
    EXPECT_NEAR(overlay.PosX, 1, 1e-4);
    EXPECT_FLOAT_EQ(overlay.Opacity, 0.9f);
    EXPECT_FALSE(overlay.Path.contains("pictures")) << "the device's own path";

    Open();
    ASSERT_TRUE(Arrives());
    mesh.clear();
    tracing().Draw(mesh);
    EXPECT_NEAR(mesh.vertices[0].x, 1, 1e-4);
}

TEST_F(TracingTest, OnlyPickedPicturesAndThoseOfModsAreOpened) {
    const QString modded = MakePicture("MODS/Baltic/Overlays/coast.png");
    // A decoy: its name is the end of coast.png, yet no case may lead to it.
    MakePicture("MODS/Baltic/Overlays/ast.png");
    QFile::link(picture, dataFolder.filePath("MODS/Baltic/Overlays/link.png"));
    const QString stored = TracingFiles::Remember(modded);
    EXPECT_EQ(stored, "MODS/Baltic/Overlays/coast.png");
    // Each path stands with the file Find should give, empty for a refusal. The array is complete
    // before the first Find, so the bare picture path is refused even after Remember was given
    // that picture.
    const std::pair<QString, QString> cases[] = {
        {stored, modded},
        {"C:\\Games\\MODS\\Baltic\\Overlays\\coast.png", modded},
        {"C:/Games/mods/Baltic/Overlays/coast.png", {}},
        {"MODS/Baltic/Overlays/../../../pictures/old map.png", {}},
        {"MODS/Baltic/Overlays/link.png", {}},
        {picture, {}},
        {"", {}},
        {TracingFiles::Remember(picture), picture},
    };
    for (const auto& [path, found] : cases) EXPECT_EQ(TracingFiles::Find(path), found) << path.toStdString();
    EXPECT_EQ(TracingFiles::Remember(picture), TracingFiles::Remember(picture));
}

TEST_F(TracingTest, APlayerOnTheNetTakesOverTheMapsPictureAndKeepsTheirOwn) {
    PortInstallations ports;
    ports.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    Player& player = world.player("Poland");
    player.UserId = PlayerSettings::Instance().UserId = QUuid::createUuid();
    // This path did not come from Remember, and the empty Path below shows that it is not taken
    // over.
    MapOverlayManager::SetMapOverlay(world.map(), {1, 2, 3, 1, "somebody's"});
    MapOverlayManager::MigrateLegacyOverlayToLocalPlayer();
    EXPECT_TRUE(player.Overlay.Path.isEmpty());
    world.map().OverlayPath = TracingFiles::Remember(picture);
    MapOverlayManager::MigrateLegacyOverlayToLocalPlayer();
    EXPECT_EQ(player.Overlay.PosY, 2);
    EXPECT_EQ(player.Overlay.Path, world.map().OverlayPath);
    // Were the map's values copied once more on opening, the key would lead from 2 to 3 and not
    // from 5 to 6.
    player.Overlay.PosY = 5;
    Open();
    Hold(KeyCode::UpArrow, 10);
    EXPECT_NEAR(player.Overlay.PosY, 6, 1e-4);
    EXPECT_EQ(world.map().OverlayPosY, 2);
}
