// Keeps the log of this run and of the one before in a file, for letters to the support.
#pragma once

#include "base/log.h"

#include <QFile>

class LogFile {
  public:
    explicit LogFile(const QString& path);
    ~LogFile();

    static QString Path();  // of the present one, or empty

  private:
    QFile file_;
    Log::Listener listener_;
};
