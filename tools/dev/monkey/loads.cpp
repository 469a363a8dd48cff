// ./dev monkey --loads: opens saves while panels of the battle are full. The units that a panel lists are
// gone a moment later, while the real window still draws the panel.
#include "base/enum_names.h"
#include "base/log.h"
#include "battle/army.h"
#include "battle/moves/deployment.h"
#include "board/unit_go.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/persistence/scenario_files.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "hands.h"
#include "host/scenes.h"
#include "menus/open_battle.h"
#include "menus/saves_folder.h"
#include "monkey.h"
#include "open_scenario.h"
#include "shot/shot.h"
#include "ui/battle/game/quick_save.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/units/transfer_panel.h"
#include "ui/battle/units/unit_cycle.h"
#include "ui/battle/units/upgrade_panel.h"
#include "ui/panel_button.h"

#include <QElapsedTimer>
#include <QFileInfo>

#include <cstdio>
#include <unistd.h>

namespace {

constexpr unsigned kLongestLoad = 300;  // seconds; a load that takes longer means that the program hangs
constexpr int kPatience = 600;          // tenths of seconds until a save is open
constexpr int kWars = 4;                // each led by a nation that the dice choose
constexpr int kReserves = 20;           // units, to fill the lists

struct Panel {
    QString name;
    std::function<void()> open;
};

// Opens the reserve, then a panel that lies over it and shows one of its units.
void OpenForReserve(const std::function<void(const std::shared_ptr<Unit>&)>& open) {
    const Player& player = *Turn::now().currPlayer;
    if (player.IsComputer) return;
    ReservePanelGO::instance->OpenReservePanel();
    for (const auto& unit : player.ListOfUnits) {
        if (unit->IsReserve && !unit->IsCommander && !unit->IsTrain) return open(unit);
    }
}

std::vector<Panel> PanelsWithButtons() {
    std::vector<Panel> panels;
    for (const PanelButton::Form& form : PanelButton::all()) {
        if (form.press) panels.push_back({form.icon, form.press});
    }
    return panels;
}

std::vector<Panel> AllPanels() {
    std::vector<Panel> panels = PanelsWithButtons();
    panels.push_back(
        {"upgrades",
         [] { OpenForReserve([](auto& unit) { UpgradePanel::instance->OpenPanelInUpgradeMode(unit); }); }});
    panels.push_back(
        {"transfer",
         [] { OpenForReserve([](auto& unit) { TransferPanel::instance->ManageTransferPanel(unit); }); }});
    for (const auto& [name, open] : ShotPanel::all().asKeyValueRange()) {
        // These two belong to the main menu.
        if (name != "generator" && name != "languages") panels.push_back({name, open});
    }
    return panels;
}

class Loader {
  public:
    explicit Loader(unsigned seed) : dice_(seed), hands_(HandsOnWindow(dice_)) {}

    int Run(double minutes) {
        WriteAllFilesToDisk();
        const auto wars = Utils::GetAllCustomUserMadeMaps();
        for (int i = 0; i < kWars; ++i) SaveFrom(dice_.OneOf(wars).filePath());
        const std::vector<Panel> panels = AllPanels();
        QElapsedTimer time;
        time.start();
        for (size_t i = 0; double(time.elapsed()) < minutes * 60'000; ++i)
            LoadOver(panels[i % panels.size()]);
        alarm(0);
        return faults_;
    }

  private:
    void SaveFrom(const QString& war) {
        alarm(kLongestLoad);
        const auto game = Utils::ReadGame(FindScenario(war));
        OpenScenario(war, dice_.OneOf(game->listOfPlayers)->Country.text());
        Enter();
        Fill();
        QuickSave();
    }
    void Enter() {
        hands_->Wait(0.5);
        if (BriefingPanel::instance && BriefingPanel::instance->shown()) BriefingPanel::instance->Start();
        hands_->Wait(0.2);
    }

    // Gives the player what the panels list.
    void Fill() {
        Player& player = *Turn::now().currPlayer;
        player.MoneyAmount = 5000;
        player.HighCommandPoints = 100;
        auto waiting = std::ranges::count_if(player.ListOfUnits, &Unit::IsReserve);
        for (const auto& unit : std::vector(player.ListOfUnits)) {
            if (waiting >= kReserves) break;
            if (!unit->unitGO || unit->IsReserve) continue;
            GoToReserve(*unit, uint8_t(dice_.Below(3)));
            ++waiting;
        }
        const Tile& town = *Towns::now().victoryPoints.front();
        for (const auto& [name, type] : NamesOf(NotificationTypes()).values) {
            Notification::Add({.Type = NotificationTypes(type),
                               .OwnerName = player.Name,
                               .SenderName = dice_.OneOf(GameData::Instance().listOfPlayers)->Name,
                               .Description = QString("%1:%2").arg(town.PosX).arg(town.PosY),
                               .HasBeenShown = true});
        }
    }

    // Units of the reserve enter the map, while its closed panel still lists them.
    void Deploy() {
        const Player& player = *Turn::now().currPlayer;
        if (player.IsComputer) return;
        ReservePanelGO::instance->OpenReservePanel();
        hands_->Wait(0.2);
        ReservePanelGO::instance->CloseReservePanel();
        for (const auto& unit : std::vector(player.ListOfUnits)) {
            if (!unit->IsReserve) continue;
            const DeploymentZone zone = FindDeploymentZone(*unit);
            if (!zone.hexes.empty()) SpawnUnit(**zone.hexes.begin(), unit, zone);
        }
    }

    void LoadOver(const Panel& panel) {
        alarm(kLongestLoad);
        const auto saves = ListSaves();
        const QString save = dice_.OneOf(saves).path;
        std::printf("%s, then %s\n", qPrintable(panel.name), qPrintable(QFileInfo(save).baseName()));
        std::fflush(stdout);  // after a crash the last line names the culprit
        Fill();
        if (dice_.Percent(50)) Deploy();
        if (dice_.Percent(50)) dice_.OneOf(withButtons_).open();  // another panel below this one
        Log::Guard("The panel's way", panel.open);  // some panels need a row that the nation lacks
        if (dice_.Percent(50)) NextUnit();          // the unit's card takes room from the panels
        hands_->Wait(0.5);
        const Handle<Component> before = &Scenes::Root();
        OpenSave(QFileInfo(save));
        for (int i = 0; before && i < kPatience; ++i) hands_->Wait(0.1);
        Enter();
        if (!before) return;
        std::puts("FAULT: it wasn't opened");
        ++faults_;
    }

    Dice dice_;
    std::unique_ptr<Hands> hands_;
    const std::vector<Panel> withButtons_ = PanelsWithButtons();
    int faults_ = 0;
};

}  // namespace

int PlayLoads(unsigned seed, double minutes) {
    return Loader(seed).Run(minutes) == 0 ? 0 : 1;
}
