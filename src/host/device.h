// The machine that the game runs on. The window installs what it knows better than the defaults.
#pragma once

#include "ports/port.h"

#include <QRectF>
#include <QSize>

#include <vector>

struct DisplayMode {
    QSize size;  // in pixels
    float refreshRate = 60;

    bool operator==(const DisplayMode&) const = default;
};

namespace Screen {

inline Port<QSize()> Size{"Screen::Size", [] { return QSize(1920, 1080); }};  // the window's, in pixels
inline Port<float()> PixelRatio{"Screen::PixelRatio", [] { return 1.0f; }};   // more on sharper screens
inline Port<float()> DotsPerInch{"Screen::DotsPerInch", [] { return 96.0f; }};
// Where nothing is hidden by a notch or rounded corners: pixels from the lower left.
inline Port<QRectF()> SafeArea{"Screen::SafeArea", [] { return QRectF(QPointF(), Size()); }};
inline Port<DisplayMode()> CurrentMode{"Screen::CurrentMode", [] { return DisplayMode{Size()}; }};
inline Port<std::vector<DisplayMode>()> Modes{"Screen::Modes", [] { return std::vector{CurrentMode()}; }};
inline Port<void(QSize size, bool isFullScreen)> SetMode{"Screen::SetMode"};
inline Port<void(int frames)> SetMaxFrameRate{"Screen::SetMaxFrameRate"};  // a second
inline Port<void(int blanks)> SetVerticalSync{"Screen::SetVerticalSync"};  // 0 for none
// Writes what is seen into a PNG file, at so many times its size.
inline Port<bool(const QString& file, int scale)> Capture{"Screen::Capture"};
// An empty path gives back the system's own pointer.
inline Port<void(const QString& picture)> SetCursor{"Screen::SetCursor"};

}  // namespace Screen

namespace Device {

QString UniqueId();  // the same at every start; a hash, so that it doesn't give away the machine's own number
QString SystemLanguage();  // as "en" or "zh-Hans"
QString Platform();        // as "linux" or "winnt"
QString OperatingSystem();
QString Model();
int MemoryMegabytes();
bool IsHandheld();  // a phone or a tablet
QString ProgramVersion();
inline Port<QString()> GraphicsDevice{"Device::GraphicsDevice"};
bool IsGraphicsCard(const QString& name);  // false when the processor draws
bool HasGraphicsCard();

}  // namespace Device
