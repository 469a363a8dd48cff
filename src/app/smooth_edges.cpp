/*
 * Asks for multisampled drawing if the machine's OpenGL renderer counts as a graphics card. Its
 * name is read through a short-lived context on an offscreen surface, before the window has drawn
 * anything.
 */
#include "app/smooth_edges.h"

#include "host/device.h"

#include <QOffscreenSurface>
#include <QOpenGLContext>
#include <QOpenGLFunctions>
#include <QWindow>

namespace {

constexpr int kSamples = 4;

// The window knows its device only from its first frame on.
QString GraphicsDevice() {
    QOffscreenSurface surface;
    surface.create();
    QOpenGLContext context;
    if (!surface.isValid() || !context.create() || !context.makeCurrent(&surface)) return {};
    const QString name = reinterpret_cast<const char*>(context.functions()->glGetString(GL_RENDERER));
    context.doneCurrent();
    return name;
}

}  // namespace

void SmoothEdges(QWindow& window) {
    const QString device = GraphicsDevice();
    if (device.isEmpty() || !Device::IsGraphicsCard(device)) return;
    // Starts from the requested format so that its other settings are kept.
    QSurfaceFormat format = window.requestedFormat();
    format.setSamples(kSamples);
    window.setFormat(format);
}
