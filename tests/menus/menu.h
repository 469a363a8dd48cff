// The main menu in a data folder of its own, with a scenario of Finland and the Soviet Union as a file.
#pragma once

#include "core/persistence/game_data.h"
#include "host/scenes.h"
#include "menus/main_menu.h"
#include "support/captions.h"
#include "support/host.h"
#include "support/world.h"

class MenuTest : public HostTest {
  protected:
    ~MenuTest() override {
        Host::Reset();
        GameData::Instance().ResetData();
    }

    QString Path(const QString& file) const { return dataFolder.filePath(file); }
    void WriteGame(const QString& file) {
        World world(6, 4);
        world.nation("Finland").town("Viipuri", 1, 1).nation("Soviet Union").town("Leningrad", 4, 1);
        world.map().Date = Date(1939, 11, 30);
        world.game.SaveData(Path(file));
    }
    MainMenu& Open() {
        Scenes::Load(Scene::MainMenu);
        Host::RunFor(0.1);
        return *MainMenu::instance;
    }
    static Button* Find(MainMenu& menu, const char* caption) {
        return ::Find(menu.entries, &MenuRow::entry, caption);
    }
};
