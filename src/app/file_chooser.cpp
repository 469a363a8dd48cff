/*
 * Puts one question for a file or folder to the player through a QML screen and passes the path
 * back to whoever asked. Ask creates the question and its screen, and the screen reads the
 * question's properties and calls Answer. Answer then reports the path and lets the question go,
 * which takes the screen with it.
 */
#include "app/file_chooser.h"

#include "app/game_window.h"

#include <QDir>
#include <QGuiApplication>
#include <QPalette>
#include <QQmlComponent>

namespace {

// A question of kind "Maps" with the endings .a and .b gives "Maps (*.a *.b)", followed by the
// filter for all files. Without endings only the latter remains.
QStringList FiltersOf(const Desktop::FileQuestion& question) {
    if (question.endings.isEmpty()) return {"* (*)"};
    QStringList patterns;
    for (const QString& ending : question.endings) patterns << '*' + ending;
    return {QString("%1 (%2)").arg(question.kind, patterns.join(' ')), "* (*)"};
}

// Where the system has no window for files, Qt draws one in these colours: those of the game's papers.
void UsePaperColours() {
    const QColor paper("#ece3cb"), ink("#2a251e");
    QPalette colours(ink, QColor("#ddd0ac"), QColor("#f4eddb"), QColor("#8c7c58"), QColor("#c9b98f"), ink,
                     ink, QColor("#f8f3e6"), paper);
    colours.setColor(QPalette::Highlight, QColor("#9c8250"));
    colours.setColor(QPalette::HighlightedText, ink);
    // Disabled texts need a colour of their own, because the palette's constructor gives them no
    // paler one that suits the paper.
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText}) {
        colours.setColor(QPalette::Disabled, role, QColor("#a09376"));
    }
    QGuiApplication::setPalette({});  // the application only notices a palette that differs from the last one
    QGuiApplication::setPalette(colours);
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
    // A folder that no longer exists is replaced by the home folder, so the window has somewhere
    // to open.
    const bool isThere = QDir(question.folder).exists();
    folder_ = QUrl::fromLocalFile(isThere ? question.folder : QDir::homePath());
}

QWindow* FileChooser::window() const {
    return &window_;
}

void FileChooser::Ask(GameWindow& window, const Desktop::FileQuestion& question, Answered answered) {
    auto* asked = new FileChooser(window, question, std::move(answered));
    QQmlComponent component(window.engine(), window.source().resolved(QUrl("FileChooser.qml")));
    // The question is handed over as an initial property, so it is there when the screen's
    // bindings are first worked out.
    auto* screen = qobject_cast<QQuickItem*>(
        component.createWithInitialProperties({{"question", QVariant::fromValue(asked)}}));
    if (!screen) {
        qWarning("%s", qPrintable(component.errorString()));
        // Whoever asked still gets an answer, an empty path as if nothing had been picked, and the
        // question is freed.
        asked->Answer({});
        return;
    }
    asked->screen_ = screen;
    screen->setParentItem(window.rootObject());
    QMetaObject::invokeMethod(screen, "ask");
    UsePaperColours();
}

// Deletion waits for the event loop, as the screen that calls this may still be running. Taking
// the callback out first means that a second call reports nothing.
void FileChooser::Answer(const QUrl& file) {
    deleteLater();
    if (const Answered answered = std::exchange(answered_, nullptr)) answered(file.toLocalFile());
}
