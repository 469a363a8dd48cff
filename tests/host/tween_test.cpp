/*
 * Checks the easing curves by themselves, then tweens that change a Marker's members, or call a
 * function, while Host::RunFor moves the clock. The marker owns its tweens, so deleting it ends
 * them without calling onDone.
 */
#include "host/tween.h"

#include "host/clock.h"
#include "support/host.h"

namespace {

struct Marker : Living {
    QVector3D position;
    QColor color = Qt::black;
    float angle = 0;
};

class TweenTest : public HostTest {
  protected:
    std::unique_ptr<Marker> marker = std::make_unique<Marker>();
};

}  // namespace

TEST(Ease, FollowsTheCurveOfItsName) {
    const struct {
        Ease ease;
        float quarter, half;
    } cases[] = {
        {Ease::Linear, 0.25f, 0.5f},
        {Ease::OutSine, 0.38268f, 0.70711f},
        {Ease::InOutSine, 0.14645f, 0.5f},
        {Ease::OutQuad, 0.4375f, 0.75f},
        {Ease::InCubic, 0.015625f, 0.125f},
        {Ease::OutCubic, 0.578125f, 0.875f},
        {Ease::InQuart, 0.00390625f, 0.0625f},
        {Ease::OutQuint, 0.7627f, 0.96875f},
        {Ease::InExpo, 0.00552f, 0.03125f},
        {Ease::OutExpo, 0.82322f, 0.96875f},
        {Ease::InBack, -0.06414f, -0.0877f},
        {Ease::OutBack, 0.81741f, 1.0877f},
        {Ease::OutElastic, 0.91161f, 1.01563f},
    };
    for (const auto& one : cases) {
        EXPECT_NEAR(Eased(one.ease, 0.25f), one.quarter, 1e-4) << int(one.ease);
        EXPECT_NEAR(Eased(one.ease, 0.5f), one.half, 1e-4) << int(one.ease);
        // The ends are compared exactly, because a tween has to start and land on its values. The
        // bare formula 2^(10x - 10) of InExpo would give about 0.001 at 0.
        EXPECT_EQ(Eased(one.ease, 0), 0);
        EXPECT_EQ(Eased(one.ease, 1), 1);
    }
}

TEST_F(TweenTest, MovesMembersFromWhereTheyAreWhenTheDelayIsOver) {
    int done = 0;
    Tween(*marker, marker->position, {4, 0, 0}, 1, {.delay = 1, .onDone = [&] { done++; }});
    Tween(*marker, marker->color, Qt::white, 2);
    Host::RunFor(0.5);
    // The start is read when the delay ends, at 1 s. At 1.5 s the marker is halfway from 2 to 4,
    // at 3; a start read at once would give 2.
    marker->position = {2, 0, 0};
    Host::RunFor(1);
    EXPECT_NEAR(marker->position.x(), 3, 0.01);
    EXPECT_NEAR(marker->color.redF(), 0.75, 0.01);
    EXPECT_EQ(done, 0);
    Host::RunFor(0.5);
    EXPECT_EQ(marker->position, QVector3D(4, 0, 0));
    EXPECT_EQ(marker->color, QColor(Qt::white));
    EXPECT_EQ(done, 1);
}

TEST_F(TweenTest, ACancelledTweenStopsWhereItIsAndIsNotDone) {
    int done = 0;
    const TweenOptions options{.onDone = [&] { done++; }};
    const TweenId turn = Tween(*marker, marker->angle, 10, 1, options);
    Host::RunFor(0.5);
    CancelTween(turn);
    Host::RunFor(1);
    EXPECT_NEAR(marker->angle, 5, 0.01);
    // The first tween deletes its object, which ends the second one too.
    Tween(
        *marker, 0, [&](float) { marker.reset(); }, options);
    // Would raise done at its first step, so the 0 below shows that it never ran after the marker
    // was deleted.
    Tween(*marker, 0, [&](float) { done++; });
    Host::RunFor(1);
    EXPECT_FALSE(marker);
    EXPECT_EQ(done, 0);
}

TEST_F(TweenTest, RunsWithoutEndOrWhileTheGameStands) {
    Tween(*marker, marker->angle, 360, 5, {.isEndless = true});
    Host::RunFor(6);
    // After one full turn in 5 s it begins again, and 1 s of the next turn is 360 / 5 = 72
    // degrees.
    EXPECT_NEAR(marker->angle, 72, 0.1);
    Clock::SetTimeScale(0);
    Tween(*marker, marker->position, {1, 0, 0}, 1, {.isRealTime = true});
    Host::RunFor(1);
    EXPECT_NEAR(marker->angle, 72, 0.1);
    EXPECT_EQ(marker->position.x(), 1);
}
