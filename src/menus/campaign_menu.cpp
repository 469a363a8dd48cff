#include "menus/campaign_menu.h"

#include "core/persistence/file_note.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/menu_entry.h"
#include "menus/open_battle.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

static const InScene<CampaignMenu> kCampaignMenuInScene({Scene::MainMenu}, {.isHidden = true});
static const MenuEntry kCampaignEntry({.section = MenuSection::Play,
                                       .place = 10,
                                       .icon = "star",
                                       .caption = "btn-new campaign",
                                       .tooltip = "tooltip-campaign helper",
                                       .panel = [] { return CampaignMenu::instance; }});

namespace {

const QStringList kCountries{"Nazi Germany", "Soviet Union", "Great Britain", "USA", "Japan"};
const QStringList kFronts{"Eastern", "Western"};
const QStringList kYears{"1939", "1940", "1941", "1942", "1943", "1944", "1945"};

// Whether any campaign that the choice leaves open begins with such a scenario.
bool HasStart(const CampaignChoice& choice, const std::function<bool(const QFileInfo&)>& isSuch) {
    const auto open = [](const QString& chosen, const QStringList& all) {
        return chosen.isEmpty() ? all : QStringList(chosen);
    };
    for (const QString& front : open(choice.front, kFronts)) {
        for (const QString& year : open(choice.year, kYears)) {
            const auto start = FindCampaignStart({choice.country, front, year});
            if (start && isSuch(*start)) return true;
        }
    }
    return false;
}

bool IsOffered(const CampaignChoice& choice) {
    return HasStart(choice, [](const QFileInfo&) { return true; });
}

bool IsForBeginners(const CampaignChoice& choice) {
    return HasStart(choice, [](const QFileInfo& start) {
        const auto note = FileNote::Read(start.filePath());
        return note && note->isFirstBattle;
    });
}

void Fill(Rows<ChoiceRow>& rows, const QStringList& values, const std::function<QString(QString)>& caption,
          const std::function<void(const QString&)>& select) {
    for (const QString& value : values) {
        rows.Add([&](ChoiceRow& row) {
            row.value = value;
            row.toggle.SetText(Markup::Escape(caption(value)));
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
    if (const auto scenario = FindCampaignStart(choice_)) loading_ = StartRoutine(Load(*scenario));
}

void CampaignMenu::Choose(const CampaignChoice& choice) {
    loading_.Stop();
    choice_ = choice;
    const auto refresh = [](Rows<ChoiceRow>& rows, const QString& chosen, auto choiceOf) {
        for (ChoiceRow& row : rows) {
            const std::optional<CampaignChoice> one = choiceOf(row.value);
            row.toggle.SetVisible(one && IsOffered(*one));
            row.toggle.SetValueWithoutNotify(row.value == chosen);
            row.note = one && IsForBeginners(*one) ? Translate("txt-begin here") : QString();
        }
    };
    using Maybe = std::optional<CampaignChoice>;
    refresh(countries_Toggles, choice.country, [](const QString& country) -> Maybe { return {{country}}; });
    refresh(fronts_Toggles, choice.front, [&](const QString& front) -> Maybe {
        return {{choice.country, front}};
    });
    refresh(dates_Toggles, choice.year, [&](const QString& year) -> Maybe {
        if (choice.front.isEmpty()) return {};
        return {{choice.country, choice.front, year}};
    });
    ShowScenario(false);
}

void CampaignMenu::ShowScenario(bool isThere) {
    loading.SetVisible(false);
    ironman.SetVisible(isThere);
    startCampaignButton.SetVisible(isThere);
    if (!isThere) sheet.Clear();
}

Routine CampaignMenu::Load(QFileInfo scenario) {
    loading.SetVisible(true);
    co_await NextFrame();
    co_await NextFrame();  // now it has been drawn
    const bool isThere = sheet.Load(scenario);
    ShowScenario(isThere);
    if (isThere) ironman.RefreshIronMan(*sheet.game());
}

void CampaignMenu::StartNewCampaign() {
    Sounds::PlayUISound("Click");
    StartCampaign(sheet.game(), choice_.country);
}
