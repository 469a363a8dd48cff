/*
 * Acts as a random player in two ways behind one interface. OnModels calls the models of the
 * controls and advances the game frame by frame itself, while OnWindow sends mouse and key events
 * to a GameWindow of its own and lets real time pass. In both, FindControls gathers what can be
 * used now and Use takes one of these; the pointers are good only until the game runs on, so a
 * caller should look again after each action. Choices come from the caller's Dice, which is held
 * by reference and must outlive the hands.
 */
#include "hands.h"

#include "app/game_window.h"
#include "battle/selection.h"
#include "board/unit_go.h"
#include "host/controls/controls.h"
#include "host/controls/long_list.h"
#include "host/desktop.h"
#include "host/device.h"
#include "host/host.h"
#include "host/input.h"
#include "host/pointer.h"
#include "host/scenes.h"
#include "in_sight.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QTest>

namespace {

constexpr double kFrame = 1.0 / 60;

// Words that text handling easily stumbles over: letters beyond ASCII, a path, markup,
// placeholders of QString::arg, characters that file names may not have, a negative number and one
// too big for 32 bits.
QString AnyWord(Dice& dice) {
    static const QStringList kWords = {"Berlin", "ÄÖÜß",         "../../x", "<b>a</b>", "%1 %2", "a/b\\c:*?",
                                       "-5",     "100000000000", "0",       " ",        "",      "日本"};
    return kWords[dice.Below(int(kWords.size()))];
}

class OnModels : public Hands {
  public:
    explicit OnModels(Dice& dice) : dice_(dice) {}

    // Runs at least one frame, even for 0 seconds, and never one of zero length. Wait(0.04) makes
    // three frames: two of 1/60 s and one of the remaining 0.0067 s.
    void Wait(double seconds) override {
        do {
            Host::Frame(std::clamp(seconds, 1e-6, kFrame));
            QCoreApplication::processEvents();
            // processEvents does not carry out deleteLater, so without this line discarded objects
            // would pile up and still be found.
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        } while ((seconds -= kFrame) > 0 && !Host::HasQuit());
    }
    std::vector<Control*> FindControls() override {
        std::vector<Control*> found;
        if (InSight::IsAllCovered()) return found;
        for (Component* root : {&Scenes::Root(), &Scenes::Program()}) {
            // Lists are scrolled before the controls are gathered, so that the rows now in sight
            // are among those found.
            for (auto* list : root->findChildren<LongListModel*>()) ScrollSomewhere(*list);
            for (auto* control : root->findChildren<Control*>()) {
                if (control->CanBeUsed() && !qobject_cast<Label*>(control) && InSight::Holds(*control))
                    found.push_back(control);
            }
        }
        return found;
    }
    void Use(Control& control) override {
        control.SetHovered(dice_.Percent(20));
        if (auto* button = qobject_cast<Button*>(&control)) {
            button->Click();
        } else if (auto* toggle = qobject_cast<Toggle*>(&control)) {
            toggle->Click();
        } else if (auto* slider = qobject_cast<Slider*>(&control)) {
            // Hundredths from 0 to 1, so both ends of the slider can be reached: from 10 to 50, a
            // share of 0.25 gives 20.
            const float share = float(dice_.Below(101)) / 100;
            slider->Drag(slider->minValue() + share * (slider->maxValue() - slider->minValue()));
        } else if (auto* dropdown = qobject_cast<Dropdown*>(&control)) {
            dropdown->Choose(dice_.Below(int(dropdown->options().size())));
        } else if (auto* field = qobject_cast<TextField*>(&control)) {
            Write(field);
        }
    }
    void PressKey(KeyCode key, double seconds) override {
        Input::Press(key);
        // The game has to run between press and release to see the key held; the frame after the
        // release lets it notice that too.
        Wait(seconds);
        Input::Release(key);
        Wait(0);
    }
    void Click(QPointF place, bool isRight) override {
        const QSize size = Screen::Size();
        place = {place.x() * size.width(), place.y() * size.height()};
        Input::MoveMouse(place);
        Wait(0);
        Pointer::BeginPress(place);
        PressKey(isRight ? KeyCode::Mouse1 : KeyCode::Mouse0, 0);
    }

  private:
    void ScrollSomewhere(LongListModel& list) {
        constexpr int kRowsInSight = 8;
        if (list.length() == 0) return;
        const int first = dice_.Below(list.length());
        list.Look(first, std::min(list.length() - 1, first + kRowsInSight));
    }
    // Editing or submitting may destroy the field, so it is held by a QPointer and asked for again
    // before each later step.
    void Write(const QPointer<TextField>& field) {
        const QString word = AnyWord(dice_);
        field->SetFocused(true);
        field->Edit(word, int(word.size()));
        if (field && dice_.Percent(50)) field->Submit();
        if (field) field->SetFocused(false);
    }

    Dice& dice_;
};

// The function keys run in the same order in both enums, so F5 lies 4 after F1 in each. What is
// not named in the table is taken as a character: 'a', 97, becomes 65, which is Qt::Key_A.
Qt::Key KeyOf(KeyCode key) {
    const int code = int(key);
    if (key >= KeyCode::F1 && key <= KeyCode::F12) return Qt::Key(Qt::Key_F1 + code - int(KeyCode::F1));
    static const std::pair<KeyCode, Qt::Key> kNamed[] = {{KeyCode::Escape, Qt::Key_Escape},
                                                         {KeyCode::Return, Qt::Key_Return},
                                                         {KeyCode::Tab, Qt::Key_Tab},
                                                         {KeyCode::Delete, Qt::Key_Delete},
                                                         {KeyCode::UpArrow, Qt::Key_Up},
                                                         {KeyCode::DownArrow, Qt::Key_Down},
                                                         {KeyCode::LeftArrow, Qt::Key_Left},
                                                         {KeyCode::RightArrow, Qt::Key_Right},
                                                         {KeyCode::LeftControl, Qt::Key_Control},
                                                         {KeyCode::LeftShift, Qt::Key_Shift}};
    for (const auto& [known, name] : kNamed) {
        if (known == key) return name;
    }
    return Qt::Key(QChar(code).toUpper().unicode());
}

class OnWindow : public Hands {
  public:
    explicit OnWindow(Dice& dice) : dice_(dice) {
        // Random presses must not open folders, mail or web pages outside the game. A question for
        // a file is answered at once with an empty choice, so that no dialog holds up the run.
        ports_.Install(Desktop::ShowFolder, [](const QString&) {});
        ports_.Install(Desktop::OpenMail, [](const QString&) { return true; });
        ports_.Install(Markup::OpenWebAddress, [](const QString&) {});
        ports_.Install(Desktop::AskForFile, [](const auto&, auto answer) { answer({}); });
        window_.show();
        window_.requestActivate();
    }

    void Wait(double seconds) override {
        QElapsedTimer time;
        time.start();
        do {
            QCoreApplication::processEvents(QEventLoop::AllEvents, 5);
        } while (double(time.elapsed()) < seconds * 1000 && !Host::HasQuit());
    }
    std::vector<Control*> FindControls() override {
        // The map is built anew each time, because the items of the last search may be gone. A
        // control shown by several items is listed once, with the item visited last.
        places_.clear();
        if (!InSight::IsAllCovered() && window_.rootObject()) Collect(*window_.rootObject());
        std::vector<Control*> found;
        for (const auto& [control, item] : places_) found.push_back(control);
        return found;
    }
    void Use(Control& control) override {
        // The control must come from the latest FindControls; at() throws for any other.
        const QQuickItem& item = *places_.at(&control);
        const QPoint place = item.mapToScene({item.width() / 2, item.height() / 2}).toPoint();
        if (!QRect(QPoint(), window_.size()).contains(place)) return;
        // Its kind is asked before the press, which may destroy the control.
        const bool isDrawn = qobject_cast<Slider*>(&control);
        const bool isWritten = qobject_cast<TextField*>(&control);
        // A slider is dragged by -100 to 99 pixels sideways; anything else is pressed and released
        // in one place.
        Press(place, Qt::LeftButton, isDrawn ? place + QPoint(dice_.Below(200) - 100, 0) : place);
        if (isWritten) Write(AnyWord(dice_));
    }
    void PressKey(KeyCode key, double seconds) override {
        QTest::keyPress(&window_, KeyOf(key));
        Wait(seconds);
        QTest::keyRelease(&window_, KeyOf(key));
        Wait(0);
    }
    void Click(QPointF share, bool isRight) override {
        // Shares count from the lower left but the window from the upper left, so y is turned
        // over: 0.25 in a window 800 high is pixel 600.
        const QPointF place(share.x() * window_.width(), (1 - share.y()) * window_.height());
        if (!QRectF(QPointF(), window_.size()).contains(place)) return;
        QPointF end = place;
        // One click in ten becomes a drag to any place in the window.
        if (dice_.Percent(10))
            end = {dice_.Below(window_.width()) * 1.0, dice_.Below(window_.height()) * 1.0};
        Press(place.toPoint(), isRight ? Qt::RightButton : Qt::LeftButton, end.toPoint());
        if (dice_.Percent(2)) window_.resize(640 + dice_.Below(960), 360 + dice_.Below(540));
    }

  private:
    // A hidden item hides its children too, so the whole branch is skipped. Items without a
    // Control as their model are only passed through on the way to their children.
    void Collect(QQuickItem& item) {
        if (!item.isVisible()) return;
        auto* control = qobject_cast<Control*>(item.property("model").value<QObject*>());
        if (control && control->CanBeUsed() && item.width() > 0 && !qobject_cast<Label*>(control))
            places_[control] = &item;
        for (QQuickItem* child : item.childItems()) Collect(*child);
    }
    void Write(const QString& word) {
        for (const QChar letter : word) {
            for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
                // The event carries only the text and no key code, so letters of any script can be
                // typed.
                QKeyEvent key(type, 0, {}, letter);
                QCoreApplication::sendEvent(&window_, &key);
            }
        }
        if (dice_.Percent(50)) PressKey(KeyCode::Return, 0);
    }
    void Press(QPoint from, Qt::MouseButton button, QPoint to) {
        QTest::mouseMove(&window_, from);
        Wait(kFrame);
        QTest::mousePress(&window_, button, {}, from);
        Wait(kFrame);
        if (to != from) QTest::mouseMove(&window_, to);
        QTest::mouseRelease(&window_, button, {}, to);
        Wait(kFrame);
    }

    Dice& dice_;
    GameWindow window_;
    PortInstallations ports_;  // declared after the window, whose own ports these replace
    std::map<Control*, QQuickItem*> places_;
};

}  // namespace

std::unique_ptr<Hands> HandsOnModels(Dice& dice) {
    return std::make_unique<OnModels>(dice);
}
std::unique_ptr<Hands> HandsOnWindow(Dice& dice) {
    return std::make_unique<OnWindow>(dice);
}

// Without targets the dice are not rolled for them and the hexes within reach are used. With
// targets, those are taken in 60 of 100 cases. The result is null when the chosen list is empty.
const TileGO* AnyAimOf(const UnitGO& selected, Dice& dice) {
    const auto& targets = Selection::now().listOfTargetedUnit;
    const auto& hexes = !targets.empty() && dice.Percent(60) ? targets : selected.listOfpotentialTiles;
    return hexes.empty() ? nullptr : dice.OneOf(hexes);
}

QString NameOf(const Control& control) {
    const QObject* owner = control.parent();
    const QString name =
        QString("%1 of %2")
            .arg(control.metaObject()->className(), owner ? owner->metaObject()->className() : "nobody");
    const auto* button = qobject_cast<const Button*>(&control);
    return button ? name + ": " + button->text().left(40) + ' ' + button->picture() : name;
}
