/*
 * Runs the window that lists the nations and shows either one of them or the scenario itself.
 * `SelectPlayer` is the way to switch between them: it sets the current player and `showsNation_`,
 * rebuilds the list and then shows the nation's page. The current player lives in `Turn` and is
 * shared with the rest of the editor, while `showsNation_` only says which page is seen. Each
 * rebuild also renews the verdict on the map if one is on display, and ends with `refreshed`.
 */
#include "editor/map/players/scenario_settings.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "editor/map/editor_button.h"
#include "editor/map/events/event_panel.h"
#include "editor/map/hand.h"
#include "editor/map/players/nation_list.h"
#include "editor/map/players/readiness.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

static const InScene<ScenarioSettings> kScenarioSettingsInScene({Scene::MapEditor}, {.isHidden = true});
static const EditorButton kNationsButton({.group = EditorButton::Windows,
                                          .place = 10,
                                          .icon = "people",
                                          .caption = "txt-nations and rules",
                                          .tooltip = "tooltip-nations and rules",
                                          .panel = [] { return ScenarioSettings::instance; }});

void PlayerSlotMapEditor::Setup(const Player& nation, int order, bool chosen) {
    place = QString::number(order);
    flag.SetPath(Nations::FlagOf(nation));
    name = Nations::TitleOf(nation);
    faction = LocalizedCountry(nation.Faction);
    isComputer = nation.IsComputer;
    isPlayingFirst = nation.IsPlayingFirst;
    isChosen = chosen;
    playerSelection_button.SetTooltip(Translate("tooltip-select player"));
}

void ScenarioSettings::OnCreate() {
    instance = this;
    Localize(scenario_button, "txt-scenario");
    scenario_button.onClick = WithClick([this] { SelectPlayer(nullptr); });
    Localize(addPlayer, "btn-add player");
    // Not wrapped in `WithClick`, because `AddNewPlayer` plays the click itself.
    addPlayer.onClick = [this] { AddNewPlayer(); };
    Localize(isMapReady, "btn-is map ready");
    LocalizeTooltip(isMapReady, "tooltip-check map errors");
    isMapReady.onClick = WithClick([this] { CheckMapReadyToPlay(); });
    error_Description.onLink = EventPanelGO::FollowLink;
    nation.onListChanged = [this] { RefreshListOfPlayerSlots(); };
}

void ScenarioSettings::OnShow() {
    MenuPanel::OnShow();
    // Emptied before `SelectPlayer`, whose rebuild of the list would otherwise check the map again
    // and bring the old verdict back.
    error_Description = QString();
    scenario.Show();
    SelectPlayer(showsNation_ ? Turn::now().currPlayer : nullptr);
}

// While the scenario itself is shown, the author goes on working for the nation that was chosen last.
void ScenarioSettings::SelectPlayer(Player* player) {
    Hand::now().DropTool();
    if (player) Turn::now().currPlayer = player;
    // Null leaves `currPlayer` alone and only turns to the scenario's page.
    showsNation_ = player;
    RefreshListOfPlayerSlots();
    nation.Show(player);
}

void ScenarioSettings::RefreshListOfPlayerSlots() {
    const Player* current = Turn::now().currPlayer;
    // Without a current player there is no nation to show, whatever was asked for.
    if (!current) showsNation_ = false;
    nation.SetVisible(showsNation_);
    // The flags of a row are constant properties that announce no change, so rows are made anew
    // instead of altered.
    listOfPlayers.Clear();
    int order = 0;
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        listOfPlayers.Add([&](PlayerSlotMapEditor& row) {
            row.Setup(*player, order++, showsNation_ && player.get() == current);
            // Holds a bare pointer to a player that the list in `GameData` owns, so the rows must
            // be rebuilt whenever a nation leaves that list.
            row.playerSelection_button.onClick =
                WithClick([this, chosen = player.get()] { SelectPlayer(chosen); });
        });
    }
    // Text in the label means that the author has asked for a check, so the answer is kept up to
    // date with the nations.
    if (!error_Description.text().isEmpty()) CheckMapReadyToPlay();
    Q_EMIT refreshed();
}

void ScenarioSettings::AddNewPlayer() {
    Sounds::PlayUISound("Click");
    SelectPlayer(&Nations::Add());
}

// A flaw hides everything else and is shown alone as "bad". Without one, the oddities follow the
// good news: two of them make three lines in the tone "fresh", none leaves one line in "good".
void ScenarioSettings::CheckMapReadyToPlay() {
    const QString flaw = FindFlaw();
    const QStringList oddities = FindOddities();
    const QStringList ready = QStringList(Translate("info-map ready to play")) + oddities;
    error_Description = flaw.isEmpty() ? ready.join('\n') : flaw;
    error_Description.SetTone(!flaw.isEmpty() ? "bad" : oddities.isEmpty() ? "good" : "fresh");
}
