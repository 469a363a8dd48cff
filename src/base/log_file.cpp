#include "base/log_file.h"

#include <QDir>
#include <QFileInfo>

namespace {

QString presentPath;

}  // namespace

LogFile::LogFile(const QString& path)
    : file_(path), listener_([this](Log::Level level, const QString& text) {
          if (level < Log::Level::Info || !file_.isOpen()) return;
          file_.write(text.toUtf8() + '\n');
          file_.flush();
      }) {
    QDir().mkpath(QFileInfo(path).path());
    if (file_.open(QIODevice::WriteOnly)) {
        presentPath = path;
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
