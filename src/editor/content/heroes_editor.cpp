/*
 * Lets the player search, edit, create and delete the heroes of the mods. The records are the
 * shared Hero objects themselves, so the form edits them in place, and deleting finds them by
 * pointer. The two filters hold places in the lists of HeroCountries and HeroTypes, which Find
 * turns back into values; OnShow must therefore fill them before the list is refreshed. Add and
 * RemoveHero change a mod's list in memory and report it with NoteComingOrGoing, and WriteStores
 * has the mods saved.
 */
#include "editor/content/heroes_editor.h"

#include "board/sprites.h"
#include "core/csv/csv_tables.h"
#include "core/units/hero.h"
#include "core/units/unit_catalogue.h"
#include "core/world/database.h"
#include "editor/content/by_name.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/menu_entry.h"
#include "mods/mods_manager.h"

static const InScene<HeroesEditor> kHeroesEditorInScene({Scene::MainMenu}, {.isHidden = true});

namespace {

const MenuEntry kHeroesEditorEntry({.section = MenuSection::Editors,
                                    .place = 60,
                                    .icon = "medal",
                                    .caption = "btn-heroes editor",
                                    .panel = [] { return HeroesEditor::instance; }});

std::vector<FieldChoice> HeroCountries() {
    std::vector<FieldChoice> choices;
    for (const Symbol country : Database::Countries())
        choices.push_back({country, LocalizedCountry(country)});
    return choices;
}

std::vector<FieldChoice> HeroTypes() {
    // The empty type must stay first: it is the blank choice in the form, and Find takes place 0
    // of the filter as no filter.
    std::vector<FieldChoice> choices{{"", Translate("txt-none")}};
    for (const char* type : {"Air", "Naval", "Ground"}) choices.push_back({type, Translate(type)});
    return choices;
}

QStringList TextsOf(const std::vector<FieldChoice>& choices) {
    QStringList texts;
    for (const FieldChoice& choice : choices) texts << choice.text;
    return texts;
}

}  // namespace

const std::vector<ContentSection>& HeroesEditor::Sections() const {
    // Name and Country are keys and thereby fixed: mods can't change them in the game's own
    // records. Name has to stay the first field, as OnCreate gives its placeholder to field 0.
    static const std::vector<ContentSection> sections{{"txt-name and service",
                                                       {Key({"Name", "txt-name"}),
                                                        Key({"Country", "txt-country", "", HeroCountries}),
                                                        {"Type", "txt-type", "", HeroTypes},
                                                        {"YearStartAvailability", "txt-start year"},
                                                        {"YearStopAvailability", "txt-stop year"}}}};
    return sections;
}

void HeroesEditor::OnCreate() {
    instance = this;
    ContentEditor::OnCreate();
    Localize(sections[0].fields[0].written(), "inpt-enter hero name");
    filterCountry_ = &AddFilter("txt-country");
    filterCountry_->comesBefore = ComesBefore;
    filterType_ = &AddFilter("txt-type");
    AddAction(actions, "btn-create hero", "tooltip-create content", "plus", [this] { CreateHero(); });
    AddAction(actions, "btn-export csv", "tooltip-export csv", "list", [this] { ExportCSV(); });
    add_ = &AddAction(recordActions, "btn-add", "tooltip-add content", "plus", [this] { AddNewHero(); });
    remove_ = &AddAction(recordActions, "btn-delete", "tooltip-delete content", "trash",
                         [this] { Ask("confirmation.removeContent", [this] { RemoveHero(); }); });
}

void HeroesEditor::OnShow() {
    // Selection and search start empty at each showing. The text is set without notice, so that no
    // search starts before the filters have their options.
    Select({});
    research_InputField.SetValueWithoutNotify({});
    // Find indexes lists built by the same two functions, so options from another source would
    // filter by the wrong value.
    filterCountry_->SetOptions(TextsOf(HeroCountries()));
    filterType_->SetOptions(TextsOf(HeroTypes()));
    ContentEditor::OnShow();
    RefreshList();
}

void HeroesEditor::OnHide() {
    Select({});
    research_InputField.SetValueWithoutNotify({});
    ContentEditor::OnHide();
    // Comes last, after the selection and the search text have been cleared and the base has
    // closed.
    ClearList();
}

HeroesEditor::Texts HeroesEditor::GetTexts() const {
    return {"medal", "txt-heroes editor", "inpt-search hero", "info-heroes saved",
            "info-choose hero to edit"};
}
const RecordType& HeroesEditor::Type() const {
    return Hero::record();
}

// --- The list

std::vector<ContentEditor::Record> HeroesEditor::All() const {
    return Records(Utils::GetAllHeroes());
}

std::vector<ContentEditor::Record> HeroesEditor::Find() {
    std::vector<std::shared_ptr<Hero>> heroes = Utils::GetAllHeroes();
    const int country = filterCountry_->value(), type = filterType_->value();
    // Places become values: place 2 of the type filter is "Naval".
    const QString wantedCountry = HeroCountries()[size_t(country)].value,
                  wantedType = HeroTypes()[size_t(type)].value;
    // A hero must pass the search and both filters. A filter at place 0 lets every hero through,
    // whatever value its first choice has.
    std::erase_if(heroes, [&](const std::shared_ptr<Hero>& hero) {
        return !IsFoundBy(SearchText(), hero->Name) || (country && hero->Country != wantedCountry) ||
               (type && hero->Type != wantedType);
    });
    // The records share the same heroes and are no copies, so an edit in the form reaches the
    // mod's own object.
    return Records(ByName(heroes));
}

void HeroesEditor::Describe(ContentRow& row, const void* record) const {
    const Hero& hero = *static_cast<const Hero*>(record);
    // The path uses the stored country, not its translated name.
    row.picture.SetPath("Flags/" + hero.Country.text());
    row.name = Markup::Escape(hero.Name);
    row.note = Translate(hero.Type);
}

// --- The selected hero

bool HeroesEditor::IsFromTable(const Record& record) const {
    // The table's items are looked up by the hero's pointer, not by name.
    return ContentEditor::IsFromTable(&ModBase::ModdedHeroes, std::static_pointer_cast<Hero>(record));
}

void HeroesEditor::ShowPicture() {
    const std::shared_ptr<Hero> hero = selectedHero();
    picture.SetPath(hero ? Assets::PathOf(Utils::GetModdedHeroSprite(*hero)) : QString());
    title = hero ? Markup::Escape(hero->Name) : QString();
    facts = hero ? Markup::Escape(LocalizedCountry(hero->Country)) : QString();
}

void HeroesEditor::RefreshActions() {
    // Adding is offered for heroes of a mod too, since Add can copy them into the selected one.
    for (Button* button : {add_, remove_}) button->SetVisible(selected() != nullptr);
}

void HeroesEditor::Edited(const ContentField& field) {
    // The list is sorted by name.
    if (QLatin1StringView(field.member) == QLatin1StringView("Name")) RefreshList();
}

void HeroesEditor::CreateHero() {
    SelectNew(std::make_shared<Hero>());
}

QString HeroesEditor::WhyNotToAdd(const Record& record) const {
    const Hero& hero = *static_cast<const Hero*>(record.get());
    const ModBase* mod = ModsManager::selectedMod();
    if (!mod) return Translate("error-no mod selected");
    // The first year must be above 0 and the last one later: 1939 to 1945 passes, 1940 to 1940
    // does not.
    const bool hasYears =
        hero.YearStartAvailability > 0 && hero.YearStopAvailability > hero.YearStartAvailability;
    if (IsBlank(hero.Type) || IsBlank(hero.Country) || !hasYears)
        return JoinSentences({Translate("error-hero issue"), Translate("info-hero needs")});
    // Only the selected mod is searched, so another mod may have a hero of the same name. A hero
    // already in this mod finds itself and is refused, which keeps it from being added twice.
    const auto& heroes = mod->ModdedHeroes.heroes;
    const bool isTaken =
        std::ranges::any_of(heroes, [&](auto& other) { return other->Name.text() == hero.Name.text(); });
    return isTaken ? Translate("error-hero already exist") : QString();
}

void HeroesEditor::Add(const Record& record) {
    auto hero = std::static_pointer_cast<Hero>(record);
    const auto all = Utils::GetAllHeroes();
    const bool isOfAnotherMod = std::find(all.begin(), all.end(), hero) != all.end();
    // Without a copy two mods would share one object, and an edit for one would change the other.
    if (isOfAnotherMod) hero = std::make_shared<Hero>(*hero);
    // The selected mod is not tested here; WhyNotToAdd has to come first.
    ModsManager::selectedMod()->ModdedHeroes.heroes.push_back(hero);
    NoteComingOrGoing(hero);
}

void HeroesEditor::RemoveHero() {
    // Holds the hero by its own pointer, because DropNew and the removal can change the selection.
    const std::shared_ptr<Hero> hero = selectedHero();
    // A new hero stands in no mod's list, so dropping it is all there is to do.
    if (DropNew()) return;
    for (const auto& mod : ModBase::activeMods) {
        // std::erase gives the number of removed items, so the search ends at the first mod that
        // held the hero.
        if (std::erase(mod->ModdedHeroes.heroes, hero)) return NoteComingOrGoing(hero);
    }
}

// --- Files

void HeroesEditor::WriteStores() {
    ModsManager::SaveHeroesAllMods();
}

void HeroesEditor::ExportCSV() {
    // Exports the heroes of all mods, whatever the search and the filters show.
    Export(CSVTables::HEROES_FILENAME, CSVTables::Heroes().Export(Utils::GetAllHeroes()));
}
