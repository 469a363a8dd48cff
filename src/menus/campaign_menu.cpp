/*
 * Lets the player narrow a new campaign down by country, front and year, then loads its first
 * battle. A click on a row goes through Choose, which stores the choice, stops a load still under
 * way and refreshes the three lists, so that they offer just what leads to an existing file. A
 * year completes the choice: a routine then loads the scenario into the sheet and shows the start
 * button, which hands the sheet's game to StartCampaign.
 */
#include "menus/campaign_menu.h"

#include "core/persistence/file_note.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/menu_entry.h"
#include "menus/open_battle.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

#include <algorithm>
#include <limits>

static const InScene<CampaignMenu> kCampaignMenuInScene({Scene::MainMenu}, {.isHidden = true});
// The panel is looked up by a function because instance is still empty when this entry is built;
// OnCreate fills it later.
static const MenuEntry kCampaignEntry({.section = MenuSection::Play,
                                       .place = 10,
                                       .icon = "star",
                                       .caption = "btn-new campaign",
                                       .tooltip = "tooltip-campaign helper",
                                       .panel = [] { return CampaignMenu::instance; }});

namespace {

// These words are also keys: FindCampaignStart compares them with its table and builds folder
// names from them, and the flags are found by them. Translate the captions, not these.
const QStringList kCountries{"Nazi Germany", "Soviet Union", "Great Britain", "USA", "Japan"};
const QStringList kFronts{"Eastern", "Western"};
const QStringList kYears{"1939", "1940", "1941", "1942", "1943", "1944", "1945"};

// The first battles of all campaigns that the choice leaves open.
std::vector<QFileInfo> StartsOf(const CampaignChoice& choice) {
    // An empty choice stands for all values. With USA, no front and 1944, both fronts of that year
    // are tried. The country isn't opened this way, so an empty one finds nothing.
    const auto open = [](const QString& chosen, const QStringList& all) {
        return chosen.isEmpty() ? all : QStringList(chosen);
    };
    std::vector<QFileInfo> starts;
    for (const QString& front : open(choice.front, kFronts)) {
        for (const QString& year : open(choice.year, kYears)) {
            if (const auto start = FindCampaignStart({choice.country, front, year})) starts.push_back(*start);
        }
    }
    return starts;
}

// Where the menu recommends to begin: the first battle for new players that this one hasn't won. None for a
// veteran.
QFileInfo FindGoodBeginning() {
    const auto& won = PlayerSettings::Instance().CompletedScenarioz;
    QFileInfo beginning;
    // The lowest firstBattle wins, and on a tie the one found first stays: of 3, 1 and 1 it is the
    // first 1. A note that is missing or has no positive number doesn't count.
    int place = std::numeric_limits<int>::max();
    for (const QString& country : kCountries) {
        for (const QFileInfo& start : StartsOf({country})) {
            const auto note = FileNote::Read(start.filePath());
            const bool isNew = note && note->firstBattle > 0 && !won.contains(start.completeBaseName());
            if (!isNew || note->firstBattle >= place) continue;
            beginning = start;
            place = note->firstBattle;
        }
    }
    return beginning;
}

void Fill(Rows<ChoiceRow>& rows, const QStringList& values, const std::function<QString(QString)>& caption,
          const std::function<void(const QString&)>& select) {
    for (const QString& value : values) {
        rows.Add([&](ChoiceRow& row) {
            row.value = value;
            row.toggle.SetText(Markup::Escape(caption(value)));
            // The handler outlives this call, so it keeps copies of select and value. It ignores
            // the new state of the toggle: a click on the chosen row chooses it again.
            row.toggle.onValueChanged = WithClick([select, value](bool) { select(value); });
        });
    }
}

}  // namespace

void CampaignMenu::OnCreate() {
    instance = this;
    Localize(startCampaignButton, "btn-start game");
    startCampaignButton.SetWanted(true);
    startCampaignButton.onClick = [this] { StartNewCampaign(); };
}

void CampaignMenu::OnShow() {
    MenuPanel::OnShow();
    // The rows are built anew at each showing; without this they would pile up.
    for (auto* rows : {&countries_Toggles, &fronts_Toggles, &dates_Toggles}) rows->Clear();
    Fill(countries_Toggles, kCountries, LocalizedCountry,
         [this](const QString& country) { SelectCountry_Toggle(country); });
    for (ChoiceRow& row : countries_Toggles) row.flag.SetPath("Flags/" + row.value);
    Fill(
        fronts_Toggles, kFronts,
        [](const QString& front) {
            return Translate(front == "Eastern" ? "txt-eastern front" : "txt-western front");
        },
        [this](const QString& front) { SelectFront_Toggle(front); });
    Fill(
        dates_Toggles, kYears, [](const QString& year) { return year; },
        [this](const QString& year) { SelectDate_Toggle(year); });
    // The country stays from the last visit, but front and year are dropped, and with them the
    // sheet.
    Choose({.country = choice_.country});
}

void CampaignMenu::SelectCountry_Toggle(const QString& country) {
    Choose({.country = country});
}

void CampaignMenu::SelectFront_Toggle(const QString& front) {
    Choose({.country = choice_.country, .front = front});
}

void CampaignMenu::SelectDate_Toggle(const QString& year) {
    Choose({.country = choice_.country, .front = choice_.front, .year = year});
    // Choose has just cleared the old scenario, so the load must start after it.
    if (const auto scenario = FindCampaignStart(choice_)) loading_ = StartRoutine(Load(*scenario));
}

void CampaignMenu::Choose(const CampaignChoice& choice) {
    // First of all, so that a load for the former choice can't fill the sheet after this one is
    // made.
    loading_.Stop();
    choice_ = choice;
    const QFileInfo beginning = FindGoodBeginning();
    const auto refresh = [&](Rows<ChoiceRow>& rows, const QString& chosen, auto choiceOf) {
        for (ChoiceRow& row : rows) {
            const std::optional<CampaignChoice> one = choiceOf(row.value);
            const auto starts = one ? StartsOf(*one) : std::vector<QFileInfo>();
            row.toggle.SetVisible(!starts.empty());
            // Without notice, because the handler of the toggle would lead back into Choose.
            row.toggle.SetValueWithoutNotify(row.value == chosen);
            // The mark leads down step by step: if the best beginning is Great Britain, Western,
            // 1940, it stands at that country, then at that front, then at that year. An empty
            // beginning equals no start, so nothing is marked.
            const bool leadsThere = std::find(starts.begin(), starts.end(), beginning) != starts.end();
            row.note = leadsThere ? Translate("txt-begin here") : QString();
        }
    };
    using Maybe = std::optional<CampaignChoice>;
    refresh(countries_Toggles, choice.country, [](const QString& country) -> Maybe { return {{country}}; });
    refresh(fronts_Toggles, choice.front, [&](const QString& front) -> Maybe {
        return {{choice.country, front}};
    });
    refresh(dates_Toggles, choice.year, [&](const QString& year) -> Maybe {
        // Years stay hidden until a front is chosen.
        if (choice.front.isEmpty()) return {};
        return {{choice.country, choice.front, year}};
    });
    // Also hides the loading sign, which a stopped routine no longer does itself.
    ShowScenario(false);
}

void CampaignMenu::ShowScenario(bool isThere) {
    loading.SetVisible(false);
    ironman.SetVisible(isThere);
    startCampaignButton.SetVisible(isThere);
    if (!isThere) sheet.Clear();
}

// Takes the file by value, since the caller's variable is gone before the routine resumes. It can
// be stopped at the two waits; from sheet.Load on it runs through.
Routine CampaignMenu::Load(QFileInfo scenario) {
    loading.SetVisible(true);
    co_await NextFrame();
    co_await NextFrame();  // now the loading sign has been drawn
    const bool isThere = sheet.Load(scenario);
    ShowScenario(isThere);
    // The game is there to be read only after a successful load.
    if (isThere) ironman.RefreshIronMan(*sheet.game());
}

void CampaignMenu::StartNewCampaign() {
    Sounds::PlayUISound("Click");
    StartCampaign(sheet.game(), choice_.country);
}
