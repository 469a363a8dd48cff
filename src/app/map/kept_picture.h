// An item that is drawn into a picture, of any size, and drawn anew only when its content changes. Without a
// size it is drawn like any other item.
#pragma once

#include <QQuickItem>
#include <QSize>

class KeptPicture : public QQuickItem {
    Q_OBJECT
    Q_PROPERTY(QSize pixels READ pixels WRITE SetPixels NOTIFY pixelsChanged)

  public:
    explicit KeptPicture(QQuickItem* parent = nullptr);

    QSize pixels() const { return pixels_; }
    void SetPixels(const QSize& pixels);

  Q_SIGNALS:
    void pixelsChanged();

  private:
    bool IsPixelForPixel() const;
    void Calm();

    QSize pixels_;
    const void* calmed_ = nullptr;
};
