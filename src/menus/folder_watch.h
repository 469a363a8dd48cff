// Notices when files or folders below a folder appear, disappear or are written anew.
#pragma once

#include <QByteArray>
#include <QString>

#include <utility>

class FolderWatch {
  public:
    explicit FolderWatch(QString folder) : folder_(std::move(folder)) {}

    bool HasChanged();  // since the last call; true at the first

  private:
    QString folder_;
    QByteArray seen_;  // a digest of all names and times
};
