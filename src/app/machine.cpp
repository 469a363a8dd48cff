#include "app/machine.h"

#include "app/game_window.h"
#include "host/assets.h"
#include "host/atlas.h"
#include "host/controls/markup.h"
#include "host/desktop.h"
#include "host/device.h"

#include <QClipboard>
#include <QCursor>
#include <QDesktopServices>
#include <QGuiApplication>
#include <QPixmap>
#include <QScreen>
#include <QUrl>

namespace {

QSize InPixels(QSize size, const QWindow& window) {
    return size * window.devicePixelRatio();
}

}  // namespace

Machine::Machine(GameWindow& window) {
    Markup::OpenWebAddress.install([](const QString& address) { QDesktopServices::openUrl(QUrl(address)); });
    Desktop::ShowFolder.install(
        [](const QString& folder) { QDesktopServices::openUrl(QUrl::fromLocalFile(folder)); });
    Desktop::ReadClipboard.install([] { return QGuiApplication::clipboard()->text(); });
    Desktop::WriteClipboard.install([](const QString& text) { QGuiApplication::clipboard()->setText(text); });

    Screen::Size.install([&] { return InPixels(window.size(), window); });
    Screen::DotsPerInch.install([&] { return float(window.screen()->physicalDotsPerInch()); });
    Screen::CurrentMode.install([&] {
        return DisplayMode{InPixels(window.screen()->size(), window), float(window.screen()->refreshRate())};
    });
    Screen::Modes.install([&] {
        std::vector<DisplayMode> modes;
        const DisplayMode whole = Screen::CurrentMode();
        for (const QSize size : {QSize(1280, 720), QSize(1366, 768), QSize(1600, 900), QSize(1920, 1080),
                                 QSize(2560, 1440), QSize(3840, 2160)}) {
            const bool fits = size.width() <= whole.size.width() && size.height() <= whole.size.height();
            if (fits && size != whole.size) modes.push_back({size, whole.refreshRate});
        }
        modes.push_back(whole);
        return modes;
    });
    Screen::SetMode.install([&](QSize size, bool isFullScreen) {
        // A full screen keeps the desktop's own resolution: the interface has its scale.
        window.setVisibility(isFullScreen ? QWindow::FullScreen : QWindow::Windowed);
        if (!isFullScreen && !size.isEmpty()) window.resize(size / window.devicePixelRatio());
    });
    Screen::SetMaxFrameRate.install([&](int frames) { window.SetMaxFrameRate(frames); });
    Screen::SetVerticalSync.install([&](int blanks) {
        // An open window can't let go of the screen's rhythm; it can draw in every second beat.
        window.SetBeats(blanks);
        if (window.handle()) return;
        QSurfaceFormat format = window.requestedFormat();
        format.setSwapInterval(std::min(blanks, 1));
        window.setFormat(format);
    });
    Screen::Capture.install([&](const QString& file, int scale) {
        const QImage picture = window.grabWindow();
        return !picture.isNull() && picture.scaled(picture.size() * std::max(1, scale)).save(file);
    });
    Screen::SetCursor.install([&](const QString& picture) {
        const QPixmap pixmap = QPixmap::fromImage(Assets::Pixels(Assets::FindSprite(picture)));
        pixmap.isNull() ? window.unsetCursor() : window.setCursor(QCursor(pixmap, 0, 0));
    });
}

Machine::~Machine() {
    Markup::OpenWebAddress.install({});
    Desktop::ShowFolder.install({});
    Desktop::ReadClipboard.install({});
    Desktop::WriteClipboard.install({});
    Screen::Size.install({});
    Screen::DotsPerInch.install({});
    Screen::CurrentMode.install({});
    Screen::Modes.install([&] {
        std::vector<DisplayMode> modes;
        const DisplayMode whole = Screen::CurrentMode();
        for (const QSize size : {QSize(1280, 720), QSize(1366, 768), QSize(1600, 900), QSize(1920, 1080),
                                 QSize(2560, 1440), QSize(3840, 2160)}) {
            const bool fits = size.width() <= whole.size.width() && size.height() <= whole.size.height();
            if (fits && size != whole.size) modes.push_back({size, whole.refreshRate});
        }
        modes.push_back(whole);
        return modes;
    });
    Screen::Modes.install({});
    Screen::SetMode.install({});
    Screen::SetMaxFrameRate.install({});
    Screen::SetVerticalSync.install({});
    Screen::Capture.install({});
    Screen::SetCursor.install({});
}
