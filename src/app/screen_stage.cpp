/*
 * Makes the QML screens that belong to panels and keeps them stacked in the levels of the table.
 * Show finds a file by the panel's class, creates the screen on first use and later just shows or
 * hides it; Close deletes it. Both then work out anew which screens lie under one that stands
 * alone. Scale, pointer and safe area are values that signal when they change.
 */
#include "app/screen_stage.h"

#include <QDirIterator>
#include <QFileInfo>
#include <QQmlComponent>

#include <algorithm>

// The levels of the table stand in Stage.qml. Most screens name none of them: they are panels.
static QQuickItem* LevelOf(const QQuickItem& screen, const QQuickItem& table) {
    const QString name = screen.property("level").toString();
    return table.findChild<QQuickItem*>(name.isEmpty() ? "panels" : name, Qt::FindDirectChildrenOnly);
}

static void RaiseInLevel(QQuickItem& screen) {
    // Among children of equal z, the last is drawn on top. The screen must already have its parent
    // here.
    QQuickItem* const highest = screen.parentItem()->childItems().last();
    if (highest != &screen) screen.stackAfter(highest);
}

ScreenStage::ScreenStage(QQmlEngine& engine, const QString& folder) : engine_(engine) {
    for (QDirIterator files(folder, {"*.qml"}, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        const QFileInfo file(files.next());
        // The file's base name is the key, to be matched with a class name; files directly in a
        // "style" folder are no screens.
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
    // As an initial property, the panel is there before the screen's bindings are first evaluated.
    QObject* made = component.isReady()
                        ? component.createWithInitialProperties({{"panel", QVariant::fromValue(&panel)}})
                        : nullptr;
    auto* screen = qobject_cast<QQuickItem*>(made);
    if (!screen) {
        qWarning("%s", qPrintable(component.errorString()));
        delete made;
        return nullptr;
    }
    screen->setParentItem(LevelOf(*screen, *table_));
    // An untyped QML function takes its arguments as QVariant.
    QMetaObject::invokeMethod(table_, "fill", Q_ARG(QVariant, QVariant::fromValue(screen)));
    connect(&panel, &QObject::destroyed, screen, &QObject::deleteLater);
    // The entry must go at once, as a new panel may get the same address and would find the old
    // screen.
    connect(&panel, &QObject::destroyed, this, [this](QObject* gone) { screens_.remove(gone); });
    return screen;
}

void ScreenStage::Show(QObject* panel, bool shown) {
    QPointer<QQuickItem>& screen = screens_[panel];
    const bool isNew = !screen;
    if (isNew && shown) screen = Make(*panel);
    if (!screen) return;
    // A new screen is visible from the start and already last in its level, so this raises those
    // that were hidden.
    if (shown && !screen->isVisible()) RaiseInLevel(*screen);
    screen->setVisible(shown);
    RestCoveredScreens();
}

// While a screen that `isAlone` is shown, neither pointer nor keyboard reach the screens below it.
void ScreenStage::RestCoveredScreens() {
    const QList<QQuickItem*> stack = Stack();
    const auto alone = std::find_if(stack.rbegin(), stack.rend(), [](const QQuickItem* screen) {
        return screen->isVisible() && screen->property("isAlone").toBool();
    });
    const bool isCovered = alone != stack.rend();
    // With no such screen now or before, there is nothing to change. When the last one goes, the
    // loop runs once more and enables everything.
    if (!std::exchange(isCovered_, isCovered) && !isCovered) return;
    // Runs from the top down. With A, B and C from bottom to top and B alone, C and B stay enabled
    // and A is disabled.
    for (auto screen = stack.rbegin(); screen != stack.rend(); ++screen)
        (*screen)->setEnabled(screen <= alone);
}

QList<QQuickItem*> ScreenStage::Stack() const {
    QList<QQuickItem*> stack;
    // From bottom to top: the levels in their order, and the screens in each.
    for (const QQuickItem* level : table_->childItems()) stack << level->childItems();
    return stack;
}

const QQuickItem* ScreenStage::OutermostOf(const QQuickItem* item) const {
    const auto isLevel = [&](const QQuickItem* one) { return one && one->parentItem() == table_; };
    while (item && !isLevel(item->parentItem())) item = item->parentItem();
    return item;
}

void ScreenStage::Close(QObject* panel) {
    // A panel may be shown again after closing, and Make would then connect it a second time.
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
