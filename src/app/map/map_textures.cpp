#include "app/map/map_textures.h"

#include "host/device.h"
#include "host/halved_picture.h"

#include <QOpenGLContext>
#include <QOpenGLFunctions>
#include <QQuickWindow>

#include <algorithm>
#include <bit>
#include <map>

namespace {

// A picture whose smaller copies are made by all cores. Only a graphics card is quicker: a driver that draws
// by processor first translates programs for the copies, and makes them in one thread.
class HandmadeTexture : public QSGTexture {
  public:
    HandmadeTexture(QOpenGLFunctions& graphics, QQuickWindow& window, const QImage& picture)
        : size_(picture.size()), isClear_(picture.hasAlphaChannel()) {
        graphics.glGenTextures(1, &name_);
        graphics.glBindTexture(GL_TEXTURE_2D, name_);
        // The driver is told the number of copies first, or it makes room for the largest alone and moves
        // that once the next arrives.
        const int smallest = int(std::bit_width(unsigned(std::max(picture.width(), picture.height())))) - 1;
        graphics.glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, smallest);
        QImage copy = picture;
        for (int level = 0; level == 0 || copy.width() > 1 || copy.height() > 1; ++level) {
            if (level > 0) copy = Halved(copy);
            graphics.glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA, copy.width(), copy.height(), 0, GL_BGRA,
                                  GL_UNSIGNED_BYTE, copy.constBits());
        }
        graphics.glBindTexture(GL_TEXTURE_2D, 0);
        // Qt doesn't hear of the copies, or it would make them once more.
        known_.reset(QNativeInterface::QSGOpenGLTexture::fromNative(name_, &window, size_));
    }
    ~HandmadeTexture() override {
        known_.reset();
        if (QOpenGLContext* context = QOpenGLContext::currentContext())
            context->functions()->glDeleteTextures(1, &name_);
    }
    qint64 comparisonKey() const override { return known_->comparisonKey(); }
    QRhiTexture* rhiTexture() const override { return known_->rhiTexture(); }
    QSize textureSize() const override { return size_; }
    bool hasAlphaChannel() const override { return isClear_; }
    bool hasMipmaps() const override { return true; }

  private:
    GLuint name_ = 0;
    QSize size_;
    bool isClear_;
    std::unique_ptr<QSGTexture> known_;
};

// Null where Qt has to make the copies.
QSGTexture* MakeByHand(QQuickWindow& window, const QImage& picture) {
    QOpenGLContext* const context = QOpenGLContext::currentContext();
    if (!context || context->isOpenGLES() || Device::HasGraphicsCard()) return nullptr;
    return new HandmadeTexture(*context->functions(), window, picture);
}

}  // namespace

QSGTexture* MakeTexture(QQuickWindow& window, const QImage& picture, bool hasSmallerCopies) {
    QSGTexture* texture = hasSmallerCopies ? MakeByHand(window, picture) : nullptr;
    if (!texture) {
        texture = window.createTextureFromImage(
            picture,
            (hasSmallerCopies ? QQuickWindow::TextureHasMipmaps : QQuickWindow::CreateTextureOptions()) |
                (picture.hasAlphaChannel() ? QQuickWindow::TextureHasAlphaChannel
                                           : QQuickWindow::TextureIsOpaque));
    }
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
