// A player at the program's real window: whatever a control shows is pressed where it lies, with mouse and
// keys.
#pragma once

#include "app/game_window.h"
#include "board/tile_go.h"
#include "host/clock.h"
#include "host/controls/button.h"
#include "host/controls/dropdown.h"
#include "host/controls/text_field.h"
#include "view/camera_go.h"

#include <QElapsedTimer>
#include <QTest>
#include <QWheelEvent>

#include <gtest/gtest.h>

class PlayerAtWindow {
  public:
    explicit PlayerAtWindow(GameWindow& window) : window_(window) {
        window.show();
        window.requestActivate();
    }

    // Lets the program run until it is so. After a minute the test is over.
    template <typename Condition>
    void WaitFor(const char* what, Condition condition) {
        QElapsedTimer time;
        for (time.start(); !condition(); QCoreApplication::processEvents(QEventLoop::AllEvents, 10)) {
            if (time.elapsed() > 60'000) throw std::runtime_error(std::string("waited in vain for ") + what);
        }
    }

    void Press(Control& control, const char* what) {
        const auto find = [&] { return Find(*window_.rootObject(), control); };
        WaitFor(what, [&] { return control.CanBeUsed() && find(); });
        LetSee();  // now it lies where it belongs
        if (QQuickItem* hidden = find()) BringIntoSight(*hidden);
        const QQuickItem* item = find();
        if (item) PressAt(item->mapToScene({item->width() / 2, item->height() / 2}));
    }
    void Press(const TileGO& hex) {
        const QPointF share = CameraGO::instance->WorldToViewportPoint(hex.position());
        PressAt({share.x() * window_.width(), (1 - share.y()) * window_.height()});
    }
    void Key(Qt::Key key) {
        QTest::keyPress(&window_, key);
        LetSee();
        QTest::keyRelease(&window_, key);
        LetSee();
    }
    void Write(const QString& text) {
        for (const QChar letter : text) QTest::keyClick(&window_, letter.toLatin1());
    }
    void WriteOver(TextField& field, const QString& text) {
        Press(field, "a field");
        QTest::keyClick(&window_, Qt::Key_A, Qt::ControlModifier);
        Write(text);
    }
    void Pick(Dropdown& list, const QString& text) {
        Press(list, "a list of choices");
        const int way = int(list.options().indexOf(text)) - list.value();
        for (int step = 0; step < std::abs(way); ++step)
            QTest::keyClick(&window_, way > 0 ? Qt::Key_Down : Qt::Key_Up);
        Key(Qt::Key_Return);
        WaitFor(qPrintable("the choice " + text), [&] { return list.text() == text; });
    }

  private:
    void PressAt(QPointF place) {
        QTest::mouseMove(&window_, place.toPoint());
        LetSee();
        QTest::mousePress(&window_, Qt::LeftButton, {}, place.toPoint());
        LetSee();
        QTest::mouseRelease(&window_, Qt::LeftButton, {}, place.toPoint());
        LetSee();
    }
    // With the wheel, where the page around it scrolls.
    void BringIntoSight(const QQuickItem& item) {
        const QQuickItem* page = item.parentItem();
        while (page && !page->inherits("QQuickFlickable")) page = page->parentItem();
        if (!page) return;
        const QRectF seen = page->mapRectToScene({0, 0, page->width(), page->height()});
        for (int turn = 0; turn < 200; ++turn) {
            const QRectF place = item.mapRectToScene({0, 0, item.width(), item.height()});
            if (place.top() >= seen.top() && place.bottom() <= seen.bottom()) return;
            const QPoint way(0, place.top() < seen.top() ? 60 : -60);
            QWheelEvent wheel(seen.center(), window_.mapToGlobal(seen.center()), {}, way, Qt::NoButton,
                              Qt::NoModifier, Qt::NoScrollPhase, false);
            QCoreApplication::sendEvent(&window_, &wheel);
            for (QVariant before; before != page->property("contentY"); LetSee())
                before = page->property("contentY");  // it glides
        }
    }
    // The game hears of a press in its next frame.
    void LetSee() {
        const uint64_t before = Clock::FrameNumber();
        WaitFor("a frame", [&] { return Clock::FrameNumber() > before + 1; });
    }
    static QQuickItem* Find(QQuickItem& item, const Control& control) {
        if (!item.isVisible()) return nullptr;
        if (item.width() > 0 && item.property("model").value<QObject*>() == &control) return &item;
        for (QQuickItem* child : item.childItems()) {
            if (QQuickItem* found = Find(*child, control)) return found;
        }
        return nullptr;
    }

    GameWindow& window_;
};
