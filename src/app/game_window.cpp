#include "app/game_window.h"

#include "app/animation_clock.h"
#include "app/fonts.h"
#include "app/map/downfall_item.h"
#include "app/map/map_item.h"
#include "app/picture_providers.h"
#include "core/settings/defaults.h"
#include "core/world/hex_layout.h"
#include "host/controls/text_field.h"
#include "host/device.h"
#include "host/host.h"
#include "host/input_lock.h"
#include "host/memory_manager.h"
#include "host/pointer.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "menus/keys_capture.h"
#include "ports/dialogs.h"
#include "ports/map_camera.h"
#include "ports/screens.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QOpenGLContext>
#include <QOpenGLFunctions>
#include <QQmlEngine>
#include <QScreen>
#include <QThread>
#include <QTranslator>

namespace {

constexpr int kTidyMilliseconds = 30'000;
constexpr int kIdleMilliseconds = 20;  // a little more than a frame of most screens
// The interface's scale while the player's setting is 1, by the sizes of Style; and the least at which texts
// can be read.
constexpr double kUsualScale = 1.2, kLeastScale = 0.8;
constexpr int kPhone = 500;  // the shorter side of smaller screens: fingers need Style's full sizes there
constexpr double kLongestFrame = 1 / 3.0;  // seconds; after a halt the game doesn't leap

// A folder beside the program. A link is followed, since no file may be known by two names.
QString Beside(const char* folder) {
    return QFileInfo(QCoreApplication::applicationDirPath() + '/' + folder).canonicalFilePath();
}

// Lets a screen's own file name its captions by key: qsTr("btn-quit").
class CaptionsByKey : public QTranslator {
  public:
    using QTranslator::QTranslator;
    bool isEmpty() const override { return false; }
    QString translate(const char*, const char* key, const char*, int) const override {
        // Qt's own threads ask as well, but the texts may only be read in this one.
        return QThread::currentThread() == thread() ? Translate(QString::fromUtf8(key)) : QString();
    }
};

// Whether an item that takes the pointer lies there.
bool IsTaken(const QQuickItem& item, QPointF scene) {
    if (!item.isVisible()) return false;
    const bool isInside = item.contains(item.mapFromScene(scene));
    if (item.clip() && !isInside) return false;
    if (isInside && item.acceptedMouseButtons()) return true;
    const auto children = item.childItems();
    return std::any_of(children.begin(), children.end(), [&](auto* child) { return IsTaken(*child, scene); });
}

bool IsWaitingForPictures(const QQuickItem& item) {
    constexpr int kLoading = 2;  // QQuickImageBase::Loading
    if (!item.isVisible()) return false;
    if (item.inherits("QQuickImageBase") && item.property("status").toInt() == kLoading) return true;
    const auto children = item.childItems();
    return std::any_of(children.begin(), children.end(),
                       [](auto* one) { return IsWaitingForPictures(*one); });
}

}  // namespace

GameWindow::GameWindow(const QSize& size)
    : stage_(std::make_unique<ScreenStage>(*engine(), Beside("screens"))) {
    QQmlEngine::setObjectOwnership(&Fonts::instance(), QQmlEngine::CppOwnership);
    qmlRegisterSingletonInstance("Vardenhold", 1, 0, "Fonts", &Fonts::instance());
    qmlRegisterType<KeptPicture>("Vardenhold", 1, 0, "KeptPicture");
    qmlRegisterType<MapItem>("Vardenhold", 1, 0, "MapPicture");
    qmlRegisterType<DownfallItem>("Vardenhold", 1, 0, "DownfallPicture");
    engine()->addImageProvider("icon", new IconProvider(Beside("screens/style/icons")));
    engine()->addImageProvider("picture", new PictureProvider);

    ports_.Install(Screens::Show, [this](QObject* panel, bool shown) { stage_->Show(panel, shown); });
    ports_.Install(Screens::Close, [this](QObject* panel) { stage_->Close(panel); });
    ports_.Install(MapCamera::IsWatched, [] { return true; });
    ports_.Install(Pointer::IsInterfaceAt, [this](QPointF place) {
        return ScreenAt({place.x() / devicePixelRatio(), height() - place.y() / devicePixelRatio()}) !=
               nullptr;
    });

    ports_.Install(Screens::SetScale, [this](float scale) {
        const QSize room = screen()->size();
        const double least = std::min(room.width(), room.height()) < kPhone ? 1 : kLeastScale;
        stage_->SetScale(std::max(double(scale) * kUsualScale / devicePixelRatio(), least));
    });
    ports_.Install(Screens::UseFontOf,
                   [](const QString& language) { Fonts::instance().SetLanguage(language); });
    ports_.Install(Screens::Retranslate, [this] { engine()->retranslate(); });
    QCoreApplication::installTranslator(new CaptionsByKey(this));

    setTitle("Vardenhold");
    setColor(QColor("#12181c"));
    setMinimumSize({640, 360});
    resize(size);
    setResizeMode(SizeRootObjectToView);
    RefreshSafeArea();
    setInitialProperties({{"stage", QVariant::fromValue(stage_.get())}});
    setSource(QUrl::fromLocalFile(Beside("screens/style/Stage.qml")));
    stage_->SetTable(*rootObject()->findChild<QQuickItem*>("table"));

    // Only the thread that draws may ask for the graphics device.
    connect(
        this, &QQuickWindow::sceneGraphInitialized, this,
        [this] {
            const QOpenGLContext* graphics = QOpenGLContext::currentContext();
            if (!graphics) return;
            const QString name = QString::fromLatin1(
                reinterpret_cast<const char*>(graphics->functions()->glGetString(GL_RENDERER)));
            QMetaObject::invokeMethod(this, [this, name] { graphicsDevice_ = name; });
        },
        Qt::DirectConnection);

    // Without a listener Qt would end the program and give the reason only on the console.
    connect(this, &QQuickWindow::sceneGraphError, this, [this](auto, const QString& reason) {
        if (noGraphics_) return;
        noGraphics_ = std::make_unique<NoGraphics>(reason);
        noGraphics_->show();
        hide();
    });

    // Not at once: the frame that ends the game is still being drawn.
    quitListener_ = Host::onQuit += [] { QTimer::singleShot(0, qApp, &QCoreApplication::quit); };
    connect(&idle_, &QTimer::timeout, this, &GameWindow::Step);
    MemoryManager::Initialize();
    // Qt keeps each buffer as large as the largest picture that ever lay in it. Without a graphics device
    // there are no buffers, and Qt would let go of pictures that the next window deletes once more.
    connect(&tidying_, &QTimer::timeout, this, [this] {
        if (!graphicsDevice_.isEmpty()) releaseResources();
        MemoryManager::ReleaseUnusedMemory();
    });
    tidying_.start(kTidyMilliseconds);
    sinceStep_.start();
    sinceDrawn_.start();
    idle_.start(kIdleMilliseconds);
}

GameWindow::~GameWindow() {
    Host::onQuit.Remove(quitListener_);
    ports_.End();
    // No screen may outlive the objects that it shows, nor the engine.
    setSource({});
    stage_.reset();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

QQuickItem& GameWindow::ground() {
    return *rootObject()->findChild<QQuickItem*>("ground");
}

void GameWindow::Step() {
    idle_.start(kIdleMilliseconds);
    input_.LookForMouse(*this);
    Host::Frame(std::min(double(sinceStep_.nsecsElapsed()) / 1e9, kLongestFrame));
    sinceStep_.restart();
}

void GameWindow::HoldBack() {
    const double byRate = maxFrameRate_ > 0 ? 1.0 / maxFrameRate_ : 0;
    // A little less than whole beats: Qt then waits for the screen's next one.
    const double byBeats = beats_ > 1 ? (beats_ - 0.5) / screen()->refreshRate() : 0;
    const double early = std::max(byRate, byBeats) - double(sinceDrawn_.nsecsElapsed()) / 1e9;
    if (early > 0) QThread::usleep(ulong(early * 1e6));
    sinceDrawn_.restart();
}

QQuickItem* GameWindow::ScreenAt(QPointF scene) const {
    for (QQuickItem* item : contentItem()->childItems()) {
        if (item->inherits("QQuickOverlay") && item->isVisible())
            return item;  // the dialog for files lies there
    }
    const QList<QQuickItem*> stack = stage_->Stack();
    const auto highest =
        std::find_if(stack.rbegin(), stack.rend(), [&](const auto* one) { return IsTaken(*one, scene); });
    return highest == stack.rend() ? nullptr : *highest;
}

QPoint GameWindow::HexAt(QPointF scene) const {
    return HexLayout::HexAt(
        MapCamera::PlaceAt(QPointF(scene.x(), height() - scene.y()) * devicePixelRatio()));
}

static bool IsTab(const QEvent& event) {
    if (event.type() != QEvent::KeyPress || KeyCapture::IsListening()) return false;
    const int key = static_cast<const QKeyEvent&>(event).key();
    return key == Qt::Key_Tab || key == Qt::Key_Backtab;
}

static bool IsMapInUse() {
    return Scenes::Active() == Scene::Game && !InputLock::isUIOpen() &&
           !Dialogs::IsConfirmationWindowOpen() && !TextField::IsTyping();
}

// Tab only leads to controls that a click could reach too: never behind an open panel or question.
bool GameWindow::WalkByTab(const QKeyEvent& tab) {
    const bool isForward = tab.key() == Qt::Key_Tab && !(tab.modifiers() & Qt::ShiftModifier);
    QQuickItem* const table = stage_->table();
    QQuickItem* const focused = activeFocusItem();
    QQuickItem* const from = focused && !focused->isAncestorOf(table) ? focused : table;
    const QQuickItem* const here = stage_->OutermostOf(from);
    if (!here && from != table) return false;  // the dialog for files has the focus
    const QQuickItem* first = nullptr;
    for (QQuickItem* next = from->nextItemInFocusChain(isForward); next && next != first;
         next = next->nextItemInFocusChain(isForward)) {
        if (!first) first = next;
        const QQuickItem* const screen = stage_->OutermostOf(next);
        if (screen != here && ScreenAt(next->mapToScene(next->boundingRect().center())) != screen) continue;
        next->forceActiveFocus(isForward ? Qt::TabFocusReason : Qt::BacktabFocusReason);
        break;
    }
    return true;
}

void GameWindow::FollowPointer(QEvent& event) {
    switch (event.type()) {
        case QEvent::MouseMove:
            stage_->SetPointer(static_cast<QMouseEvent&>(event).position());
            break;
        case QEvent::TouchBegin:
        case QEvent::TouchUpdate:
            stage_->SetPointer(static_cast<QTouchEvent&>(event).points().front().position());
            [[fallthrough]];
        case QEvent::TouchEnd:
        case QEvent::TouchCancel:
            finger_.Hear(static_cast<QTouchEvent&>(event), *stage_->table());
            break;
        default:
            break;
    }
}

void GameWindow::RefreshSafeArea() {
    const QRectF area = Screen::SafeArea();  // in pixels from the lower left
    const qreal ratio = devicePixelRatio();
    stage_->SetSafeArea(
        {area.left() / ratio, height() - area.bottom() / ratio, area.width() / ratio, area.height() / ratio});
}

namespace {

// Keys with which the player answers the panel or question on top.
bool IsAnswer(const QEvent& event) {
    if (event.type() != QEvent::KeyPress) return false;
    const int key = static_cast<const QKeyEvent&>(event).key();
    return key == Qt::Key_Escape || key == Qt::Key_Return;
}

}  // namespace

// The game opens next time at the size to which the player has drawn its window.
void GameWindow::RememberSize() {
    if (isVisible() && visibility() == Windowed)
        PlayerSettings::Instance().Resolution = Defaults::Resolution();
}

// A window that leaves the full screen returns to where it was, though that monitor may be gone.
void GameWindow::StayInSight() {
    if (visibility() == Windowed && !QGuiApplication::screenAt(geometry().center()))
        setFramePosition(screen()->availableGeometry().topLeft());
}

// The desktop asks for a picture, or has given the window another size.
void GameWindow::HearDesktop(QEvent::Type news) {
    if (news == QEvent::UpdateRequest) {
        // The game's frame comes before Qt lays out the screens, or the picture would show its changes half
        // laid out.
        HoldBack();
        Step();
    }
    if (news == QEvent::Resize) {
        RefreshSafeArea();
        RememberSize();
    }
    // Desktops send these two events in different orders.
    if (news == QEvent::Resize || news == QEvent::WindowStateChange) StayInSight();
}

bool GameWindow::event(QEvent* event) {
    HearDesktop(event->type());
    // A hidden screen that has the keyboard would swallow keys.
    if (event->type() == QEvent::KeyPress && activeFocusItem() && !activeFocusItem()->isVisible())
        stage_->table()->forceActiveFocus();
    if (heldKey_.HasGoneAstray(*event, activeFocusItem())) return true;
    if (IsAnswer(*event)) {
        // A key that closes, presses or submits a control doesn't reach the game.
        const bool result = QQuickView::event(event);
        if (!event->isAccepted()) input_.Hear(*event, *this);
        return result;
    }
    if (doubleClick_.HasGoneAstray(*event)) return true;
    // Tab walks through the controls of panels and menus. Over the map it is a key like others.
    if (IsTab(*event) && !IsMapInUse() && WalkByTab(static_cast<QKeyEvent&>(*event))) return true;
    input_.Hear(*event, *this);
    FollowPointer(*event);
    if (event->type() == QEvent::Close && !MayClose()) {
        event->ignore();
        return true;
    }
    if (IsTab(*event) && IsMapInUse()) return true;
    const QQuickItem* before = activeFocusItem();
    const bool result = QQuickView::event(event);
    const bool isPress = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin;
    if (isPress && before && before == activeFocusItem()) {
        // The event's position is now that in the item which has heard it: only the scene's counts.
        EndWritingBeside(static_cast<QPointerEvent*>(event)->points().front().scenePosition());
    }
    if (event->type() == QEvent::TouchEnd || event->type() == QEvent::TouchCancel) {
        QEvent leave(QEvent::Leave);  // no finger rests on the control that it has scrolled
        QQuickView::event(&leave);
    }
    return result;
}

bool GameWindow::MayClose() {
    Host::CloseWindow();
    Step();
    return Host::HasQuit();  // else the game asks the player something first
}

// Whoever closes a message that lies above the field writes on.
void GameWindow::EndWritingBeside(QPointF press) {
    const QQuickItem& field = *activeFocusItem();
    const QQuickItem* const pressed = ScreenAt(press);
    const bool isMessage = pressed && pressed->property("level").toString() == "messages";
    const bool isWriting = field.flags() & QQuickItem::ItemAcceptsInputMethod;
    if (isWriting && !isMessage && !field.contains(field.mapFromScene(press)))
        stage_->table()->forceActiveFocus();
}

QImage GameWindow::Shot() {
    QFocusEvent active(QEvent::FocusIn);  // as if the player had this window open
    QCoreApplication::sendEvent(this, &active);
    grabWindow();  // only drawing lays things out
    // Time for pictures to arrive and for small animations to end.
    AnimationClock animations;
    QElapsedTimer time;
    time.start();
    for (int frame = 0; frame < 8; ++frame) {
        while (IsWaitingForPictures(*rootObject()) && time.elapsed() < 5000) {
            QThread::msleep(1);
            QCoreApplication::processEvents();
        }
        Host::Frame(0.02);
        animations.GoOn(20);
        QCoreApplication::processEvents();
    }
    return grabWindow();
}
