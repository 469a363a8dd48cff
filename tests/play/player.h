// A player at the program's real window: whatever a control shows is pressed where it lies, with mouse and
// keys.
#pragma once

#include "app/animation_clock.h"
#include "app/game_window.h"
#include "board/tile_go.h"
#include "core/display_utils.h"
#include "host/controls/button.h"
#include "host/controls/dropdown.h"
#include "host/controls/text_field.h"
#include "host/device.h"
#include "host/host.h"
#include "menus/main_menu.h"
#include "mods/mods_manager.h"
#include "support/captions.h"
#include "support/patience.h"
#include "view/camera_go.h"

#include <QElapsedTimer>
#include <QTest>
#include <QWheelEvent>

#include <gtest/gtest.h>

// The window is drawn when the player looks.
inline const bool kIsDrawnWhenAsked = qputenv("QT_QPA_UPDATE_IDLE_TIME", "60000");

// Finds controls by the model behind their drawn items and sends the window real mouse and key
// events. Waiting also drives the game: its frames run only when a method here asks for them. The
// window must outlive the player.
class PlayerAtWindow {
  public:
    explicit PlayerAtWindow(GameWindow& window) : window_(window) {
        Screen::SetMaxFrameRate.install({});  // nobody waits between frames
        window.show();
        window.requestActivate();
    }

    // Lets the program run until it is so, the game's clock faster than ours. After some minutes the test
    // is over.
    template <typename Condition>
    void WaitFor(const char* what, Condition condition) {
        QElapsedTimer time;
        // The condition is asked before the first frame, so nothing runs if it holds already. It
        // is asked once per pass and may itself act, as some callers need.
        for (time.start(); !condition(); LetSee(), Look()) {
            if (time.elapsed() > kPatience)
                throw std::runtime_error(std::string("waited in vain for ") + what);
        }
    }

    // Waits until the control can be used and has a visible item, scrolls to it and presses its
    // middle.
    void Press(Control& control, const char* what) {
        const auto find = [&] { return Find(*window_.rootObject(), control); };
        WaitFor(what, [&] { return control.CanBeUsed() && find(); });
        Look();
        // The item is looked up anew before each use, since drawing and scrolling may replace it
        // and an old pointer would dangle. If it has gone by then, nothing is pressed.
        if (QQuickItem* hidden = find()) BringIntoSight(*hidden);
        if (const QQuickItem* item = find()) PressAt(MiddleOf(*item));
    }
    // What the tutorial lets glow, if it does so to anything.
    bool PressWhatGlows() {
        // The glow is only a frame around something else, so its target is scrolled to and
        // pressed.
        const QQuickItem* const glow = FindGlow(*window_.rootObject());
        if (!glow) return false;
        QQuickItem& item = *glow->property("target").value<QQuickItem*>();
        BringIntoSight(item);
        PressAt(MiddleOf(item));
        return true;
    }
    // The one with that caption, by the text's key.
    template <typename Row>
    void Press(Rows<Row>& rows, Button Row::*button, const char* caption) {
        // The leading colons reach the free function that searches rows, which the class's own
        // Find would otherwise hide.
        Button* const found = ::Find(rows, button, caption);
        if (!found) throw std::runtime_error(std::string("no button is called ") + caption);
        Press(*found, caption);
    }
    // The hex must already be in sight, as nothing here moves the map.
    void Press(const TileGO& hex) { PressAt(PlaceOf(hex)); }
    // The first that is in sight, with no panel over it, once the map rests.
    template <class Hexes>
    bool PressOneOf(const Hexes& hexes) {
        for (const TileGO* hex : hexes) {
            const QPoint place = PlaceOf(*hex).toPoint();
            if (!QRect(QPoint(), window_.size()).contains(place)) continue;
            // The pointer has to lie on the hex before the question whether a panel is under it
            // makes sense.
            QTest::mouseMove(&window_, place);
            LetSee();
            // The hex has moved on the screen during those frames, so the map still glides and a
            // press would hit another one. The caller gets false and may try again later.
            if (PlaceOf(*hex).toPoint() != place) return false;
            if (Utils::IsPointerOverUIObject()) continue;
            PressAt(place);
            return true;
        }
        return false;
    }
    void PointAt(const TileGO& hex, Qt::Key held) {
        // The key stays down until the frames have run, so that the game sees pointer and key
        // together.
        QTest::keyPress(&window_, held);
        QTest::mouseMove(&window_, PlaceOf(hex).toPoint());
        LetSee();
        LetSee();
        QTest::keyRelease(&window_, held);
    }
    void ZoomOut() {
        const QPointF middle(window_.width() / 2.0, window_.height() / 2.0);
        QTest::mouseMove(&window_, middle.toPoint());
        LetSee();
        TurnWheel(middle, -120);
        LetSee();
    }
    // Press and release fall into different frames, so that the game also notices a key it asks
    // about only once per frame.
    void Key(Qt::Key key) {
        QTest::keyPress(&window_, key);
        LetSee();
        QTest::keyRelease(&window_, key);
        LetSee();
    }
    void Write(const QString& text) {
        // Only Latin-1 letters can be typed: others would become a null character.
        for (const QChar letter : text) QTest::keyClick(&window_, letter.toLatin1());
    }
    void WriteOver(TextField& field, const QString& text) {
        Press(field, "a field");
        // Selecting everything lets the first letter replace the old text. An empty text would
        // therefore leave the field as it was.
        QTest::keyClick(&window_, Qt::Key_A, Qt::ControlModifier);
        Write(text);
    }
    void Pick(Dropdown& list, const QString& text) {
        Press(list, "a list of choices");
        const auto lineOf = [&](qsizetype place) { return list.order().indexOf(place); };
        const qsizetype way = lineOf(list.options().indexOf(text)) - lineOf(list.value());
        for (qsizetype step = 0; step < std::abs(way); ++step)
            QTest::keyClick(&window_, way > 0 ? Qt::Key_Down : Qt::Key_Up);
        Key(Qt::Key_Return);
        WaitFor(qPrintable("the choice " + text), [&] { return list.text() == text; });
    }

    // In the main menu
    void WaitForMenu() {
        WaitFor("the menu", [] {
            return MainMenu::instance && MainMenu::instance->entries.size() > 0 && !ModsManager::IsLoading();
        });
    }
    void Choose(const char* entry) { Press(MainMenu::instance->entries, &MenuRow::entry, entry); }

  private:
    static constexpr double kFrame = 1.0 / 60;

    static QPointF MiddleOf(const QQuickItem& item) {
        return item.mapToScene({item.width() / 2, item.height() / 2});
    }
    QPointF PlaceOf(const TileGO& hex) const {
        // The camera's share counts from the bottom, the window from the top. In a window of 1280
        // by 720, a share of (0.25, 0.75) lies at (320, 180).
        const QPointF share = CameraGO::instance->WorldToViewportPoint(hex.position());
        return {share.x() * window_.width(), (1 - share.y()) * window_.height()};
    }
    void PressAt(QPointF place) {
        QTest::mouseMove(&window_, place.toPoint());
        LetSee();
        QTest::mousePress(&window_, Qt::LeftButton, {}, place.toPoint());
        LetSee();
        QTest::mouseRelease(&window_, Qt::LeftButton, {}, place.toPoint());
        LetSee();
        Look();
    }
    void TurnWheel(QPointF place, int way) {
        QWheelEvent wheel(place, window_.mapToGlobal(place), {}, {0, way}, Qt::NoButton, Qt::NoModifier,
                          Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(&window_, &wheel);
    }
    // With the wheel, where the page around it scrolls.
    void BringIntoSight(const QQuickItem& item) {
        // Climbs to the nearest ancestor that can scroll. Without one the item is taken to be in
        // sight.
        const QQuickItem* page = item.parentItem();
        while (page && !page->inherits("QQuickFlickable")) page = page->parentItem();
        if (!page) return;
        const QRectF seen = page->mapRectToScene({0, 0, page->width(), page->height()});
        // The limit ends the search for an item that never fits, such as one taller than its page.
        for (int turn = 0; turn < 200; ++turn) {
            const QRectF place = item.mapRectToScene({0, 0, item.width(), item.height()});
            if (place.top() >= seen.top() && place.bottom() <= seen.bottom()) return;
            TurnWheel(seen.center(), place.top() < seen.top() ? 60 : -60);
            // An empty QVariant differs from any position, so at least one frame runs. The loop
            // ends when the page rests, and only then is the item measured again.
            for (QVariant before; before != page->property("contentY"); LetSee(), Look())
                before = page->property("contentY");  // it glides
        }
    }
    // The game hears of a press in its next frame.
    void LetSee() {
        Host::Frame(kFrame);
        // Events are handled between two frames, so that the second one already works with what
        // they changed.
        QCoreApplication::processEvents();
        Host::Frame(kFrame);
    }
    // Drawing lays things out.
    void Look() {
        animations_.GoOn(50);
        // The window's own updates are put off by the idle time set above, so the request to draw
        // is sent by hand.
        QEvent isDue(QEvent::UpdateRequest);
        QCoreApplication::sendEvent(&window_, &isDue);
    }
    static QQuickItem* Find(QQuickItem& item, const Control& control) {
        if (!item.isVisible()) return nullptr;
        // Items of no width can't be hit, so the search goes on among their children.
        if (item.width() > 0 && item.property("model").value<QObject*>() == &control) return &item;
        for (QQuickItem* child : item.childItems()) {
            if (QQuickItem* found = Find(*child, control)) return found;
        }
        return nullptr;
    }

    static const QQuickItem* FindGlow(const QQuickItem& item) {
        if (!item.isVisible()) return nullptr;
        // Qt names the class of a QML component after its file and adds a suffix, so only the
        // beginning is compared.
        if (QByteArrayView(item.metaObject()->className()).startsWith("Glow_")) return &item;
        for (const QQuickItem* child : item.childItems()) {
            if (const QQuickItem* found = FindGlow(*child)) return found;
        }
        return nullptr;
    }

    AnimationClock animations_;
    GameWindow& window_;
};
