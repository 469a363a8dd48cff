/*
 * Opens and closes the overlay that names the scenario and its goals, hidden until asked for. The
 * button of the panel bar and the panel's own close button share one toggle, which reads the goals
 * anew at each opening. The marks in VPindicators follow the panel: they are filled just before it
 * shows and emptied when it hides.
 */
#include "ui/battle/story/objectives_panel.h"

#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"
#include "ui/battle/story/objectives.h"
#include "ui/panel_button.h"

#include <QRegularExpression>

static const InScene<ObjectivesPanel> kObjectivesPanelInScene({Scene::Game}, {.creation = Creation::Overlays,
                                                                              .isHidden = true});
static const PanelButton kObjectivesButton({.place = 80,
                                            .icon = "target",
                                            .tooltip = "btn-objectives",
                                            .panel = [] { return ObjectivesPanel::instance; },
                                            .press =
                                                [] { ObjectivesPanel::instance->ManageObjectivesPanel(); },
                                            .key = &PlayerSettings::Objectives,
                                            .givesWay = true,
                                            .closesOthers = true});

void ObjectivesPanel::OnCreate() {
    instance = this;
    close.onClick = [this] { ManageObjectivesPanel(); };
}

// Indents the lines of a list, which begins after a line that ends with a colon.
static QString SetInLists(const QString& text) {
    QStringList lines = text.split('\n');
    bool isInList = false;
    for (QString& line : lines) {
        const QString words = line.trimmed();
        // isInList still speaks of the line before, so the line that ends with a colon is not
        // touched itself. "Take:" followed by "- Tobruk" leaves the first as it is and turns the
        // second into five spaces and "Tobruk".
        if (isInList && words.startsWith("- ")) line.replace(line.indexOf('-'), 2, "     ");
        // An empty line ends the list, while a line without a dash does not. The second sign is
        // the full-width colon of Chinese and Japanese texts.
        isInList = !words.isEmpty() && (isInList || words.endsWith(':') || words.endsWith(QChar(0xff1a)));
    }
    return lines.join('\n');
}

void ObjectivesPanel::ManageObjectivesPanel() {
    Sounds::PlayUISound("Click");
    // Closing comes before the test for a current player, so an open panel can be closed even when
    // nobody has the turn.
    if (shown()) return Hide();
    if (!Turn::now().currPlayer) return;
    objectiveScenarioName_Text = Markup::Escape(LocalizedScenario(GameData::Instance().map->ScenarioName));
    // One empty line parts the goals, whichever of them the scenario has.
    static const QRegularExpression kWideGap("^\n+|(?<=\n\n)\n+");
    // Line breaks at the start go, and so do those beyond two in a row: "A\n\n\n\nB" becomes
    // "A\n\nB".
    objectiveScenarioDescription_Text = Markup::Escape(SetInLists(DescribeObjectives().remove(kWideGap)));
    VPindicators = FindObjectives();
    Show();
    Tutorial::PerformAction(TutorialActions::OPEN_OBJECTIVE_WINDOW);
}

void ObjectivesPanel::OnHide() {
    objectiveScenarioDescription_Text = QString();
    VPindicators.clear();
}
