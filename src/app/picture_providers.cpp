/*
 * Answers the picture requests of QML with images made on demand. IconProvider recolours an SVG
 * drawing and renders it at the size asked for; PictureProvider turns a path into a Sprite, reads
 * its pixels from a file or from the assets, and scales them.
 */
#include "app/picture_providers.h"

#include "base/log.h"
#include "board/sprites.h"
#include "host/assets.h"
#include "host/scaled_picture.h"

#include <QDir>
#include <QFileInfo>
#include <QImageReader>
#include <QPainter>
#include <QSvgRenderer>

namespace {

// One transparent pixel is a valid image, so QML reports no loading error for it.
QImage Nothing() {
    QImage image(1, 1, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    return image;
}

QImage ReadFile(const QString& file) {
    constexpr int kLongestSide = 4096;
    QImageReader reader(file);
    // The content decides, so a picture with the wrong suffix still loads.
    reader.setDecideFormatFromContent(true);
    return ReadUpTo(reader, kLongestSide);
}

Sprite SpriteAt(const QString& path) {
    static const QString kFlags = "Flags/";
    if (path.startsWith(kFlags)) return Utils::GetFlagSprite(path.mid(kFlags.size()));
    if (QDir::isRelativePath(path)) return Assets::FindSprite(path);
    // A mod's picture: a file, or a part of a packed sheet.
    static const QString kSheet = ".atlas/";
    const auto inside = path.indexOf(kSheet);
    if (inside < 0) return {path, path, {}};
    // "/m/a.atlas/tree" gives the sheet "/m/a.atlas" and the part "tree": the slash belongs to
    // neither.
    return {path, path.first(inside + kSheet.size() - 1), path.mid(inside + kSheet.size())};
}

}  // namespace

QImage IconProvider::requestImage(const QString& id, QSize* size, const QSize& requestedSize) {
    const QString name = id.section('/', 0, 0);
    QFile file(folder_ + '/' + name + ".svg");
    if (!file.open(QIODevice::ReadOnly)) {
        Log::Error("There is no icon " + name);
        return Nothing();
    }
    QByteArray drawing = file.readAll();
    // For "close/ffcc00" each "#fff" in the drawing becomes "#ffcc00", so the parts to be coloured
    // must be written in that short form.
    drawing.replace("#fff", '#' + id.section('/', 1).toLatin1());
    QSvgRenderer renderer(drawing);
    QImage image(requestedSize.isEmpty() ? renderer.defaultSize() : requestedSize,
                 QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    renderer.render(&painter);
    *size = image.size();
    return image;
}

QImage PictureProvider::requestImage(const QString& id, QSize* size, const QSize& requestedSize) {
    const Sprite sprite = SpriteAt(QUrl::fromPercentEncoding(id.toUtf8()));
    // The picture of an author or a player: it may be larger than any screen, and the screen that shows it
    // has to see when it can't be read.
    const bool isFile = sprite && sprite.inSheet.isEmpty() && QDir::isAbsolutePath(sprite.name);
    // Absolute paths outside a sheet are read straight from disk; other sprites come from the
    // assets.
    const QImage image = isFile ? ReadFile(sprite.file) : sprite ? Assets::Pixels(sprite) : QImage();
    if (image.isNull()) return isFile ? image : Nothing();
    *size = image.size();
    if (requestedSize.isEmpty()) return image;
    // The result fits within the size asked for: 200 by 100 asked for at 50 by 50 gives 50 by 25.
    // The size reported stays that of the unscaled picture.
    return image.scaled(requestedSize, Qt::KeepAspectRatio, Qt::SmoothTransformation);
}
