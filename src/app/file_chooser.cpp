#include "app/file_chooser.h"

#include "app/game_window.h"

#include <QCoreApplication>
#include <QDir>
#include <QQmlComponent>

namespace {

QStringList FiltersOf(const Desktop::FileQuestion& question) {
    if (question.endings.isEmpty()) return {"* (*)"};
    QStringList patterns;
    for (const QString& ending : question.endings) patterns << '*' + ending;
    return {QString("%1 (%2)").arg(question.kind, patterns.join(' ')), "* (*)"};
}

}  // namespace

FileChooser::FileChooser(GameWindow& window, const Desktop::FileQuestion& question, Answered answered)
    : QObject(window.rootObject()),
      window_(window),
      title_(question.title),
      confirm_(question.confirm),
      filters_(FiltersOf(question)),
      isFolder_(question.isFolder),
      isToSave_(question.isToSave),
      answered_(std::move(answered)) {
    const bool isThere = QDir(question.folder).exists();
    folder_ = QUrl::fromLocalFile(isThere ? question.folder : QDir::homePath());
}

QWindow* FileChooser::window() const {
    return &window_;
}

void FileChooser::Ask(GameWindow& window, const Desktop::FileQuestion& question, Answered answered) {
    auto* asked = new FileChooser(window, question, std::move(answered));
    QQmlComponent component(window.engine(), window.source().resolved(QUrl("FileChooser.qml")));
    auto* screen = qobject_cast<QQuickItem*>(
        component.createWithInitialProperties({{"question", QVariant::fromValue(asked)}}));
    if (!screen) {
        qWarning("%s", qPrintable(component.errorString()));
        asked->Answer({});
        return;
    }
    screen->setParent(asked);
    screen->setParentItem(window.rootObject());
    QMetaObject::invokeMethod(screen, "ask");
}

void FileChooser::Answer(const QUrl& file) {
    deleteLater();
    if (const Answered answered = std::exchange(answered_, nullptr)) answered(file.toLocalFile());
}
