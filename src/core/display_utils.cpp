/*
 * Tells screens about the device, takes screenshots, and writes figures and sizes as text for the
 * player. The functions keep no state of their own: they work from their arguments and from what
 * the host layer reports, so no order of calls is needed. Both texts for received data build on
 * the two helpers at the top, which fix one decimal and work out the percentage. A failure is
 * logged and then shown in a dialog (screenshots) or answered with 0 (folder sizes).
 */
#include "core/display_utils.h"

#include "base/files.h"
#include "base/log.h"
#include "core/core_helpers.h"
#include "host/controls/dropdown.h"
#include "host/device.h"
#include "host/pointer.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"

#include <QDateTime>
#include <QDir>
#include <QDirIterator>

#include <cmath>

namespace {

QString OneDecimal(double value) {
    return QString::number(value, 'f', 1);
}
double Percentage(int64_t received, int64_t total) {
    // A total of 0 or less, such as one that isn't known yet, gives 0 instead of a division by
    // zero. Otherwise 50 of 200 gives 25.
    return total < 1 ? 0 : double(received) / double(total) * 100;
}

}  // namespace

namespace Utils {

double DeviceDiagonalSizeInInches() {
    const QSize size = Screen::Size();
    return std::hypot(size.width(), size.height()) / double(Screen::DotsPerInch());
}

bool IsTablet() {
    const QSize size = Screen::Size();
    const int longer = std::max(size.width(), size.height()), shorter = std::min(size.width(), size.height());
    // The division is in whole numbers, so the test asks whether the longer side is less than
    // twice the shorter. 2048 x 1536 gives 1 and passes; 2400 x 1080 gives 2 and is a phone,
    // however large.
    return DeviceDiagonalSizeInInches() > 6.5 && longer / std::max(1, shorter) < 2;
}

bool IsPointerOverUIObject() {
    return Pointer::IsOverInterface();
}

void MakeScreenshot() {
    const QString folder = Files::DataFolder() + "/Screenshots/";
    const QString name =
        "Screenshot_" + QDateTime::currentDateTime().toString("yyyy-MM-dd_HH-mm-ss") + ".png";
    if (!QDir().mkpath(folder) || !Screen::Capture(folder + name, 3)) {
        Log::Error("The screenshot could not be written: " + folder + name);
        Dialogs::ShowMessage(Translate("error-screenshot not written"), 2);
    }
}

int GetIndexByName(const Dropdown& dropdown, const QString& name) {
    return GetIndexByLocalizedName(name, dropdown.options());
}

int GetIndexByLocalizedName(const QString& value, const QStringList& list) {
    // `indexOf` gives -1 for a text that isn't in the list, which becomes 0. Callers can't tell
    // this from a match at the first place, and an empty list gives 0 as well.
    return std::max(0, int(list.indexOf(value)));
}

QString GetManpowerForUI(int32_t manpower) {
    // Widened before `abs`, since the lowest 32-bit number has no positive counterpart in 32 bits.
    const int64_t size = std::abs(int64_t(manpower));
    const bool isMillions = size > 1'000'000;
    // Fewer decimals as the figure grows: 950 gets three, 1,234 two, 12,345 one and 250,000 none.
    // Exactly 1,000,000 still counts in thousands; above it the unit is millions, with two
    // decimals again.
    const int decimals = isMillions ? 2 : size < 1'000 ? 3 : size < 10'000 ? 2 : size < 100'000 ? 1 : 0;
    const float shown = Truncate(float(manpower) / (isMillions ? 1'000'000.0f : 1'000.0f), decimals);
    return InFigures(double(shown)) + (isMillions ? " M" : " K");
}

QString GetSizeInMB(const QByteArray& bytes) {
    return LocalizationManager::GetCultureInfo().toString(double(bytes.size()) / MB, 'f', 2) + " MB";
}

double GetDirectorySize(const QString& path) {
    const QFileInfo folder(path);
    if (!folder.isDir()) {
        Log::Error("Directory not found: " + path);
        return 0;
    }
    if (!folder.isReadable()) {
        Log::Error("Access denied: " + path + " → it may not be read.");
        return 0;
    }
    double size = 0;
    // Hidden files and those in subfolders count too.
    for (QDirIterator files(path, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
         files.hasNext();) {
        size += double(files.nextFileInfo().size());
    }
    return size / MB;
}

AudioType GetAudioType(const QString& extension) {
    return extension == ".mp3"   ? AudioType::Mpeg
           : extension == ".wav" ? AudioType::Wav
           : extension == ".ogg" ? AudioType::OggVorbis
                                 : AudioType::Unknown;
}

QString FormatReceivedTotal(int64_t received, int64_t total, bool addPercentage) {
    // The total alone picks the unit, so both figures share it and the text doesn't change units
    // while data arrives.
    const bool isLarge = double(total) >= MB;
    const QString unit = isLarge ? " MB" : " KB";
    const double divisor = isLarge ? MB : KB;
    const QString text =
        OneDecimal(double(received) / divisor) + unit + " / " + OneDecimal(double(total) / divisor) + unit;
    return addPercentage ? text + QString(" (%1%)").arg(Percentage(received, total), 0, 'f', 0) : text;
}

QString FormatReceivedTotalBoth(int64_t received, int64_t total) {
    const auto both = [&](double divisor, const char* unit) {
        return OneDecimal(double(received) / divisor) + unit + " / " + OneDecimal(double(total) / divisor) +
               unit;
    };
    return both(KB, " KB") + " (" + both(MB, " MB") + ") (" +
           QString::number(Percentage(received, total), 'f', 0) + "%)";
}

}  // namespace Utils
