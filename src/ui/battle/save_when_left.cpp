/*
 * Writes an autosave through a single function: losing the focus adds two conditions, the setting
 * and a human player at turn, while quitting calls it directly.
 */
#include "ui/battle/save_when_left.h"

#include "battle/scene_start.h"
#include "battle/turn/turn_manager.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "ports/peers.h"

static const InScene<SaveWhenLeft> kSaveWhenLeftInScene({Scene::Game});

void SaveWhenLeft::Save() {
    if (!Session::now().currPlayer || Session::now().isOver) return;
    // Counted before the save is written, so that the save can include it.
    CountTimePlayed();
    const char* name = Peers::IsRealtimeMultiplayer() ? "txt-autosave multiplayer" : "txt-autosave";
    SaveByTheWay(LocalizationManager::Translate(name));
}

void SaveWhenLeft::OnFocus(bool has) {
    const Player* player = Session::now().currPlayer;
    if (!has && PlayerSettings::Instance().AutosaveOnFocusLost && player && !player->IsComputer) Save();
}

void SaveWhenLeft::OnQuit() {
    Save();
}
