#include "ui/battle/game/save_when_left.h"

#include "base/files.h"
#include "battle/campaign.h"
#include "battle/events/event_processing.h"
#include "battle/saving.h"
#include "battle/session.h"
#include "calls/masters_events.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/reason.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "host/controls/markup.h"
#include "host/host.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "realtime/battle_calls.h"
#include "ui/battle/game/game_speed.h"

#include <QRegularExpression>

static const InScene<SaveWhenLeft> kSaveWhenLeftInScene({Scene::Game});

namespace {

// No file's name may hold a colon.
QString WithoutColons(QString title) {
    static const QRegularExpression pause(R"(\s*:\s+)");
    return title.replace(pause, " - ").replace(':', '.');
}

void KeepGame(const QString& taken) {
    // Whoever is leaving has kept the game already, and may be out of its room by now.
    if (!Turn::now().currPlayer || Scenes::IsLoading()) return;
    GameData& game = GameData::Instance();
    CountTimePlayed();  // saves of one war are told apart by that
    if (Session::now().isOver && EndOfCampaignBattle() == GameOutcomes::NONE)
        return Utils::RememberEndOfWar(FileNote::Of(game));
    if (SaveWhenLeft::HasEndedTurn()) return;
    if (game.leftAs.isEmpty() || game.leftAs == taken) {
        QStringList title{
            Translate(Peers::IsRealtimeMultiplayer() ? "txt-autosave multiplayer" : "txt-autosave"),
            LocalizedScenario(FileNote::Of(game).scenario)};
        title.removeAll(QString());
        const QString name = WithoutColons(title.join(" - "));
        const bool isLost = Session::now().isOver && !IsWonAlone();
        // The save from before the defeat stays.
        game.leftAs =
            isLost ? Utils::FreeNameOfSave(game, name, taken) : Utils::ChooseNameWhenLeft(game, name, taken);
    }
    SaveBattle(game.leftAs);
    if (BattleCalls::Instance) BattleCalls::Instance->NoteSave(Utils::PathOfSave(game, game.leftAs));
}

// Gives why writing failed, or nothing.
QString TryTo(const std::function<void()>& write) {
    try {
        write();
        return {};
    } catch (const FileError& error) {
        return error.path + ": " + error.message;
    } catch (const std::exception& error) {
        return PlainReasonOf(error);
    }
}

// This device may still wait for what the room's host did with the scenario's events. It runs them itself
// now: the host may never tell, and this save may be the next battle. Nor has a new host run them while the
// room waits for the old one.
void KeepEvents(const QString& taken) {
    if (Peers::MastersEvents::now().areOver()) return;
    BattleCalls::Instance->Begin({}, {});  // the room isn't told
    RunAwaitedAlone();
    TryTo([&] { KeepGame(taken); });
}

}  // namespace

bool SaveWhenLeft::HasEndedTurn() {
    const GameData& game = GameData::Instance();
    return game.isPBEM && Utils::HasTurnEnded({.openTurn = game.openTurn});
}

void SaveWhenLeft::OnCreate() {
    instance_ = this;
    Install(Host::CloseWindow, Quit);
}

void SaveWhenLeft::Leave(std::function<void()> leave, const QString& taken) {
    if (!instance_) return leave();
    if (GameSpeed::instance) GameSpeed::instance->EndFastForward();
    QStringList problems{TryTo([&] { KeepGame(taken); }), TryTo(PlayerSettings::Save)};
    problems.removeAll(QString());
    if (problems.isEmpty()) {
        KeepEvents(taken);
        return leave();
    }
    const QString question = Translate("txt-confirmation leave unsaved");
    Dialogs::AskToDestroy(QString(question).replace("{0}", Markup::Escape(problems.join('\n'))), leave);
}

void SaveWhenLeft::Quit() {
    Leave([] {
        if (instance_) instance_->isQuitting_ = true;
        Host::Quit();
    });
}

void SaveWhenLeft::OnFocus(bool has) {
    const Player* player = Turn::now().currPlayer;
    if (has || !PlayerSettings::Instance().AutosaveOnFocusLost || !player || player->IsComputer) return;
    if (GameData::Instance().isFromMapEditor) return;
    const QString problem = TryTo([] { KeepGame({}); });
    if (!problem.isEmpty()) Dialogs::ShowMessage(Markup::Escape(problem), 2);
}

// The system ends the program: saves without a question.
void SaveWhenLeft::OnQuit() {
    if (isQuitting_) return;
    if (GameSpeed::instance) GameSpeed::instance->EndFastForward();
    TryTo([] { KeepGame({}); });
    KeepEvents({});
}
