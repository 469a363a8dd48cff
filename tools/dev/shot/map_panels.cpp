// The map editor's panels for nations, units and towns.
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "editor/map/hand.h"
#include "editor/map/inspector.h"
#include "editor/map/map_files.h"
#include "editor/map/players/scenario_settings.h"
#include "host/host.h"
#include "open_scenario.h"
#include "shot.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/store/store.h"

namespace {

// Opens a tab of the inspector for Warsaw, where a unit stands.
void OpenTab(const char* caption) {
    for (TileGO& hex : Board::instance->hexes()) {
        // The loop runs through all hexes, so the last one with this name would win; if none has
        // it, the earlier selection stays. The tile is selected before the inspector opens.
        if (hex.tile->CityName == "Warsaw") Hand::now().selectedPlacedTile = &hex;
    }
    Inspector::instance->Open(caption);
}

void OpenPage(int page) {
    ScenarioSettings::instance->Show();
    ScenarioSettings::instance->scenario.tabs.SetValue(page);
}

const QMap<QString, void (*)()> kMapPanels{
    {"units", [] { OpenTab("txt-units"); }},
    {"town", [] { OpenTab("txt-town"); }},
    {"rules", [] { OpenPage(0); }},
    {"weather", [] { OpenPage(1); }},
    {"texts", [] { OpenPage(2); }},
    {"campaign",
     [] {
         // The flag is set before the settings are shown, so that page 3 opens on a map that
         // already counts as a campaign.
         GameData::Instance().map->IsCampaign = true;
         OpenPage(3);
     }},
    {"nation",
     [] {
         ScenarioSettings::instance->Show();
         ScenarioSettings::instance->SelectPlayer(Turn::now().currPlayer);
     }},
    {"store", [] { StoreGO::instance->OpenPanelInPurchaseMode(); }},
    {"reserve", [] { ReservePanelGO::instance->OpenReservePanel(); }},
};

int ShowMapPanel(GameWindow&, const QStringList& words, const std::function<int()>& take) {
    OpenMainMenu();
    MapFiles::Open(QFileInfo(FindScenario("Poland 1939")));
    Host::RunFor(0.5);
    // The first nation stands for the player. The list keeps owning it, and this is only a plain
    // pointer, so it must not outlive the list's entry.
    Player* const nation = GameData::Instance().listOfPlayers.front().get();
    // The "nation" entry selects whatever player is current, so this has to be set before the
    // panel opens.
    Turn::now().currPlayer = nation;
    // Puts one unit into the reserve before the reserve panel can open. The nation must have at
    // least one unit.
    nation->ListOfUnits.front()->IsReserve = true;
    // A missing or unknown word opens no panel, and the picture shows the editor alone.
    if (const auto open = kMapPanels.value(words.value(0))) open();
    Host::RunFor(0.3);
    return take();
}

const ShotSubject mapPanels("mappanels", "what the map editor says of nations, units and towns", ShowMapPanel,
                            kMapPanels.keys());

}  // namespace
