// Notices when files or folders below a folder appear, disappear or are written anew.
#pragma once

#include <QByteArray>
#include <QString>

#include <utility>

class FolderWatch {
  public:
    explicit FolderWatch(QString folder) : folder_(std::move(folder)) {}

    bool HasChanged();  // since it was last asked; the first time it has

  private:
    QString folder_;
    QByteArray seen_;  // of all names and times
};
