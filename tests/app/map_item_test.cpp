#include "app/map/map_item.h"

#include "host/device.h"
#include "host/input.h"
#include "support/host.h"
#include "support/world.h"

#include <QQuickWindow>

namespace {

class StillCamera : public Camera {
  public:
    QSizeF PictureSize() const override { return {400, 300}; }
};

}  // namespace

class MapItemTest : public HostTest {
  protected:
    MapItemTest() {
        ports.Install(Device::GraphicsDevice, [] { return QString("llvmpipe"); });
        map.setSize(camera.PictureSize());
        map.SetCamera(&camera);
    }
    // Paints so many hexes; gives the width in pixels at which the land is drawn after that.
    int Paint(int hexes) {
        Input::MoveMouse(Input::MousePosition() + QPointF(30, 0));
        Host::Frame(0.02);
        for (size_t i = 0; i < size_t(hexes); ++i) board.hexes()[i].SetSprite();
        return Width();
    }
    int Width() {
        Q_EMIT camera.frameDone();
        return qobject_cast<KeptPicture*>(map.childItems().front())->pixels().width();
    }

    PortInstallations ports;
    World world{20, 20};
    Board board{world.map()};
    StillCamera camera;
    QQuickWindow window;
    MapItem map{window.contentItem()};
};

TEST_F(MapItemTest, BroadStrokesAreDrawnCoarselyUntilTheHandRests) {
    EXPECT_EQ(Paint(100), 400);  // without a press, as by a tool
    Input::Press(KeyCode::Mouse0);
    EXPECT_EQ(Paint(1), 400);
    EXPECT_EQ(Paint(100), 200);
    EXPECT_EQ(Paint(0), 200);  // the mouse moves over hexes that are painted already
    Host::RunFor(0.2);
    EXPECT_EQ(Width(), 400);
    Input::Release(KeyCode::Mouse0);
}
