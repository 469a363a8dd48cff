/*
 * Tells which active mods change the rules, and writes a mod's stores only when their content has
 * changed. NoteStoresAsRead keeps a hash and the file's bytes for each store, and SaveIfChanged
 * compares with them, so noting has to follow loading. The lists of names and countries are
 * gathered from activeMods anew at each call.
 */
#include "core/content/mod_base.h"

#include "base/files.h"
#include "base/hash.h"
#include "core/content/mod_files.h"

#include <QFileInfo>

std::vector<std::shared_ptr<ModBase>> ModBase::activeMods;

// Entries from tables count as well, since AddFromCSV puts them into the same lists.
bool ModBase::HasGameplayImpact() const {
    return !CustomUnits.ListOfCustomUnits.empty() || !CustomTiles.ListOfCustomTiles.empty() ||
           !CustomCountries.ListOfCustomCountries.empty() || !ModdedHeroes.heroes.empty() ||
           !ModifiedBaseUnits.Units.empty() || !ModifiedBaseTiles.tiles.empty();
}

std::vector<QString> ModBase::GameplayMods() {
    std::vector<QString> names;
    for (const auto& mod : activeMods) {
        if (mod->HasGameplayImpact()) names.push_back(mod->Name);
    }
    return names;
}

void ModBase::Log(const QString& text, ::Log::Level level) const {
    ::Log::Write(level, "[MOD:" + Name + "] " + text);
}

void ModBase::NoteStoresAsRead() {
    VisitStores([this](auto& store) {
        StoredState& state = states_[store.FILENAME];
        // Replaces the whole state, so the bytes and the read hash of an earlier reading are gone
        // even if reading fails now.
        state = {.saved = Sha256(store.ToBytes())};
        const QString path = store.PathIn(InstallLocation);
        try {
            if (QFileInfo::exists(path)) state.file = Files::Read(path, ModContent::kLargestFile);
            // Also reached when there is no file. The bytes then stay null, and SaveIfChanged
            // removes a file written in the meantime once the store is back to this content.
            state.read = state.saved;
        } catch (const FileError&) {  // reported when the mod was loaded
        }
    });
}

template <typename Store>
bool ModBase::SaveIfChanged(Store ModBase::*member) {
    Store& store = this->*member;
    StoredState& state = states_[Store::FILENAME];
    const QByteArray now = Sha256(store.ToBytes());
    if (now == state.saved) return false;
    // The player has deleted the mod's folder.
    if (!QFileInfo(InstallLocation).isDir())
        throw FileError("The folder of the mod is gone.", InstallLocation);
    const QString path = Store::PathIn(InstallLocation);
    if (now != state.read) {
        store.Save(path);
    } else if (!state.file.isNull()) {
        Files::Write(path, state.file);
    } else if (QFile file(path); file.exists() && !file.remove()) {
        throw FileError(file.errorString(), path);
    }
    // Set only when the writing went through; after an exception the next call tries again.
    state.saved = now;
    return true;
}

// The template's body is in this file alone, so each kind of store needs its line here.
template bool ModBase::SaveIfChanged(::CustomUnits ModBase::*);
template bool ModBase::SaveIfChanged(::CustomTiles ModBase::*);
template bool ModBase::SaveIfChanged(::CustomCountries ModBase::*);
template bool ModBase::SaveIfChanged(::ModdedHeroes ModBase::*);
template bool ModBase::SaveIfChanged(::ModifiedBaseUnits ModBase::*);
template bool ModBase::SaveIfChanged(::ModifiedBaseTiles ModBase::*);

std::vector<Symbol> ModBase::GetModdedCountries() {
    std::vector<Symbol> countries;
    for (const std::shared_ptr<ModBase>& mod : activeMods) {
        const auto& ofMod = mod->CustomCountries.ListOfCustomCountries;
        countries.insert(countries.end(), ofMod.begin(), ofMod.end());
    }
    return countries;
}

size_t ModBase::ModdedCountriesCount() {
    return GetModdedCountries().size();
}
