// What tells two installations whether they play with the same content.
#include "base/files.h"
#include "core/content/mod_files.h"
#include "mods/mod.h"
#include "mods/mod_folders.h"

#include <QCryptographicHash>

void Mod::ComputeContentSignature() {
    // The map sorts the files, so neither the order of the folders nor that of the file system
    // affects the hash.
    std::map<QString, QString> files;  // by their place in the mod
    for (const QString& folder : ModFolders::GameplayDataFolders()) {
        for (const QFileInfo& file :
             ModFolders::FilesIn(InstallLocation + '/' + folder, ModFolders::AnyDepth)) {
            // The place is relative to the mod, as players install it in different folders:
            // "/home/a/MODS/X/CSV/units.csv" becomes "CSV/units.csv".
            QString place = file.filePath().mid(InstallLocation.size()).replace('\\', '/');
            while (place.startsWith('/')) place.remove(0, 1);
            files[place] = file.filePath();
        }
    }
    QCryptographicHash digest(QCryptographicHash::Sha256);
    for (const auto& [place, path] : files) {
        QFile file(path);
        digest.addData(place.toUtf8());
        // The zero byte parts the name from the content. Without it, a file "a" with "bc" and a
        // file "ab" with "c" would give the same hash.
        digest.addData(QByteArrayView("\0", 1));
        if (file.size() > ModContent::kLargestFile && !place.startsWith(ModFolders::LIBRARIES))
            throw FileError("The file is too large.", path);  // it wasn't read either
        if (!file.open(QIODevice::ReadOnly) || !digest.addData(&file) || file.error() != QFile::NoError)
            throw FileError(file.errorString(), path);
    }
    // Each byte kept gives two hexadecimal digits. The member is set only here, after all files
    // have been read.
    ContentSignature = digest.result().first(CONTENT_SIGNATURE_BYTES).toHex();
}

void Mod::Sign() {
    // After a failure the signature stays empty instead of outdated, and
    // FindModSignatureMismatches() treats an empty one as equal to no other.
    ContentSignature.clear();
    try {
        ComputeContentSignature();
    } catch (const FileError& error) {
        Log("Couldn't compute content signature, multiplayer compatibility checks will fail for this mod: " +
                error.message,
            ::Log::Level::Error);
    }
}
