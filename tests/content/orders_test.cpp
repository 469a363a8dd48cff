// Every class of the catalogue enters the map by a click, and its buttons and keys do the same.
#include "battle/deployment_zone.h"
#include "battle/pointer/click.h"
#include "battle/selection.h"
#include "board/counters.h"
#include "core/world/tile_roles.h"
#include "support/battlefield.h"
#include "support/official_content.h"
#include "support/press_key.h"
#include "ui/battle/command_bar.h"
#include "ui/battle/game_menu.h"

#include <gtest/gtest.h>

namespace {

// Finland has a place of each kind, and the sea in the north.
class Catalogue : public testing::Test {
  protected:
    Catalogue() {
        LoadOfficial<OfficialTiles, OfficialUnits>();
        for (int column = 0; column < 14; ++column) {
            for (int row = 8; row < 13; ++row) field.terrain("Sea", column, row);
        }
        int column = 1;
        for (const char* kind : {"City", "Factory", "Airport", "Harbour"}) {
            field.town(kind, column, 7).terrain(kind, column, 7);
            field.at(column, 7).NumberOfTurnsSinceVPGotCaptured = 255;
            Session::now().victoryPoints.push_back(field.at(column, 7).tileGO);
            column += 3;
        }
        field.terrain("River", 11, 2);
        for (const auto& tile : field.map().TilesTable) {
            tile->SetVisible(true);
            tile->terrainOwner = &finland;
            tile->Railroad = tile->PosY == 6;
        }
        Utils::AssignGeographicalAreas(field.map());
        field.map().Date = Date(1943, 6, 1);
        finland.MoneyAmount = 1000000;
        TakeTurn(finland);
        PlayerSettings::Reset();  // with its keys
        Host::RunFor(0.1);
        PressKey(KeyCode::Escape);  // the summary of the turn before
        if (GameMenu::instance->shown()) PressKey(KeyCode::Escape);
    }

    const std::vector<std::shared_ptr<Unit>>& classes() { return *OfficialUnits::GetInstance().Units; }
    Battlefield field{14, 13};
    Player& finland = field.nation("Finland").player("Finland");
};

}  // namespace

TEST_F(Catalogue, EveryClassEntersTheMap) {
    Unit engineers = Kinds::Infantry(), ship = Kinds::Ship(), launcher = Kinds::Gun();
    engineers.IsEngineers = ship.IsDestroyer = launcher.IsLaunchSite = true;
    Unit* const builders[] = {&field.put("Finland", engineers, 11, 3), &field.put("Finland", ship, 6, 11),
                              &field.put("Finland", launcher, 3, 3)};
    for (const auto& kind : classes()) {
        for (Unit* builder : builders) builder->HasBuilt = false;
        const auto unit = kind->Clone(true);
        unit->OwnerPlayer = &finland;
        unit->OwnerName = "Finland";
        unit->IsReserve = true;
        unit->TurnToProduce = 0;
        finland.ListOfUnits.push_back(unit);
        const DeploymentZone zone = FindDeploymentZone(*unit);
        ASSERT_FALSE(zone.hexes.empty()) << kind->Name.text().toStdString();
        TileGO& hex = **zone.hexes.begin();
        const Tile before = *hex.tile;
        Session::now().unitToDeploy = unit;
        Obey({hex, hex.FindShownUnit()});
        EXPECT_TRUE(unit->unitGO || hex.tile->Name != before.Name) << kind->Name.text().toStdString();
        if (unit->unitGO) LeaveMap(*unit);
        std::erase(finland.ListOfUnits, unit);
        if (kind->TileBuilding) {
            CopyRole(before, *hex.tile, TileRole::Built);
            hex.tile->IsVictoryPoint = false;
            hex.tile->SetRuntimeOptimizations();
        }
    }
}

TEST_F(Catalogue, ButtonsAndKeysServeAlike) {
    CommandBar& bar = *CommandBar::instance;
    const PlayerSettings& keys = PlayerSettings::Instance();
    const std::pair<Button&, KeyCode> services[] = {{bar.resupplyHP_Button, keys.ResupplyManpower},
                                                    {bar.resupplyAmmo_Button, keys.ResupplyAmmo},
                                                    {bar.resupplyFuel_Button, keys.ResupplyFuel},
                                                    {bar.resupplyBoth_Button, keys.ResupplyAmmoAndFuel}};
    // One of each arm that is served in a way of its own.
    std::set<std::tuple<QString, bool, bool, bool, bool>> known;
    for (const auto& kind : classes()) {
        const bool isShip = kind->Type == "Boat";
        if (kind->TileBuilding || !known
                                       .emplace(kind->FilterType.text(), isShip, kind->IsMissile,
                                                kind->IsPatrolBoat, kind->MaxMP == 0)
                                       .second)
            continue;
        for (const int column : {10, 2}) {  // beside the harbour, or the factory; and far from both
            Unit& unit = field.put("Finland", *kind, column, isShip ? 8 + (column == 2) * 3 : 5);
            for (const auto& [button, key] : services) {
                for (const bool byKey : {false, true}) {
                    unit.CurrHP = (unit.MaxHP + 1) / 2;
                    unit.CurrAmmo = int16_t(unit.MaxAmmo / 2);
                    unit.CurrAutonomy = int16_t(unit.MaxAutonomy / 2);
                    unit.ActionPoints = 2;
                    unit.HasResuppliedAmmo = unit.HasResuppliedFuel = false;
                    SelectUnit(*unit.unitGO, false);
                    Host::Frame(0.01);
                    const auto state = [&] {
                        return std::tuple(unit.CurrHP, unit.CurrAmmo, unit.CurrAutonomy, finland.MoneyAmount);
                    };
                    const auto before = state();
                    const bool isOffered = button.interactable();
                    if (byKey) PressKey(key);
                    if (!byKey) button.Click();
                    EXPECT_EQ(state() != before, isOffered) << kind->Name.text().toStdString() << byKey;
                }
            }
            LeaveMap(unit);
        }
    }
    EXPECT_GT(known.size(), 10u);
}
