#include "ui/battle/story/briefing.h"

#include "battle/events/unread_messages.h"
#include "battle/map_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/world/description.h"
#include "core/world/map.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/peers.h"
#include "ports/shell.h"
#include "ports/sounds.h"
#include "realtime/game_transfer.h"
#include "ui/battle/story/objectives.h"

static const InScene<BriefingPanel> kBriefingPanelInScene({Scene::Game}, {.creation = Creation::Briefing});

void BriefingPanel::OnCreate() {
    instance = this;
    Localize(startResumeButton, GameData::Instance().map->turnCount > 1 ? "btn-resume" : "btn-start");
    startResumeButton.onClick = [this] { Start(); };
    Install(Shell::ExplainScenario, [this] {
        const Player* const player = Turn::now().currPlayer;
        if (player->IsComputer || readers_.contains(player->Name.text()) || GameData::Instance().isPBEM ||
            Peers::IsRealtimeMultiplayer())
            return;
        ExplainTo(player);
        Show();
    });
}

void BriefingPanel::OnFirstFrame() {
    ExplainTo(Seats::now().viewer());
    // The people of a room know the scenario and want to play on, unless their host has loaded another war,
    // or the player here leads his nation for the first time.
    const bool isResumed = GameData::Instance().opening == Opening::Resumed;
    const bool isOther = GameTransfer::Instance && GameTransfer::Instance->bringsAnotherWar();
    const bool isKnown = !isOther && !FindUnreadBriefing();
    if (isResumed && isKnown && Peers::IsRealtimeMultiplayer()) Start();
}

// Few of the game's own stories are translated. Above the others a note says why they are in English.
static QString ForReader(const QString& story) {
    const QString translated = Translate(story);
    const bool isOfficial = GameData::Instance().map->IsOfficial;
    if (!isOfficial || translated != story || PlayerSettings::Instance().Language == GameLanguages::EN)
        return translated;
    return Translate("txt-warning scenario description") + "\n\n" + QString(187, '-') + "\n\n" + story;
}

void BriefingPanel::ExplainTo(const Player* reader) {
    const Map& map = *GameData::Instance().map;
    if (reader) readers_ << reader->Name.text();
    scenarioName_text = Markup::Escape(LocalizedScenario(map.ScenarioName));
    date = LocalizedDate(map.Date);
    scenarioDescription_text = Markup::Escape(ForReader(DescriptionFor(reader, map)));
    goal = Markup::Escape(SayObjectives());
    TellLeftOut();
    if (reader) flag.SetPath("Flags/" + reader->Country.text());
}

// One line names the rules that don't hold in this battle. Its tooltip gives the reasons.
void BriefingPanel::TellLeftOut() {
    QStringList names, reasons;
    for (const LeftOutRule& rule : MapGO::instance->switchedOff) {
        names << Translate(rule.name);
        reasons << Translate(rule.reason);
    }
    switchedOff_text = names.empty() ? "" : Translate("txt-rules left out").replace("{0}", JoinNames(names));
    switchedOff_text.SetTooltip(reasons.join('\n'));
}

// In a room the player may get another nation while he reads: the friend whose nation he has led has come.
void BriefingPanel::OnFrame() {
    const Player* const reader = Seats::now().viewer();
    const bool isHis = Peers::IsRealtimeMultiplayer() && reader && reader->IsLocalClientPlayer();
    if (isHis && !readers_.contains(reader->Name.text())) OnFirstFrame();
}

void BriefingPanel::Start() {
    Hide();
    if (const auto briefing = FindUnreadBriefing()) CloseMessage(*briefing);
    std::exchange(hasBegun_, true) ? Sounds::PlayUISound("Click") : MapGO::instance->StartScenario();
}

void BriefingPanel::BriefNewcomer() {
    const Player* const reader = FindReader();
    if (readers_.contains(reader->Name.text())) return CloseMessage(*FindUnreadBriefing());
    ExplainTo(reader);
    Show();
}
