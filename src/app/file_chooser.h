// The system's window in which the player picks a file or a folder.
#pragma once

#include "host/desktop.h"

#include <QObject>
#include <QUrl>
#include <QWindow>

class GameWindow;

// One question for a file, as its screen sees it (FileChooser.qml). The object ends once the player has
// answered.
class FileChooser : public QObject {
    Q_OBJECT
    Q_PROPERTY(QWindow* window READ window CONSTANT)
    Q_PROPERTY(QString title MEMBER title_ CONSTANT)
    Q_PROPERTY(QString confirm MEMBER confirm_ CONSTANT)
    Q_PROPERTY(QStringList filters MEMBER filters_ CONSTANT)
    Q_PROPERTY(QUrl folder MEMBER folder_ CONSTANT)
    Q_PROPERTY(bool isFolder MEMBER isFolder_ CONSTANT)
    Q_PROPERTY(bool isToSave MEMBER isToSave_ CONSTANT)

  public:
    using Answered = std::function<void(const QString& path)>;
    ~FileChooser() override { delete screen_; }  // the screen still reads this object
    static void Ask(GameWindow& window, const Desktop::FileQuestion& question, Answered answered);

    QWindow* window() const;
    Q_INVOKABLE void Answer(const QUrl& file);  // an empty URL if the player picked none

  private:
    FileChooser(GameWindow& window, const Desktop::FileQuestion& question, Answered answered);

    GameWindow& window_;
    QString title_, confirm_;
    QStringList filters_;
    QUrl folder_;
    bool isFolder_, isToSave_;
    Answered answered_;
    QObject* screen_ = nullptr;
};
