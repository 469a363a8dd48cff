/*
 * Drives the game's QML screens through a real GameWindow: the tests send it mouse, key, touch and
 * wheel events and then look at the control models, the focus or what Input reports. For single
 * controls, Show builds a screen from a snippet of QML that is tied to the models in TestPanel;
 * other tests load whole scenes. Settle lets Qt deliver its events, while Host::Frame and
 * Host::RunFor advance the game, so a test must call the one its check depends on. What the game
 * hears through Input is looked up after a frame.
 */
#include "app/game_window.h"
#include "app/player_input.h"
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_layout.h"
#include "folders.h"
#include "host/before_next_scene.h"
#include "host/component.h"
#include "host/controls/controls.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/key_label.h"
#include "i18n/phrases.h"
#include "menus/main_menu.h"
#include "menus/settings_menu.h"
#include "ports/dialogs.h"
#include "ports/map_camera.h"
#include "support/host.h"
#include "support/world.h"
#include "ui/battle/game/hand_over.h"
#include "ui/battle/news/chat_box.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/story/end_panel.h"
#include "ui/canvas_rescaler.h"
#include "ui/dialogs.h"
#include "view/camera_go.h"
#include "view/drawn_counters.h"

#include <QDirIterator>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QTest>
#include <QWheelEvent>

#include <gtest/gtest.h>
#include <optional>

// Holds the models behind the controls. Show hands it to the QML as panel, so a snippet ties a
// control to its model with model: panel.button, and the test works on the same object from C++.
class TestPanel : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    CONTROL(Toggle, toggle)
    CONTROL(Slider, slider)
    CONTROL(TextField, field)
    CONTROL(Dropdown, dropdown)
    CONTROL(UIWindowController, window)
    CONTROL(ScrollView, scroll)
};

class ScreensTest : public HostTest {
  protected:
    // Earlier tests may have changed the shared settings, so they are reset before the window is
    // shown. The window must be active, or no item gains the active focus that brings it the keys.
    void SetUp() override {
        PlayerSettings::Reset();  // with tooltips
        window.show();
        window.requestActivate();
        Settle();
    }
    // The items must go before the engine in window, which is destroyed after TearDown. Only the
    // latest screen is deleted: a test that calls Show twice has to own the first one itself.
    // Without any Show this deletes null, which does nothing.
    void TearDown() override { delete screen; }

    // One round may post events that only a later one handles, hence ten rounds of up to 10 ms.
    static void Settle() {
        for (int i = 0; i < 10; ++i) QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    }

    void Show(const QByteArray& controls) {
        QQmlComponent component(window.engine());
        // The Column sets the controls below each other, and Place names them by their index in
        // it. The URL names no file that is read: it only gives the base from which "style" and
        // the screens' own types are found.
        component.setData(
            "import QtQuick\nimport \"style\"\nColumn { required property QtObject panel\n" + controls + "}",
            QUrl::fromLocalFile(SOURCE_FOLDER "/screens/test.qml"));
        screen = qobject_cast<QQuickItem*>(
            component.createWithInitialProperties({{"panel", QVariant::fromValue(&panel)}}));
        ASSERT_TRUE(screen) << component.errorString().toStdString();
        screen->setParentItem(window.rootObject()->findChild<QQuickItem*>("panels"));
        Settle();
    }
    // Takes x and y as shares of the item's size: 0.5, 0.5 is its middle and 0, 0.5 the middle of
    // its left edge. The result is in the window's coordinates, as Mouse needs it.
    QPointF Place(int child, double x, double y) const {
        const QQuickItem* item = screen->childItems().at(child);
        return item->mapToScene({item->width() * x, item->height() * y});
    }
    static const QQuickItem* Find(const QQuickItem& item, const Control& control) {
        // An item without such a property yields null, which never equals a control's address, so
        // the search goes on into its children.
        if (item.property("model").value<Control*>() == &control) return &item;
        for (const QQuickItem* child : item.childItems()) {
            if (const QQuickItem* found = Find(*child, control)) return found;
        }
        return nullptr;
    }
    // below is added before the mapping and so counts in the item's own units, which grow with the
    // interface's scale. Offsets added to the result of Place are in the window's coordinates.
    void Click(const Control& control, double below = 0) {
        const QQuickItem* item = Find(*window.rootObject(), control);
        ASSERT_TRUE(item);
        Click(item->mapToScene(item->boundingRect().center() + QPointF(0, below)));
    }
    // Qt tells the button that caused an event apart from those held after it. A press has the
    // left one in both, a release only as the cause and a move only as held, so a move sent from
    // here is a drag.
    void Mouse(QEvent::Type type, QPointF at) {
        const Qt::MouseButton button = type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton;
        QMouseEvent event(type, at, at, at, button,
                          type == QEvent::MouseButtonRelease ? Qt::NoButton : Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &event);
    }
    void Click(QPointF at) {
        Mouse(QEvent::MouseButtonPress, at);
        Mouse(QEvent::MouseButtonRelease, at);
        Settle();
    }
    // Key and text are separate: a TextField writes the text, so a test may type letters with
    // Qt::Key_unknown, while Space, Return and the arrows are known by their key.
    void Press(int key, const QString& text = {}) {
        QKeyEvent down(QEvent::KeyPress, key, Qt::NoModifier, text),
            up(QEvent::KeyRelease, key, Qt::NoModifier, text);
        QCoreApplication::sendEvent(&window, &down);
        QCoreApplication::sendEvent(&window, &up);
        Settle();
    }

    // Members are destroyed in reverse order, so the models outlive the window whose QML is tied
    // to them.
    TestPanel panel;
    GameWindow window{{800, 600}};
    QQuickItem* screen = nullptr;
};

TEST_F(ScreensTest, AllFilesCanBeLoaded) {
    for (QDirIterator files(SOURCE_FOLDER "/screens", {"*.qml"}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();) {
        const QString file = files.next();
        // The other screens use these two.
        if (file.endsWith("/Style.qml") || file.endsWith("/Desk.qml")) continue;
        // This compiles a file without creating its items. It finds wrong syntax and unknown
        // types; names that fail only when a binding runs are left to the last test.
        QQmlComponent component(window.engine(), QUrl::fromLocalFile(file));
        EXPECT_TRUE(component.isReady()) << component.errorString().toStdString();
    }
}

TEST_F(ScreensTest, PointerAndKeysWorkTheModels) {
    panel.dropdown.SetOptions({"Finland", "Norway", "Sweden"});
    panel.field.filter = TextField::WholeNumber;
    panel.slider.SetRange(0, 10, true);
    Show(
        "Button { model: panel.button; text: \"Buy\" }"
        "Toggle { model: panel.toggle }"
        "Slider { model: panel.slider }"
        "TextField { model: panel.field }"
        "Dropdown { model: panel.dropdown }");
    int bought = 0;
    panel.button.onClick = [&] { ++bought; };

    Click(Place(0, 0.5, 0.5));
    Press(Qt::Key_Space, " ");  // the click left the keys to the map
    EXPECT_EQ(bought, 1);
    panel.button.SetFocused(true);
    Press(Qt::Key_Space, " ");
    EXPECT_EQ(bought, 2);
    Click(Place(0, 0, 0.5) - QPointF(3, 0));  // a finger may press a little beside the button
    EXPECT_EQ(bought, 3);
    panel.button.SetInteractable(false);
    Click(Place(0, 0.5, 0.5));
    EXPECT_EQ(bought, 3);

    Click(Place(1, 0.2, 0.5));
    EXPECT_TRUE(panel.toggle.value());

    Click(Place(2, 0.5, 0.5));
    EXPECT_EQ(panel.slider.value(), 5);
    panel.slider.SetFocused(true);
    Press(Qt::Key_Right);
    EXPECT_EQ(panel.slider.value(), 6);

    for (const double x : {0.5, 0.7}) {  // also where the field has the keyboard already
        Click(Place(3, x, 0.5));
        EXPECT_TRUE(TextField::IsTyping());
    }
    for (const char* key : {"4", "x", "2"}) Press(Qt::Key_unknown, key);
    EXPECT_EQ(panel.field.value(), "42");
    // Leaving the field on submit sends the 7 below elsewhere, so the value stays 42.
    panel.field.onSubmit = [&](const QString&) { panel.field.SetFocused(false); };
    Press(Qt::Key_Return, "\r");
    Press(Qt::Key_unknown, "7");
    EXPECT_EQ(panel.field.value(), "42");
    Click(Place(3, 0.5, 0.5));
    Click({790, 590});
    EXPECT_FALSE(TextField::IsTyping());
    // A field that is hidden while it has the keyboard must let go of it, or IsTyping would stay
    // true with no field to write in.
    panel.field.SetFocused(true);
    panel.field.SetVisible(false);
    EXPECT_FALSE(TextField::IsTyping());
    panel.field.SetVisible(true);
    Settle();

    Click(Place(4, 0.5, 0.5));
    Click(Place(4, 0.5, 0.5) + QPointF(0, 90));  // the second line of the list
    EXPECT_EQ(panel.dropdown.text(), "Norway");
    panel.dropdown.SetFocused(true);
    for (const int key : {Qt::Key_Return, Qt::Key_Down, Qt::Key_Return}) Press(key);
    EXPECT_EQ(panel.dropdown.text(), "Sweden");
}

TEST_F(ScreensTest, ArrowKeysWalkThroughAPageThatFollowsThem) {
    panel.dropdown.SetOptions({"Finland", "Norway"});
    // Only 60 of the content's 400 pixels can be seen, and the spacer alone is 200 high. The
    // toggle starts out of sight, and the page has to scroll for the last check to hold.
    Show(
        "ArrowKeys { width: 300; height: 60; ScrollArea { anchors.fill: parent; contentHeight: 400; Column {"
        "Dropdown { model: panel.dropdown; width: 250 }"
        "Button { model: panel.button; width: 100; x: 150 }"
        "Item { width: 1; height: 200 }"
        "Toggle { model: panel.toggle; width: 50 } } } }");
    const double top = Place(0, 0, 0).y();
    Press(Qt::Key_Down);
    EXPECT_TRUE(panel.dropdown.focused());
    Press(Qt::Key_Down);
    EXPECT_TRUE(panel.button.focused());
    EXPECT_EQ(panel.dropdown.text(), "Finland") << "a closed list lets the keys pass";
    Press(Qt::Key_Down);
    EXPECT_TRUE(panel.toggle.focused());
    const QQuickItem* toggle = window.activeFocusItem();
    EXPECT_LT(toggle->mapToScene({0, toggle->height()}).y(), top + 60);
}

TEST_F(ScreensTest, APageTakesSeveralLines) {
    // The line break counts as one of the six characters: a, b, the break, c, d and e fill the
    // field, and f is dropped.
    panel.field.SetLimit(6);
    Show("TextPage { model: panel.field }");
    Click(Place(0, 0.5, 0.5));
    Press(Qt::Key_unknown, "ab");
    Press(Qt::Key_Return, "\r");
    Press(Qt::Key_unknown, "cdef");
    EXPECT_EQ(panel.field.value(), "ab\ncde");
}

TEST_F(ScreensTest, AWindowIsMovedByItsHeadingAndCloses) {
    panel.window.SetTitle("Reserve");
    panel.window.SetRect({100, 100, 300, 200});
    Show("Item { width: 800; height: 600; WindowFrame { model: panel.window } }");
    Mouse(QEvent::MouseButtonPress, {150, 130});
    // Ten steps of 10 by 5 move the frame by 100 by 50, from 100, 100 to 200, 150. Nothing may be
    // lost to the distance that a drag needs to begin.
    for (int step = 1; step <= 10; ++step) Mouse(QEvent::MouseMove, QPointF(150 + step * 10, 130 + step * 5));
    Mouse(QEvent::MouseButtonRelease, {250, 180});
    EXPECT_EQ(panel.window.rect(), QRectF(200, 150, 300, 200));
    Settle();
    Click({475, 177});
    EXPECT_FALSE(panel.window.visible());
}

TEST_F(ScreensTest, AScrolledAreaFollowsItsModelAndLeadsIt) {
    Show("ScrollArea { view: panel.scroll; width: 200; height: 100; contentHeight: 300 }");
    QQuickItem* area = screen->childItems().at(0);
    // The content can move by 300 - 100 = 200 pixels. Half of that is 100, and a contentY of 200
    // is the end, so the value is 1.
    panel.scroll.SetValue(0.5f);
    EXPECT_EQ(area->property("contentY"), 100);
    area->setProperty("contentY", 200);
    EXPECT_EQ(panel.scroll.value(), 1);
}

TEST_F(ScreensTest, TheHostHearsThePlayerAndKnowsWhereTheInterfaceLies) {
    Show("Button { model: panel.button; width: 100 }");
    Mouse(QEvent::MouseButtonPress, {50, 20});
    QKeyEvent key(QEvent::KeyPress, Qt::Key_Plus, Qt::NoModifier, "+");
    QCoreApplication::sendEvent(&window, &key);
    Host::Frame(0.01);
    // Input counts the height from the bottom of the window: 600 - 20 = 580.
    EXPECT_EQ(Input::MousePosition(), QPointF(50, 580));
    EXPECT_TRUE(Input::WasPressed(KeyCode::Mouse0) && Input::WasPressed(KeyCode::Plus));
    EXPECT_TRUE(Pointer::IsOverInterface());
    Mouse(QEvent::MouseButtonRelease, {400, 300});
    Host::Frame(0.01);
    EXPECT_TRUE(Input::WasReleased(KeyCode::Mouse0));
    EXPECT_TRUE(Pointer::IsOverInterface()) << "the press began there";
    // One frame later the release is past, and the pointer rests at 400, 300, where there is no
    // interface.
    Host::Frame(0.01);
    EXPECT_FALSE(Pointer::IsOverInterface());

    Mouse(QEvent::MouseButtonPress, {400, 300});
    Host::Frame(0.01);
    EXPECT_FALSE(Pointer::IsOverInterface());
    Mouse(QEvent::MouseButtonRelease, {400, 700});
    Host::Frame(0.01);
    EXPECT_TRUE(Pointer::IsOverInterface()) << "let go outside the window";
    Mouse(QEvent::MouseButtonPress, {400, 300});
    Host::Frame(0.01);
    QEvent away(QEvent::FocusOut);
    QCoreApplication::sendEvent(&window, &away);
    Host::Frame(0.01);
    EXPECT_TRUE(Pointer::IsOverInterface()) << "it was no click";
}

TEST_F(ScreensTest, APointerBesideTheWindowIsAtItsEdge) {
    PlayerInput input;
    input.Hear(QEvent(QEvent::Leave), window);
    const auto isHeard = [&](QPoint at) {
        QCursor::setPos(window.position() + at);
        input.LookForMouse(window);
        Host::Frame(0.01);
        return Input::IsMouseHere();
    };
    EXPECT_TRUE(isHeard({200, 700}));
    // The point lies 100 pixels below the window's lower edge. It is drawn in to the last row,
    // 599, which is 1 when counted from the bottom.
    EXPECT_EQ(Input::MousePosition(), QPointF(200, 1));
    EXPECT_FALSE(isHeard({200, 300})) << "another window lies there";
    EXPECT_TRUE(isHeard({200, 5000})) << "thrown onto another screen";

    // Wayland goes on telling where the mouse was seen last.
    const auto isThrown = [&](QPoint from, QPoint to) {
        for (const QPoint at : {from, to}) {
            const QPointF onScreen = window.position() + at;
            input.Hear(QMouseEvent(QEvent::MouseMove, at, onScreen, Qt::NoButton, {}, {}), window);
        }
        input.Hear(QEvent(QEvent::Leave), window);
        return isHeard(to);
    };
    // The last move covered 200 pixels and ended 200 short of the right edge, which counts as
    // having gone beyond it; x is then held at 799. A move of 10 pixels in the middle, as further
    // below, does not count.
    EXPECT_TRUE(isThrown({400, 300}, {600, 300}));
    EXPECT_EQ(Input::MousePosition(), QPointF(799, 300));
    input.Hear(QEvent(QEvent::FocusIn), window);
    EXPECT_FALSE(isHeard({600, 300})) << "he has been elsewhere with it";
    EXPECT_FALSE(isThrown({400, 300}, {410, 300})) << "another window has come to lie above";

    EXPECT_TRUE(isThrown({400, 300}, {600, 300}));
    const QEventPoint finger(1, QEventPoint::Pressed, {798, 300}, {});
    input.Hear(QTouchEvent(QEvent::TouchBegin, nullptr, {}, {finger}), window);
    EXPECT_FALSE(isHeard({600, 300})) << "he goes on with his finger";
    input.Hear(QEvent(QEvent::TouchCancel), window);
}

TEST_F(ScreensTest, ADoubleClickIsForTheScreenThatGotItsFirstPress) {
    Show("Button { model: panel.button; width: 200; height: 60 }");
    int clicks = 0;
    panel.button.onClick = [&] { ++clicks; };
    const QPointF at = Place(0, 0.5, 0.5);
    Click(at);
    Click(at);
    EXPECT_EQ(clicks, 2);
    // This click hides the button's screen. A quick second press at the same place then meets the
    // bare map and must not count there.
    panel.button.onClick = [&] { screen->setVisible(false); };
    Click(at);
    Host::RunFor(0.2);  // a press and a release take a frame each
    const auto reachesTheMap = [&] {
        Mouse(QEvent::MouseButtonPress, at);
        Host::Frame(0.01);
        const bool isHeld = Input::IsHeld(KeyCode::Mouse0);
        Mouse(QEvent::MouseButtonRelease, at);
        Host::Frame(0.01);
        return isHeld;
    };
    EXPECT_FALSE(reachesTheMap());
    EXPECT_TRUE(reachesTheMap()) << "the next press does";

    // The hook on PlaceAt lets the test move the map under a resting pointer. Two quick presses
    // both count as long as the place beneath them stays the same; once the map has moved by three
    // rows, the second is dropped.
    QPointF underPointer;
    MapCamera::PlaceAt.install([&](QPointF) { return underPointer; });
    EXPECT_TRUE(reachesTheMap());
    EXPECT_TRUE(reachesTheMap());
    underPointer = {0, 3 * HexLayout::kRowStep};  // the camera has glided on
    EXPECT_FALSE(reachesTheMap());
    // The hook refers to underPointer, a local variable, so it must not stay installed after the
    // test.
    MapCamera::PlaceAt.install({});
}

#ifdef Q_OS_LINUX  // each system numbers the keys' places its own way
TEST_F(ScreensTest, LettersOfOtherAlphabetsCountByTheirPlace) {
    // Each entry has the letter that the layout writes, the number of the key's place and the code
    // expected. The Russian Ц lies where an English keyboard has W, so it has to work as W.
    const std::tuple<QChar, quint32, KeyCode> keys[] = {{u'Ц', 25, KeyCode::W},
                                                        {u'Ф', 38, KeyCode::A},
                                                        {u'Ъ', 35, KeyCode::RightBracket},
                                                        {u'Ζ', 52, KeyCode::Z}};
    for (const auto& [letter, place, code] : keys) {
        QKeyEvent key(QEvent::KeyPress, letter.unicode(), Qt::NoModifier, place, letter.unicode(), 0, letter);
        QCoreApplication::sendEvent(&window, &key);
        Host::Frame(0.01);
        EXPECT_TRUE(Input::WasPressed(code)) << place;
    }
}

TEST_F(ScreensTest, AKeyIsWhatIsWrittenOnItOnceThePlayerHasGivenItSomethingToDo) {
    const auto written = [](int sign) { return KeyCode(kOtherLetters + sign); };
    const struct {
        // key is what Qt reports and place the number of the key's position; usual is the code it
        // counts as at first, own the one it counts as once a setting names it.
        int key;
        quint32 place;
        KeyCode usual, own;
        const char* name;
    } keys[] = {{0xd6, 47, KeyCode::Semicolon, written(0xd6), "Ö"},   // German
                {0xc9, 11, KeyCode::Alpha2, written(0xc9), "É"},      // French, as the next
                {'&', 10, KeyCode::Alpha1, KeyCode::Ampersand, "&"},  // the digit needs Shift
                {'$', 35, KeyCode::RightBracket, KeyCode::Dollar, "$"},
                {'-', 15, KeyCode::Minus, KeyCode::Minus, "-"},  // "-" has a task of its own
                // On the Czech keyboard the digit has a task too.
                {'+', 10, KeyCode::Alpha1, KeyCode::Plus, "+"},
                {Qt::Key_Dead_Circumflex, 49, KeyCode::BackQuote, KeyCode::Caret, "^"}};
    PlayerSettings& settings = PlayerSettings::Instance();
    const auto press = [&](int key, quint32 place) {
        Host::Frame(0.01);  // the last key is released
        for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
            QKeyEvent event(type, key, Qt::NoModifier, place, 0, 0);
            QCoreApplication::sendEvent(&window, &event);
        }
        Host::Frame(0.01);
    };
    for (const auto& [key, place, usual, own, name] : keys) {
        press(key, place);
        EXPECT_TRUE(Input::WasPressed(usual)) << name;
        // From here on a task is bound to the sign, so the same press has to count as own instead
        // of usual.
        settings.Undo = own;
        press(key, place);
        EXPECT_TRUE(Input::WasPressed(own)) << name;
        EXPECT_EQ(KeyLabel(own), name);
        // Undo gets its other key back, or the sign would keep its task while the next ones are
        // tested; & and + even share the place 10.
        settings.Undo = KeyCode::U;
    }
    // For Czech the game sets "=" itself, so the player must have chosen "+".
    settings.Language = GameLanguages::CZ;
    press('+', 10);
    EXPECT_TRUE(Input::WasPressed(KeyCode::Plus));
}
#endif

TEST_F(ScreensTest, EscapeClosesAnOpenListBeforeThePanelAroundIt) {
    panel.dropdown.SetOptions({"Finland", "Norway"});
    Show("Dropdown { model: panel.dropdown }");
    Click(Place(0, 0.5, 0.5));
    // The first Escape closes the list and stays hidden from the game; the second finds no open
    // list and goes to the game.
    for (const bool isForTheGame : {false, true}) {
        QKeyEvent key(QEvent::KeyPress, Qt::Key_Escape, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &key);
        Host::Frame(0.01);
        EXPECT_EQ(Input::WasPressed(KeyCode::Escape), isForTheGame);
    }
}

TEST_F(ScreensTest, AListClosesAlsoWhenItsChoiceBringsOthers) {
    panel.dropdown.SetOptions({"1280 x 720", "1366 x 768"});
    panel.dropdown.onValueChanged = [&](int) {
        panel.dropdown.SetOptions({"1280 x 720", "1366 x 768", "1600 x 900"});
    };
    Show("Dropdown { model: panel.dropdown }");
    Click(Place(0, 0.5, 0.5));
    for (const int line : {1, 0}) Click(Place(0, 0.5, 0.5) + QPointF(0, 45 + 45 * line));
    EXPECT_EQ(panel.dropdown.value(), 1);
}

TEST_F(ScreensTest, ASortedListChoosesWhatItsLinesName) {
    panel.dropdown.comesBefore = ComesBefore;
    // The list shows Keine, Deutschland, Mongolei, though the options came in another order. Line
    // numbers and option numbers differ, so a choice must be traced back to the option it names.
    panel.dropdown.SetOptions({"Keine", "Mongolei", "Deutschland"});
    Show("Dropdown { model: panel.dropdown }");
    Click(Place(0, 0.5, 0.5));
    Click(Place(0, 0.5, 0.5) + QPointF(0, 90));  // the second line
    EXPECT_EQ(panel.dropdown.text(), "Deutschland");
    panel.dropdown.SetFocused(true);
    for (const int key : {Qt::Key_Return, Qt::Key_Down, Qt::Key_Return}) Press(key);
    EXPECT_EQ(panel.dropdown.text(), "Mongolei");
}

TEST_F(ScreensTest, ListsAndMessagesLieAbovePanelsAlsoLateInTheEvening) {
    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.1);
    auto& settings = *Scenes::Root().Find<SettingsMenu>();
    settings.Show();
    Settle();
    // If each opening raised the panel by one more level, it would in time climb above the lists
    // and messages. So many openings would show that.
    for (int opening = 0; opening < 10'000; ++opening) {
        for (const bool shown : {false, true}) window.stage().Show(&settings, shown);
    }

    Dropdown& list = settings.rows[0].list();
    list.SetOptions({"Finland", "Norway", "Sweden"});
    // The first row's list gets foreign options, so its own handler must not take the chosen
    // number for a setting.
    list.onValueChanged = [](int) {};
    Click(list);
    Click(list, 90);  // the second line
    EXPECT_EQ(list.text(), "Norway");

    // The list is left open, so the message has to lie above it for its button to be reached.
    Click(list);
    Dialogs::ShowMessage("Saved", Dialogs::kUntilRead);
    Settle();
    Click(Scenes::Root().Find<MessageBoxGO>()->close_button);
    Host::RunFor(0.1);
    EXPECT_FALSE(Scenes::Root().Find<MessageBoxGO>());
}

TEST_F(ScreensTest, LettersLeadToAChoice) {
    panel.dropdown.SetOptions({"Irak", "İtalya", "United Kingdom", "United States"});
    Show("Dropdown { model: panel.dropdown }");
    // The space belongs to the search and takes no choice by itself, since only "united s" tells
    // the States from the Kingdom. The plain letters "it" have to find İtalya with its dotted
    // capital.
    for (const auto& [letters, choice] : {std::pair("united s\r", "United States"), {"it\r", "İtalya"}}) {
        Click(Place(0, 0.5, 0.5));
        for (const QChar letter : QString(letters)) {
            const int key = letter == '\r' ? int(Qt::Key_Return) : letter.toUpper().unicode();
            QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier, letter);
            QCoreApplication::sendEvent(&window, &press);
        }
        EXPECT_EQ(panel.dropdown.text(), choice);
    }
}

TEST_F(ScreensTest, AnOpenListShowsTheWholeChoiceThatLettersLeadTo) {
    // The choice stands behind forty others and is far wider than the dropdown's 90 pixels, so the
    // list must scroll to it and give it enough room.
    QStringList options(40, "Finland");
    options << "United Kingdom of Great Britain and Northern Ireland";
    panel.dropdown.SetOptions(options);
    Show("Dropdown { model: panel.dropdown; width: 90 }");
    Click(Place(0, 0.5, 0.5));
    Press(Qt::Key_U, "u");
    const auto items = screen->findChildren<QQuickItem*>();
    const auto list =
        std::ranges::find_if(items, [](auto* item) { return item->inherits("QQuickListView"); });
    ASSERT_NE(list, items.end());
    const auto* choice = (*list)->property("currentItem").value<QQuickItem*>();
    EXPECT_TRUE((*list)->boundingRect().contains(choice->mapRectToItem(*list, choice->boundingRect())));
    // truncated is a property of Text; a part without it yields false.
    for (const QQuickItem* part : choice->childItems())
        EXPECT_FALSE(part->property("truncated").toBool()) << choice->width();
}

TEST_F(ScreensTest, OneKeyAnswersOneThingOnly) {
    // The control is gone before the key has been dealt with, and still the press must not be
    // passed on to the game.
    panel.button.onClick = [this] { panel.button.SetVisible(false); };
    panel.field.onSubmit = [this](const QString&) { panel.field.SetVisible(false); };
    Show(
        "TextField { model: panel.field }"
        "Button { model: panel.button; text: \"Start\" }"
        "ArrowKeys { visible: false; width: 10; height: 10; Keys.onReturnPressed: {} }");
    // Sends Return and tells whether the game heard it. The release gets a frame of its own, so
    // the next call starts with the key up.
    const auto isForTheGame = [&] {
        QKeyEvent key(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, "\r"),
            release(QEvent::KeyRelease, Qt::Key_Return, Qt::NoModifier, "\r");
        QCoreApplication::sendEvent(&window, &key);
        Host::Frame(0.01);
        const bool isHeard = Input::WasPressed(KeyCode::Return);
        QCoreApplication::sendEvent(&window, &release);
        Host::Frame(0.01);
        return isHeard;
    };
    panel.field.SetFocused(true);
    EXPECT_FALSE(isForTheGame()) << "it has ended the writing";
    panel.button.SetFocused(true);
    EXPECT_FALSE(isForTheGame());
    EXPECT_TRUE(isForTheGame());
    // The hidden item has a handler that would take Return if it were asked.
    screen->childItems().at(2)->forceActiveFocus();
    EXPECT_TRUE(isForTheGame()) << "nothing that is hidden takes keys";
}

TEST_F(ScreensTest, AKeyThatIsHeldWritesNothingIntoAFieldThatOpens) {
    int submitted = 0;
    panel.field.onSubmit = [&](const QString&) { ++submitted; };
    Show("Button { model: panel.button; text: \"End the turn\" } TextField { model: panel.field }");
    // All these events carry the same time. Some systems report a held key as a release and a
    // press in one moment, without the mark for repeats, and the field has to recognise that too.
    const auto tell = [&](QEvent::Type type, int key, bool isRepeated) {
        QKeyEvent event(type, key, Qt::NoModifier, key == Qt::Key_T ? "t" : "\r", isRepeated);
        event.setTimestamp(7);
        QCoreApplication::sendEvent(&window, &event);
        Settle();
    };
    for (const int key : {Qt::Key_T, Qt::Key_Return}) {
        panel.button.SetFocused(true);
        tell(QEvent::KeyPress, key, false);
        panel.field.SetFocused(true);
        tell(QEvent::KeyPress, key, true);
        tell(QEvent::KeyRelease, key, false);
        tell(QEvent::KeyPress, key, false);  // in the same moment: the key is still held
        EXPECT_EQ(panel.field.value(), "");
    }
    EXPECT_EQ(submitted, 0);
    // A key first pressed within the field does repeat: one press and one repeat give two letters.
    tell(QEvent::KeyPress, Qt::Key_T, false);
    tell(QEvent::KeyPress, Qt::Key_T, true);
    EXPECT_EQ(panel.field.value(), "tt");
}

TEST_F(ScreensTest, ThePasswordAfterAWrongOneTakesItsPlace) {
    panel.field.SetMasked(true);
    Show("TextField { model: panel.field }");
    panel.field.SetFocused(true);
    for (const char* key : {"a", "b", "\r", "c"}) Press(*key == '\r' ? Qt::Key_Return : Qt::Key_unknown, key);
    EXPECT_EQ(panel.field.value(), "c");
}

TEST_F(ScreensTest, TheKeyboardStaysOnTheSheetThatHandsOver) {
    World world(6, 4);
    world.nation("Poland").town("Warsaw", 4, 2).nation("France").town("Paris", 2, 2);
    Scenes::Load(Scene::Game);
    Host::RunFor(0.1);
    BriefingPanel::instance->Start();
    HandOverPanel::instance->Show();
    Settle();
    int onSheet = 0;
    for (int i = 0; i < 8; ++i) {
        Press(Qt::Key_Tab);
        // Climbs from the focused item until one says isAlone, which marks the sheet; null at the
        // end means that the focus has left it.
        const QQuickItem* item = window.activeFocusItem();
        while (item && !item->property("isAlone").toBool()) item = item->parentItem();
        onSheet += item != nullptr;
    }
    EXPECT_EQ(onSheet, 8);
}

TEST_F(ScreensTest, WhoeverWritesAsTheWarEndsGoesOnAndNobodyElseBelow) {
    // First the player is writing in the chat as the war ends, then somewhere else. Both rounds
    // start with "Wh" in an open chat, so the letter a shows whether the chat still takes keys.
    for (const bool writes : {true, false}) {
        World world(6, 4);
        world.nation("Poland").town("Warsaw", 4, 2).nation("France").town("Paris", 2, 2);
        Scenes::Load(Scene::Game);
        Host::RunFor(0.1);
        BriefingPanel::instance->Start();
        GameData::Instance().isPBEM = true;  // in games by turns the chat is open to all
        ChatBox& chat = *ChatBox::instance;
        chat.ManageChatBox();
        chat.chat_inputfield.SetValue("Wh");
        (writes ? chat.chat_inputfield : panel.field).SetFocused(true);  // or the field for a save's name
        Settle();
        EndPanel::instance->EndTheGame(GameOutcomes::DEFEAT, true);
        Settle();
        Press(Qt::Key_A, "a");
        EXPECT_EQ(chat.chat_inputfield.value(), writes ? "Wha" : "Wh");
        EXPECT_EQ(chat.shown(), writes);
        Press(Qt::Key_Escape, "");
        Host::RunFor(0.1);
        EXPECT_FALSE(chat.shown());
    }
}

TEST_F(ScreensTest, ADozenTurnsOfTheWheelGoFromTheFarthestViewToTheNearest) {
    World world(30, 20);
    world.nation("Poland").town("Warsaw", 4, 4).nation("France").town("Paris", 9, 4);
    Scenes::Load(Scene::Game);
    Host::RunFor(0.1);
    BriefingPanel::instance->Start();
    CameraGO& camera = *CameraGO::instance;
    camera.SetZoom(100);
    std::vector<int> sizes;
    const QPointF at(400, 300);
    Mouse(QEvent::MouseMove, at);
    // The limit of 50 ends the loop if the camera stops before it reaches 5.5.
    while (camera.orthographicSize > 5.5f && sizes.size() < 50) {
        QWheelEvent turn(at, at, {}, {0, 120}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(&window, &turn);
        // The camera glides, so it gets time to come to rest before its size is noted.
        Host::RunFor(0.8);
        sizes.push_back(int(std::lround(camera.orthographicSize)));
    }
    // At a factor of 0.8, twelve turns leave 0.069 of the size and fourteen 0.044.
    EXPECT_TRUE(sizes.size() >= 12 && sizes.size() <= 14) << sizes.size();
    // The sizes are rounded to whole numbers, so small ones stray from 0.8: 6 after 7 gives 0.857,
    // just within 0.06.
    for (size_t i = 2; i < sizes.size(); ++i) {
        EXPECT_NEAR(float(sizes[i]) / float(sizes[i - 1]), 0.8f, 0.06f) << "each notch feels alike";
    }
}

TEST_F(ScreensTest, ABattleOpensCloseEnoughForMarksThatGrowWithTheInterface) {
    World world(30, 20);
    world.nation("Poland").town("Warsaw", 4, 4).nation("France").town("Paris", 9, 4);
    PlayerSettings::Instance().UIScale = 1.5f;
    Scenes::Load(Scene::Game);
    Host::RunFor(0.1);
    // orthographicSize is half the height of the view in units of the map, so this gives pixels
    // per unit. A counter has to be 60 pixels wide at a scale of 1, and so 90 at 1.5.
    const double pixels = window.height() / 2.0 / double(CameraGO::instance->orthographicSize);
    EXPECT_NEAR(CounterWidth() * pixels, 60 * 1.5, 0.1);
}

TEST_F(ScreensTest, AComponentBringsTheScreenOfItsName) {
    Scenes::Load(Scene::MainMenu);
    Host::Frame(0.01);
    auto* start = Scenes::Root().Find<MainMenu>();
    // A QPointer turns null when its item is deleted, which the last check relies on.
    const QPointer<QQuickItem> shown = window.stage().ScreenOf(start);
    ASSERT_TRUE(shown && shown->isVisible());
    EXPECT_EQ(shown->size() * window.stage().scale(), QSizeF(800, 600));
    // The screen is laid out in units that the stage's scale enlarges to fill the window. With
    // this setting the scale is 1.2, which leaves 666.7 units across.
    PlayerSettings::Instance().UIScale = 1;
    CanvasRescaler::RescaleCanvases();
    EXPECT_EQ(shown->width(), 800 / 1.2) << "the player's own size of the interface";
    start->Hide();
    EXPECT_FALSE(shown->isVisible());
    start->Show();
    start->Destroy();
    Host::Frame(0.01);
    EXPECT_FALSE(shown);
}

TEST_F(ScreensTest, TooltipAppearsTowardsTheMiddle) {
    panel.button.SetTooltip("Buys the unit");
    Show("Button { model: panel.button; text: \"Buy\" }");
    Mouse(QEvent::MouseMove, Place(0, 0.5, 0.5));
    Settle();
    EXPECT_EQ(window.stage().tooltips.text(), "Buys the unit");
}

TEST_F(ScreensTest, AFingerThatRestsReadsAndPressesNothing) {
    panel.button.SetTooltip("Buys the unit");
    int presses = 0;
    panel.button.onClick = [&] { ++presses; };
    Show("Button { model: panel.button; text: \"Buy\" }");
    QPointingDevice* screenPanel = QTest::createTouchDevice();
    const QPoint place = Place(0, 0.5, 0.5).toPoint();
    // Reads the tooltip while the finger is still down, since lifting it clears the text. With 0
    // seconds the touch is a mere tap.
    const auto touch = [&](double seconds) {
        QTest::touchEvent(&window, screenPanel).press(0, place, &window).commit();
        if (seconds > 0) Host::Frame(seconds);
        const std::string read = window.stage().tooltips.text().toStdString();
        QTest::touchEvent(&window, screenPanel).release(0, place, &window).commit();
        Settle();
        return read;
    };
    touch(0);
    EXPECT_EQ(presses, 1);
    // kRest counts milliseconds and Frame seconds; the extra 0.1 puts the touch past the limit. It
    // then reads and does not press, so presses stays 1.
    EXPECT_EQ(touch(TooltipHost::kRest / 1000.0 + 0.1), "Buys the unit");
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(window.stage().tooltips.text(), "");
    panel.button.Refuse("You have no money");
    EXPECT_TRUE(touch(0).ends_with("You have no money</b></color>"));
}

TEST_F(ScreensTest, AFingerBesideAFieldEndsTheWriting) {
    Show("TextField { model: panel.field }");
    panel.field.SetFocused(true);
    Settle();
    EXPECT_TRUE(TextField::IsTyping());
    QPointingDevice* screenPanel = QTest::createTouchDevice();
    QTest::touchEvent(&window, screenPanel).press(0, {700, 500}, &window).commit();
    QTest::touchEvent(&window, screenPanel).release(0, {700, 500}, &window).commit();
    Settle();
    EXPECT_FALSE(TextField::IsTyping());
}

TEST_F(ScreensTest, WhoeverClosesAMessageGoesOnWriting) {
    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.1);
    Show("TextField { model: panel.field }");
    panel.field.SetFocused(true);
    // Whatever the message does with the keyboard, the field must have it once the message is
    // gone.
    Dialogs::ShowMessage("The password is wrong.", Dialogs::kUntilRead);
    Settle();
    Click(Scenes::Root().Find<MessageBoxGO>()->close_button);
    Host::RunFor(0.1);
    EXPECT_FALSE(Scenes::Root().Find<MessageBoxGO>());
    EXPECT_TRUE(panel.field.focused());
}

TEST_F(ScreensTest, WhoeverWritesGoesOnWhenASheetClosesBesideHim) {
    Show(
        "Button { model: panel.button } TextField { model: panel.field }"
        "ArrowKeys { visible: false; width: 100; height: 50 }");
    QQuickItem* const sheet = screen->childItems().at(2);
    for (const bool writes : {true, false}) {
        // Each round starts from the button, so that is where the keyboard returns when the sheet
        // closes. If the player has gone to the field meanwhile, the field must keep it.
        panel.button.SetFocused(true);
        Settle();
        sheet->setVisible(true);
        Settle();
        if (writes) panel.field.SetFocused(true);
        Settle();
        sheet->setVisible(false);
        Settle();
        EXPECT_EQ(panel.field.focused(), writes);
        EXPECT_EQ(panel.button.focused(), !writes) << "the keyboard returns to where it was";
    }
}

TEST_F(ScreensTest, TabLeadsToNothingThatAnotherScreenCovers) {
    Show("Button { text: \"Below\" }");
    // The next Show overwrites screen without deleting it, so the first one gets its owner here.
    const std::unique_ptr<QQuickItem> below(screen);
    Show(
        "ArrowKeys { width: 400; height: 300; Veil {}"
        "Button { text: \"Resume\" } Button { y: 60; text: \"Quit\" } }");
    QStringList reached;
    // Three Tabs go round the two buttons and back to the first, and Backtab goes from there to
    // the last. The button beneath is never reached.
    for (const int key : {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Backtab}) {
        Press(key);
        reached << window.activeFocusItem()->property("text").toString();
    }
    EXPECT_EQ(reached, QStringList({"Resume", "Quit", "Resume", "Quit"}));
    screen->setVisible(false);
    Press(Qt::Key_Tab);
    EXPECT_EQ(window.activeFocusItem()->property("text").toString(), "Below");
}

TEST_F(ScreensTest, EveryComponentsScreenFindsWhatItNames) {
    // A binding that fails only warns, and the screen loads all the same, so the warnings are
    // turned into failures.
    QObject::connect(window.engine(), &QQmlEngine::warnings, &window, [](const QList<QQmlError>& errors) {
        for (const QQmlError& error : errors) ADD_FAILURE() << error.toString().toStdString();
    });
    std::optional<World> world;
    for (const Scene scene : {Scene::MainMenu, Scene::Game, Scene::MapEditor}) {
        // emplace destroys the world before it, so it has to run when the old scene has gone and
        // the new one is not yet built.
        Scenes::BeforeNext([&] { world.emplace(5, 5).nation("Poland").town("Warsaw", 2, 2); });
        Scenes::Load(scene);
        Host::RunFor(0.1);
        for (Component* component : Scenes::Root().findChildren<Component*>()) component->Show();
        Host::RunFor(0.1);
        Settle();
    }
    Host::Reset();  // the scene ends before its world
}

#include "screens_test.moc"
