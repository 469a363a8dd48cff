// Mods that are active as long as it lives.
#pragma once

#include "core/content/mod_base.h"

struct ActiveMods {
    ActiveMods() = default;
    ~ActiveMods() { ModBase::activeMods.clear(); }
    ActiveMods(const ActiveMods&) = delete;
    ActiveMods& operator=(const ActiveMods&) = delete;

    ModBase& add() { return *ModBase::activeMods.emplace_back(std::make_shared<ModBase>()); }
};
