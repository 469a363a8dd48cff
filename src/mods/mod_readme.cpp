/*
 * Supplies the manual for new mods and replaces old copies of it in existing ones. A copy is
 * replaced only if its hash is on the list of known manuals, so an edited one stays.
 */
#include "mods/mod_readme.h"

#include "base/files.h"
#include "base/hash.h"
#include "base/log.h"
#include "core/content/mod_files.h"
#include "host/assets.h"

#include <QFileInfo>

QByteArray ModReadme::GetLatestManual() {
    static QByteArray manual;
    // Only a manual that was found is kept; after a failure the next call tries again.
    if (manual.isNull()) manual = Assets::ReadData("Modding/README.rtf");
    if (manual.isNull()) Log::Error("[ModReadme] Modding/README.rtf is missing from Resources.");
    return manual;
}

bool ModReadme::IsUneditedManual(const QByteArray& readme) {
    // The marker is looked for first, which spares most other readmes the hashing. The hash is in
    // lower case, and so must be the list.
    return readme.contains(OFFICIAL_MANUAL_MARKER) &&
           Assets::ReadData("Modding/manuals.txt").contains(Sha256(readme).toHex());
}

void ModReadme::UpdateIfOutdated(const QString& modRoot) {
    const QString path = modRoot + '/' + FILENAME;
    if (!QFileInfo::exists(path)) return;
    const QByteArray manual = GetLatestManual();
    if (manual.isNull()) return;
    try {
        const QByteArray readme = Files::Read(path, ModContent::kLargestFile);
        if (readme != manual && IsUneditedManual(readme)) Files::Write(path, manual);
    } catch (const FileError& error) {
        // A mod works without a current manual, so a failure is only logged.
        Log::Warning("[ModReadme] Couldn't update " + path + ": " + error.message);
    }
}
