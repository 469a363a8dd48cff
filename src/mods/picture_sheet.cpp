/*
 * Scales a list of picture files to the width their kind and quality call for and packs them into
 * one atlas, whose file name is a hash of what went into it. The constructor settles that name;
 * Prepare then either finds the atlas on the disk or gives the work to a pool thread. That thread
 * shares its progress through two atomics, and the sheet's other fields are constant.
 */
#include "mods/picture_sheet.h"

#include "base/files.h"
#include "base/hash.h"
#include "host/atlas.h"
#include "host/scaled_picture.h"
#include "mods/mods_manager.h"

#include <QDateTime>
#include <QDir>
#include <QImageReader>
#include <QSet>
#include <QThreadPool>

#include <cmath>

namespace {

constexpr double kMostPixels = 32e6;  // of a picture as its author made it
constexpr int kSheetPixels = 2048 * 2048;
constexpr int kFlagSize = 128;
constexpr int kSteepest = 4;  // times as high as wide

// Quality 0, 1 and 2 give units half, once and twice their base width, but tiles a quarter, half
// and the whole of theirs.
int WidthOf(PictureKind kind, int quality) {
    using M = ModsManager;
    switch (kind) {
        case PictureKind::Unit:
            return quality == 0 ? M::MODDED_UNITS_SIZE / 2 : M::MODDED_UNITS_SIZE * (quality == 2 ? 2 : 1);
        case PictureKind::Tile:
            return M::MODDED_TILES_SIZE >> std::clamp(2 - quality, 0, 2);
        case PictureKind::Hero:
            return M::MODDED_HEROES_SIZE;
        case PictureKind::Flag:
            break;
    }
    return kFlagSize;
}

// Flags are halved until they are small enough.
QSize HalvedFlag(QSize flag) {
    // For 300 by 200, 300 / 128 is 2.34 and its logarithm 1.23, so two halvings give 75 by 50. At
    // 128 or below the logarithm is zero or negative and the flag stays as it is.
    const double tooLarge = double(std::max(flag.width(), flag.height())) / kFlagSize;
    const int halvings = std::max(0, int(std::ceil(std::log2(tooLarge))));
    return {std::max(1, flag.width() >> halvings), std::max(1, flag.height() >> halvings)};
}

QImage Read(const QString& file, PictureKind kind, int quality) {
    QImageReader reader(file);
    reader.setDecideFormatFromContent(true);
    if (reader.format() != "png" && reader.format() != "jpeg") return {};
    // Asked before the pixels are decoded, so a picture that is too large is turned away cheaply.
    const QSize size = PictureSheet::SizeOf(kind, reader.size(), quality);
    if (size.isEmpty()) return {};
    return ReadScaled(reader, size);
}

// Size and time of change stand for the content, which isn't read here. The order of the pictures
// counts too.
QString FileFor(const std::vector<PictureSheet::Picture>& pictures, int width) {
    constexpr int kVersion = 3;  // rises when sheets come out otherwise, so that older ones are made anew
    QString state = QString::number(kVersion) + '\n' + QString::number(width);
    for (const PictureSheet::Picture& picture : pictures) {
        const QFileInfo file(picture.file);
        state += '\n' + picture.name + '\n' + picture.file + '\n' + QString::number(file.size()) + '\n' +
                 QString::number(file.lastModified().toMSecsSinceEpoch());
    }
    return PictureSheet::Folder() + '/' + Sha256(state.toUtf8()).first(12).toHex() + ".atlas";
}

}  // namespace

QSize PictureSheet::SizeOf(PictureKind kind, QSize original, int quality) {
    // Multiplied as doubles, since 50000 by 50000 would overflow an int.
    if (original.isEmpty() || double(original.width()) * original.height() > kMostPixels) return {};
    if (kind == PictureKind::Flag) return HalvedFlag(original);
    const int width = WidthOf(kind, quality);
    const float height = float(width) / float(original.width()) * float(original.height());
    if (height > float(kSteepest * width)) return {};
    return {width, std::max(1, int(std::nearbyint(height)))};
}

int PictureSheet::Room(PictureKind kind, int quality) {
    const int width = WidthOf(kind, quality);
    // Counts each picture as a square: a width of 256 gives room for 64.
    return kSheetPixels / (width * width);
}

QString PictureSheet::Folder() {
    return Files::DataFolder() + "/Cache/Mod pictures";
}

// The file name is made from this->pictures, as the parameter has been moved from by then. The
// header must go on declaring pictures before file.
PictureSheet::PictureSheet(PictureKind kind, std::vector<Picture> pictures, int quality)
    : kind(kind),
      pictures(std::move(pictures)),
      file(FileFor(this->pictures, WidthOf(kind, quality))),
      quality_(quality) {}

void PictureSheet::Prepare(const std::shared_ptr<PictureSheet>& sheet) {
    if (Atlas::load(sheet->file)) {
        sheet->done_ = int(sheet->pictures.size());
        sheet->isReady_ = true;
        return;
    }
    QThreadPool::globalInstance()->start([waiting = std::weak_ptr(sheet)] {
        AtlasWriter writer;
        QSet<QString> names;
        for (size_t i = 0;; ++i) {
            // Held for one picture at a time, so an abandoned sheet ends the work at the next
            // round and nothing is written.
            const auto sheet = waiting.lock();
            if (!sheet) return;
            if (i == sheet->pictures.size()) {
                QDir().mkpath(Folder());
                writer.write(sheet->file);  // a failure shows when the sheet is looked for
                // Set after the writing, so whoever sees it doesn't meet a half-written file.
                sheet->isReady_ = true;
                return;
            }
            const auto& [file, name] = sheet->pictures[i];
            const QImage picture = Read(file, sheet->kind, sheet->quality_);
            // Of several pictures with one name the first that can be read wins. Those left out
            // are still counted as done, so the count reaches the total.
            if (!picture.isNull() && !names.contains(name)) {
                writer.add(name, picture);
                names << name;
            }
            ++sheet->done_;
        }
    });
}
