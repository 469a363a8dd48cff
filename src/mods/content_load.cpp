/*
 * Loads the chosen mods in steps that the caller drives. The constructor lists each mod's files by
 * the table in Folders() and packs its pictures into sheets; ReadNext then reads one file per
 * call, and TakePictures registers the pictures of the finished sheets. CSV files are only noted
 * while reading: LoadModsCSVFiles parses them later, mod by mod, because rows can change records
 * of mods before theirs. Faults gather in problems_ and faultsOfTables_ and don't stop the load;
 * TellProblems hands them over at the end.
 */
#include "mods/content_load.h"

#include "base/files.h"
#include "core/content/mod_files.h"
#include "core/content/mod_pictures.h"
#include "core/content/mod_sounds.h"
#include "core/csv/csv_reader.h"
#include "core/persistence/reason.h"
#include "core/settings/player_settings.h"
#include "host/controls/markup.h"
#include "i18n/translate.h"
#include "mods/mod_folders.h"
#include "mods/mods_manager.h"
#include "ports/dialogs.h"
#include "ports/sound_files.h"

#include <QDir>

using namespace ModFolders;

namespace {

const char* NameOf(CSVTableKind kind) {
    static const char* const kNames[] = {"Countries", "Tiles", "Units", "Heroes"};
    // Indexed by the kind's number, so the names must stand in the order of the enum.
    return kNames[int(kind)];
}

QString ReadText(const QString& path) {
    return CSVReader::TextOf(Files::Read(path, ModContent::kLargestFile));
}

// Moves a flag that lies among the units to where flags belong. A different one there is kept under a new
// name.
void MoveFlag(const QFileInfo& flag, const QString& modFolder) {
    // The flag keeps the name of its folder, which later names the picture: France/Flag.png goes
    // to Graphics/Flags/France/Flag.png.
    const QString target = modFolder + "/Graphics/Flags/" + flag.dir().dirName() + '/' + flag.fileName();
    const QByteArray bytes = Files::Read(flag.filePath(), ModContent::kLargestFile);
    // When the same bytes are there already, no copy is kept aside.
    if (QFileInfo::exists(target) && Files::Read(target, ModContent::kLargestFile) != bytes) {
        // The first one replaced gets ".replaced", the next ".replaced+", then ".replaced++", so
        // none kept earlier is overwritten.
        QString kept = target + ".replaced";
        while (QFileInfo::exists(kept)) kept += '+';
        QFile::rename(target, kept);
    }
    Files::Write(target, bytes);
    // Comes last: if reading or writing throws, the flag still lies where it was and FindPictures
    // can use it from there.
    QFile::remove(flag.filePath());
}

ModPictures& PicturesOf(PictureKind kind) {
    switch (kind) {
        case PictureKind::Unit:
            return ModContent::moddedUnitsGraphics;
        case PictureKind::Tile:
            return ModContent::moddedTilesGraphics;
        case PictureKind::Hero:
            return ModContent::moddedHeroesGraphics;
        case PictureKind::Flag:
            break;
    }
    return ModContent::moddedFlagsGraphics;
}

// Shows at most MAX_DISPLAYED_CSV_ERRORS lines, with "..." when there are more, and no message for
// an empty list. The lines are escaped, as they hold names from mods; the heading goes in as
// markup.
void Show(const QStringList& lines, const QString& heading = {}) {
    constexpr auto most = ModsManager::MAX_DISPLAYED_CSV_ERRORS;
    if (lines.isEmpty()) return;
    const QString rest = lines.size() > most ? "\n..." : "";
    Dialogs::ShowMessage(heading + Markup::Escape(lines.mid(0, most).join('\n')) + rest, Dialogs::kUntilRead);
}

}  // namespace

// --- What is read from which folder

struct ContentLoad::Folder {
    QString path;  // in the mod's
    Depth depth;
    QStringList endings;  // in any letter case; empty for all
    // May throw: ReadNext catches it and reports the file.
    std::function<void(ContentLoad& load, Mod& mod, const QFileInfo& file)> read;
};

const std::vector<ContentLoad::Folder>& ContentLoad::Folders() {
    // Makes an entry whose files are loaded into one store of the mod, chosen by a pointer to
    // member.
    const auto store = [](const char* folder, auto member) {
        return Folder{folder, Directly, {"txt"}, [member](ContentLoad&, Mod& mod, const QFileInfo& file) {
                          (mod.*member).Load(file.filePath());
                      }};
    };
    const auto list = [](const char* folder, Depth depth, const QStringList& endings,
                         std::vector<QFileInfo>& files) {
        // The list is captured by reference and the table of folders is static, so the list must
        // live as long as the program reads mods.
        return Folder{folder, depth, endings,
                      [&files](ContentLoad&, Mod&, const QFileInfo& file) { files.push_back(file); }};
    };
    const auto sounds = [](const QString& folder, Depth depth, std::vector<SoundClip>& clips) {
        // No endings are given, so that a file of a wrong format gets here and is reported instead
        // of being passed over in Find.
        return Folder{
            folder, depth, {}, [&clips](ContentLoad& load, Mod& mod, const QFileInfo& file) {
                if (!QStringList{"ogg", "wav", "mp3"}.contains(file.suffix().toLower())) {
                    load.Report(mod, "Format error, needs to be .mp3 or .ogg or .wav : " + file.fileName());
                } else if (const QString fault = SoundFiles::FaultOf(file.filePath()); !fault.isEmpty()) {
                    load.Report(mod, "Error loading audio file " + file.fileName() + ": " + fault);
                } else {
                    // Only the last ending is cut off: "march.loop.ogg" becomes the clip
                    // "march.loop".
                    clips.push_back({file.completeBaseName(), file.filePath(), {}});
                }
            }};
    };
    // Built once and not changed afterwards, since each File keeps a pointer to its entry. The
    // order here is also the order in which a mod's files are read.
    static const std::vector<Folder> folders{
        store(CUSTOM_UNITS, &Mod::CustomUnits),
        store(CUSTOM_TILES, &Mod::CustomTiles),
        store(CUSTOM_COUNTRIES, &Mod::CustomCountries),
        store(CUSTOM_HEROES, &Mod::ModdedHeroes),
        store(MODIFIED_BASE_UNITS, &Mod::ModifiedBaseUnits),
        store(MODIFIED_BASE_TILES, &Mod::ModifiedBaseTiles),
        {CSV,
         AnyDepth,
         {"csv"},
         [](ContentLoad& load, Mod& mod, const QFileInfo& file) {
             // Errors name a table by mod and place, such as "MyMod/" followed by the path within
             // the mod's folder, not by the full path on the player's disk.
             const QString place = QDir(mod.InstallLocation).relativeFilePath(file.filePath());
             load.tables_[&mod].push_back({file.filePath(), mod.Name + '/' + place});
         }},
        list(MAPS, AnyDepth, {"sav"}, ModContent::moddedMaps),
        list(VIDEOS, Directly, {"mp4"}, ModContent::moddedVideos),
        list(WALLPAPERS, Directly, {"png", "jpg", "jpeg"}, ModContent::moddedWallpapers),
        sounds(MUSICS, Directly, ModContent::moddedMusics),
        sounds("Sounds/Movement", AnyDepth, ModContent::moddedMovementSounds),
        sounds("Sounds/Attack", AnyDepth, ModContent::moddedAttackSounds),
    };
    return folders;
}

// --- Finding

ContentLoad::ContentLoad(const std::vector<QString>& names) {
    // The order of the names is the load order, on which the tables and Activate depend.
    for (const QString& name : names) {
        const QFileInfo folder(Location() + '/' + name);
        // A mod lies directly in the folder of mods.
        const bool isName = !name.contains('/') && !name.contains('\\') && name != "." && name != "..";
        // A name that is empty, holds a slash, is "." or "..", or has no folder is passed over
        // without a report.
        if (name.isEmpty() || !isName || !folder.isDir()) continue;
        mods_.push_back(std::make_shared<Mod>(name, folder.filePath()));
        Find(mods_.back());
        FindPictures(mods_.back());
    }
}

// Queues a mod's files for ReadNext, folder by folder. A file with another ending is left out
// without a report.
void ContentLoad::Find(const std::shared_ptr<Mod>& mod) {
    for (const Folder& folder : Folders()) {
        std::vector<QFileInfo> files = FilesIn(mod->InstallLocation + '/' + folder.path, folder.depth);
        std::erase_if(files, [&](const QFileInfo& file) {
            const bool isMap = folder.path == MAPS;  // the ending of a map counts as it is written
            const QString ending = isMap ? file.suffix() : file.suffix().toLower();
            return !folder.endings.isEmpty() && !folder.endings.contains(ending);
        });
        // Each store replaces the one before: the editors' own, named after its folder, comes last.
        std::stable_partition(files.begin(), files.end(),
                              [&](const QFileInfo& file) { return file.fileName() != folder.path + ".txt"; });
        for (const QFileInfo& file : files) files_.push_back({mod, &folder, file});
    }
}

// Collects a mod's pictures by kind, cuts them into sheets and has these prepared. Flags found
// among the units are moved on the way.
void ContentLoad::FindPictures(const std::shared_ptr<Mod>& mod) {
    const int quality = PlayerSettings::Instance().ModsImageQuality;
    std::map<PictureKind, std::vector<PictureSheet::Picture>> found;
    const auto look = [&](PictureKind kind, const char* folder) {
        const QString root = mod->InstallLocation + "/Graphics/" + folder;
        for (const QFileInfo& file : FilesIn(root, AnyDepth)) {
            const bool isPicture = QStringList{"jpg", "jpeg", "png"}.contains(file.suffix().toLower());
            // A picture directly in the root is left out, because the folder around it gives the
            // first part of its name.
            if (!isPicture || file.path() == root) continue;
            // France/Infantry.png is named "France Infantry", while a flag takes the folder's name
            // alone, "France".
            const QString place = file.dir().dirName(), name = file.completeBaseName();
            if (kind == PictureKind::Flag) {
                found[kind].push_back({file.filePath(), place});
            } else if (kind == PictureKind::Unit && name == "Flag") {
                try {
                    MoveFlag(file, mod->InstallLocation);
                } catch (const FileError& error) {
                    // A flag that couldn't be moved is still used from where it lies; the player
                    // only gets a report.
                    found[PictureKind::Flag].push_back({file.filePath(), place});
                    Report(*mod, "Couldn't move: " + file.fileName() + " to Flags folder.", &error);
                }
            } else {
                found[kind].push_back({file.filePath(), place + ' ' + name});
            }
        }
    };
    look(PictureKind::Unit, UNITS);
    look(PictureKind::Tile, TILES);
    look(PictureKind::Hero, HEROES);
    look(PictureKind::Flag, FLAGS);  // last, with those that were moved

    for (const auto& [kind, pictures] : found) {
        const auto room = size_t(PictureSheet::Room(kind, quality));
        // With room for 100, a list of 250 pictures gives sheets of 100, 100 and 50. The room must
        // be at least 1, or the loop wouldn't advance.
        for (size_t from = 0; from < pictures.size(); from += room) {
            const auto first = pictures.begin() + ptrdiff_t(from);
            const auto last = pictures.begin() + ptrdiff_t(std::min(from + room, pictures.size()));
            auto sheet = std::make_shared<PictureSheet>(kind, std::vector(first, last), quality);
            PictureSheet::Prepare(sheet);
            sheets_.push_back({mod, std::move(sheet)});
        }
    }
}

// --- Reading

void ContentLoad::Report(const Mod& mod, const QString& text, const std::exception* error) {
    // The player gets the reason in plain words, the mod's log the exception's own text.
    problems_.push_back({mod.Name, text, error ? PlainReasonOf(*error) : QString()});
    mod.Log(error ? text + ' ' + error->what() : text, Log::Level::Error);
}

// The message shows the texts without reasons; the result has them added. Faults of tables go only
// into the result, as LoadModsCSVFiles has shown them already, so it has to run before this.
QHash<QString, QStringList> ContentLoad::TellProblems() const {
    QStringList lines;
    QHash<QString, QStringList> byMod;
    for (const auto& [mod, text, reason] : problems_) {
        lines << mod + ": " + text;
        byMod[mod] << (reason.isEmpty() ? text : text + ' ' + reason);
    }
    for (const auto& [mod, faults] : faultsOfTables_.asKeyValueRange()) byMod[mod] << faults;
    Show(lines);
    return byMod;
}

// Call it only while HasFiles() is true.
void ContentLoad::ReadNext() {
    // Counts on before reading, so that a file that throws isn't tried again.
    const File& file = files_[next_++];
    try {
        file.folder->read(*this, *file.mod, file.info);
    } catch (const std::exception& error) {
        const QString name = file.info.fileName();
        Report(*file.mod, "Couldn't load: " + name + " from " + file.folder->path + " folder.", &error);
    }
}

// True at once when there are no sheets.
bool ContentLoad::ArePicturesReady() const {
    return std::all_of(sheets_.begin(), sheets_.end(),
                       [](const Sheet& sheet) { return sheet.pictures->IsReady(); });
}

// Registers each picture that its packed sheet holds. When the sheet can't be had, every picture
// meant for it is reported.
void ContentLoad::TakePictures() {
    QStringList kept;
    for (const auto& [mod, sheet] : sheets_) {
        kept << QFileInfo(sheet->file).fileName();
        const auto packed = Assets::Sheet(sheet->file);
        for (const auto& [file, name] : sheet->pictures) {
            if (packed && packed->find(name)) {
                PicturesOf(sheet->kind).push_back({name, sheet->file, name});
            } else {
                Report(*mod, "Couldn't load: " + QFileInfo(file).fileName() + " from Graphics folder.");
            }
        }
    }
    // Sheets of earlier loads
    QDir folder(PictureSheet::Folder());
    // Has to follow the loop above, when kept names all sheets of this load. Without any sheets
    // the folder is emptied.
    for (const QString& name : folder.entryList(QDir::Files)) {
        if (!kept.contains(name)) folder.remove(name);
    }
}

// Files and pictures count alike: 4 of 10 files read and 3 of 20 pictures done give 7 of 30. The
// name shown is that of the next file or, once all are read, of the first unfinished sheet's next
// picture.
ContentLoad::Progress ContentLoad::progress() const {
    Progress progress;
    progress.done = int(next_);
    progress.all = int(files_.size());
    if (HasFiles()) {
        progress.mod = files_[next_].mod->Name;
        progress.file = files_[next_].info.fileName();
    }
    for (const auto& [mod, sheet] : sheets_) {
        const auto done = size_t(sheet->CountDone());
        progress.done += int(done);
        progress.all += int(sheet->pictures.size());
        if (!progress.mod.isEmpty() || done == sheet->pictures.size()) continue;
        progress.mod = mod->Name;
        progress.file = QFileInfo(sheet->pictures[done].file).fileName();
    }
    return progress;
}

void ContentLoad::Activate() {
    // Replaces the whole list, so mods of an earlier load are no longer active.
    ModBase::activeMods.assign(mods_.begin(), mods_.end());
}

// --- Tables

std::vector<ContentLoad::Table> ContentLoad::ReadModCSVFiles(const Mod& mod, QStringList& errors) {
    std::vector<Table> tables;
    for (const auto& [path, sourceName] : tables_[&mod]) {
        QString text, error;
        try {
            text = ReadText(path);
        } catch (const FileError& failure) {
            mod.Log("Couldn't read " + path + ": " + failure.message, Log::Level::Error);
            errors << sourceName + ": " + failure.message;
        }
        // Also skips a file that couldn't be read, whose error is noted above and whose text is
        // still empty. A blank table is no error.
        if (text.trimmed().isEmpty()) continue;
        if (const auto kind = CSVTables::DetectKind(text, error)) {
            tables.push_back({*kind, sourceName, text});
        } else {
            errors << sourceName + ": " + error;
        }
    }
    // Sorted by kind first, in the order of the enum, then by name: countries are read before
    // units wherever their files lie, and the order doesn't depend on how the folder was listed.
    std::stable_sort(tables.begin(), tables.end(), [](const Table& one, const Table& other) {
        return std::tie(one.kind, one.sourceName) < std::tie(other.kind, other.sourceName);
    });
    return tables;
}

void ContentLoad::LoadModsCSVFiles() {
    QStringList errors, definedTwice;
    Mod::Earlier earlier;
    for (const std::shared_ptr<Mod>& mod : mods_) {
        // Marks where this mod's errors begin: with 3 before and 5 after, mid(3) gives its two.
        const qsizetype before = errors.size();
        for (const Table& table : ReadModCSVFiles(*mod, errors)) {
            QStringList ofTable;
            try {
                mod->LoadCSVFile(table.kind, table.text, table.sourceName, earlier, ofTable);
            } catch (const std::exception& error) {
                // The table's other errors found up to then are kept, and the next table is still
                // read.
                ofTable << table.sourceName + ": " + PlainReasonOf(error);
            }
            errors << ofTable;
        }
        if (errors.size() > before) faultsOfTables_[mod->Name] = errors.mid(before);
        QStringList kinds;
        for (const CSVTableKind kind : mod->GetCSVKindsAlsoDefinedInBinaryFiles()) kinds << NameOf(kind);
        if (!kinds.isEmpty()) definedTwice << mod->Name + " (" + kinds.join(", ") + ")";
        // Added only after its own tables, so a mod reaches its own records and those of mods
        // before it, but not of later ones.
        earlier.push_back(mod);
    }
    for (const QString& error : errors) Log::Warning("[CSV] " + error);
    Show(errors, Translate("warning-csv errors"));
    Show(definedTwice, Translate("warning-mod csv and binary data"));
}

// --- Signatures and code

void ContentLoad::ComputeModsContentSignatures() {
    // Signing comes after the stores are noted as read. Since Sign only logs a failure, an
    // unreadable file in one mod doesn't keep the others from being signed.
    for (const std::shared_ptr<Mod>& mod : mods_) {
        mod->NoteStoresAsRead();
        mod->Sign();
    }
}

void ContentLoad::LoadAssemblies() {
    for (const std::shared_ptr<Mod>& mod : mods_) mod->LoadAssemblies();
}
