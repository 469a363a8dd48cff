#include "app/screen_stage.h"

#include <QDirIterator>
#include <QFileInfo>
#include <QQmlComponent>

#include <limits>

static constexpr int kLevel = 1000000;  // more screens than are shown in an evening

ScreenStage::ScreenStage(QQmlEngine& engine, const QString& folder) : engine_(engine) {
    for (QDirIterator files(folder, {"*.qml"}, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        const QFileInfo file(files.next());
        if (file.dir().dirName() != "style") files_[file.baseName()] = QUrl::fromLocalFile(file.filePath());
    }
}

ScreenStage::~ScreenStage() {
    for (const auto& screen : std::exchange(screens_, {})) delete screen;
}

QUrl ScreenStage::FileOf(const QObject& panel) const {
    // A panel without a file of its own is shown like the class it derives from.
    for (auto* type = panel.metaObject(); type; type = type->superClass()) {
        if (const auto file = files_.find(type->className()); file != files_.end()) return *file;
    }
    return {};
}

QQuickItem* ScreenStage::Make(QObject& panel) {
    const QUrl file = FileOf(panel);
    if (file.isEmpty() || !table_) return nullptr;
    QQmlComponent component(&engine_, file);
    QObject* made = component.isReady()
                        ? component.createWithInitialProperties({{"panel", QVariant::fromValue(&panel)}})
                        : nullptr;
    auto* screen = qobject_cast<QQuickItem*>(made);
    if (!screen) {
        qWarning("%s", qPrintable(component.errorString()));
        delete made;
        return nullptr;
    }
    screen->setParentItem(table_);
    QMetaObject::invokeMethod(table_, "fill", Q_ARG(QVariant, QVariant::fromValue(screen)));
    connect(&panel, &QObject::destroyed, screen, &QObject::deleteLater);
    connect(&panel, &QObject::destroyed, this, [this](QObject* gone) { screens_.remove(gone); });
    return screen;
}

void ScreenStage::Show(QObject* panel, bool shown) {
    QPointer<QQuickItem>& screen = screens_[panel];
    const bool isNew = !screen;
    if (isNew && shown) screen = Make(*panel);
    if (!screen) return;
    // A screen may have a level: the map -2, what the pointer finds on it -1, panels none, messages 1.
    const int level = screen->property("level").toInt();
    if (shown && (isNew || !screen->isVisible())) screen->setZ(++top_ + level * kLevel);
    screen->setVisible(shown);
    RestCoveredScreens();
}

// While a screen that `isAlone` is shown, neither pointer nor keyboard reach the screens below it.
void ScreenStage::RestCoveredScreens() {
    qreal floor = -std::numeric_limits<qreal>::infinity();
    for (const auto& screen : screens_) {
        if (screen && screen->isVisible() && screen->property("isAlone").toBool())
            floor = std::max(floor, screen->z());
    }
    const bool isCovered = std::isfinite(floor);
    if (!std::exchange(isCovered_, isCovered) && !isCovered) return;
    for (const auto& screen : screens_) {
        if (screen) screen->setEnabled(screen->z() >= floor);
    }
}

void ScreenStage::Close(QObject* panel) {
    disconnect(panel, &QObject::destroyed, this, nullptr);
    delete screens_.take(panel);
    RestCoveredScreens();
}

void ScreenStage::SetScale(qreal scale) {
    if (qFuzzyCompare(scale, scale_)) return;
    scale_ = scale;
    Q_EMIT scaleChanged();
}

void ScreenStage::SetPointer(QPointF place) {
    if (std::exchange(pointer_, place) != place) Q_EMIT pointerChanged();
}

void ScreenStage::SetSafeArea(const QRectF& area) {
    if (std::exchange(safeArea_, area) != area) Q_EMIT safeAreaChanged();
}
