#include "app/game_window.h"
#include "app/memory_watch.h"
#include "app/network/network.h"
#include "app/smooth_edges.h"
#include "app/sound/speakers.h"
#include "base/files.h"
#include "base/log_file.h"
#include "host/host.h"
#include "host/scenes.h"
#include "host/termination.h"
#include "i18n/translate.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDir>
#include <QGuiApplication>
#include <QScreen>
#include <QStandardPaths>
#include <QStorageInfo>

// Most of the screen. On a small one all of it but the window's frame, and the desktop's panels where the
// system doesn't tell of them.
static QSize FirstSize() {
    const QSize room = QGuiApplication::primaryScreen()->availableSize();
    const int frame = QGuiApplication::platformName().startsWith("wayland") ? 80 : 40;
    return room.width() < 1700 ? room - QSize(8, frame) : room * 0.9;
}

// Desktops darken and lock the screen while the player only watches others' turns, unless a running program
// has asked them not to.
static void KeepScreenAwake() {
    const char* const name = "org.freedesktop.ScreenSaver";
    QDBusMessage wish = QDBusMessage::createMethodCall(name, "/org/freedesktop/ScreenSaver", name, "Inhibit");
    wish << "Vardenhold" << Translate("txt-game");
    QDBusConnection::sessionBus().send(wish);  // without waiting for an answer
}

// The graphics driver keeps its shaders in a file that it maps into memory: on a full disk its first write to
// that file ends the program. Without the file the driver makes the shaders anew at each start.
static void SpareFullDisk() {
    QStorageInfo disk(QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation));
    if (!disk.isValid()) disk.setPath(QDir::homePath());  // the folder doesn't exist yet
    if (disk.isValid() && disk.bytesAvailable() < 64 << 20) qputenv("MESA_SHADER_CACHE_DISABLE", "true");
}

int main(int argc, char** argv) {
    SpareFullDisk();
    // Qt's other backend for videos ends the program where one of its plugins is missing.
    if (!qEnvironmentVariableIsSet("QT_MEDIA_BACKEND")) qputenv("QT_MEDIA_BACKEND", "ffmpeg");
    QGuiApplication app(argc, argv);
    QCoreApplication::setApplicationVersion(PROGRAM_VERSION);
    const MemoryWatch memoryWatch;
    const Termination termination(Host::Quit);
    Speakers speakers;
    const LogFile log(Files::DataFolder() + "/log.txt");
    Files::RemoveUnfinished();
    const Network network;
    GameWindow window(FirstSize());
    SmoothEdges(window);
    Scenes::Load(Scene::MainMenu);
    Host::Frame(0);  // the first frame reads the player's settings, which tell how the window opens
    if (!window.isVisible()) window.show();
    KeepScreenAwake();
    return app.exec();
}
