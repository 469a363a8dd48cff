#include "app/smooth_edges.h"

#include <QOffscreenSurface>
#include <QOpenGLContext>
#include <QOpenGLFunctions>
#include <QWindow>

namespace {

constexpr int kSamples = 4;

bool HasGraphicsCard() {
    QOffscreenSurface surface;
    surface.create();
    QOpenGLContext context;
    if (!surface.isValid() || !context.create() || !context.makeCurrent(&surface)) return false;
    const auto* text = reinterpret_cast<const char*>(context.functions()->glGetString(GL_RENDERER));
    const QByteArray name = QByteArray(text).toLower();
    context.doneCurrent();
    const char* const kProcessors[] = {"llvmpipe", "softpipe", "swrast", "swiftshader", "software", "gdi"};
    return !name.isEmpty() && std::none_of(std::begin(kProcessors), std::end(kProcessors),
                                           [&](const char* one) { return name.contains(one); });
}

}  // namespace

void SmoothEdges(QWindow& window) {
    if (!HasGraphicsCard()) return;
    QSurfaceFormat format = window.requestedFormat();
    format.setSamples(kSamples);
    window.setFormat(format);
}
