#include "mods/mods_manager.h"

ModBase* ModsManager::FindModByName(const QString& name) {
    for (const auto& mod : ModBase::activeMods) {
        if (mod->Name == name) return mod.get();
    }
    return nullptr;
}

ModBase* ModsManager::selectedMod() {
    return FindModByName(selectedMod_);
}

void ModsManager::SelectMod(const QString& name) {
    selectedMod_ = name;
}
