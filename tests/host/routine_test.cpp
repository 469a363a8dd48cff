/*
 * Checks that routines started on a Living object run inside StartRoutine up to their first wait
 * and go on when Host::Frame or Host::RunFor moves the clock. Their bodies append words to the
 * fixture's heard list and Take empties it, so an expectation covers just what happened since the
 * Take before it. The counter owns the routines, delayed calls and tweens, and resetting it is how
 * the tests end them all at once.
 */
#include "host/routine.h"

#include "host/clock.h"
#include "host/living_list.h"
#include "support/host.h"

#include <QStringList>

namespace {

struct Counter : Living {
    float height = 0;
};

class RoutineTest : public HostTest {
  protected:
    // Has to stand before counter: members are destroyed in reverse order, and a routine that ends
    // with the counter may still write here through its Local.
    QStringList heard;
    std::unique_ptr<Counter> counter = std::make_unique<Counter>();

    QStringList Take() { return std::exchange(heard, {}); }
};

// Notes when it is destroyed.
struct Local {
    QStringList& heard;
    ~Local() { heard << "local gone"; }
};

// The text is taken by value because a coroutine keeps its parameters in its own frame, while a
// reference could outlive what the caller passed.
Routine Say(QStringList& heard, QString text) {
    heard << text;
    co_return;
}
Routine Walk(QStringList& heard, int steps) {
    // Lives in the coroutine frame, so it is noted both when the loop ends and when the routine is
    // stopped in the middle of a wait.
    const Local local{heard};
    for (int step = 1; step <= steps; step++) {
        heard << "step " + QString::number(step);
        co_await Seconds(0.5f);
    }
}
Routine March(QStringList& heard) {
    co_await Say(heard, "a text that is long enough to lie on the heap");
    co_await Walk(heard, 2);
    heard << "arrived";
}

}  // namespace

TEST_F(RoutineTest, RunsAtOnceUpToItsFirstWait) {
    counter->StartRoutine([this]() -> Routine {
        heard << "begins";
        co_await NextFrame();
        heard << "next frame";
        co_await EndOfFrame();
        heard << "end of frame";
        // Awaited at the end of a frame, this means the end of the following one, not the same one
        // again.
        co_await EndOfFrame();
        heard << "end of another";
    });
    EXPECT_EQ(Take(), QStringList("begins"));
    Host::Frame(0.1);
    EXPECT_EQ(Take(), QStringList({"next frame", "end of frame"}));
    Host::Frame(0.1);
    EXPECT_EQ(Take(), QStringList("end of another"));
}

TEST_F(RoutineTest, WaitsForGameTimeRealTimeAndConditions) {
    bool isReady = false;
    const auto wait = [&](const char* name, auto makeWait) {
        counter->StartRoutine([this, name, makeWait]() -> Routine {
            co_await makeWait();
            heard << name;
        });
    };
    wait("game", [] { return Seconds(1); });
    wait("real", [] { return RealSeconds(1); });
    wait("condition", [&isReady] { return Until([&isReady] { return isReady; }); });
    // Game time now runs at half speed: after 0.9 s it stands at 0.45 and after 1 s at 0.5. The
    // next 0.9 s bring it to 0.95, the halt adds nothing, and the last 0.1 s at full speed carries
    // it past 1.
    Clock::SetTimeScale(0.5f);
    Host::RunFor(0.9);
    EXPECT_EQ(Take(), QStringList());
    Host::RunFor(0.1);
    EXPECT_EQ(Take(), QStringList("real"));
    isReady = true;
    Host::RunFor(0.9);
    EXPECT_EQ(Take(), QStringList("condition"));
    Clock::SetTimeScale(0);
    Host::RunFor(5);
    EXPECT_EQ(Take(), QStringList());
    Clock::SetTimeScale(1);
    Host::RunFor(0.1);
    EXPECT_EQ(Take(), QStringList("game"));
}

TEST_F(RoutineTest, AwaitsAnotherRoutineWithoutLosingAFrame) {
    const RunningRoutine march = counter->StartRoutine(March(heard));
    EXPECT_EQ(Take(), QStringList({"a text that is long enough to lie on the heap", "step 1"}));
    // Step 2 comes at 0.5 s. The wait behind it ends at 1 s, and March resumes in that same frame.
    Host::RunFor(1);
    EXPECT_EQ(Take(), QStringList({"step 2", "local gone", "arrived"}));
    EXPECT_FALSE(march.IsRunning());
}

TEST_F(RoutineTest, EndsWithItsOwnerOrWhenStopped) {
    RunningRoutine march = counter->StartRoutine(March(heard));
    counter->StartRoutine(March(heard));
    Take();
    march.Stop();
    EXPECT_EQ(Take(), QStringList("local gone"));
    // Stopping twice has no effect: the one "local gone" heard below comes from the second march.
    march.Stop();
    counter.reset();
    EXPECT_EQ(Take(), QStringList("local gone"));
    Host::RunFor(2);
    EXPECT_EQ(Take(), QStringList());
}

TEST_F(RoutineTest, MayEndItsOwnOwner) {
    counter->StartRoutine([this]() -> Routine {
        const Local local{heard};
        co_await NextFrame();
        // The routine is running while its owner goes, so its frame can only be destroyed at the
        // next wait. The captured this is the fixture, which is still there.
        counter.reset();
        heard << "goes on to its next wait";
        co_await NextFrame();
        heard << "never";
    });
    Host::RunFor(1);
    EXPECT_EQ(Take(), QStringList({"goes on to its next wait", "local gone"}));
}

TEST_F(RoutineTest, AnErrorEndsOnlyTheRoutineThatMadeIt) {
    errors.Expect("no such file");
    const RunningRoutine fails = counter->StartRoutine([]() -> Routine {
        co_await NextFrame();
        throw std::runtime_error("no such file");
    });
    const RunningRoutine other = counter->StartRoutine(Walk(heard, 9));
    Host::RunFor(0.1);
    EXPECT_FALSE(fails.IsRunning());
    EXPECT_TRUE(other.IsRunning());
    counter.reset();
}

TEST_F(RoutineTest, DelayedCallsAreFoundByTheirName) {
    counter->CallLater("retreat", 1, [this] { heard << "retreat"; });
    counter->CallLater("overrun", 0.5f, [this] {
        heard << "overrun";
        counter->CallLater("again", 0, [this] { heard << "again"; });
    });
    counter->CallLater("cancelled", 0.5f, [this] { heard << "cancelled"; });
    counter->CancelCall("cancelled");
    EXPECT_TRUE(counter->IsCallPending("overrun"));
    EXPECT_FALSE(counter->IsCallPending("cancelled"));
    // One long frame passes both due times. The calls run by due time, 0.5 before 1, not in the
    // order they were added, and the one added meanwhile waits for the next frame.
    Host::Frame(2);
    EXPECT_EQ(Take(), QStringList({"overrun", "retreat"}));
    EXPECT_FALSE(counter->IsCallPending("overrun"));
    Host::Frame(0.1);
    EXPECT_EQ(Take(), QStringList("again"));
    counter->CallLater("never", 0, [this] { heard << "never"; });
    counter.reset();
    Host::Frame(1);
    EXPECT_EQ(Take(), QStringList());
}

TEST_F(RoutineTest, WithoutAWindowTheClockJumpsToWhatIsDueNext) {
    counter->CallLater("late", 3600, [this] { heard << "late"; });
    counter->CallLater("early", 60, [this] { heard << "early"; });
    EXPECT_TRUE(Host::RunUntil([this] { return heard.size() == 1; }, 3));
    EXPECT_EQ(heard, QStringList("early"));
    // The clock went to the nearest due call and not on to 3600.
    EXPECT_NEAR(Clock::Time(), 60, 0.1);
    EXPECT_TRUE(Host::RunUntil([this] { return heard.size() == 2; }, 3));
    EXPECT_FALSE(Host::RunUntil([] { return false; }, 3));
}

TEST_F(RoutineTest, HandlesReadAsNoneOnceTheObjectHasEnded) {
    LivingList<Counter> counters;
    Counter& first = counters.Make();
    const Handle<Counter> handle = &first;
    EXPECT_EQ(handle.get(), &first);
    Tween(first, first.height, 10, 1);
    counters.Remove(first, 0.5f);
    EXPECT_FALSE(handle);
    EXPECT_FALSE(Handle<Counter>(&first));
    const Handle<Counter> second = &counters.Make();  // takes the slot of the first
    EXPECT_TRUE(second);
    EXPECT_FALSE(handle);
    // The tween goes on although the handle is none: 0.3 of the way from 0 to 10 is 3. After 0.6 s
    // the fade of 0.5 s is over and only the second counter is left.
    Host::RunFor(0.3);
    EXPECT_NEAR(first.height, 3, 0.01);  // the first counter is still drawn as it fades
    Host::RunFor(0.3);
    EXPECT_EQ(counters.objects().size(), 1u);
}

TEST_F(RoutineTest, AStopwatchCountsRealTime) {
    Stopwatch watch;
    Clock::SetTimeScale(0);
    Host::RunFor(0.1);
    // A new stopwatch stands still until Restart.
    EXPECT_EQ(watch.ElapsedMilliseconds(), 0);
    watch.Restart();
    Host::RunFor(0.3);
    EXPECT_EQ(watch.ElapsedMilliseconds(), 300);
    watch.Restart();
    EXPECT_EQ(watch.ElapsedMilliseconds(), 0);
}
