#include "view/tracing_files.h"

#include "base/files.h"
#include "core/content/mod_base.h"

#include <QDir>
#include <QJsonDocument>
#include <QJsonObject>
#include <QUuid>

namespace {

const QString kMods = "MODS", kOverlays = "Overlays";

QString ListFile() {
    return Files::DataFolder() + "/Tracing images.json";
}

// The paths of tracing images by the names that stand for them in saves and maps.
QJsonObject Picked() {
    if (!QFile::exists(ListFile())) return {};
    return QJsonDocument::fromJson(Files::Read(ListFile())).object();
}

// A path may come from another device: gives the picture of that name in the folder of an active mod, or
// nothing. The path itself is only read as text: merely looking whether it exists may already call a
// stranger's server.
QString FindInMods(const QString& path) {
    if (!path.contains(kMods) || !path.contains(kOverlays)) return {};
    const QString name = QString(path).replace('\\', '/').section('/', -1);
    for (const auto& mod : ModBase::activeMods) {
        const QDir folder(mod->InstallLocation + '/' + kOverlays);
        if (path.contains(mod->Name) && folder.entryList(QDir::Files).contains(name)) {
            return folder.filePath(name);
        }
    }
    return {};
}

}  // namespace

namespace TracingFiles {

QString Remember(const QString& file) {
    const QFileInfo info(file);
    for (const auto& mod : ModBase::activeMods) {
        if (info.dir() == QDir(mod->InstallLocation + '/' + kOverlays)) {
            return QStringList{kMods, mod->Name, kOverlays, info.fileName()}.join('/');
        }
    }
    QJsonObject picked = Picked();
    for (auto one = picked.begin(); one != picked.end(); ++one) {
        if (one->toString() == file) return one.key();
    }
    const QString name = "picked-" + QUuid::createUuid().toString(QUuid::WithoutBraces);
    picked[name] = file;
    Files::Write(ListFile(), QJsonDocument(picked).toJson());
    return name;
}

QString Find(const QString& stored) {
    const QString picked = Picked().value(stored).toString();
    if (!picked.isEmpty()) return picked;
    // Links inside a mod may lead out of it.
    const QFileInfo modded(FindInMods(stored));
    const bool isInside =
        QFileInfo(modded.canonicalFilePath()).path() == QFileInfo(modded.path()).canonicalFilePath();
    return modded.exists() && isInside ? modded.filePath() : QString();
}

QString ResolveModdedOverlayPath(const QString& path) {
    const QString modded = FindInMods(path);
    return modded.isEmpty() ? path : modded;
}

}  // namespace TracingFiles
