// Mods in a data folder of their own, loaded by the main menu.
#pragma once

#include "core/content/official_catalogues.h"
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "core/units/hero.h"
#include "core/world/tile.h"
#include "host/scenes.h"
#include "mods/mods_manager.h"
#include "support/battlefield.h"
#include "support/host.h"

#include <QThread>

class ModsTest : public HostTest {
  protected:
    // Takes the mods out of the catalogues before the host is reset, so the next test finds the
    // shipped figures. If no test brought up the main menu there is nothing to unload.
    ~ModsTest() override {
        PlayerSettings::Instance().ActiveMods.clear();
        if (ModsManager::instance) Load();
        Host::Reset();
        GameData::Instance().ResetData();
    }

    QString Path(const QString& file) const { return dataFolder.filePath("MODS/" + file); }
    void Write(const QString& file, const QByteArray& bytes) { Files::Write(Path(file), bytes); }
    // The store is taken by value, so saving works on a copy. Its type decides the path inside the
    // mod.
    template <typename Store>
    void Keep(const QString& mod, Store store) {
        store.Save(Store::PathIn(Path(mod)));
    }

    // Switches the mods of these names on and loads them.
    void Load(const std::vector<QString>& names = {}) {
        // The manager comes with the main menu, so the first call brings that scene up.
        if (!ModsManager::instance) {
            Scenes::Load(Scene::MainMenu);
            Host::RunFor(0.1);
        }
        PlayerSettings::Instance().ActiveMods = names;
        ModsManager::instance->LoadAllMods();
        // Loading goes on over several frames, so they have to be run here until it is done. There
        // is no time limit.
        while (ModsManager::IsLoading()) {
            Host::Frame(0.02);
            QThread::msleep(1);  // pictures are packed meanwhile
        }
    }

    // Gives the live unit of the catalogue, so changes to it stay. An unknown name throws instead
    // of giving null.
    static Unit& Official(const QString& name, const QString& country = "Finland") {
        for (const auto& unit : *OfficialUnits::GetInstance().Units) {
            if (unit->Country == country && unit->Name == name) return *unit;
        }
        throw std::out_of_range(name.toStdString());
    }
    static Tile& Official(Symbol season, Symbol name) {
        for (const auto& tile : *OfficialTiles::GetInstance().Tiles) {
            if (tile->Season == season && tile->Name == name) return *tile;
        }
        throw std::out_of_range(name.text().toStdString());
    }
};
