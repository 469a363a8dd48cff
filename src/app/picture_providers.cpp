#include "app/picture_providers.h"

#include "host/assets.h"
#include "view/atlas.h"

#include <QDir>
#include <QFile>
#include <QPainter>
#include <QSvgRenderer>

namespace {

QImage Nothing() {
    QImage image(1, 1, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    return image;
}

}  // namespace

QImage IconProvider::requestImage(const QString& id, QSize* size, const QSize& requestedSize) {
    const QString name = id.section('/', 0, 0);
    QFile file(folder_ + '/' + name + ".svg");
    if (!file.open(QIODevice::ReadOnly)) {
        qWarning("There is no icon %s", qPrintable(name));
        return Nothing();
    }
    QByteArray drawing = file.readAll();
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
    const QString path = QDir::cleanPath(id);
    if (path.startsWith("..") || QDir::isAbsolutePath(path)) return Nothing();
    QImage image;
    if (const Sprite sprite = Assets::FindSprite(path)) {
        const auto sheet = Atlas::load(sprite.file);
        image = sheet ? sheet->picture(sprite.name) : QImage(sprite.file);
        // A picture of a sheet, such as atlas/Summer/City.
    } else if (const auto atlas = Atlas::load(folder_ + '/' + path.section('/', 0, -2) + ".atlas")) {
        image = atlas->picture(path.section('/', -1));
    } else {
        image.load(folder_ + '/' + path);
    }
    if (image.isNull()) return Nothing();
    *size = image.size();
    if (requestedSize.isEmpty()) return image;
    return image.scaled(requestedSize, Qt::KeepAspectRatio, Qt::SmoothTransformation);
}
