// Pictures of the map as the renderer takes them.
#pragma once

#include <QImage>
#include <QSGTexture>
#include <QString>

#include <functional>
#include <memory>

class QQuickWindow;

// With smaller copies the picture looks smooth from far away, too.
QSGTexture* MakeTexture(QQuickWindow& window, const QImage& picture, bool hasSmallerCopies = true);
// All maps of a window, large and small, show the same pictures.
std::shared_ptr<QSGTexture> SharedTexture(QQuickWindow& window, const QString& name,
                                          const std::function<QImage()>& picture,
                                          bool hasSmallerCopies = true);
// A white texture, for triangles of plain colours.
constexpr char kWhiteSheet[] = "white";
std::shared_ptr<QSGTexture> WhiteTexture(QQuickWindow& window);
