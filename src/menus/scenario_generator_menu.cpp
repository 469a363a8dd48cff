/*
 * Lets the player set up a random map and its nations, then generates it in slices between frames
 * and starts the battle. Tables tie each control to a member of the settings, and the same tables
 * fill the controls, read them back and give their limits. The nations are the exception: their
 * rows edit the players of the current GameData directly, and these are copied into the settings
 * when the panel hides or generation begins. A change of the number of players waits for a pause
 * in typing, so hiding and generating both apply it first.
 */
#include "menus/scenario_generator_menu.h"

#include "base/date.h"
#include "base/random.h"
#include "core/persistence/game_data.h"
#include "core/persistence/reason.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/world/database.h"
#include "generator/pipeline.h"
#include "generator/settings.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/coming_war.h"
#include "menus/menu_entry.h"
#include "menus/open_battle.h"
#include "menus/settings_menu.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

#include <QElapsedTimer>

#include <algorithm>
#include <optional>

static const InScene<ScenarioGeneratorMenu> kScenarioGeneratorMenuInScene({Scene::MainMenu},
                                                                          {.isHidden = true});
static const MenuEntry kGeneratorEntry({.section = MenuSection::Editors,
                                        .place = 20,
                                        .icon = "shuffle",
                                        .caption = "btn-random scenario generator",
                                        .panel = [] { return ScenarioGeneratorMenu::instance; }});

namespace {

using Data = ScenarioGeneratorData;
using Menu = ScenarioGeneratorMenu;

// The tops of the two kinds of slider; OnCreate also tells the kinds apart by them.
constexpr float kMostAmount = 100, kMostMultiplier = 5;

// One row of sliders for each entry, in this order. A further amount needs an entry here and
// nothing in the methods, which reach the setting through its member pointer.
constexpr struct {
    const char* caption;
    int32_t Data::*amount;
    const char* tooltip = "";
} kAmounts[] = {{"sldr-water amount", &Data::waterAmount},
                {"sldr-mountains", &Data::mountainAmount},
                {"sldr-hills", &Data::hillsAmount},
                {"sldr-thick forest", &Data::thickForestAmount, "tooltip-not in desert"},
                {"sldr-thin forest", &Data::thinForestAmount, "tooltip-not in desert"},
                {"sldr-bocage", &Data::bocageAmount, "tooltip-not in desert"},
                {"sldr-marsh", &Data::marshAmount},
                {"sldr-dunes", &Data::dunesAmount, "tooltip-only in desert"},
                {"sldr-desert rocks", &Data::desertRockAmount, "tooltip-only in desert"},
                {"sldr-cities", &Data::citiesAmount}};

constexpr struct {
    const char* caption;
    float Data::*multiplier;
} kYields[] = {{"txt-income multiplier", &Data::incomeMultiplier},
               {"txt-manpower multiplier", &Data::manpowerMultiplier}};

// The limits go into the fields in OnCreate, and FindLimits takes them from there, so the message
// and the test can't differ.
constexpr struct {
    NumberField Menu::*field;
    int32_t Data::*number;
    int from, to;
} kNumbers[] = {{&Menu::sizeX_inputfield, &Data::sizeX, 5, 400},
                {&Menu::sizeY_inputfield, &Data::sizeY, 5, 400},
                {&Menu::year_inputfield, &Data::year, 1, 9999},
                {&Menu::month_inputfield, &Data::month, 1, 12},
                {&Menu::day_inputfield, &Data::day, 1, 31},
                {&Menu::daysPerTurn_inputfield, &Data::daysPerTurn, 0, 365}};

constexpr struct {
    Toggle Menu::*toggle;
    bool Data::*isOn;
    const char* caption;
} kSwitches[] = {{&Menu::islandsOnlyToggle, &Data::isIsland, "tggl-islands map"},
                 {&Menu::riversGenerationToggle, &Data::generateRivers, "tggl-generate rivers"},
                 {&Menu::roadGenerationToggle, &Data::generateRoads, "tggl-generate roads"},
                 {&Menu::railroadsGenerationToggle, &Data::generateRailroads, "tggl-generate railroads"},
                 {&Menu::airfieldGenerationToggle, &Data::generateAirfields, "tggl-generate airfields"},
                 {&Menu::factoriesGenerationToggle, &Data::generateFactories, "tggl-generate factories"},
                 {&Menu::spawnUnitsToggle, &Data::spawnUnits, "tggl-spawn units"},
                 {&Menu::randomizedFactionToggle, &Data::isFreeForAll, "txt-free for all"}};

// The panel works on the running GameData's own list, not on a copy. Whatever replaces the list
// must rebuild the rows with RefreshPlayersSlotUI.
std::vector<std::shared_ptr<Player>>& Players() {
    return GameData::Instance().listOfPlayers;
}

// " 12 " gives 12; an empty text, "1.5" or a number too large for an int gives nothing, which
// callers can tell from a written 0.
std::optional<int32_t> WholeNumber(const TextField& field) {
    bool isRead = false;
    const int32_t number = field.value().trimmed().toInt(&isRead);
    return isRead ? std::optional(number) : std::nullopt;
}

// Which numbers the field takes; empty when it holds one of them.
QString FindLimits(const NumberField& field) {
    const std::optional<int32_t> number = WholeNumber(field);
    if (number && *number >= field.from() && *number <= field.to()) return {};
    return Translate("error-whole number")
        .replace("{0}", QString::number(field.from()))
        .replace("{1}", QString::number(field.to()));
}

int IndexOf(const std::vector<Symbol>& words, Symbol word) {
    const auto found = std::ranges::find(words, word);
    // A word that isn't in the list gives 0, so the dropdown shows its first entry while the
    // player still holds the other word.
    return found == words.end() ? 0 : int(found - words.begin());
}

QStringList NamesOf(const std::vector<Symbol>& words) {
    QStringList names;
    for (const Symbol word : words) names << Translate(word);
    return names;
}

Symbol NameOfPlayer(size_t index) {
    // Counts from 1: index 0 is "Player1". Rows find their player by this name, so it must be
    // unique within the list.
    return QString("Player%1").arg(index + 1);
}

// Returns false so that a check can tell its reason and fail in one expression.
bool Refuse(const QString& reason) {
    Dialogs::ShowMessage(reason, 2);
    return false;
}

}  // namespace

void GeneratorAmountRow::ShowText() {
    // The type of the member tells the kind: a multiplier of 1.5 shows as 150, an amount of 40 as
    // 40.
    const bool isMultiplier = std::holds_alternative<float Data::*>(amount);
    text = Percent(QString::number(int(isMultiplier ? slider.value() * 100 : slider.value())));
}

// Sets everything without notifying. Otherwise the handlers would take it for the player's choice,
// and SetPlaysFirst, which calls this itself, would be started again.
void GeneratorPlayerRow::Show(const Player& shown) {
    playsFirst.SetValueWithoutNotify(shown.IsPlayingFirst);
    isComputer.SetValueWithoutNotify(shown.IsComputer);
    countries.SetValueWithoutNotify(IndexOf(Database::Countries(), shown.Country));
    factions.SetValueWithoutNotify(IndexOf(Database::factions, shown.Faction));
    flag.SetPath(shown.Country.isEmpty() ? QString() : "Flags/" + shown.Country.text());
}

void GenerationWindow::Follow(const Steps& steps) {
    Show();
    progress.SetValue(float(steps.done()));
    // A step without a name leaves the last stage's text standing.
    if (*steps.name()) stage = Translate(steps.name());
}

void ScenarioGeneratorMenu::OnCreate() {
    instance = this;
    const auto click = [](bool) { Sounds::PlayUISound("Click"); };
    for (const auto& number : kNumbers) (this->*number.field).SetRange(number.from, number.to);
    for (const auto& one : kSwitches) (this->*one.toggle).onValueChanged = click;
    const auto add = [](auto& rows, const auto& amount, const char* caption,
                        float most) -> GeneratorAmountRow& {
        return rows.Add([&](GeneratorAmountRow& row) {
            row.amount = amount;
            Localize(row.name, caption);
            row.slider.SetRange(0, most, most == kMostAmount);
            // The handler keeps the row's address, so a row has to stay where it is for as long as
            // its slider can change.
            row.slider.onValueChanged = [&row](float) { row.ShowText(); };
        });
    };
    for (const auto& one : kAmounts) {
        GeneratorAmountRow& row = add(amounts, one.amount, one.caption, kMostAmount);
        if (*one.tooltip) LocalizeTooltip(row.slider, one.tooltip);
    }
    for (const auto& one : kYields) add(yields, one.multiplier, one.caption, kMostMultiplier);

    numberOfPlayers_inputfield.SetRange(2, double(Database::Countries().size()));
    numberOfPlayers_inputfield.onValueChanged = [this](const QString&) {
        // Each change of the text drops the wait that was running and starts a new one, so only
        // the last one counts.
        CR_changingAmount_.Stop();
        CR_changingAmount_ = StartRoutine(CR_ChangeAmountOfPlayers());
    };
    Localize(randomCountries, "tggl-random countries");
    randomCountries.onClick = [this] { SetRandomCountryForAll(); };
    Localize(switchAI, "btn-swap AI and humans");
    switchAI.onClick = [this] { SetAIForAll(); };

    Localize(seed_inputfield, "input-scenario seed");
    LocalizeTooltip(seed_inputfield, "tooltip-scenario seed");
    seed_inputfield.filter = TextField::WholeNumber;
    seed_inputfield.onValueChanged = [this](const QString&) {
        // Text that is no number leaves the last good seed in force: after "12" is deleted, 12
        // still holds.
        currentScenarioSeed_ = WholeNumber(seed_inputfield).value_or(currentScenarioSeed_);
    };
    LocalizeTooltip(reload, "tooltip-kept generator settings");
    reload.onClick = WithClick([this] { LoadScenarioGeneratorData(); });
    Localize(generate, "btn-generate");
    generate.onClick = [this] { StartGenerationProcess_Button(); };
    window_ = &AddHidden<GenerationWindow>();
    window_->stop.onClick = [this] { GoBack(); };
}

// Random countries shall not follow from the seed of the last war.
void ScenarioGeneratorMenu::OnFirstFrame() {
    Random::rules().seed(static_cast<uint32_t>(Date::now().ticks()));
}

void ScenarioGeneratorMenu::OnShow() {
    MenuPanel::OnShow();
    for (const auto& one : kSwitches) (this->*one.toggle).SetText(Translate(one.caption));
    randomizedFactionToggle.SetTooltip(Translate("tooltip-ffa"));
    // The options must be there before LoadScenarioGeneratorData chooses one of them by its index.
    biome_dropdown.SetOptions(NamesOf(Database::seasons));
    LoadScenarioGeneratorData();
}

void ScenarioGeneratorMenu::LoadScenarioGeneratorData() {
    auto& kept = PlayerSettings::Instance().ScenarioGeneratorData;
    // On first use there is nothing kept, and the defaults take its place. The normalized values
    // go back into the same object, so the controls and the kept settings agree.
    if (!kept) kept = std::make_shared<Data>(Data::CreateDefault());
    *kept = NormalizeScenarioGeneratorData(*kept);
    ApplyScenarioGeneratorData(*kept);
}

void ScenarioGeneratorMenu::OnHide() {
    MenuPanel::OnHide();
    // Generation stops first, so it can't start a battle from a hidden panel. Then a count still
    // waiting is applied at once, and only then are the settings saved, as the saved players come
    // from that list.
    StopGenerating();
    ChangeAmountOfPlayers();
    CR_changingAmount_.Stop();  // the players are another panel's now
    SaveScenarioGeneratorData();
}

void ScenarioGeneratorMenu::ApplyScenarioGeneratorData(const ScenarioGeneratorData& shown) {
    currentScenarioSeed_ = shown.seed;
    seed_inputfield.SetValueWithoutNotify(QString::number(shown.seed));
    for (const auto& number : kNumbers) {
        (this->*number.field).SetValueWithoutNotify(QString::number(shown.*number.number));
    }
    for (const auto& one : kSwitches) (this->*one.toggle).SetValueWithoutNotify(shown.*one.isOn);
    for (auto* rows : {&amounts, &yields}) {
        for (GeneratorAmountRow& row : *rows) {
            // Amounts are whole numbers and multipliers floats; the visit reads either through its
            // own pointer and gives the slider a float.
            std::visit([&](auto amount) { row.slider.SetValueWithoutNotify(float(shown.*amount)); },
                       row.amount);
            row.ShowText();
        }
    }
    biome_dropdown.SetValueWithoutNotify(IndexOf(Database::seasons, shown.season));
    ApplyPlayersData(shown.playersData);
}

// Replaces all players. Their names come from their places, not from the entries, so they run from
// Player1 without gaps.
void ScenarioGeneratorMenu::ApplyPlayersData(const std::vector<ScenarioGeneratorData::PlayerData>& entries) {
    Players().clear();
    for (const auto& entry : entries) {
        auto player = std::make_shared<Player>(NameOfPlayer(Players().size()));
        player->Country = entry.country;
        player->Faction = entry.faction;
        player->IsPlayingFirst = entry.isPlayingFirst;
        player->IsComputer = entry.isComputer;
        Players().push_back(std::move(player));
    }
    RefreshPlayersSlotUI();
}

Routine ScenarioGeneratorMenu::CR_ChangeAmountOfPlayers() {
    co_await RealSeconds(0.5f);  // the second digit may be on its way
    ChangeAmountOfPlayers();
}

// Applies the written count. Text that is no number changes nothing; 1 becomes 2, and more than
// there are countries becomes their number.
void ScenarioGeneratorMenu::ChangeAmountOfPlayers() {
    const std::optional<int32_t> written = WholeNumber(numberOfPlayers_inputfield);
    if (!written) return;
    const auto amount = size_t(std::clamp(*written, 2, int32_t(Database::Countries().size())));
    numberOfPlayers_inputfield.SetValueWithoutNotify(QString::number(amount));
    // The same count keeps the players with all they have chosen. A different one makes them all
    // anew: going from 4 to 5 gives five fresh players, not four old ones and one more.
    if (amount == Players().size()) return;
    Players().clear();
    while (Players().size() < amount) {
        Players().push_back(std::make_shared<Player>(NameOfPlayer(Players().size())));
    }
    RefreshPlayersSlotUI();
}

void ScenarioGeneratorMenu::RefreshPlayersSlotUI() {
    // The handlers below keep a copy of this list, so an index from the dropdown means the same
    // country as when its options were set.
    const std::vector<Symbol> countries = Database::Countries();
    const QStringList countryNames = NamesOf(countries), factionNames = NamesOf(Database::factions);
    numberOfPlayers_inputfield.SetValueWithoutNotify(QString::number(Players().size()));
    players.Clear();
    int place = 0;
    for (const auto& player : Players()) {
        players.Add([&](GeneratorPlayerRow& row) {
            row.player = player->Name;
            row.name = Translate("txt-player") + ' ' + QString::number(++place);
            row.countries.comesBefore = ComesBefore;
            row.countries.SetOptions(countryNames);
            row.factions.SetOptions(factionNames);
            row.playsFirst.SetTooltip(Translate("txt-plays first"));
            row.isComputer.SetTooltip(Translate("txt-AI"));
            row.Show(*player);
            // The row remembers a name and looks the player up at each change, so it holds no
            // pointer into a list that may be replaced.
            const auto own = [&row] { return GameData::Instance().TryFindPlayerByName(row.player); };
            row.playsFirst.onValueChanged = [this, &row](bool) { SetPlaysFirst(row.player); };
            row.isComputer.onValueChanged =
                WithClick([own](bool isComputer) { own()->IsComputer = isComputer; });
            row.countries.onValueChanged = [own, &row, countries](int index) {
                own()->Country = countries[size_t(index)];
                // Shows the row again for the flag, which follows the country.
                row.Show(*own());
            };
            row.factions.onValueChanged = [own](int index) {
                own()->Faction = Database::factions[size_t(index)];
            };
        });
    }
}

// Sets one player as first and clears the others. The toggle's new value isn't asked: pressing the
// one that is on turns it on again, so a press can't leave nobody first.
void ScenarioGeneratorMenu::SetPlaysFirst(Symbol first) {
    Sounds::PlayUISound("Click");
    for (size_t i = 0; i < Players().size(); ++i) {
        Players()[i]->IsPlayingFirst = Players()[i]->Name == first;
        // Row i belongs to player i, as RefreshPlayersSlotUI adds them in the same order.
        players[int(i)].Show(*Players()[i]);
    }
}

void ScenarioGeneratorMenu::SetRandomCountryForAll() {
    Sounds::PlayUISound("Click");
    std::vector<Symbol> pool = Database::Countries();
    // These two stay in the dropdowns and can be chosen by hand; they are only kept out of the
    // draw.
    for (const char* unarmed : {"None", "Neutral"}) std::erase(pool, Symbol(unarmed));
    for (const auto& player : Players()) {
        // The count may reach that of all countries, but the pool is smaller. With 10 countries
        // including both of these and 10 players, the last two keep what they had, each with a
        // message.
        if (pool.empty()) {
            Refuse(Translate("error-no country left"));
            continue;
        }
        const auto drawn = pool.begin() + Random::rules().range(0, int(pool.size()));
        player->Country = *drawn;
        // What is drawn leaves the pool, so no country is drawn twice.
        pool.erase(drawn);
    }
    RefreshPlayersSlotUI();
}

void ScenarioGeneratorMenu::SetAIForAll() {
    Sounds::PlayUISound("Click");
    // Flips each player on its own: one person and two computers become one computer and two
    // people.
    for (const auto& player : Players()) player->IsComputer = !player->IsComputer;
    RefreshPlayersSlotUI();
}

// Starts from the defaults, so whatever can't be read from a control still has a usable value.
ScenarioGeneratorData ScenarioGeneratorMenu::CreateScenarioGeneratorDataFromUI() const {
    Data data = Data::CreateDefault();
    data.seed = currentScenarioSeed_;
    for (const auto& number : kNumbers) {
        // An unreadable number falls back to its default, unlike the seed, which falls back to the
        // last good one.
        data.*number.number = WholeNumber(this->*number.field).value_or(data.*number.number);
    }
    for (const auto& one : kSwitches) data.*one.isOn = (this->*one.toggle).value();
    for (const auto* rows : {&amounts, &yields}) {
        for (const GeneratorAmountRow& row : *rows) {
            // The slider's float is turned into the member's own type; the decay removes the
            // reference that the expression's type carries.
            std::visit(
                [&](auto amount) { data.*amount = std::decay_t<decltype(data.*amount)>(row.slider.value()); },
                row.amount);
        }
    }
    data.season = Database::seasons[size_t(biome_dropdown.value())];
    // With no players in the list the defaults' own entries stay, so the settings aren't left
    // without any.
    if (Players().empty()) return data;
    data.playersData.clear();
    for (const auto& player : Players()) {
        data.playersData.push_back(
            {player->Country, player->Faction, player->IsPlayingFirst, player->IsComputer});
    }
    return data;
}

void ScenarioGeneratorMenu::SaveScenarioGeneratorData() {
    PlayerSettings::Instance().ScenarioGeneratorData =
        std::make_shared<Data>(CreateScenarioGeneratorDataFromUI());
    KeepSettings();
}

// Gives the first thing that prevents generating, or an empty text. It looks at the fields as they
// are written, so it can tell of a value before anything has corrected it.
QString ScenarioGeneratorMenu::FindProblem() const {
    const auto of = [](const TextField& field) { return WholeNumber(field).value_or(0); };
    const int32_t year = of(year_inputfield), month = of(month_inputfield), day = of(day_inputfield);
    // The plain ranges are tested first, so no Date is made from a month 13 or a year 0. Reading
    // day and month back then catches a day that the month lacks, such as 30 February.
    const bool isDate = year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 &&
                        Date(year, month, day).day() == day && Date(year, month, day).month() == month;
    if (of(numberOfPlayers_inputfield) < 2) return Translate("error-wrong players count");
    for (const NumberField* side : {&sizeX_inputfield, &sizeY_inputfield}) {
        if (const QString limits = FindLimits(*side); !limits.isEmpty())
            return JoinSentences({Translate("error-wrong map size"), limits});
    }
    if (!isDate) return Translate("error-wrong date");
    if (const QString limits = FindLimits(daysPerTurn_inputfield); !limits.isEmpty())
        return Captioned(Translate("txt-days per turn"), limits);
    const auto lacks = [](auto word) {
        return [word](const auto& player) { return ((*player).*word).isEmpty(); };
    };
    const auto factionless = std::ranges::find_if(Players(), lacks(&Player::Faction));
    // In a free-for-all the factions may stay empty; otherwise the first player without one is
    // named.
    if (!randomizedFactionToggle.value() && factionless != Players().end())
        return LocalizedPlayer((*factionless)->Name) + Translate("error-player no faction");
    if (std::ranges::none_of(Players(), [](const auto& player) { return player->IsPlayingFirst; }))
        return Translate("error-no playing first");
    const auto homeless = std::ranges::find_if(Players(), lacks(&Player::Country));
    if (homeless != Players().end())
        return LocalizedPlayer((*homeless)->Name) + Translate("error-player no country");
    return {};
}

bool ScenarioGeneratorMenu::AreWeGoodToStartGenerating() const {
    const QString problem = FindProblem();
    return problem.isEmpty() || Refuse(problem);
}

void ScenarioGeneratorMenu::OnFrame() {
    // Checked in each frame, as fields, toggles and players change in many places. The same text
    // greys the button and takes the place of the war's description.
    const QString problem = FindProblem();
    generate.Refuse(problem);
    comingWar =
        Markup::Escape(problem.isEmpty() ? DescribeComingWar(Players(), randomizedFactionToggle.value(),
                                                             WholeNumber(year_inputfield).value_or(0))
                                         : problem);
}

void ScenarioGeneratorMenu::StartGenerationProcess_Button() {
    Sounds::PlayUISound("Click");
    // A second press while a map is being made does nothing.
    if (generating_.IsRunning()) return;
    // A count typed just now may still be waiting. Below 2 it is left alone, so that the check
    // refuses it instead of its silently becoming 2.
    if (WholeNumber(numberOfPlayers_inputfield).value_or(0) >= 2) ChangeAmountOfPlayers();
    if (!AreWeGoodToStartGenerating()) return;
    // The field may hold text that is no number; now it shows the seed that is really used.
    seed_inputfield.SetValueWithoutNotify(QString::number(currentScenarioSeed_));
    generating_ = StartRoutine(CR_Generate(CreateScenarioGeneratorDataFromUI()));
}

// Takes the settings by value because the routine goes on over many frames, long after the
// caller's temporary is gone.
Routine ScenarioGeneratorMenu::CR_Generate(ScenarioGeneratorData settings) {
    constexpr qint64 kBusy = 80;  // milliseconds of a frame that may go into it
    // Shared with the function given to StartNewScenario, so the scenario lives on even if that
    // runs after this routine has ended.
    const auto scenario = std::make_shared<ScenarioInTheMaking>(settings);
    QElapsedTimer frame;
    frame.start();
    try {
        while (scenario->GoOn()) {
            // Goes on within the same frame until 80 ms have passed. With steps of 30 ms the third
            // ends at 90 and the frame is given up. A step isn't interrupted, so a long one holds
            // its frame longer, and a map done within 80 ms shows no window.
            if (frame.elapsed() < kBusy) continue;
            window_->Follow(scenario->steps());
            co_await NextFrame();
            // Counts from the start of the new slice, so time spent elsewhere between the frames
            // isn't taken from it.
            frame.restart();
        }
        StartNewScenario([scenario] { scenario->Open(); });
    } catch (const std::exception& error) {
        Dialogs::ShowMessage(ReasonOf(error), Dialogs::kUntilRead);
    }
    // Reached after success and failure alike, as the error is caught above.
    window_->Hide();
}

void ScenarioGeneratorMenu::StopGenerating() {
    // A stopped routine doesn't get to its own Hide, so the window is closed here. It is null
    // until OnCreate has run.
    generating_.Stop();
    if (window_) window_->Hide();
}

void ScenarioGeneratorMenu::Leave() {
    // While a map is being made, leaving only stops that and the panel stays with its settings;
    // the next time it leaves.
    generating_.IsRunning() ? StopGenerating() : MenuPanel::Leave();
}
