/*
 * Edits units, which are identified by country and name. Showing the panel loads the originals and
 * patches them like the live units, so that the two can be compared. An edit changes the live unit
 * and is recorded, and Keep turns it into one record in a mod, or into none if nothing differs
 * from the original. Resets go the other way: they drop the mods' records and bring back the
 * original values. OnCreate must make the filters and buttons before SetupUIOnEnable fills them,
 * and originals_ must be set before OriginalOf is asked about a unit of the game.
 */
#include "editor/content/unit_editor.h"

#include "board/sprites.h"
#include "core/content/mod_pictures.h"
#include "core/content/official_catalogues.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_roles.h"
#include "core/world/database.h"
#include "editor/content/by_name.h"
#include "editor/content/units_filter_helper.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/menu_entry.h"
#include "mods/mod_folders.h"
#include "mods/mods_manager.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"

#include <unordered_set>

static const InScene<UnitEditor> kUnitEditorInScene({Scene::MainMenu}, {.isHidden = true});

namespace {

const MenuEntry kUnitEditorEntry({.section = MenuSection::Editors,
                                  .place = 30,
                                  .icon = "tank",
                                  .caption = "btn-units editor",
                                  .panel = [] { return UnitEditor::instance; }});

// Two countries may have units of the same name, so the name alone isn't enough.
bool HasSameKey(const Unit& a, const Unit& b) {
    return a.Country == b.Country && a.Name == b.Name;
}

// Prices don't count: the last battle has set them by its rules.
bool IsChanged(const Unit& unit, const Unit& original) {
    // Works on a copy that takes over the unit's price. With an original cost of 100, a current
    // cost of 130 and no other difference, the unit counts as unchanged, and the original keeps
    // its 100.
    Unit priced = original;
    priced.Cost = unit.Cost;
    return !SameStored(priced, unit);
}

// A mod may hold several records of the unit, with older values from earlier reloads.
void ForgetChanges(ModBase& mod, const Unit& unit) {
    std::erase_if(mod.ModifiedBaseUnits.Units, [&](auto& other) { return HasSameKey(*other, unit); });
}

const UnitEditor::Units& GameUnits() {
    return *OfficialUnits::GetInstance().Units;
}

// Keeps the order of the values, because GetFilteredUnits uses the chosen position as an index
// into the same list.
QStringList TranslatedTexts(const std::vector<Symbol>& values) {
    QStringList texts;
    for (const Symbol value : values) texts << Translate(value);
    return texts;
}

}  // namespace

void UnitEditor::OnCreate() {
    instance = this;
    ContentEditor::OnCreate();
    Localize(sections[0].fields[0].written(), "inpt-enter unit name");
    filterCountry_ = &AddFilter("txt-country");
    filterCountry_->comesBefore = ComesBefore;
    filterType_ = &AddFilter("txt-filter type");
    isCommanderFilter_ = &AddSwitch();
    moddedUnitsOnly_ = &AddSwitch();

    AddAction(actions, "btn-create unit", "tooltip-create content", "plus", [this] { CreateNewUnit(); });
    AddAction(actions, "btn-import csv", "tooltip-import csv", "folder", [this] { ImportCSV(); });
    AddAction(actions, "btn-export csv", "tooltip-export csv", "list", [this] { ExportCSV(); });
    // Belongs to the general actions, not to those of the record, since it works without a
    // selected unit.
    resetAll_ = &AddAction(actions, "btn-reset all modifications", "tooltip-reset all units", "refresh",
                           [this] { ResetAllUnitsStats(); });
    add_ = &AddAction(recordActions, "btn-add unit", "tooltip-add content", "plus", [this] { AddUnit(); });
    copy_ =
        &AddAction(recordActions, "btn-copy unit", "tooltip-copy content", "layers", [this] { CopyUnit(); });
    paste_ =
        &AddAction(recordActions, "btn-paste unit", "tooltip-paste content", "pen", [this] { PasteUnit(); });
    reset_ = &AddAction(recordActions, "btn-reset selected unit", "tooltip-reset unit", "undo",
                        [this] { ResetUnitStats(); });
    remove_ =
        &AddAction(recordActions, "btn-delete", "tooltip-delete content", "trash", [this] { RemoveUnit(); });
}

void UnitEditor::OnShow() {
    // Runs before the base class shows anything, so that originals_ is ready when records are
    // looked at.
    SetupUIOnEnable();
    ContentEditor::OnShow();
}

// Brings the panel back to its starting state. Both resets call it too, so whoever needs the
// selection afterwards must restore it.
void UnitEditor::SetupUIOnEnable() {
    Select({});
    // Clears the text without a notification, so that this doesn't start a search halfway through
    // the setup.
    research_InputField.SetValueWithoutNotify({});
    filterCountry_->SetOptions(TranslatedTexts(Database::Countries()));
    filterType_->SetOptions(TranslatedTexts(Database::unitFilters));
    isCommanderFilter_->SetText(Translate("tggl-filter commander"));
    moddedUnitsOnly_->SetText(Translate("tggl-modded units filter"));
    Try(OfficialUnitsORIGINAL::Load);
    originals_ = OfficialUnitsORIGINAL::GetInstance().Units;
    Utils::PatchUnits(*originals_);  // like the units that the editor shows
    // Called for its side effect: Find sets the total, and the records it returns are dropped.
    Find();
    ClearList();
}

void UnitEditor::OnHide() {
    ContentEditor::OnHide();
    Select({});
    research_InputField.SetValueWithoutNotify({});
    ClearList();
}

UnitEditor::Texts UnitEditor::GetTexts() const {
    return {"tank", "txt-units editor", "inpt-search unit", "info-units saved", "info-choose unit to edit"};
}
const RecordType& UnitEditor::Type() const {
    return Unit::record();
}

// --- The list

UnitEditor::Units UnitEditor::GetFilteredUnits(int& uniqueNames) const {
    Units units =
        UnitsFilterHelper::Filter(ByName(Utils::GetAllUnits(true), Unit::TryTranslateUnitName), SearchText());
    const int type = filterType_->value(), country = filterCountry_->value();
    // Position 0 means no filter, as the conditions below show. With type 0 and country 2, units
    // of any type remain if their country is Countries()[2]. Entry 0 is read even when unused, so
    // neither list may be empty.
    const Symbol wantedType = Database::unitFilters[size_t(type)];
    const Symbol wantedCountry = Database::Countries()[size_t(country)];
    std::erase_if(units, [&](const std::shared_ptr<Unit>& unit) {
        return (isCommanderFilter_->value() && !unit->IsCommander) ||
               (type && unit->FilterType != wantedType) || (country && unit->Country != wantedCountry) ||
               (moddedUnitsOnly_->value() && IsBaseGameUnit(*unit));
    });
    // Units of several countries may share a name, and a shared name counts once: five units with
    // three different names give 3.
    std::unordered_set<Symbol> names;
    for (const auto& unit : units) names.insert(unit->Name);
    uniqueNames = int(names.size());
    return units;
}

std::vector<ContentEditor::Record> UnitEditor::All() const {
    // Ignores the filters and the search, unlike Find.
    return Records(Utils::GetAllUnits(true));
}

std::vector<ContentEditor::Record> UnitEditor::Find() {
    int uniqueNames = 0;
    const Units units = GetFilteredUnits(uniqueNames);
    total = Translate("txt-units shown") + QString::number(uniqueNames);
    return Records(units);
}

void UnitEditor::Describe(ContentRow& row, const void* record) const {
    const Unit& unit = *static_cast<const Unit*>(record);
    // The flag tells apart units that have the same name in different countries.
    row.picture.SetPath("Flags/" + unit.Country.text());
    row.name = Markup::Escape(Unit::TryTranslateUnitName(unit.Name));
    row.note = QString::number(unit.ProductionYear);
}

// --- The selected unit

bool UnitEditor::IsBaseGameUnit(const Unit& unit) {
    return OfficialUnits::IsOfficialUnit(&unit);
}

// Also true for a unit that was imported without a mod to keep it.
bool UnitEditor::IsOwn(const void* record) const {
    // Compares addresses, so a mod's unit with the same country and name as a unit of the game is
    // not own.
    return FirstThat(GameUnits(), [&](const Unit& unit) { return &unit == record; });
}

const void* UnitEditor::OriginalOf(const void* record) const {
    // Null has two meanings: the unit is outside the game's list, or it is inside but no original
    // has its key, as after an import without a mod. In both cases the unit can be removed but not
    // reset.
    if (!IsOwn(record)) return nullptr;
    const Unit& edited = *static_cast<const Unit*>(record);
    return FirstThat(*originals_, [&](const Unit& unit) { return HasSameKey(unit, edited); });
}

bool UnitEditor::IsFromTable(const Record& record) const {
    return ContentEditor::IsFromTable(&ModBase::CustomUnits, std::static_pointer_cast<Unit>(record));
}

void UnitEditor::ShowPicture() {
    const std::shared_ptr<Unit> unit = selectedUnit();
    background.SetPath(unit ? Assets::PathOf(Utils::GetUnitBackground(*unit)) : QString());
    picture.SetPath(unit ? Assets::PathOf(Utils::GetUnitSprite(*unit)) : QString());
    title = unit ? Markup::Escape(Unit::TryTranslateUnitName(unit->Name)) : QString();
    // Country and name are both parts of the picture's path, so one without the other gives no
    // usable place.
    const bool isNamed = unit && !unit->Name.isEmpty() && !unit->Country.isEmpty();
    TellPictureHome(
        isNamed ? QString("%1/%2/%3.png")
                      .arg(ModFolders::UNITS, FileNameOf(unit->Country.text()), FileNameOf(unit->Name.text()))
                : QString());
    if (!unit) return facts.SetText({});
    // The price is worked out on a clone, so that merely showing a unit doesn't change its cost or
    // its other values.
    const std::shared_ptr<Unit> priced = unit->Clone(false);
    Utils::PatchUnit(*priced);
    priced->CalculateAndSetUnitPrice();
    facts = Markup::Escape(LocalizedCountry(unit->Country)) + '\n' +
            Captioned(Translate("txt-cost"), QString::number(priced->Cost));
}

void UnitEditor::RefreshActions() {
    const std::shared_ptr<Unit> unit = selectedUnit();
    for (Button* button : {add_, copy_, paste_, reset_, remove_}) button->SetVisible(unit != nullptr);
    // Set before the return for an empty selection, because resetting everything depends on the
    // mods and not on the chosen unit.
    const bool hasChanges = std::any_of(ModBase::activeMods.begin(), ModBase::activeMods.end(),
                                        [](auto& mod) { return !mod->ModifiedBaseUnits.Units.empty(); });
    resetAll_->Refuse(hasChanges ? QString() : Translate("info-no changes to reset"));
    if (!unit) return;
    // The last section is shown as the commanders' one and is found by its position. A section
    // added behind it would be switched in its place.
    sections[sections.size() - 1].caption.SetVisible(unit->IsCommander);
    add_->Refuse(Utils::IsUnitRegistered(*unit, false) ? Translate("error-unit already exist") : QString());
    paste_->Refuse(copiedUnit_ ? QString() : Translate("info-copy first"));
    reset_->Refuse(WhyNotToReset(*unit));
    // A unit with an original can't be deleted. ConfirmRemoveUnit tests the same rule again.
    remove_->Refuse(OriginalOf(unit.get()) ? Translate("info-of the game") : QString());
}

void UnitEditor::Edited(const ContentField& field) {
    const std::shared_ptr<Unit> unit = selectedUnit();
    const QString member = field.member;
    // Choosing another sound plays it at once as a preview.
    if (member == "MovementSound") Sounds::PlayMovementSound(unit->MovementSound);
    if (member == "AttackSound") Sounds::PlayAttackSound(unit->AttackSound);
    // A unit that isn't registered yet is left unpatched while it is being filled in. Add patches
    // it later.
    if (Utils::IsUnitRegistered(*unit, false)) Utils::PatchUnit(*unit);
    RecordChange(unit, {Type().find(field.member)});
}

void UnitEditor::Patch(const Record& record) {
    Utils::PatchUnit(*std::static_pointer_cast<Unit>(record));
}

void UnitEditor::Keep(ModBase& mod, const void* record, const std::vector<const Member*>& edited) {
    const Unit& unit = *static_cast<const Unit*>(record);
    const auto* original = static_cast<const Unit*>(OriginalOf(record));
    auto& changes = mod.ModifiedBaseUnits.Units;
    // Searches from the end, because newer records are pushed to the back. If the mod holds three
    // records of this unit, the third one counts.
    const auto before =
        std::find_if(changes.rbegin(), changes.rend(), [&](auto& other) { return HasSameKey(*other, unit); });
    const auto kept = KeptRecord(before == changes.rend() ? *original : **before, unit, edited);
    // The originals were patched when they were loaded, so the kept record must be patched as well
    // before the comparison below. Otherwise the patch itself could look like a change.
    Utils::PatchUnit(*kept);
    // Must come after KeptRecord: before points into this list, and erasing makes it invalid.
    // Afterwards at most one record of the unit is left, the one pushed below.
    ForgetChanges(mod, unit);
    if (IsChanged(*kept, *original)) changes.push_back(kept);
}

void UnitEditor::Drop() {
    // The copied unit goes as well, so pasting is refused until something is copied again.
    copiedUnit_.reset();
    ContentEditor::Drop();
}

// --- Creating, copying, adding and removing

void UnitEditor::CreateNewUnit() {
    const auto unit = std::make_shared<Unit>();
    unit->GenerateNewID();
    SelectNew(unit);
}

void UnitEditor::CopyUnit() {
    copiedUnit_ = std::make_shared<Unit>();
    CopyStored(*selectedUnit(), *copiedUnit_);
    RefreshActions();
}

void UnitEditor::PasteUnit() {
    const std::shared_ptr<Unit> unit = selectedUnit();
    if (!unit || !copiedUnit_) return;
    const bool isOwn = IsOwn(unit.get());
    // Saved before the paste overwrites the unit, since a unit of the game gets its fixed members
    // back from here.
    Unit before;
    CopyStored(*unit, before);
    CopyStored(*copiedUnit_, *unit);
    if (isOwn) KeepFixedMembers(unit.get(), &before);
    // Comes after the copying, so that the pasted values can't replace the new ID.
    unit->GenerateNewID();
    RecordChange(unit, MembersOf(Type(), UnitRole::Modded));
    Changed();
    ShowRecord();
}

QString UnitEditor::WhyNotToAdd(const Record& record) const {
    const Unit& unit = *static_cast<const Unit*>(record.get());
    // The first objection wins: without a selected mod the user hears about that, even if the
    // country is blank too.
    if (!ModsManager::selectedMod()) return Translate("error-no mod selected");
    if (IsBlank(unit.FilterType)) return Translate("error-unit filtertype");
    if (IsBlank(unit.Type)) return Translate("error-unit type");
    if (IsBlank(unit.Country)) return Translate("error-unit country");
    return Utils::IsUnitRegistered(unit, false) ? Translate("error-unit already exist") : QString();
}

void UnitEditor::Add(const Record& record) {
    const auto unit = std::static_pointer_cast<Unit>(record);
    // Makes up for Edited, which doesn't patch a unit before it is registered.
    Utils::PatchUnit(*unit);
    // Needs a selected mod, which WhyNotToAdd has to confirm beforehand.
    ModsManager::selectedMod()->CustomUnits.ListOfCustomUnits.push_back(unit);
    NoteComingOrGoing(unit);
}

void UnitEditor::RemoveUnit() {
    Ask("confirmation.removeContent", [this] { ConfirmRemoveUnit(); });
}

void UnitEditor::ConfirmRemoveUnit() {
    const std::shared_ptr<Unit> unit = selectedUnit();
    // DropNew comes first, since a unit that was just created is in no list. The other tests are
    // made here because this runs after the confirmation, when the selection may be another one.
    if (DropNew() || !unit || OriginalOf(unit.get())) return;
    for (const auto& mod : ModBase::activeMods) {
        // Notes a change just where the unit was really found, so mods that don't hold it cause
        // none.
        if (std::erase(mod->CustomUnits.ListOfCustomUnits, unit)) NoteChange(unit);
    }
    // The unit may have been imported without a mod to keep it.
    std::erase(*OfficialUnits::GetInstance().Units, unit);
    Select({});
    RefreshList();
}

// --- Resets

// A unit with a row in a mod's table can't be reset: the table would change it again at the next load.
QString UnitEditor::WhyNotToReset(const Unit& unit) const {
    const auto* original = static_cast<const Unit*>(OriginalOf(&unit));
    if (!original) return Translate("info-not of the game");
    for (const auto& mod : ModBase::activeMods) {
        for (const CSVPatch<Unit>& patch : mod->UnitCSVPatches) {
            // The key values are in the order country, name. A row counts as soon as both match,
            // even if its values equal the original ones.
            if (patch.KeyValues[0] == unit.Country.text() && patch.KeyValues[1] == unit.Name.text())
                return Translate("info-from a table");
        }
    }
    return IsChanged(unit, *original) ? QString() : Translate("info-no changes to reset");
}

void UnitEditor::ResetUnitStats() {
    Ask("confirmation.resetContent", [this] { ConfirmResetSelectedUnitStats(); });
}

void UnitEditor::ConfirmResetSelectedUnitStats() {
    const std::shared_ptr<Unit> unit = selectedUnit();
    // Looked up again after the confirmation. Without a selection or an original there is nothing
    // to go back to.
    const auto* original = unit ? static_cast<const Unit*>(OriginalOf(unit.get())) : nullptr;
    if (!original) return;
    CopyStored(*original, *unit);
    // Brings BaseType in line with the type that was just restored.
    unit->BaseType = unit->Type;
    // Goes through all active mods, not just the selected one, because a record left in another
    // mod would still hold changed values for this unit.
    for (const auto& mod : ModBase::activeMods) ForgetChanges(*mod, *unit);
    KeepAll();
    // This clears the selection, so the unit is chosen again afterwards. The local shared pointer
    // keeps it at hand until then.
    SetupUIOnEnable();
    Select(unit);
}

void UnitEditor::ResetAllUnitsStats() {
    Dialogs::ShowConfirmationWindow(Translate("info-confirmation reset units changes"),
                                    [this] { ConfirmResetAllUnitsStats(); });
}

void UnitEditor::ConfirmResetAllUnitsStats() {
    for (const auto& mod : ModBase::activeMods) mod->ModifiedBaseUnits.Reset();
    // Edits that are still waiting must go before KeepAll, or it could put them back into the mods
    // that were just emptied.
    ForgetWaiting();
    KeepAll();
    // Runs after the mods' records are gone, so no old change is applied again.
    Try(ModsManager::ApplyModdedUnitsChanges);
    SetupUIOnEnable();
}

void UnitEditor::WriteStores() {
    // A unit imported without a mod is held just in the game's list, so saving the mods alone
    // would leave it out.
    OfficialUnits::Save();
    ModsManager::SaveUnitsAllMods();
}
