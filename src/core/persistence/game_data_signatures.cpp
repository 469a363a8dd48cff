/*
 * Refreshes the mod signatures, unless an ordinary definition replaces this weak one at link time.
 */
#include "core/persistence/game_data.h"
#include "ports/mods.h"

__attribute__((weak)) void GameData::OnSerializing() {
    modSignatures = Mods::GetGameplayModSignatures();
}
