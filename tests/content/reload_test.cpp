// A war of computer players goes on after a save and a load as it would have without.
#include "base/hash.h"
#include "base/random.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "folders.h"
#include "host/before_next_scene.h"
#include "host/scenes.h"
#include "support/host.h"

#include <gtest/gtest.h>

namespace {

class Reload : public HostTest {
  protected:
    Reload() {
        PlayerSettings::Reset();
        PlayerSettings::Instance().IsQuickMovement = PlayerSettings::Instance().InstantSeasonChange = true;
        PlayerSettings::Instance().AutosavesAmount = 0;
        WriteAllFilesToDisk();
    }
    ~Reload() override { GameData::Instance().ResetData(); }

    static void Open(const QString& file, bool isSave) {
        Scenes::BeforeNext([game = Utils::ReadGame(file), isSave] {
            GameData::Instance().SetData(std::move(*game));
            for (const auto& player : GameData::Instance().listOfPlayers) player->IsComputer = true;
            GameData::Instance().isLoadedGame = isSave;
        });
        Scenes::Load(Scene::Game);
        Host::Frame(0);
        Session::now().startAITurn = true;
    }
    static void PlayUntil(int round) {
        ASSERT_TRUE(Host::RunUntil([round] { return GameData::Instance().map->turnCount == round; }));
    }
    static QByteArray StateOfWar() {
        Map& map = *GameData::Instance().map;
        map.Notifications.clear();  // who opens a save has read some
        map.timePlayed = 0;
        return Sha256(Utils::ObjectToBlob(GameData::Instance()));
    }
};

}  // namespace

// It has events that bring units, ports that change hands, guns on horses and prices by policies.
TEST_F(Reload, ChangesNothing) {
    QByteArray states[2];
    for (const bool reloads : {false, true}) {
        Random::MakeRepeatable(1);
        Open(CONTENT_FOLDER "/Standalone Scenarios/Operation Weserubung.sav", false);
        PlayUntil(5);
        if (reloads) {
            const QString save = dataFolder.filePath("middle.sav");
            GameData::Instance().SaveData(save);
            Open(save, true);
        }
        PlayUntil(9);
        states[reloads] = StateOfWar();
    }
    EXPECT_EQ(states[0], states[1]);
}

TEST_F(Reload, ABattleKnowsNothingOfTheOneBefore) {
    const QString file = CONTENT_FOLDER "/Standalone Scenarios/Stalingrad 1942.sav";
    Open(file, false);
    Session& session = Session::now();
    ASSERT_GT(session.majorVPsAmount, 0);
    session.numberOfCapturedMajorVPByFaction = session.majorVPsAmount;
    Open(file, false);
    EXPECT_FALSE(session.isOver);
}
