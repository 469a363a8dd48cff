// What the battle's own frame opens.
#include "ports/shell.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "shot.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/map/map_switches.h"
#include "ui/battle/news/chat_box.h"
#include "ui/battle/units/core_units_panel.h"

namespace {

// Registers panels of the battle's frame under the names that `--open` takes. Each entry puts its
// function into ShotPanel::all() when the program starts, and some first change the running game
// so that their panel has something to show.
const ShotPanel shellPanels[] = {
    {"menu", [] { GameMenu::instance->ManageInGameMenu(); }},
    {"buildings", [] { MapSwitches::instance->buildings.Click(); }},
    {"handover", [] { Shell::ShowEndTurnPanel(); }},
    {"core",
     [] {
         GameData::Instance().map->IsCampaign = true;
         // Done before the panel opens, so that it finds a campaign and core units.
         for (const auto& unit : Turn::now().currPlayer->ListOfUnits) unit->IsCoreUnit = true;
         CoreUnitsPanel::instance->ManageCoreUnitsPanel();
     }},
    {"chat",
     [] {
         GameData& game = GameData::Instance();
         game.isPBEM = true;
         // Matches the sender of the second message, so the chat holds one message from someone
         // else and one of the player's own.
         PlayerSettings::Instance().Username = "Aino";
         game.messages = {"Mika: Your tanks are out of fuel, aren't they?", "Aino: Come and see."};
         ChatBox::instance->ManageChatBox();
     }},
};

}  // namespace
