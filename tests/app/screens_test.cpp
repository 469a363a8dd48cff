#include "app/game_window.h"
#include "host/controls/controls.h"

#include <QDirIterator>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QQmlComponent>
#include <QQmlEngine>

#include <gtest/gtest.h>

class TestPanel : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    CONTROL(Toggle, toggle)
    CONTROL(Slider, slider)
    CONTROL(TextField, field)
    CONTROL(Dropdown, dropdown)
};

class Screens : public testing::Test {
  protected:
    void SetUp() override {
        window.show();
        window.requestActivate();
        Settle();
    }
    void TearDown() override { delete screen; }

    static void Settle() {
        for (int i = 0; i < 10; ++i) QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    }

    void Show(const QByteArray& controls) {
        QQmlComponent component(window.engine());
        component.setData(
            "import QtQuick\nimport \"style\"\nColumn { required property QtObject panel\n" + controls + "}",
            QUrl::fromLocalFile(SOURCE_FOLDER "/screens/test.qml"));
        screen = qobject_cast<QQuickItem*>(
            component.createWithInitialProperties({{"panel", QVariant::fromValue(&panel)}}));
        ASSERT_TRUE(screen) << component.errorString().toStdString();
        screen->setParentItem(window.rootObject()->findChild<QQuickItem*>("table"));
        Settle();
    }
    QPointF Place(int child, double x, double y) const {
        const QQuickItem* item = screen->childItems().at(child);
        return item->mapToScene({item->width() * x, item->height() * y});
    }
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
    void Press(int key, const QString& text = {}) {
        QKeyEvent down(QEvent::KeyPress, key, Qt::NoModifier, text),
            up(QEvent::KeyRelease, key, Qt::NoModifier, text);
        QCoreApplication::sendEvent(&window, &down);
        QCoreApplication::sendEvent(&window, &up);
        Settle();
    }

    TestPanel panel;
    GameWindow window{{800, 600}};
    QQuickItem* screen = nullptr;
};

TEST_F(Screens, AllFilesCanBeLoaded) {
    for (QDirIterator files(SOURCE_FOLDER "/screens", {"*.qml"}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();) {
        const QString file = files.next();
        if (file.endsWith("/Style.qml")) continue;  // the others use it
        QQmlComponent component(window.engine(), QUrl::fromLocalFile(file));
        EXPECT_TRUE(component.isReady()) << component.errorString().toStdString();
    }
}

TEST_F(Screens, PointerAndKeysWorkTheModels) {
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
    Press(Qt::Key_Space, " ");
    EXPECT_EQ(bought, 2);
    panel.button.SetInteractable(false);
    Click(Place(0, 0.5, 0.5));
    EXPECT_EQ(bought, 2);

    Click(Place(1, 0.2, 0.5));
    EXPECT_TRUE(panel.toggle.value());

    Click(Place(2, 0.5, 0.5));
    EXPECT_EQ(panel.slider.value(), 5);
    Press(Qt::Key_Right);
    EXPECT_EQ(panel.slider.value(), 6);

    Click(Place(3, 0.5, 0.5));
    EXPECT_TRUE(TextField::IsTyping());
    for (const char* key : {"4", "x", "2"}) Press(Qt::Key_unknown, key);
    EXPECT_EQ(panel.field.value(), "42");
    panel.field.SetVisible(false);
    EXPECT_FALSE(TextField::IsTyping());
    panel.field.SetVisible(true);
    Settle();

    Click(Place(4, 0.5, 0.5));
    Click(Place(4, 0.5, 0.5) + QPointF(0, 90));  // the second line of the list
    EXPECT_EQ(panel.dropdown.text(), "Norway");
    Press(Qt::Key_Down);
    EXPECT_EQ(panel.dropdown.text(), "Sweden");
}

TEST_F(Screens, TooltipAppearsTowardsTheMiddle) {
    panel.button.SetTooltip("Buys the unit");
    Show("Button { model: panel.button; text: \"Buy\" }");
    Mouse(QEvent::MouseMove, Place(0, 0.5, 0.5));
    Settle();
    EXPECT_EQ(window.stage().tooltips.text(), "Buys the unit");
}

int main(int argc, char** argv) {
    QGuiApplication app(argc, argv);
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}

#include "screens_test.moc"
