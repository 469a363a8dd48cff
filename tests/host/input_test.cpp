/*
 * Feeds keys, mouse and fingers into Input and checks what the game can ask about them frame by
 * frame. Events wait until Host::Frame hands them out, so a test has to feed first, run a frame
 * and then ask. A press and its release aren't merged into one frame but spread over several,
 * which keeps quick taps and clicks visible at low frame rates. Touches also work the mouse, and
 * Pointer tells the targets found under it. A focused text field changes which keys count as
 * orders.
 */
#include "host/input.h"

#include "host/controls/text_field.h"
#include "host/pointer.h"
#include "support/host.h"

#include <QStringList>

namespace {

// Writes what it hears into a list shared with other targets, so that the order between them can
// be checked too. The list must outlive the target.
class Target : public PointerTarget {
  public:
    Target(const char* name, QStringList& heard) : name_(name), heard_(heard) {}

    void OnPointerEnter() override { heard_ << name_ + " enter"; }
    void OnPointerOver() override { heard_ << name_ + " over"; }
    void OnPointerExit() override { heard_ << name_ + " exit"; }
    void OnPointerDown() override { heard_ << name_ + " down"; }
    void OnPointerUp() override { heard_ << name_ + " up"; }

  private:
    QString name_;
    QStringList& heard_;
};

using InputTest = HostTest;

}  // namespace

TEST(KeyCode, NumbersAndNamesAreThoseOfSettingsFiles) {
    const std::pair<int, const char*> keys[] = {
        {0, "None"},     {9, "Tab"},           {49, "Alpha1"},      {93, "RightBracket"}, {122, "Z"},
        {127, "Delete"}, {259, "Keypad3"},     {270, "KeypadPlus"}, {276, "LeftArrow"},   {281, "PageDown"},
        {291, "F10"},    {306, "LeftControl"}, {308, "LeftAlt"},    {324, "Mouse1"}};
    for (const auto& [number, name] : keys) EXPECT_EQ(KeyName(KeyCode(number)), name);
    // A number without a name is written as the number itself.
    EXPECT_EQ(KeyName(KeyCode(9999)), "9999");
}

TEST_F(InputTest, AQuickTapIsSeenAsPressedThenReleased) {
    Input::Press(KeyCode::F5);
    Input::Press(KeyCode::F6);
    Input::Release(KeyCode::F5);
    // F5 was pressed and released before this frame. The frame shows the press, with the key still
    // held, and the release waits for the next one.
    Host::Frame(0.1);
    EXPECT_TRUE(Input::WasPressed(KeyCode::F5));
    EXPECT_TRUE(Input::IsHeld(KeyCode::F5));
    EXPECT_FALSE(Input::WasReleased(KeyCode::F5));
    EXPECT_EQ(Input::HeldKeys(), std::vector({KeyCode::F5, KeyCode::F6}));
    Host::Frame(0.1);
    EXPECT_TRUE(Input::WasReleased(KeyCode::F5));
    EXPECT_FALSE(Input::IsHeld(KeyCode::F5));
    // WasPressed lasts a single frame, though F6 is still held.
    EXPECT_FALSE(Input::WasPressed(KeyCode::F6));
    Input::Press(KeyCode::A);
    Input::ReleaseAll();
    // Two frames are needed: one shows the press of A, the next its release.
    Host::Frame(0.1);
    Host::Frame(0.1);
    EXPECT_TRUE(Input::HeldKeys().empty());
}

// Control is let go and pressed again before any frame runs, so a look at the current modifiers
// would come too late. Each press has to carry those that were held when it was made.
TEST_F(InputTest, APressIsSeenWithTheModifiersThatWereHeldThen) {
    Input::Press(KeyCode::LeftControl);
    Input::Press(KeyCode::A);
    Input::Release(KeyCode::A);
    Input::Release(KeyCode::LeftControl);
    Input::Press(KeyCode::S);
    Input::Release(KeyCode::S);
    Input::Press(KeyCode::RightControl);
    Input::Press(KeyCode::Z);
    Input::Release(KeyCode::Z);
    Input::Release(KeyCode::RightControl);
    Input::Press(KeyCode::LeftControl);
    QStringList seen;
    for (int frame = 0; frame < 7; ++frame) {
        Host::Frame(0.5);
        for (const KeyCode key : {KeyCode::A, KeyCode::S, KeyCode::Z}) {
            // A key pressed with Control counts as commanded and not as pressed; otherwise "A"
            // would be listed beside "Control + A".
            if (Input::WasCommanded(key)) seen << "Control + " + KeyName(key);
            if (Input::WasPressed(key)) seen << KeyName(key);
        }
    }
    EXPECT_EQ(seen, QStringList({"Control + A", "S", "Control + Z"}));
    EXPECT_TRUE(Input::IsHeld(KeyCode::LeftControl));
    // Control is still held here, yet these two count as ordinary presses.
    for (const KeyCode key : {KeyCode::LeftAlt, KeyCode::Mouse0}) {
        Input::Press(key);
        Host::Frame(0.5);
        EXPECT_TRUE(Input::WasPressed(key)) << "whoever sets waypoints disengages and clicks";
    }
}

TEST_F(InputTest, WhoeverWritesGivesNoOrders) {
    TextField text;
    text.SetFocused(true);
    const auto press = [](KeyCode key) {
        Input::Press(key);
        Host::Frame(0.1);
        return Input::WasPressed(key);
    };
    // Keys that write or edit belong to the text field: they are neither pressed nor held for the
    // game.
    for (const KeyCode key : {KeyCode::P, KeyCode::Tab, KeyCode::Delete, KeyCode::KeypadPlus})
        EXPECT_FALSE(press(key) || Input::IsHeld(key));
    // Keys that write nothing get through even while a field is focused.
    for (const KeyCode key : {KeyCode::Escape, KeyCode::F5, KeyCode::Mouse1}) EXPECT_TRUE(press(key));
    EXPECT_FALSE(press(KeyCode::LeftControl)) << "no order by itself";
    Input::Press(KeyCode::S);
    // Control is released before the frame runs, but it was down when S was pressed, so S is still
    // a command.
    Input::Release(KeyCode::LeftControl);
    Host::Frame(0.1);
    EXPECT_TRUE(Input::WasCommanded(KeyCode::S)) << "saving is meant for the game";
    Input::Release(KeyCode::S);
    Host::Frame(0.1);
    for (const KeyCode key : {KeyCode::LeftControl, KeyCode::AltGr, KeyCode::S}) press(key);
    // Control together with AltGr writes a character, so it must not be taken for the command to
    // save.
    EXPECT_FALSE(Input::WasCommanded(KeyCode::S)) << "a Polish letter, as Windows tells of it";
    for (const KeyCode key : {KeyCode::LeftControl, KeyCode::AltGr, KeyCode::S}) Input::Release(key);

    text.SetFocused(false);
    Input::Release(KeyCode::P);
    Host::Frame(0.1);
    // The press of P went to the text field, so the game must not see a release without a press
    // after the focus is gone.
    EXPECT_FALSE(Input::WasReleased(KeyCode::P));
    EXPECT_TRUE(press(KeyCode::P));
}

TEST_F(InputTest, ClicksOfASlowFrameCountWhereTheyWereMade) {
    std::vector<double> clicks;
    // Three clicks at three places, with no frame between them.
    for (const double place : {10, 20, 30}) {
        Input::MoveMouse({place, 0});
        Input::Press(KeyCode::Mouse0);
        Input::Release(KeyCode::Mouse0);
    }
    Input::MoveMouse({99, 0});
    // Three presses and three releases fit into eight frames even at one event a frame.
    for (int frame = 0; frame < 8; ++frame) {
        Host::Frame(0.1);
        if (Input::WasPressed(KeyCode::Mouse0)) clicks.push_back(Input::MousePosition().x());
    }
    // While a click is handed out, MousePosition is where it was made, not where the mouse has
    // gone since. The last move to 99 arrives after the clicks.
    EXPECT_EQ(clicks, std::vector<double>({10, 20, 30}));
    EXPECT_EQ(Input::MousePosition(), QPointF(99, 0));
}

TEST_F(InputTest, TheFirstFingerPointsAndPresses) {
    Input::MoveTouch(7, {10, 10});
    Host::Frame(0.1);
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].phase, Touch::Phase::Began);
    // The first finger also presses the left mouse button.
    EXPECT_TRUE(Input::WasPressed(KeyCode::Mouse0));
    Input::MoveTouch(7, {15, 10});
    // A second finger is tracked but doesn't move the mouse, which stays with finger 7 at 15.
    Input::MoveTouch(8, {50, 50});
    Host::Frame(0.1);
    EXPECT_EQ(Input::Touches()[0].phase, Touch::Phase::Moved);
    // Movement is counted since the last frame: 15 - 10 = 5.
    EXPECT_EQ(Input::Touches()[0].movement, QPointF(5, 0));
    EXPECT_EQ(Input::MousePosition(), QPointF(15, 10));
    Input::EndTouch(7);
    Host::Frame(0.1);
    EXPECT_EQ(Input::Touches()[0].phase, Touch::Phase::Ended);
    EXPECT_TRUE(Input::WasReleased(KeyCode::Mouse0));
    Host::Frame(0.1);
    // An ended touch is shown for one frame and then dropped. Finger 8 remains, and it doesn't
    // take over the mouse button.
    EXPECT_EQ(Input::Touches().size(), 1u);
    EXPECT_FALSE(Input::IsHeld(KeyCode::Mouse0));
}

TEST_F(InputTest, AFingerThatPinchesOrMovesTheMapDoesNotTap) {
    Input::MoveTouch(1, {10, 10});
    Host::Frame(0.1);
    Input::MoveTouch(1, {15, 10});
    Host::Frame(0.1);
    // A shift of 5 is still taken for the trembling of a tap.
    EXPECT_TRUE(Input::Touches()[0].isTap);
    Input::MoveTouch(2, {90, 10});
    Host::Frame(0.1);
    Input::EndTouch(2);
    Host::Frame(0.1);
    Input::EndTouch(1);
    Host::Frame(0.1);
    ASSERT_EQ(Input::Touches().size(), 1u);
    // The second finger has already left, but having pinched once spoils the tap of the first for
    // good.
    EXPECT_FALSE(Input::Touches()[0].isTap);
    Input::MoveTouch(3, {10, 10});
    Host::Frame(0.1);
    Input::MoveTouch(3, {60, 10});
    // The long move and the lift come before the same frame, so the distance must count even if no
    // frame showed the finger moving.
    Input::EndTouch(3);
    Host::Frame(0.1);
    EXPECT_FALSE(Input::Touches()[0].isTap);
}

TEST_F(InputTest, HowLongAFingerWasDownIsNotCountedInFrames) {
    Input::MoveTouch(1, {10, 10}, 500.00);
    // The times are seconds: 500.08 - 500.00 = 0.08, or 80 milliseconds, although the frames below
    // add up to 0.8 seconds. The two frames let the start and the end each be seen.
    Input::EndTouch(1, 500.08);
    Host::Frame(0.4);
    Host::Frame(0.4);
    ASSERT_EQ(Input::Touches()[0].phase, Touch::Phase::Ended);
    EXPECT_EQ(Input::Touches()[0].HeldMilliseconds(), 80);
}

TEST_F(InputTest, AClickIsForWhatLayThereWhenItWasMade) {
    QStringList heard;
    Target aimed("aimed", heard), next("next", heard);
    bool hasMoved = false;
    // Stands for a map that moves between the click and the frame that handles it. It refers to
    // local variables and therefore has to be removed before they are gone.
    const auto id = Pointer::onFindTargets +=
        [&](QPointF, std::vector<PointerTarget*>& found) { found.push_back(hasMoved ? &next : &aimed); };
    // The targets are looked up at the moment of the press, while aimed still lies there.
    Pointer::BeginPress({10, 10});
    Input::MoveMouse({10, 10});
    Input::Press(KeyCode::Mouse0);
    hasMoved = true;
    Host::Frame(0.1);
    Input::Release(KeyCode::Mouse0);
    Host::Frame(0.1);
    // Down, over and up go to aimed through both frames although next lies there by now. The
    // search starts afresh once the button is up.
    EXPECT_EQ(heard, QStringList({"aimed enter", "aimed down", "aimed over", "aimed over", "aimed up"}));
    Host::Frame(0.1);
    EXPECT_EQ(heard.last(), "next over");
    Pointer::onFindTargets.Remove(id);
}

TEST_F(InputTest, ACounterAndTheHexUnderItHearThePointerAlike) {
    QStringList heard;
    auto counter = std::make_unique<Target>("counter", heard);
    Target hex("hex", heard);
    const auto id = Pointer::onFindTargets += [&](QPointF at, std::vector<PointerTarget*>& found) {
        // Nothing lies beyond 100, which lets the pointer leave both targets below.
        if (at.x() > 100) return;
        if (counter) found.push_back(counter.get());
        found.push_back(&hex);
    };
    Host::Frame(0.1);
    EXPECT_EQ(std::exchange(heard, {}),
              QStringList({"counter enter", "hex enter", "counter over", "hex over"}));
    Input::Press(KeyCode::Mouse0);
    Host::Frame(0.1);
    EXPECT_EQ(std::exchange(heard, {}),
              QStringList({"counter down", "hex down", "counter over", "hex over"}));
    Input::MoveMouse({200, 0});
    Input::Release(KeyCode::Mouse0);
    Host::Frame(0.1);
    // Those who heard the press also hear the release, even though the pointer has left them; the
    // exit comes first.
    EXPECT_EQ(std::exchange(heard, {}), QStringList({"counter exit", "hex exit", "counter up", "hex up"}));
    Input::MoveMouse({});
    Host::Frame(0.1);
    // Drops the second entering, so that the last check is about the frame after the counter's
    // end.
    heard.clear();
    counter.reset();
    Host::Frame(0.1);
    // The counter was destroyed under the pointer. It must not be called again, and the hex goes
    // on without a new enter.
    EXPECT_EQ(heard, QStringList("hex over"));
    Pointer::onFindTargets.Remove(id);
}
