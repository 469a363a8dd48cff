#include "app/game_window.h"

#include "app/fonts.h"
#include "app/picture_providers.h"
#include "i18n/localization_manager.h"
#include "ports/screens.h"

#include <QCoreApplication>
#include <QDesktopServices>
#include <QElapsedTimer>
#include <QFileInfo>
#include <QQmlContext>
#include <QQmlEngine>
#include <QQuickItem>
#include <QThread>
#include <QTranslator>

namespace {

// A folder beside the program, or what it links to: a file must not be known by two names.
QString Beside(const char* folder) {
    return QFileInfo(QCoreApplication::applicationDirPath() + '/' + folder).canonicalFilePath();
}

// Lets a screen's own file name its captions by key: qsTr("btn-quit").
class CaptionsByKey : public QTranslator {
  public:
    using QTranslator::QTranslator;
    bool isEmpty() const override { return false; }
    QString translate(const char*, const char* key, const char*, int) const override {
        // Qt's own threads ask as well; the texts belong to this one.
        return QThread::currentThread() == thread() ? LocalizationManager::Translate(QString::fromUtf8(key))
                                                    : QString();
    }
};

}  // namespace

GameWindow::GameWindow(const QSize& size)
    : stage_(std::make_unique<ScreenStage>(*engine(), Beside("screens"))) {
    QQmlEngine::setObjectOwnership(&Fonts::instance(), QQmlEngine::CppOwnership);
    qmlRegisterSingletonInstance("Vardenhold", 1, 0, "Fonts", &Fonts::instance());
    engine()->addImageProvider("icon", new IconProvider(Beside("screens/style/icons")));
    engine()->addImageProvider("picture", new PictureProvider(Beside("content")));

    Screens::Show.install([this](QObject* panel, bool shown) { stage_->Show(panel, shown); });
    Screens::Close.install([this](QObject* panel) { stage_->Close(panel); });
    Markup::OpenWebAddress.install([](const QString& address) { QDesktopServices::openUrl(QUrl(address)); });

    Screens::UseFontOf.install([](const QString& language) { Fonts::instance().SetLanguage(language); });
    Screens::Retranslate.install([this] { engine()->retranslate(); });
    QCoreApplication::installTranslator(new CaptionsByKey(this));

    setTitle("Vardenhold");
    setColor(QColor("#12181c"));
    setMinimumSize({640, 360});
    resize(size);
    setResizeMode(SizeRootObjectToView);
    setInitialProperties({{"stage", QVariant::fromValue(stage_.get())}});
    setSource(QUrl::fromLocalFile(Beside("screens/style/Stage.qml")));
    stage_->SetTable(*rootObject()->findChild<QQuickItem*>("table"));
}

GameWindow::~GameWindow() {
    Screens::Show.install({});
    Screens::Close.install({});
    Screens::UseFontOf.install({});
    Screens::Retranslate.install({});
    Markup::OpenWebAddress.install({});
    // Nothing that is drawn may outlive what it shows, nor the engine.
    setSource({});
    stage_.reset();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

QQuickItem& GameWindow::ground() {
    return *rootObject()->findChild<QQuickItem*>("ground");
}

QImage GameWindow::Shot() {
    QFocusEvent active(QEvent::FocusIn);  // as if the player were at it
    QCoreApplication::sendEvent(this, &active);
    grabWindow();  // only drawing lays things out
    // Pictures arrive and small animations end.
    QElapsedTimer time;
    for (time.start(); time.elapsed() < 150;) QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    return grabWindow();
}
