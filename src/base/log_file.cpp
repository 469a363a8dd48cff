/*
 * Starts the file anew with the last run's lines and a start line, then appends what its listener
 * hears, from level Info upward.
 */
#include "base/log_file.h"

#include <QDateTime>
#include <QDir>
#include <QFileInfo>

namespace {

QString presentPath;

constexpr const char* kStart = "=== Started ";  // begins the first line of a run
constexpr qsizetype kMostKept = 4'000'000;

// The last run's lines: what went wrong there is often told only now.
QByteArray LastRun(const QString& path) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) return {};
    // Reads only the tail of a long file: of 5,000,000 bytes, the first 1,000,000 are skipped.
    file.seek(std::max<qint64>(0, file.size() - kMostKept));
    const QByteArray lines = file.readAll();
    // Without a start line the index is -1, and everything read is kept.
    return lines.mid(std::max<qsizetype>(0, lines.lastIndexOf(kStart)));
}

}  // namespace

LogFile::LogFile(const QString& path)
    : file_(path), listener_([this](Log::Level level, const QString& text) {
          // The listener exists before the file is open, so the warning about a failed opening
          // passes through here too and is dropped.
          if (level < Log::Level::Info || !file_.isOpen()) return;
          file_.write(text.toUtf8() + '\n');
          file_.flush();
      }) {
    QDir().mkpath(QFileInfo(path).path());
    // Must come before the opening for writing, which empties the file.
    const QByteArray lastRun = LastRun(path);
    if (file_.open(QIODevice::WriteOnly)) {
        presentPath = path;
        const QString now = QDateTime::currentDateTime().toString(Qt::ISODate);
        file_.write(lastRun + kStart + now.toUtf8() + '\n');
        file_.flush();
    } else {
        Log::Warning(file_.errorString() + ": " + path);
    }
}

LogFile::~LogFile() {
    presentPath.clear();
}

QString LogFile::Path() {
    return presentPath;
}
