// A mod's folder as the player's list shows it, and what can be done with it: no mod has to be loaded for
// that.
#pragma once

#include <QString>

#include <vector>

struct ModItem {
    QString name;  // of its folder, and in the list of active mods
    QString installPath;
    float installSize = 0;  // in megabytes, with one decimal

    static ModItem At(const QString& folder);
    static std::vector<ModItem> ListAll();

    QString DisplayName() const;
    // What the mod holds: the keys of texts such as "Units", each with how many there are. Opens its stores.
    std::vector<std::pair<const char*, int>> Content() const;
    // Writes a manifest where there is none. Throws a FileError.
    void EnsureManifest() const;
    // Deletes the folder with everything in it; what a link leads to stays. Throws a FileError.
    void Delete() const;
};

namespace ModFolders {

// The folder's name for a mod that is typed or imported: a single one, in the folder of mods.
QString Sanitize(const QString& name);
// A new mod with all its folders, empty stores, manifest and manual. Throws a FileError.
void Create(const QString& name);

}  // namespace ModFolders
