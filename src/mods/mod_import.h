// Copies a folder that the player picked to the mods, a few files at a time. A new mod appears when it is
// whole; a mod that is there already gets the files over its own. Links are left out: they could lead
// anywhere.
#pragma once

#include <QFileInfo>
#include <QStringList>

#include <vector>

class ModImport {
  public:
    explicit ModImport(const QString& folder);

    QString target() const { return target_; }
    std::vector<QFileInfo> Maps() const;       // the files that their names call maps of the imported mod;
    static bool IsMap(const QFileInfo& file);  // whether such a file is one
    bool IsThere() const;                      // there is a mod of that name already
    QString Refusal() const;  // why the folder can't be imported, as a key of the texts; or empty

    void Begin();
    bool HasFiles() const { return next_ < files_.size(); }
    void CopyNext();  // throws a FileError
    void Finish();    // likewise
    void Cancel();    // after a failure

  private:
    QString source_, target_;
    QString copy_;       // where the files go first
    QStringList files_;  // in the source
    qsizetype next_ = 0;
};
