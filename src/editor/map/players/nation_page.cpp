/*
 * Lets the author edit the nation that is the turn's current player. The constructor gives the
 * controls their handlers once; these look the nation up at each use and so serve whichever one is
 * chosen. Show writes the nation's values into the controls, and ShowChoices keeps the vectors
 * from which the dropdown handlers take the value at a chosen place. Changes that concern the list
 * of nations end with onListChanged, which therefore has to be set before the author can use the
 * page.
 */
#include "editor/map/players/nation_page.h"

#include "core/display_utils.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/world/database.h"
#include "editor/map/players/nation_list.h"
#include "editor/map/players/prospects.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ui/with_click.h"

namespace {

// The nation under edit
Player* TheNation() {
    // Null while no nation is chosen, for instance right after Nations::Remove took the current
    // one. The getters of the rows test for that; the handlers of the dropdowns and toggles count
    // on a nation.
    return Turn::now().currPlayer;
}

// For a nation outside the list this gives the number of nations, one past the last place.
int PlaceOf(const Player& nation) {
    const auto& all = GameData::Instance().listOfPlayers;
    return int(std::find_if(all.begin(), all.end(), [&](auto& one) { return one.get() == &nation; }) -
               all.begin());
}

// Fills the list with the names of the values and chooses the stored one, or the place `otherwise`.
void Offer(Dropdown& list, const std::vector<Symbol>& values, Symbol stored, int otherwise) {
    QStringList names;
    for (const Symbol value : values) names << Translate(value);
    list.SetOptions(names);
    const auto place = std::find(values.begin(), values.end(), stored);
    // Set without notice, or filling the list would run the handler and write to the nation as if
    // the author had chosen.
    list.SetValueWithoutNotify(place == values.end() ? otherwise : int(place - values.begin()));
}

// 5 becomes "+5", while 0 and negative amounts stay as QString writes them.
QString WithSign(int64_t amount) {
    return (amount >= 1 ? "+" : "") + QString::number(amount);
}

}  // namespace

NationPage::NationPage(QObject* parent) : Control(parent) {
    SetVisible(false);
    OfferChoices();
    OfferNumbers();
    OfferTexts();
    Localize(removePlayer_button, "btn-remove");
    removePlayer_button.onClick = WithClick([this] { AskToRemove(); });
}

void NationPage::OfferChoices() {
    country_dropdown.comesBefore = ComesBefore;
    country_dropdown.onValueChanged = WithClick([this](int place) {
        // The place is an index into `countries_`, so that vector must stay as it was when
        // ShowChoices filled the dropdown.
        Nations::SetCountry(*TheNation(), countries_[size_t(place)]);
        // The country also decides the title, the flag and the nation's own faction, so the whole
        // page is filled anew.
        Show(TheNation());
        onListChanged();
    });
    faction_dropdown.onValueChanged = WithClick([this](int place) {
        Nations::SetFaction(*TheNation(), factions_[size_t(place)]);
        onListChanged();
    });
    ideology_dropdown.onValueChanged =
        WithClick([](int place) { TheNation()->Ideology = Database::ideologies[size_t(place)]; });
    AI_toggle.SetText(Translate("tggl-played by the AI"));
    AI_toggle.onValueChanged = WithClick([this](bool) {
        // Flips the stored value and ignores the toggle's. The two agree because Show sets the
        // toggle from the nation.
        TheNation()->IsComputer = !TheNation()->IsComputer;
        onListChanged();
    });
    playingFirst_toggle.SetText(Translate("tggl-plays first"));
    playingFirst_toggle.onValueChanged = WithClick([this](bool) {
        Nations::SetPlaysFirst(*TheNation());
        // A click on a lit toggle would put it out, yet the nation still plays first. The mark
        // only goes away when another nation gets it.
        playingFirst_toggle.SetValueWithoutNotify(true);
        onListChanged();
    });
}

void NationPage::OfferNumbers() {
    playOrder_inputfield.Offer(
        "txt-play order", "tooltip-player play order",
        NumberBy(
            {.least = 0}, []() -> std::optional<int64_t> { return TheNation() ? PlaceOf(*TheNation()) : 0; },
            [this](int64_t place) -> const char* {
                // Places count from 0, so with three nations 2 is the last and 3 is refused. This
                // keeps the place within what Nations::Move can insert at. The setter returns the
                // key of an error text, or null once the change is made.
                const auto count = int64_t(GameData::Instance().listOfPlayers.size());
                if (place >= count) return "error-play order";
                Nations::Move(*TheNation(), int(place));
                onListChanged();
                return nullptr;
            }));
    const NumberRule amount{.ifBlank = 0};
    startIncome_inputfield.Offer("txt-start income", "", NumberIn(TheNation, &Player::MoneyAmount, amount));
    // The fixed income is part of the sums at the foot of the page, so a change reckons them
    // again.
    fixedIncome_inputfield.Offer(
        "txt-fixed income", "",
        NumberIn(TheNation, &Player::FixedIncome, amount, [this] { ShowProspects(); }));
    startHQpoints_inputfield.Offer("txt-start hq points", "",
                                   NumberIn(TheNation, &Player::HighCommandPoints, amount));
}

void NationPage::OfferTexts() {
    const auto text = [this](const char* caption, QString Player::*member) {
        texts.Add([&](ValueRow& row) {
            // Finds the text anew at each call, as the nation under edit changes while the rows
            // stay. The member is captured by value because the parameter ends with this call.
            const auto place = [member] { return TheNation() ? &(TheNation()->*member) : nullptr; };
            row.Offer(caption, "", TextIn(place, WrittenValue::Page));
        });
    };
    text("txt-introduction", &Player::ScenarioDescription);
    text("txt-in case victory", &Player::ScenarioVictoryText);
    text("txt-in case defeat", &Player::ScenarioDefeatText);
}

void NationPage::AskToRemove() {
    if (!Nations::CanRemove()) return Dialogs::ShowMessage(Translate("error-invalid player count"), 2);
    const QString question =
        Translate("txt-confirmation remove nation").replace("{0}", Nations::TitleOf(*TheNation()));
    Dialogs::AskToDestroy(question, [this] {
        // The answer arrives through a callback, so both conditions are tested again for the state
        // at that time.
        if (TheNation() && Nations::CanRemove()) Nations::Remove(*TheNation());
        onListChanged();
    });
}

// The nation has to be the turn's current player: the rows, ShowChoices and ShowProspects look it
// up there and not in the parameter. Null leaves the page as it was.
void NationPage::Show(Player* nation) {
    if (!nation) return;
    flag.SetPath(Nations::FlagOf(*nation));
    heading = Nations::TitleOf(*nation);
    ShowChoices();
    AI_toggle.SetValueWithoutNotify(nation->IsComputer);
    playingFirst_toggle.SetValueWithoutNotify(nation->IsPlayingFirst);
    for (ValueRow* row : {&playOrder_inputfield, &startIncome_inputfield, &fixedIncome_inputfield,
                          &startHQpoints_inputfield}) {
        row->Show();
    }
    for (ValueRow& row : texts) row.Show();
    ShowProspects();
}

void NationPage::ShowChoices() {
    const Player& nation = *TheNation();
    countries_ = Database::Countries();
    const bool isOfMod =
        Nations::HasCountry(nation) && std::ranges::find(countries_, nation.Country) == countries_.end();
    // Without this entry the dropdown would fall back to place 0 and show a country that the
    // nation doesn't have.
    if (isOfMod) countries_.push_back(nation.Country);  // the mod with this country is off
    factions_ = Nations::FactionsFor(nation);
    Offer(country_dropdown, countries_, nation.Country, 0);
    // A stored faction that isn't on offer shows as the last entry, which is the nation's own
    // faction if it has a country.
    Offer(faction_dropdown, factions_, nation.Faction, int(factions_.size()) - 1);
    Offer(ideology_dropdown, Database::ideologies, nation.Ideology, 0);
}

void NationPage::ShowProspects() {
    const Prospects prospects = ReckonProspects(*TheNation());
    // Sums are taken in 64 bits, so neither the negation nor the differences below can overflow.
    // With an income of 120 and an upkeep of 150 the labels read "+120", "-150" and "-30".
    const auto men = [](int64_t count) { return Utils::GetManpowerForUI(int32_t(count)); };
    baseIncome = WithSign(prospects.income);
    upkeep = QString::number(-int64_t(prospects.upkeep));
    income = WithSign(int64_t(prospects.income) - prospects.upkeep);
    manpower = men(prospects.menInUnits) + " / " + men(prospects.menOfTowns) + " (" +
               men(int64_t(prospects.menOfTowns) - prospects.menInUnits) + ')';
}
