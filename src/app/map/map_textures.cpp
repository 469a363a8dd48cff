#include "app/map/map_textures.h"

#include <QQuickWindow>

#include <map>

QSGTexture* MakeTexture(QQuickWindow& window, const QImage& picture, bool hasSmallerCopies) {
    auto* texture = window.createTextureFromImage(
        picture, (hasSmallerCopies ? QQuickWindow::TextureHasMipmaps : QQuickWindow::CreateTextureOptions()) |
                     (picture.hasAlphaChannel() ? QQuickWindow::TextureHasAlphaChannel
                                                : QQuickWindow::TextureIsOpaque));
    texture->setFiltering(QSGTexture::Linear);
    if (hasSmallerCopies) texture->setMipmapFiltering(QSGTexture::Nearest);
    return texture;
}

std::shared_ptr<QSGTexture> SharedTexture(QQuickWindow& window, const QString& name,
                                          const std::function<QImage()>& picture, bool hasSmallerCopies) {
    static std::map<std::pair<QQuickWindow*, QString>, std::weak_ptr<QSGTexture>> textures;
    if (const auto known = textures.find({&window, name}); known != textures.end()) {
        if (auto texture = known->second.lock()) return texture;
    }
    std::erase_if(textures, [](const auto& one) { return one.second.expired(); });
    std::shared_ptr<QSGTexture> texture(MakeTexture(window, picture(), hasSmallerCopies));
    textures[{&window, name}] = texture;
    return texture;
}

std::shared_ptr<QSGTexture> WhiteTexture(QQuickWindow& window) {
    return SharedTexture(window, kWhiteSheet, [] {
        QImage white(4, 4, QImage::Format_RGB32);
        white.fill(Qt::white);
        return white;
    });
}
