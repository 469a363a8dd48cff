// Pictures for the screens.
#pragma once

#include <QQuickImageProvider>

// image://icon/NAME/RRGGBB: one of the style's line drawings in a colour, as sharp as its place needs.
class IconProvider : public QQuickImageProvider {
  public:
    explicit IconProvider(const QString& folder) : QQuickImageProvider(Image), folder_(folder) {}
    QImage requestImage(const QString& id, QSize* size, const QSize& requestedSize) override;

  private:
    QString folder_;
};

// image://picture/PATH: a packaged picture. A path that names nothing gives an empty one. Flags/France is the
// flag of a mod when one brings it; a country without a flag has that of nobody.
class PictureProvider : public QQuickImageProvider {
  public:
    PictureProvider() : QQuickImageProvider(Image) {}
    QImage requestImage(const QString& path, QSize* size, const QSize& requestedSize) override;
};
