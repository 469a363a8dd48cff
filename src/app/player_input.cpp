#include "app/player_input.h"

#include "core/settings/defaults.h"
#include "host/host.h"
#include "host/input.h"
#include "host/pointer.h"
#include "menus/keys_capture.h"

#include <QCursor>
#include <QKeyEvent>
#include <QPointingDevice>
#include <QTouchEvent>
#include <QWheelEvent>
#include <QWindow>

#include <algorithm>
#include <string_view>

namespace {

// When the player throws the pointer out of the window, its last event comes well before the edge.
constexpr double kThrow = 3;  // how far the pointer went on, in lengths of its last movement
constexpr QMarginsF kEdge(8, 8, 8, 8);

const QHash<int, KeyCode>& NamedKeys() {
    static const QHash<int, KeyCode> keys = {
        {Qt::Key_Backspace, KeyCode::Backspace},
        {Qt::Key_Tab, KeyCode::Tab},
        {Qt::Key_Backtab, KeyCode::Tab},
        {Qt::Key_Clear, KeyCode::Clear},
        {Qt::Key_Return, KeyCode::Return},
        {Qt::Key_Pause, KeyCode::Pause},
        {Qt::Key_Escape, KeyCode::Escape},
        {Qt::Key_Delete, KeyCode::Delete},
        {Qt::Key_Up, KeyCode::UpArrow},
        {Qt::Key_Down, KeyCode::DownArrow},
        {Qt::Key_Right, KeyCode::RightArrow},
        {Qt::Key_Left, KeyCode::LeftArrow},
        {Qt::Key_Insert, KeyCode::Insert},
        {Qt::Key_Home, KeyCode::Home},
        {Qt::Key_End, KeyCode::End},
        {Qt::Key_PageUp, KeyCode::PageUp},
        {Qt::Key_PageDown, KeyCode::PageDown},
        {Qt::Key_NumLock, KeyCode::Numlock},
        {Qt::Key_CapsLock, KeyCode::CapsLock},
        {Qt::Key_ScrollLock, KeyCode::ScrollLock},
        {Qt::Key_Shift, KeyCode::LeftShift},
        {Qt::Key_Control, KeyCode::LeftControl},
        {Qt::Key_Alt, KeyCode::LeftAlt},
        {Qt::Key_Meta, KeyCode::LeftMeta},
        {Qt::Key_AltGr, KeyCode::AltGr},
        {Qt::Key_Help, KeyCode::Help},
        {Qt::Key_Print, KeyCode::Print},
        {Qt::Key_SysReq, KeyCode::SysReq},
        {Qt::Key_Menu, KeyCode::Menu},
    };
    return keys;
}

const QHash<int, KeyCode>& KeypadKeys() {
    static const QHash<int, KeyCode> keys = {
        {Qt::Key_Period, KeyCode::KeypadPeriod}, {Qt::Key_Comma, KeyCode::KeypadPeriod},
        {Qt::Key_Slash, KeyCode::KeypadDivide},  {Qt::Key_Asterisk, KeyCode::KeypadMultiply},
        {Qt::Key_Minus, KeyCode::KeypadMinus},   {Qt::Key_Plus, KeyCode::KeypadPlus},
        {Qt::Key_Enter, KeyCode::KeypadEnter},   {Qt::Key_Equal, KeyCode::KeypadEquals},
    };
    return keys;
}

// The right key of a pair such as Shift, by the window system's name of the key.
KeyCode RightOne(quint32 name) {
    switch (name) {
        case 0xffe2:
            return KeyCode::RightShift;
        case 0xffe4:
            return KeyCode::RightControl;
        case 0xffea:
            return KeyCode::RightAlt;
        case 0xffec:
            return KeyCode::RightMeta;
        default:
            return KeyCode::None;
    }
}

quint32 PlaceOf(const QKeyEvent& event) {
#ifdef Q_OS_WIN
    return event.nativeScanCode() & 0xff;
#else
    return event.nativeScanCode() - 8;
#endif
}

// The key that an American keyboard has at this place.
KeyCode CodeAt(quint32 place) {
    static constexpr std::pair<quint32, std::string_view> kRows[] = {
        {2, "1234567890-="}, {16, "qwertyuiop[]"}, {30, "asdfghjkl;'`"}, {44, "zxcvbnm,./"}};
    for (const auto& [first, keys] : kRows) {
        if (place >= first && place < first + keys.size()) return KeyCode(keys[place - first]);
    }
    return KeyCode::None;
}

// For keys such as ü, é and ß, and the digits of French keyboards, which need Shift: the character that is
// written on the key, once the player has given that a task. Else the key counts by its place, as do all
// letters of other alphabets. A digit with a task goes before a sign that has only the game's own default:
// "+" on the Czech 1.
KeyCode ChooseCode(KeyCode written, KeyCode placed) {
    if (placed == KeyCode::None || KeyCapture::IsListening()) return written;
    const PlayerSettings& settings = PlayerSettings::Instance();
    const bool isDigit =
        placed >= KeyCode::Alpha0 && placed <= KeyCode::Alpha9 && settings.HasActionOn(placed);
    const bool isWritten = isDigit ? Defaults::IsChosen(written) : settings.HasActionOn(written);
    return isWritten ? written : placed;
}

// Whether an American keyboard has a digit or another sign at this place.
bool IsUnshiftedSign(const QKeyEvent& event) {
    const KeyCode placed = CodeAt(PlaceOf(event));
    const bool isLetter = placed >= KeyCode::A && placed <= KeyCode::Z;
    return placed != KeyCode::None && !isLetter && !event.modifiers() &&
           !(event.key() >= Qt::Key_0 && event.key() <= Qt::Key_9);
}

// The accents of "dead" keys, which wait for a letter.
QChar AccentOn(int key) {
    static const QHash<int, QChar> accents = {
        {Qt::Key_Dead_Grave, u'`'},   {Qt::Key_Dead_Acute, u'´'},     {Qt::Key_Dead_Circumflex, u'^'},
        {Qt::Key_Dead_Tilde, u'~'},   {Qt::Key_Dead_Diaeresis, u'¨'}, {Qt::Key_Dead_Abovering, u'°'},
        {Qt::Key_Dead_Cedilla, u'¸'},
    };
    return accents.value(key);
}

KeyCode CodeOfOther(const QKeyEvent& event) {
    const KeyCode placed = CodeAt(PlaceOf(event));
    const QChar sign = event.key() <= 0xffff ? QChar(event.key()) : AccentOn(event.key());
    const bool isOther = sign.isLetter() && sign.script() != QChar::Script_Latin;
    if (sign.isNull() || isOther) return placed;
    return ChooseCode(KeyCode(sign.unicode() < 128 ? sign.unicode() : kOtherLetters + sign.unicode()),
                      placed);
}

KeyCode CodeOf(const QKeyEvent& event) {
    const int key = event.key();
    if (event.modifiers() & Qt::KeypadModifier) {
        if (key >= Qt::Key_0 && key <= Qt::Key_9) return KeyCode(int(KeyCode::Keypad0) + key - Qt::Key_0);
        if (const KeyCode code = KeypadKeys().value(key, KeyCode::None); code != KeyCode::None) return code;
    }
    if (const KeyCode right = RightOne(event.nativeVirtualKey()); right != KeyCode::None) return right;
    if (key >= Qt::Key_A && key <= Qt::Key_Z) return KeyCode(int(KeyCode::A) + key - Qt::Key_A);
    if (key >= Qt::Key_F1 && key <= Qt::Key_F15) return KeyCode(int(KeyCode::F1) + key - Qt::Key_F1);
    if (key >= Qt::Key_Space && key <= Qt::Key_AsciiTilde)
        return IsUnshiftedSign(event) ? ChooseCode(KeyCode(key), CodeAt(PlaceOf(event))) : KeyCode(key);
    const bool isDead = key >= Qt::Key_Dead_Grave && key <= Qt::Key_Dead_Longsolidusoverlay;
    if (key < Qt::Key_Escape || isDead) return CodeOfOther(event);
    return NamedKeys().value(key, KeyCode::None);
}

KeyCode CodeOf(Qt::MouseButton button) {
    switch (button) {
        case Qt::LeftButton:
            return KeyCode::Mouse0;
        case Qt::RightButton:
            return KeyCode::Mouse1;
        case Qt::MiddleButton:
            return KeyCode::Mouse2;
        case Qt::BackButton:
            return KeyCode::Mouse3;
        case Qt::ForwardButton:
            return KeyCode::Mouse4;
        default:
            return KeyCode::None;
    }
}

// The host counts in pixels from the lower left corner.
QPointF ToHost(QPointF place, const QWindow& window) {
    return QPointF(place.x(), window.height() - place.y()) * window.devicePixelRatio();
}

void HearMouse(const QMouseEvent& mouse, const QWindow& window) {
    if (mouse.source() != Qt::MouseEventNotSynthesized) return;  // a finger's press comes as a touch too
    const QPointF place = ToHost(mouse.position(), window);
    Input::MoveMouse(place);
    const KeyCode button = CodeOf(mouse.button());
    if (button == KeyCode::None || mouse.type() == QEvent::MouseMove) return;
    if (mouse.type() == QEvent::MouseButtonRelease) {
        if (!QRectF({}, window.size()).contains(mouse.position())) Pointer::DropPress();
        return Input::Release(button);
    }
    Pointer::BeginPress(place);
    Input::Press(button);
}

void HearFingers(const QTouchEvent& touch, const QWindow& window) {
    if (touch.type() == QEvent::TouchBegin)
        Pointer::BeginPress(ToHost(touch.points().front().position(), window));
    const double seconds = double(touch.timestamp()) / 1000;
    for (const QEventPoint& point : touch.points()) {
        if (point.state() == QEventPoint::Released) {
            Input::EndTouch(point.id(), seconds);
        } else if (point.state() != QEventPoint::Stationary) {
            Input::MoveTouch(point.id(), ToHost(point.position(), window), seconds);
        }
    }
}

}  // namespace

void PlayerInput::HearKey(const QKeyEvent& event, bool isDown) {
    if (event.isAutoRepeat()) return;
    const quint32 place = event.nativeScanCode() ? event.nativeScanCode() : quint32(event.key());
    const KeyCode code = isDown ? CodeOf(event) : held_.take(place);
    if (code == KeyCode::None) return;
    if (isDown) held_[place] = code;
    isDown ? Input::Press(code) : Input::Release(code);
}

void PlayerInput::FollowMouse(const QSinglePointEvent& mouse) {
    const QPointF place = mouse.position();
    way_ = {hasMouseLeft_ ? place : way_.p2(), place};
    lastSeen_ = mouse.globalPosition().toPoint();
    hasMouseLeft_ = false;
}

// The pointer was on its way out, unless another window has come to lie above the middle of this one.
void PlayerInput::LeaveWindow(const QWindow& window) {
    hasMouseLeft_ = true;
    thrownTo_ = way_.pointAt(kThrow);
    if (QRectF({}, window.size()).marginsRemoved(kEdge).contains(*thrownTo_)) thrownTo_.reset();
}

// A pointer beside the window counts as at its edge, but not where another window lies above this one.
void PlayerInput::LookForMouse(const QWindow& window) {
    if (!hasMouseLeft_) return;
    const QPoint mouse = QCursor::pos();
    std::optional<QPointF> place;
    if (mouse == lastSeen_) {
        place = thrownTo_;  // Wayland tells nothing of a pointer outside the window
    } else if (!window.geometry().contains(mouse)) {
        place = window.mapFromGlobal(QPointF(mouse));
    }
    if (!place) return Input::LoseMouse();
    Input::MoveMouse(ToHost({std::clamp<qreal>(place->x(), 0, window.width() - 1),
                             std::clamp<qreal>(place->y(), 0, window.height() - 1)},
                            window));
}

void PlayerInput::Hear(const QEvent& event, const QWindow& window) {
    switch (event.type()) {
        case QEvent::KeyPress:
        case QEvent::KeyRelease:
            return HearKey(static_cast<const QKeyEvent&>(event), event.type() == QEvent::KeyPress);
        case QEvent::MouseMove:
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonDblClick:
        case QEvent::MouseButtonRelease:
            FollowMouse(static_cast<const QMouseEvent&>(event));
            return HearMouse(static_cast<const QMouseEvent&>(event), window);
        case QEvent::Enter:
            FollowMouse(static_cast<const QEnterEvent&>(event));
            return Input::MoveMouse(ToHost(way_.p2(), window));
        case QEvent::Leave:
            return LeaveWindow(window);
        case QEvent::Wheel:
            return Input::Scroll(float(static_cast<const QWheelEvent&>(event).angleDelta().y()) / 120);
        case QEvent::TouchBegin:
            hasMouseLeft_ = false;  // a finger at the edge moves no map
            Input::LoseMouse();
            [[fallthrough]];
        case QEvent::TouchUpdate:
        case QEvent::TouchEnd:
            return HearFingers(static_cast<const QTouchEvent&>(event), window);
        case QEvent::FocusIn:
            thrownTo_.reset();  // the player has used the mouse elsewhere
            return Host::SetFocus(true);
        case QEvent::FocusOut:
        case QEvent::TouchCancel:
            held_.clear();
            Pointer::DropPress();
            Input::ReleaseAll();
            if (event.type() == QEvent::FocusOut) Host::SetFocus(false);
            return;
        default:
            return;
    }
}
