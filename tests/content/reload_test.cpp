// A war of computer players goes on after a save and a load as it would have without.
#include "base/hash.h"
#include "base/random.h"
#include "battle/session.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/turn_manager.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/figures.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/towns.h"
#include "folders.h"
#include "host/before_next_scene.h"
#include "host/scenes.h"
#include "support/host.h"
#include "support/person.h"

#include <gtest/gtest.h>

namespace {

// Plays shipped wars and checks that a war resumed from a save comes to the same state as the war
// that simply went on. The fixture opens a file as a scene, lets the host run until a condition
// holds and turns the game into a hash, so two runs can be compared. Both runs live in the one
// global GameData, so the first result must be taken before the second game is opened. The random
// numbers get the same seed at the point where the runs part. Further tests look at units without
// a place, at facings and at leftovers of an earlier battle.
class Reload : public HostTest {
  protected:
    Reload() {
        PlayerSettings::Reset();
        PlayerSettings::Instance().IsQuickMovement = PlayerSettings::Instance().InstantSeasonChange = true;
        PlayerSettings::Instance().AutosavesAmount = 0;
        WriteAllFilesToDisk();
    }
    ~Reload() override { GameData::Instance().ResetData(); }

    // Each player whose country differs from person goes to the computer, so the default leaves
    // nobody to a person. The file is read while the callback is built, but its data replaces the
    // current game only when the callback runs.
    static void Open(const QString& file, Opening opening, Symbol person = {}) {
        Scenes::BeforeNext([game = Utils::ReadGame(file), opening, person] {
            GameData::Instance().SetData(std::move(*game), opening);
            for (const auto& player : GameData::Instance().listOfPlayers)
                player->IsComputer = player->Country != person;
        });
        Scenes::Load(Scene::Game);
        Host::Frame(0);
        // In a game that opens at a person's turn this stays false, so orders can be given first.
        ComputersTurn::now().startAITurn = Turn::now().currPlayer->IsComputer;
    }
    static void PlayUntil(int round) {
        // The round is compared for equality, so it must not have passed already. A failed
        // assertion leaves only this helper; the calling test goes on.
        ASSERT_TRUE(Host::RunUntil([round] { return GameData::Instance().map->turnCount == round; }));
    }
    // Hashes the whole stored game, which shows that something differs but not what. It also
    // changes the running game, so call it when a run is over.
    static QByteArray StateOfWar() {
        Map& map = *GameData::Instance().map;
        map.Notifications.clear();  // a player who opens a save has read some of them
        map.timePlayed = 0;
        return Sha256(Utils::ObjectToBlob(GameData::Instance()));
    }
};

}  // namespace

// The first war has events that bring units, ports that change hands, guns on horses and prices by policies.
// In the second there are heroes and veterans by then, and some nations have nothing left to spend.
TEST_F(Reload, ChangesNothing) {
    // Title, round of the save, last round. The first war is saved in round 5 and compared in
    // round 9, so those four rounds are played twice.
    const std::tuple<const char*, int, int> wars[] = {{"Operation Weserubung", 5, 9},
                                                      {"Eastern front 1944", 30, 33}};
    for (const auto& [war, middle, end] : wars) {
        const QString save = dataFolder.filePath("middle.sav");
        Random::MakeRepeatable(2);
        Open(QString(CONTENT_FOLDER "/Standalone Scenarios/%1.sav").arg(war), Opening::New);
        PlayUntil(middle);
        GameData::Instance().SaveData(save);
        Random::MakeRepeatable(3);
        PlayUntil(end);
        const QByteArray state = StateOfWar();
        // The seed is set before the load here, so a number drawn while loading would shift all
        // later ones and show as a difference.
        Random::MakeRepeatable(3);
        Open(save, Opening::Resumed);
        PlayUntil(end);
        EXPECT_EQ(StateOfWar(), state) << war;
    }
}

// Older saves hold units that were on their way, and edited maps units that no nation lists.
TEST_F(Reload, UnitsWithoutAPlaceComeBackAsTheyWere) {
    const auto game = Utils::ReadGame(CONTENT_FOLDER "/Standalone Scenarios/Winter War 1939.sav");
    std::vector<std::shared_ptr<Unit>>& army = game->listOfPlayers[0]->ListOfUnits;
    std::vector<int32_t> strays;
    for (const std::shared_ptr<Tile>& tile : game->map->TilesTable) {
        if (!tile->GroundUnit || tile->GroundUnit->MaxMP == 0 || strays.size() == 2) continue;
        if (!std::ranges::count(army, tile->GroundUnit)) continue;
        // The ID must be noted first, because the next line may empty the pointer.
        strays.push_back(tile->GroundUnit->ID);
        // The first unit found leaves its tile but stays in the army; the second stays on its tile
        // but leaves the army. With two noted, the loop passes over the other tiles.
        strays.size() == 1 ? tile->GroundUnit.reset() : void(std::erase(army, tile->GroundUnit));
    }
    const QString save = dataFolder.filePath("strays.sav");
    game->SaveData(save);
    Open(save, Opening::Resumed);
    for (const std::shared_ptr<Unit>& unit : GameData::Instance().listOfPlayers[0]->ListOfUnits) {
        if (!std::ranges::count(strays, unit->ID)) continue;
        // Striking off what was found leaves the list empty only if both units are back in this
        // army.
        std::erase(strays, unit->ID);
        EXPECT_TRUE(unit->IsReserve);
        const int health = unit->MaxHP, movement = unit->MaxMP;
        WorkOutFigures(*unit);
        EXPECT_EQ(unit->MaxHP, health);
        EXPECT_EQ(unit->MaxMP, movement);
    }
    EXPECT_TRUE(strays.empty());
}

// Also after orders of a person in the same turn.
TEST_F(Reload, ChangesNothingInTheMiddleOfATurn) {
    const QString save = dataFolder.filePath("middle.sav");
    const auto isPersonsTurn = [] { return !Turn::now().currPlayer->IsComputer; };
    const auto playOn = [&] {
        Random::MakeRepeatable(3);
        // Without this the condition below would hold at once, as it is still the person's turn.
        TurnManager::instance->NextTurn();
        EXPECT_TRUE(Host::RunUntil(isPersonsTurn));
        return StateOfWar();
    };
    const std::tuple<const char*, const char*, unsigned> wars[] = {
        {"Greece 1941", "Nazi Germany", 1}, {"Winter War 1939", "Finland", 2}, {"Pacific 1942", "USA", 7}};
    for (const auto& [war, nation, seed] : wars) {
        Random::MakeRepeatable(2);
        Open(QString(CONTENT_FOLDER "/Standalone Scenarios/%1.sav").arg(war), Opening::New, nation);
        ASSERT_TRUE(Host::RunUntil(isPersonsTurn));
        Person person(seed);
        for (int order = 0; order < 100; ++order) {
            person.GiveOrder();
            Host::RunFor(1);
        }
        GameData::Instance().map->timePlayed = 1;  // or the load would give the war other weather
        GameData::Instance().SaveData(save);
        const QByteArray state = playOn();
        // Open decides anew who is a computer, so the nation must be named again, or no person's
        // turn would ever come.
        Open(save, Opening::Resumed, nation);
        EXPECT_EQ(playOn(), state) << war;
    }
}

// The save of a campaign battle's beginning is written before the first frame.
TEST_F(Reload, TheFirstSaveFindsArmiesThatFaceEachOther) {
    const auto facings = [] {
        std::vector<FacingRotations> all;
        for (const auto& player : GameData::Instance().listOfPlayers) {
            for (const auto& unit : player->ListOfUnits) all.push_back(unit->FacingRotation);
        }
        return all;
    };
    Open(CONTENT_FOLDER "/Standalone Scenarios/Stalingrad 1942.sav", Opening::New);
    ComputersTurn::now().startAITurn = false;
    const auto atFirst = facings();
    Host::RunFor(1);
    EXPECT_EQ(facings(), atFirst);
    // Equal lists would prove little if all units looked the same way, so both directions must
    // occur.
    EXPECT_TRUE(std::ranges::count(atFirst, FacingRotations::EAST));
    EXPECT_TRUE(std::ranges::count(atFirst, FacingRotations::WEST));
}

TEST_F(Reload, ABattleKnowsNothingOfTheOneBefore) {
    const QString file = CONTENT_FOLDER "/Standalone Scenarios/Stalingrad 1942.sav";
    Open(file, Opening::New);
    Towns& towns = Towns::now();
    ASSERT_GT(towns.majorVPsAmount, 0);
    // Leaves behind a battle in which all major towns are held. If the count outlived the second
    // opening, the new battle could be over at its start.
    Turn::now().majorTownsHeld = towns.majorVPsAmount;
    Open(file, Opening::New);
    EXPECT_FALSE(Session::now().isOver);
}
