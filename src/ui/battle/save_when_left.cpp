#include "ui/battle/save_when_left.h"

#include "battle/scene_start.h"
#include "battle/turn/turn_manager.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "ports/peers.h"

static const InScene<SaveWhenLeft> kInScene({Scene::Game});

void SaveWhenLeft::OnFocus(bool has) {
    const Session& session = Session::now();
    const bool isPersonsTurn = session.currPlayer && !session.currPlayer->IsComputer && !session.isOver;
    if (has || !PlayerSettings::Instance().AutosaveOnFocusLost || !isPersonsTurn) return;
    CountTimePlayed();
    // One file, so that the autosaves of earlier rounds stay.
    const char* name = Peers::IsRealtimeMultiplayer() ? "txt-autosave multiplayer" : "txt-autosave";
    SaveByTheWay(LocalizationManager::Translate(name));
}
