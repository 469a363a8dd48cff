// One load of the mods that are switched on. It knows which files there are and reads them one after the
// other, so that the program goes on between them. A file that can't be read is reported, and the others are
// read.
#pragma once

#include "mods/mod.h"
#include "mods/picture_sheet.h"

#include <QFileInfo>

class ContentLoad {
  public:
    struct Progress {
        QString mod, file;  // that is being read
        int done = 0, all = 0;
    };

    // Finds the mods of these names and begins with their pictures.
    explicit ContentLoad(const std::vector<QString>& names);

    bool HasFiles() const { return next_ < files_.size(); }
    void ReadNext();
    bool ArePicturesReady() const;
    void TakePictures();
    void Activate();  // rules see the mods from here on
    // When everything else of all mods is there: tables change records of other mods too.
    void LoadModsCSVFiles();
    void ComputeModsContentSignatures();
    void LoadAssemblies();

    Progress progress() const;
    // Shows the problems to the player; gives them by the names of mods.
    QHash<QString, QStringList> TellProblems() const;

  private:
    struct Problem {
        QString mod, text, reason;
    };
    struct ModCSVFile {
        QString FullPath;
        QString SourceName;  // by which errors name it
    };
    struct Folder;
    struct File {
        std::shared_ptr<Mod> mod;
        const Folder* folder;
        QFileInfo info;
    };
    struct Table {
        CSVTableKind kind;
        QString sourceName, text;
    };
    struct Sheet {
        std::shared_ptr<Mod> mod;
        std::shared_ptr<PictureSheet> pictures;
    };
    static const std::vector<Folder>& Folders();

    void Find(const std::shared_ptr<Mod>& mod);
    void FindPictures(const std::shared_ptr<Mod>& mod);
    void Report(const Mod& mod, const QString& text, const std::exception* error = nullptr);
    std::vector<Table> ReadModCSVFiles(const Mod& mod, QStringList& errors);

    std::vector<std::shared_ptr<Mod>> mods_;
    std::vector<File> files_;
    size_t next_ = 0;
    std::map<const Mod*, std::vector<ModCSVFile>> tables_;
    std::vector<Sheet> sheets_;
    std::vector<Problem> problems_;
    QHash<QString, QStringList> faultsOfTables_;  // told with a heading of their own; by the names of mods
};
