/*
 * Gives the game its way to the desktop and the screen: each port gets a function that turns a
 * call into work for Qt or for the window. The functions hold a reference to the window and ask it
 * anew at each call, so the answers follow it when it is resized or changes screens. Sizes cross
 * the ports in physical pixels while Qt counts in units scaled by the device pixel ratio, so they
 * are converted here in both directions. The choice of a file answers through a callback instead
 * of a return value.
 */
#include "app/machine.h"

#include "app/file_chooser.h"
#include "app/game_window.h"
#include "base/files.h"
#include "base/log.h"
#include "host/assets.h"
#include "host/atlas.h"
#include "host/controls/markup.h"
#include "host/desktop.h"
#include "host/device.h"

#include <QBuffer>
#include <QClipboard>
#include <QCursor>
#include <QDesktopServices>
#include <QGuiApplication>
#include <QPixmap>
#include <QScreen>
#include <QUrl>

namespace {

// Qt rounds each side to a whole pixel: 1366 by 768 at a ratio of 1.25 becomes 1708 by 960.
QSize InPixels(QSize size, const QWindow& window) {
    return size * window.devicePixelRatio();
}

}  // namespace

// The window is still being built here, as this machine is one of its members. The functions may
// therefore only store the reference: the name of the graphics device, for one, is a member that
// is built later.
Machine::Machine(GameWindow& window) {
    InstallDesktop(window);
    InstallScreen(window);
    ports_.Install(Device::GraphicsDevice, [&] { return window.graphicsDevice(); });
}

void Machine::InstallDesktop(GameWindow& window) {
    ports_.Install(Markup::OpenWebAddress,
                   [](const QString& address) { QDesktopServices::openUrl(QUrl(address)); });
    // A path isn't an address: a # or % in a folder's name would be misread without fromLocalFile.
    ports_.Install(Desktop::ShowFolder,
                   [](const QString& folder) { QDesktopServices::openUrl(QUrl::fromLocalFile(folder)); });
    ports_.Install(Desktop::OpenMail, [](const QString& mailto) {
        return QDesktopServices::openUrl(QUrl::fromEncoded(mailto.toUtf8()));
    });
    ports_.Install(Desktop::ReadClipboard, [] { return QGuiApplication::clipboard()->text(); });
    ports_.Install(Desktop::WriteClipboard,
                   [](const QString& text) { QGuiApplication::clipboard()->setText(text); });
    ports_.Install(Desktop::AskForFile,
                   [&](const Desktop::FileQuestion& question, FileChooser::Answered answered) {
                       FileChooser::Ask(window, question, std::move(answered));
                   });
}

namespace {

// The desktop's own mode comes last and just once: on a screen of 1920 by 1080 the widths are
// 1280, 1366, 1600 and then 1920.
std::vector<DisplayMode> UsualModes() {
    std::vector<DisplayMode> modes;
    const DisplayMode whole = Screen::CurrentMode();
    for (const QSize size : {QSize(1280, 720), QSize(1366, 768), QSize(1600, 900), QSize(1920, 1080),
                             QSize(2560, 1440), QSize(3840, 2160)}) {
        const bool fits = size.width() <= whole.size.width() && size.height() <= whole.size.height();
        if (fits && size != whole.size) modes.push_back({size, whole.refreshRate});
    }
    modes.push_back(whole);
    return modes;
}

// A full screen keeps the desktop's resolution, since the interface has a scale of its own. A window that was
// maximised before the full screen is so again after it.
void SetMode(GameWindow& window, QSize size, bool isFullScreen) {
    Qt::WindowStates states = window.windowStates();
    // A maximised window has no size of its own to set, so it is restored first. On the way out of
    // full screen the states stay, and with them the maximised one.
    if (!isFullScreen && !states.testFlag(Qt::WindowFullScreen)) states = Qt::WindowNoState;
    window.setWindowStates(states.setFlag(Qt::WindowFullScreen, isFullScreen));
    window.setVisible(true);
    const bool hasOwnSize = window.windowStates() == Qt::WindowNoState;
    if (!hasOwnSize || size.isEmpty() || size == InPixels(window.size(), window)) return;
    // Without the frame that the desktop draws.
    const QSize room = window.screen()->availableSize() - QSize(8, 40);
    // The size comes in pixels: 1920 by 1080 at a ratio of 1.5 makes a window of 1280 by 720. What
    // exceeds the room is cut on each side by itself, so the proportions may change.
    window.resize((size / window.devicePixelRatio()).boundedTo(room));
}

// The window's rhythm is fixed once it is open, but the game can draw in every second beat only.
void SetVerticalSync(GameWindow& window, int blanks) {
    window.SetBeats(blanks);
    if (window.handle()) return;
    QSurfaceFormat format = window.requestedFormat();
    // A count of 2 gives an interval of 1, and the beats set above leave out every second one. 0
    // asks for no waiting.
    format.setSwapInterval(std::min(blanks, 1));
    window.setFormat(format);
}

bool Capture(GameWindow& window, const QString& file, int scale) {
    const QImage picture = window.grabWindow();
    QBuffer png;
    // The picture is encoded in memory first, so a failure there leaves the file untouched. A
    // scale below 1 counts as 1.
    if (picture.isNull() || !png.open(QIODevice::WriteOnly) ||
        !picture.scaled(picture.size() * std::max(1, scale)).save(&png, "PNG")) {
        return false;
    }
    return Log::Guard("Screen::Capture", [&] { Files::Write(file, png.data()); });
}

}  // namespace

void Machine::InstallScreen(GameWindow& window) {
    ports_.Install(Screen::Size, [&] { return InPixels(window.size(), window); });
    ports_.Install(Screen::PixelRatio, [&] { return float(window.devicePixelRatio()); });
    ports_.Install(Screen::DotsPerInch, [&] { return float(window.screen()->physicalDotsPerInch()); });
    ports_.Install(Screen::CurrentMode, [&] {
        return DisplayMode{InPixels(window.screen()->size(), window), float(window.screen()->refreshRate())};
    });
    ports_.Install(Screen::Modes, UsualModes);
    ports_.Install(Screen::SetMode,
                   [&](QSize size, bool isFullScreen) { SetMode(window, size, isFullScreen); });
    ports_.Install(Screen::SetMaxFrameRate, [&](int frames) { window.SetMaxFrameRate(frames); });
    ports_.Install(Screen::SetVerticalSync, [&](int blanks) { SetVerticalSync(window, blanks); });
    ports_.Install(Screen::Capture,
                   [&](const QString& file, int scale) { return Capture(window, file, scale); });
    ports_.Install(Screen::SetCursor, [&](const QString& picture) {
        const QPixmap pixmap = QPixmap::fromImage(Assets::Pixels(Assets::FindSprite(picture)));
        // A picture without pixels brings back the usual cursor. Otherwise the tip is the
        // picture's top left corner.
        pixmap.isNull() ? window.unsetCursor() : window.setCursor(QCursor(pixmap, 0, 0));
    });
}
