/*
 * Lets the player browse, create and delete the countries that the active mods add. A country is
 * only a name in a mod's CustomCountries, so All wraps the names in CountryEntry records made anew
 * at each call, and IsSame compares these by content, since their pointers differ from call to
 * call. An entry without a mod is a new one; Add puts its name into the selected mod once
 * WhyNotToAdd has no objection. Adding and deleting change the lists in memory and report it with
 * NoteComingOrGoing, while WriteStores has the mods saved.
 */
#include "editor/content/country_editor.h"

#include "board/sprites.h"
#include "core/content/mod_pictures.h"
#include "core/csv/csv_tables.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/menu_entry.h"
#include "mods/mod_folders.h"
#include "mods/mods_manager.h"

static const InScene<CountryEditor> kCountryEditorInScene({Scene::MainMenu}, {.isHidden = true});

namespace {

const MenuEntry kCountryEditorEntry({.section = MenuSection::Editors,
                                     .place = 50,
                                     .icon = "flag",
                                     .caption = "btn-countries editor",
                                     .panel = [] { return CountryEditor::instance; }});

// A country of the list, or one whose name is being written.
struct CountryEntry {
    static const RecordType& record() {
        // One static object, because the base uses the address of Type() as the key of the changes
        // that wait for a mod.
        static const RecordType type = RecordType::of<CountryEntry>("CountryEntry", RecordType::Class,
                                                                    {Unstored("Name", &CountryEntry::Name)});
        return type;
    }

    QString Name;
    QString mod;  // the mod that adds the country; null for a new one
};

// The cast is unchecked: the record must be a CountryEntry and not null, so callers test
// selected() first.
const CountryEntry& EntryOf(const void* record) {
    return *static_cast<const CountryEntry*>(record);
}

// The path of the flag's picture: it changes once the mods have been loaded with a new flag.
QString FlagOf(const CountryEntry& entry) {
    return Assets::PathOf(Utils::GetFlagSprite(entry.Name));
}

}  // namespace

const std::vector<ContentSection>& CountryEditor::Sections() const {
    // Static, since FieldRow keeps the address of the field it is offered. OnCreate and
    // RefreshActions reach for section 0 and its field 0 by place, so the name has to stay first.
    static const std::vector<ContentSection> sections{{"txt-new country", {Key({"Name", "txt-name"})}}};
    return sections;
}

void CountryEditor::OnCreate() {
    instance = this;
    ContentEditor::OnCreate();
    Localize(sections[0].fields[0].written(), "inpt-enter country name");
    AddAction(actions, "btn-create country", "tooltip-create content", "plus",
              [this] { CreateNewCountry(); });
    AddAction(actions, "btn-export csv", "tooltip-export csv", "list", [this] { ExportCSV(); });
    add_ =
        &AddAction(recordActions, "btn-add", "tooltip-add content", "plus", [this] { AddCountryToList(); });
    remove_ = &AddAction(recordActions, "btn-delete", "tooltip-delete content", "trash",
                         [this] { Ask("confirmation.removeContent", [this] { RemoveCountry(); }); });
}

void CountryEditor::OnShow() {
    ContentEditor::OnShow();
    RefreshList();
}

void CountryEditor::OnHide() {
    ContentEditor::OnHide();
    ModsManager::SelectMod({});
}

CountryEditor::Texts CountryEditor::GetTexts() const {
    return {"flag", "txt-country editor", "inpt-search country", "info-countries saved",
            "info-choose country to edit"};
}
const RecordType& CountryEditor::Type() const {
    return CountryEntry::record();
}

// --- The list

// Sorted by mod, then in the order in which the countries were added.
std::vector<ContentEditor::Record> CountryEditor::All() const {
    std::vector<Record> entries;
    for (const auto& mod : ModBase::activeMods) {
        // A name that two mods list gives two entries, one for each mod.
        for (const Symbol country : mod->CustomCountries.ListOfCustomCountries)
            entries.push_back(std::make_shared<CountryEntry>(CountryEntry{country, mod->Name}));
    }
    return entries;
}

std::vector<ContentEditor::Record> CountryEditor::Find() {
    std::vector<Record> entries = All();
    // Only the fresh entries are erased here; the lists of the mods stay as they are.
    std::erase_if(entries,
                  [&](const Record& entry) { return !IsFoundBy(SearchText(), EntryOf(entry.get()).Name); });
    return entries;
}

void CountryEditor::Describe(ContentRow& row, const void* record) const {
    const CountryEntry& entry = EntryOf(record);
    row.picture.SetPath(FlagOf(entry));
    row.name = Markup::Escape(entry.Name);
    row.note = Markup::Escape(entry.mod);
}

bool CountryEditor::IsSame(const void* a, const void* b) const {
    return EntryOf(a).Name == EntryOf(b).Name && EntryOf(a).mod == EntryOf(b).mod;
}

// --- The selected country

bool CountryEditor::IsFromTable(const Record& record) const {
    // The base's template has to be called by its qualified name, because this override hides it.
    return ContentEditor::IsFromTable(&ModBase::CustomCountries, Symbol(EntryOf(record.get()).Name));
}

void CountryEditor::ShowPicture() {
    const auto* entry = static_cast<const CountryEntry*>(selected().get());
    picture.SetPath(entry ? FlagOf(*entry) : QString());
    // One call of arg fills both places, so a "%1" within a name is not replaced in turn. A name
    // that FileNameOf leaves as "Atlantis" gives "Atlantis/Atlantis.png" below the folder of
    // flags.
    TellPictureHome(entry ? QString("%1/%2/%2.png").arg(ModFolders::FLAGS, FileNameOf(entry->Name))
                          : QString());
    title = entry ? Markup::Escape(entry->Name) : QString();
    facts = entry ? Markup::Escape(entry->mod) : QString();
}

void CountryEditor::RefreshActions() {
    // The null mod, not an empty name, marks a new country. Only such a one can be added, while
    // any chosen one can be deleted.
    const bool isNew = selected() && EntryOf(selected().get()).mod.isNull();
    sections[0].caption.SetVisible(isNew);
    add_->SetVisible(isNew);
    remove_->SetVisible(selected() != nullptr);
}

void CountryEditor::CreateNewCountry() {
    SelectNew(std::make_shared<CountryEntry>(CountryEntry{Translate("text-country default name"), {}}));
}

QString CountryEditor::WhyNotToAdd(const Record& record) const {
    const QString& name = EntryOf(record.get()).Name;
    if (name.trimmed().isEmpty()) return Translate("error-empty country name");
    if (!ModsManager::selectedMod()) return Translate("error-no mod selected");
    // A name is refused if any modded country has it, not just one of the selected mod.
    const std::vector<Symbol> known = ModBase::GetModdedCountries();
    const bool isKnown = std::ranges::find(known, Symbol(name)) != known.end();
    return isKnown ? Translate("error-country already exist") : QString();
}

void CountryEditor::Add(const Record& record) {
    // The selected mod is used without a test, so WhyNotToAdd must have passed first. Only the
    // name is stored; the entry itself does not become part of the mod.
    ModsManager::selectedMod()->CustomCountries.ListOfCustomCountries.push_back(EntryOf(record.get()).Name);
    NoteComingOrGoing(record);
}

// Removes the country from the mod in whose list it was chosen; a written name from the first mod that has
// it.
void CountryEditor::RemoveCountry() {
    if (!selected()) return;
    const CountryEntry entry = EntryOf(selected().get());
    for (const auto& mod : ModBase::activeMods) {
        auto& countries = mod->CustomCountries.ListOfCustomCountries;
        const auto found = std::find(countries.begin(), countries.end(), Symbol(entry.Name));
        // With "Atlantis" in mods A and B and the entry chosen from B, A is passed over because
        // its name differs, and the name is erased from B alone.
        if (found == countries.end() || (!entry.mod.isNull() && entry.mod != mod->Name)) continue;
        countries.erase(found);
        return NoteComingOrGoing(selected());
    }
    // Reached when no list held the name: a new country that was never added is simply dropped.
    DropNew();
}

// --- Files

void CountryEditor::WriteStores() {
    // Saves all mods, since a country can be deleted from an active mod other than the selected
    // one.
    ModsManager::SaveCountriesAllMods();
}

void CountryEditor::ExportCSV() {
    Export(CSVTables::COUNTRIES_FILENAME, CSVTables::ExportCountries(ModBase::GetModdedCountries()));
}
