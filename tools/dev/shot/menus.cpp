// The main menu and its lists of games.
#include "app/game_window.h"
#include "host/host.h"
#include "host/scenes.h"
#include "menus/campaign_menu.h"
#include "menus/main_menu.h"
#include "menus/scenario_generator_menu.h"
#include "menus/standalone_scenarios.h"
#include "shot.h"
#include "ui/localization_ui.h"

#include <QElapsedTimer>

namespace {

// Shows the main menu, the list of scenarios and the start of a campaign, each as a subject of its
// own. All three open the main menu first, make their choices through the menus' own buttons and
// methods, and let LightUp draw for a while before the picture is taken. The panels registered
// here are found by name through ShotPanel::all(), which ShowMenu asks when the option "open" is
// given.
const ShotPanel languages("languages", [] { Scenes::Root().Find<LocalizationUI>()->ManageLanguagesPanel(); });
const ShotPanel generator("generator", [] { ScenarioGeneratorMenu::instance->Show(); });

// The picture of the map arrives, and night falls a little.
void LightUp(GameWindow& window) {
    if (ShotSubject::options.contains("quick")) return;
    // The timer starts in the first round, and drawing is the loop's step, so the window is drawn
    // again and again for three seconds. The pictures are thrown away.
    for (QElapsedTimer time; !time.isValid() || time.elapsed() < 3000; window.Shot()) {
        if (!time.isValid()) time.start();
    }
}

// A place in this list is turned into a MenuSection, so both must keep the same order.
const QStringList kMenuSections{"menu", "play", "editors", "help", "community"};

int ShowMenu(GameWindow& window, const QStringList& words, const std::function<int()>& take) {
    OpenMainMenu();
    // A missing or unknown word gives -1, which is raised to 0, the "menu" section; "help" gives
    // 3.
    MainMenu::instance->PickSection(MenuSection(std::max(0, int(kMenuSections.indexOf(words.value(0))))));
    if (const auto open = ShotPanel::all().value(ShotSubject::options.value("open"))) open();
    LightUp(window);
    return take();
}

int ShowScenarios(GameWindow& window, const QStringList& words, const std::function<int()>& take) {
    OpenMainMenu();
    auto& menu = *StandaloneScenariosMenu::instance;
    menu.Show();
    Host::RunFor(0.1);
    for (ScenarioRow& row : menu.scenarios) {
        // The name must match the row's text exactly. Without a match, the menu keeps the choice
        // it opened with.
        if (row.choose.text() == words.value(0)) {
            row.choose.Click();
            break;
        }
    }
    Host::RunFor(0.2);
    if (menu.nations.size() > 0) menu.nations[0].choose.Click();
    if (words.contains("turns")) menu.offlineMultiplayerToggle.Click();
    if (words.contains("two")) menu.nations[1].choose.Click();
    LightUp(window);
    return take();
}

int ShowCampaigns(GameWindow& window, const QStringList& words, const std::function<int()>& take) {
    OpenMainMenu();
    auto& menu = *CampaignMenu::instance;
    menu.Show();
    // Each word narrows the choice of the one before, so they are applied in the order country,
    // front, date.
    if (words.size() > 0) menu.SelectCountry_Toggle(words[0]);
    if (words.size() > 1) menu.SelectFront_Toggle(words[1]);
    if (words.size() > 2) menu.SelectDate_Toggle(words[2]);
    Host::RunFor(0.2);
    LightUp(window);
    return take();
}

// The first section is what the subject shows without a word, so only the other four are offered
// as words.
const ShotSubject menu("menu", "what the program opens with", ShowMenu, kMenuSections.mid(1));
const ShotSubject scenarios(
    "scenarios", "[NAME of the chosen one [turns [two]]]: the list of scenarios, with turns at one device",
    ShowScenarios);
const ShotSubject campaigns("campaigns", "[COUNTRY [FRONT [YEAR]]]: the start of a campaign", ShowCampaigns);

}  // namespace
