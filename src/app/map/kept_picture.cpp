#include "app/map/kept_picture.h"

#include "host/device.h"

#include <QQmlProperty>
#include <QQuickWindow>
#include <QSGTexture>
#include <QSGTextureProvider>

KeptPicture::KeptPicture(QQuickItem* parent) : QQuickItem(parent) {
    const auto hear = [this](QQuickWindow* window) {
        if (window)
            connect(window, &QQuickWindow::afterSynchronizing, this, &KeptPicture::Calm,
                    Qt::DirectConnection);
    };
    connect(this, &QQuickItem::windowChanged, this, hear);
    hear(window());
}

void KeptPicture::SetPixels(const QSize& pixels) {
    if (std::exchange(pixels_, pixels) == pixels) return;
    QQmlProperty(this, "layer.textureSize").write(pixels);
    QQmlProperty(this, "layer.smooth").write(Device::HasGraphicsCard() || !IsPixelForPixel());
    QQmlProperty(this, "layer.enabled").write(!pixels.isEmpty());
    Q_EMIT pixelsChanged();
}

// A picture of just the size at which it is shown needs no smoothing, which costs the processor a third of
// the work.
bool KeptPicture::IsPixelForPixel() const {
    const QSizeF shown =
        mapRectToScene(boundingRect()).size() * (window() ? window()->effectiveDevicePixelRatio() : 1);
    return std::abs(shown.width() - pixels_.width()) < 0.01 &&
           std::abs(shown.height() - pixels_.height()) < 0.01;
}

// When a kept picture changes, Qt asks for another frame after the one that draws it anew: the whole window
// would be drawn twice each time. Called by the thread that draws, while the main thread waits.
void KeptPicture::Calm() {
    QSGTextureProvider* provider = isTextureProvider() ? textureProvider() : nullptr;
    QSGTexture* texture = provider ? provider->texture() : nullptr;
    if (!texture || !parentItem() || std::exchange(calmed_, texture) == texture) return;
    for (QQuickItem* item : parentItem()->childItems())
        disconnect(texture, SIGNAL(updateRequested()), item, SLOT(update()));
}
