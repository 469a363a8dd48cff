#include "battle/saving.h"

#include "base/log.h"
#include "battle/combat/pending_fire.h"
#include "battle/moves/walk.h"
#include "battle/session.h"
#include "core/persistence/game_data.h"
#include "core/persistence/reason.h"
#include "core/persistence/save_files.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/routine.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/peers.h"

#include <future>

// Shots come before walks: a unit that is hit may fall back.
void PutOnRecord() {
    PendingFire::FireAll();
    PutWalkersOnTheMap();
}

void CountTimePlayed() {
    Stopwatch& watch = Session::now().timeElapsedSinceGameStarted;
    if (!watch.isRunning() || Session::now().isOver) return;
    // A save with no time played would count as a war that hasn't begun.
    float& played = GameData::Instance().map->timePlayed;
    played = std::max(played + float(watch.ElapsedMilliseconds()), 1.0f);
    watch.Restart();
}

void SaveBattle(const QString& name) {
    PutOnRecord();
    CountTimePlayed();
    GameData::Instance().SaveAsSaveFile(name);
}

void SaveInNextSlot() {
    PlayerSettings& settings = PlayerSettings::Instance();
    if (settings.AutosavesAmount < 1) return;
    const char* name = Peers::IsRealtimeMultiplayer() ? "txt-autosave multiplayer" : "txt-autosave";
    SaveByTheWay(Translate(name) + ' ' + QString::number(settings.GetNextAutosaveNumber()));
}

// Takes a name that no other save has: several campaigns share a battle, and a player may have named a save
// after it.
void SaveCampaignBackup() {
    const GameData& game = GameData::Instance();
    const QString title = game.map->ScenarioName.isEmpty() ? game.map->FileName : game.map->ScenarioName;
    if (!title.isEmpty()) SaveByTheWay(Utils::FreeNameOfSave(game, title));
}

static Routine TellWhetherSaved(std::future<void> written, std::function<void()> note) {
    while (written.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
        co_await RealSeconds(0.5f);
    }
    try {
        written.get();
        if (note) note();
    } catch (const std::exception& error) {
        Log::Error(QString("A save by the way has failed: ") + error.what());
        Dialogs::ShowMessage(ReasonOf(error), 2);
    }
}

void SaveByTheWay(const QString& name) {
    // A player who leaves has saved already, and may be out of the room by now
    if (Scenes::IsLoading()) return;
    GameData& game = GameData::Instance();
    PutOnRecord();
    CountTimePlayed();
    const QString path = Utils::PathOfSave(game, name);
    auto note = Peers::NoteSave(path);
    Scenes::Root().StartRoutine(TellWhetherSaved(game.SaveDataAsync(path), std::move(note)));
}
