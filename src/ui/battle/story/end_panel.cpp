/*
 * Shows how a battle ended and what can follow it, and also shows the table of figures alone while
 * the battle runs. An end arrives through EndTheGame, from the shell hook or from Forfeit. It
 * marks the session as over, records the outcome, writes the texts and chooses the buttons. The
 * table is filled later, in OnLateFrame, which may also save the campaign; isNew_ and isUnsaved_
 * carry that work over. ShowStatsMidGame goes round all of this and fills the table at once.
 */
#include "ui/battle/story/end_panel.h"

#include "battle/campaign.h"
#include "battle/map_go.h"
#include "battle/saving.h"
#include "battle/session.h"
#include "battle/turn/turn_manager.h"
#include "board/sprites.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/persistence/scenario_files.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/refusal.h"
#include "core/world/map.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/online_games.h"
#include "ports/shell.h"
#include "ports/sounds.h"
#include "realtime/room_game.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/game/game_speed.h"
#include "ui/battle/nations/graph_panel.h"
#include "ui/battle/news/chat_box.h"
#include "ui/battle/panel_bar.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/story/campaign_report.h"
#include "ui/battle/story/end_statistics.h"
#include "ui/battle/turn_played.h"
#include "ui/sound_panel.h"
#include "ui/with_click.h"
#include "view/scenario_picture.h"

static const InScene<EndPanel> kEndPanelInScene({Scene::Game},
                                                {.creation = Creation::Panels, .isHidden = true});

void EndPanel::OnCreate() {
    instance = this;
    // Ends that come through this hook leave isForfeited at false, so they count as a regular end
    // and not as a surrender.
    Install(Shell::EndTheGame, [this](GameOutcomes outcome) { EndTheGame(outcome); });
    statistics.SetColumns(EndOfGameColumns());
    statistics.onHeading = [this](const QString& column) { GenerateEndOfGameStatistics(column); };
    Localize(charts, "btn-visualize data");
    charts.onClick = WithClick([] { GraphPanelGO::instance->ManageGraphPanel(); });
    closeEndOfGameMenu_button.onClick = [this] { CloseEndOfGameStatsPanel(); };
    Localize(continue_Button, "btn-play on");
    continue_Button.onClick = [this] { ContinueFinishedGame(); };
    Localize(mainMenu_Button, "btn-quit main menu");
    mainMenu_Button.onClick = [] { GameMenu::instance->GoToMainMenu(); };
}

// The turn in which the war ends goes on: the figures wait for its last income, and frames later the next
// person's map may lie below the panel.
void EndPanel::OnLateFrame() {
    // The exchange lets this run once for each end, not in every frame while the panel is open.
    if (std::exchange(isNew_, false)) {
        GenerateEndOfGameStatistics({});
        // The campaign goes on from this save, also if the program crashes before the player leaves.
        if (isUnsaved_ && EndOfCampaignBattle() != GameOutcomes::NONE) SaveInNextSlot();
    }
    // The signal is sent only when the value changes, so whatever is bound to the properties isn't
    // refreshed in each frame.
    const bool wasMapOfNext = std::exchange(isMapOfNext_, IsMapOfNext());
    if (isMapOfNext_ != wasMapOfNext) Q_EMIT told();
}

void EndPanel::GenerateEndOfGameStatistics(const QString& filter) {
    // The ratio column reads player.ratio, so the ratios have to be stored before the table is
    // filled.
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        player->ratio = RatioOfLosses(*player);
    }
    statistics.Fill([](const Player& player) { return LocalizedCountry(player.FamiliarName()); });
    // When SortNext reports that it has not sorted by the given column, the table falls back to
    // the country names.
    if (!statistics.SortNext(filter)) statistics.Sort("Country", true);
}

// The same labels and buttons serve the end of a battle, so whatever belongs to an end is emptied
// or hidden here before the panel shows.
void EndPanel::ShowStatsMidGame() {
    ClearTexts();
    GameMenu::instance->ManageInGameMenu();
    GameSpeed::instance->PauseUnpause();
    closeEndOfGameMenu_button.SetVisible(true);
    mainMenu_Button.SetVisible(false);
    continue_Button.SetVisible(false);
    nextScenarioChoice1_Button.SetVisible(false);
    nextScenarioChoice2_Button.SetVisible(false);
    nextFirstBattle.SetVisible(false);
    GenerateEndOfGameStatistics({});
    Show();
}

void EndPanel::CloseEndOfGameStatsPanel() {
    Sounds::PlayUISound("Click");
    Hide();
    // The time scale is checked first, so that closing the panel while the clock runs doesn't
    // touch the pause.
    if (Clock::TimeScale() == 0) GameSpeed::instance->PauseUnpause();
}

namespace {

bool IsShared(const GameData& game) {
    return game.isPBEM || Peers::IsRealtimeMultiplayer();
}

// Fractions of a second are dropped, and hours appear only when there are any: 3725000 ms become
// "1h 02min 05s", and 125000 ms "02min 05s". Below a minute only the seconds are written, "45
// seconds" in English and "45s" in other languages.
QString Duration(float milliseconds) {
    const auto seconds = int64_t(double(milliseconds) / 1000);
    const auto two = [](int64_t number) { return QString("%1").arg(number, 2, 10, QChar('0')); };
    const QString rest = two(seconds / 60 % 60) + "min " + two(seconds % 60) + 's';
    if (seconds >= 3600) return QString::number(seconds / 3600) + "h " + rest;
    if (seconds >= 60) return rest;
    return two(seconds) + (LocalizationManager::CurrentLanguage() == GameLanguages::EN ? " seconds" : "s");
}

}  // namespace

void EndPanel::EndTheGame(GameOutcomes outcome, bool isForfeited) {
    GameData& game = GameData::Instance();
    // The time is counted before the check for an earlier end, so a repeated call still counts it.
    CountTimePlayed();
    if (std::exchange(Session::now().isOver, true)) return;
    const Player* reader = Seats::now().reader();
    // This has to be read before RecordOutcomes, because afterwards a new end could no longer be
    // told from one already known. Without a reader it is false, and then OnLateFrame makes no
    // save.
    const bool isNews = reader && reader->GameOutcome != outcome;
    RecordOutcomes(outcome);
    // The last save before a defeat stays: the player may try again from there.
    if (isNews && outcome == GameOutcomes::DEFEAT) game.leftAs.clear();
    if (game.isPBEM && !isForfeited) OnlineGames::EndGame();  // after a surrender the others play on
    Tell(outcome);
    if (outcome == GameOutcomes::VICTORY) RecordCompletion();

    closeEndOfGameMenu_button.SetVisible(false);
    mainMenu_Button.SetVisible(true);
    continue_Button.SetVisible(!IsShared(game) && !game.map->IsCampaign);
    ManageNextScenarioButtons(outcome);
    isNew_ = true;
    isUnsaved_ = isNews;  // else the battle was opened again after its end
    // All other panels close, also in a battle that is opened again at its end. Only a player who is writing
    // to his friends keeps the chat, above this panel.
    const bool isWriting = ChatBox::instance->shown() && ChatBox::instance->field().focused();
    PanelBar::instance->CloseAll();
    ChatBox::instance->Hide();
    if (BriefingPanel::instance) BriefingPanel::instance->Hide();
    Show();
    if (isWriting) ChatBox::instance->Open();
}

bool EndPanel::IsMapOfNext() {
    // False as long as the session isn't over, so the figures shown during a battle don't set it.
    // It needs a game passed around at one device, where the person now here is not the one who
    // reads the panel.
    const Player* const next = Seats::now().here();
    return next && next != Seats::now().reader() && Session::now().isOver && GameData::Instance().offlinePBEM;
}

void EndPanel::Tell(GameOutcomes outcome) {
    const Map& map = *GameData::Instance().map;
    ClearTexts();
    timePlayed_Text = Translate("txt-time complete scenario") + Duration(map.timePlayed) + " (" +
                      Counted("txt-number of turns", TurnPlayed()) + ')';
    const Player* reader = Seats::now().reader();
    // Without an outcome only the played time and the turns are shown. The flag and isVictory_
    // keep what they had before.
    if (outcome == GameOutcomes::NONE) return;
    flag.SetPath(reader ? Assets::PathOf(Utils::GetFlagSprite(*reader)) : QString());

    isVictory_ = outcome == GameOutcomes::VICTORY;
    Q_EMIT told();
    victoryDefeat_Text = Translate(isVictory_ ? "txt-victory" : "txt-defeat");
    // A nation's own text takes precedence. The text of the map is used where that one is empty or
    // there is no reader.
    const QString own = !reader      ? QString()
                        : isVictory_ ? reader->ScenarioVictoryText
                                     : reader->ScenarioDefeatText;
    const QString& common = isVictory_ ? map.ScenarioVictoryText : map.ScenarioDefeatText;
    QString story = Translate(own.isEmpty() ? common : own);
    if (isVictory_ && map.IsCampaign) {
        // If there is no award, the award and rank labels stay as empty as ClearTexts left them.
        // ShowRank comes after the award, so that it shows the leader's figures with the award
        // already handled.
        if (const auto award = AwardCampaign()) {
            award_Text = DescribeAward(*award);
            ShowRank(*award->leader);
        }
        if (!map.NextMap2.isEmpty()) story += "\n" + Translate("txt-choice campaign");
    }
    endOfScenario_Text = Markup::Escape(story);
}

void EndPanel::ShowRank(const Player& leader) {
    rank = Translate("txt-commander rank overview") + QString::number(leader.Rank);
    nextRank = Translate("txt-next rank progress") + QString::number(leader.XP) + " / " +
               QString::number(leader.XPNeededForNextRank) + ' ' + Translate("txt-xp");
    // The upper end is at least 1, so the range of the slider isn't empty when no XP are needed
    // for the next rank.
    experience.SetRange(0, float(std::max(leader.XPNeededForNextRank, 1)));
    experience.SetValue(float(leader.XP));
}

void EndPanel::ClearTexts() {
    for (Label* text :
         {&timePlayed_Text, &endOfScenario_Text, &victoryDefeat_Text, &award_Text, &rank, &nextRank}) {
        *text = QString();
    }
}

namespace {

// The button shows the author's title if the file is found and has one, else the localized
// scenario name. Without a file it has no picture but still gets its action.
void OfferBattle(Button& button, const QString& name, const std::optional<QFileInfo>& file,
                 std::function<void()> open) {
    const QString title = file ? Utils::AuthorsTitle(*file) : QString();
    button.SetText(Markup::Escape(title.isEmpty() ? LocalizedScenario(name) : title));
    button.SetPicture(file ? KnownScenarioPicture(*file) : QString());
    button.onClick = WithClick(std::move(open));
}

}  // namespace

void EndPanel::ManageNextScenarioButtons(GameOutcomes outcome) {
    const GameData& game = GameData::Instance();
    const Map& map = *game.map;
    const bool hasWon = outcome == GameOutcomes::VICTORY;
    // Campaign buttons need an outcome and a game that isn't shared with others, as the next
    // scenario replaces the battle for this player alone.
    const bool goesOn = map.IsCampaign && !IsShared(game) && outcome != GameOutcomes::NONE;
    const auto offer = [&](Button& button, const QString& name) {
        // A name of nothing but spaces counts as no scenario. The click handler keeps its own copy
        // of the name, because it runs long after this call.
        button.SetVisible(goesOn && !name.trimmed().isEmpty());
        if (button.visible())
            OfferBattle(button, name, FindNextScenario(name), [name] { LoadNextScenario(name); });
    };
    // Every outcome but a victory takes the names for a defeat. That includes NONE, for which
    // goesOn has already hidden both buttons.
    offer(nextScenarioChoice1_Button, hasWon ? map.NextMap : map.NextMapDefeat);
    offer(nextScenarioChoice2_Button, hasWon ? map.NextMap2 : map.NextMap2Defeat);

    const auto next = !map.IsCampaign && !game.offlinePBEM && IsWonAlone()
                          ? Utils::FindNextFirstBattle(map.FileName)
                          : std::nullopt;
    nextFirstBattle.SetVisible(next.has_value());
    if (next) {
        OfferBattle(nextFirstBattle, Utils::GetFileNameWithoutExtension(*next), next,
                    [path = next->filePath()] { Shell::OpenFirstBattle(path); });
    }
}

void EndPanel::ContinueFinishedGame() {
    MapGO::instance->StartScenario();  // a battle that was opened again at its end has yet to begin
    Hide();
    Clock::SetTimeScale(1);
    TurnManager::instance->PlayOn();
}

Refusal EndPanel::AskForfeit() {
    const GameData& game = GameData::Instance();
    // A null key means that nothing is refused. In a game by mail, turn 4 is still too early and
    // turn 5 is accepted.
    return {game.isPBEM && game.map->turnCount < 5 ? "error-cannot surrender pbem" : nullptr};
}

void EndPanel::Forfeit() {
    const GameData& game = GameData::Instance();
    // The question is asked again here, so the rule holds even if the caller hasn't asked it.
    if (const Refusal refusal = AskForfeit(); refusal.isGiven())
        return Dialogs::ShowMessage(refusal.text(), 2);
    GameMenu::instance->Hide();
    if (auto* sounds = Scenes::Root().Find<SoundPanel>()) sounds->Hide();
    // This runs while the player is still in the room. IsShared is therefore true there, and the
    // panel offers neither to play on nor a next campaign scenario.
    EndTheGame(GameOutcomes::DEFEAT, true);
    Clock::SetTimeScale(1);
    if (Peers::IsRealtimeMultiplayer()) {
        // The others have to be told before LeaveRoom, while there is still a room to tell it to.
        if (const Player* own = game.TryFindLocalPlayer()) Peers::Tell(Calls::Surrender{own->Name});
        Peers::LeaveRoom(true);
        RoomGame::PlayAlone(GameData::Instance());  // the player no longer sees what the others do
    }
    // EndTheGame left out OnlineGames::EndGame because of the surrender, and this call takes its
    // place.
    if (game.isPBEM) OnlineGames::Forfeit();
}
