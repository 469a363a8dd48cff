/*
 * Drives a form in which an author picks a record from a filtered list, edits its fields and saves
 * the result for a mod. An edit passes through Changed to the unsaved records, or becomes the
 * draft while the record is new. Edits of the game's own records go to the chosen mod, or wait by
 * type until one is chosen. A reload of the mods replaces records, so waiting changes and the
 * selection are carried over to the successors before the form is shown again.
 */
#include "editor/content/content_editor.h"

#include "core/csv/csv_tables.h"
#include "core/persistence/reason.h"
#include "host/input.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "mods/mod_folders.h"
#include "mods/mods_manager.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

#include <QFileInfo>

// Runs a step and tells the user why it failed. Exceptions that don't derive from std::exception
// pass through.
bool ContentEditor::Try(const std::function<void()>& step) {
    try {
        step();
        return true;
    } catch (const std::exception& error) {
        Dialogs::ShowMessage(ReasonOf(error), 2);
        return false;
    }
}

void ContentEditor::OnCreate() {
    const Texts texts = GetTexts();
    Localize(heading, texts.heading);
    Localize(research_InputField, texts.search);
    Localize(hint, texts.hint);
    Localize(save, "btn-save");
    LocalizeTooltip(save, "tooltip-save content");
    LocalizeTooltip(research, "tooltip-show all");
    mods_Dropdown.onValueChanged = WithClick([this](int) { SelectModToEdit(); });
    research_InputField.onValueChanged = [this](const QString&) { RefreshList(); };
    research_InputField.onSubmit = [this](const QString&) { RefreshList(); };
    research.onClick = WithClick([this] { RefreshList(); });
    save.onClick = [this] { SaveAll(); };
    list.fill = [this](ContentRow& row, int place) {
        const Record record = found_[size_t(place)];
        Describe(row, record.get());
        row.button.SetTooltip(row.name.text());  // the name may be longer than the list is wide
        // The row keeps the record itself and not its place, so a click still means the right
        // record after found_ has changed.
        row.button.onClick = [this, record] { Select(record); };
    };
    // The subscription's handle is stored for OnDestroy, which must end it.
    reloads_ = ModsManager::onLoaded += [this] {
        // A hidden form may skip this, because OnShow follows the reload itself.
        if (!shown()) return;
        FollowReload();
        // A list without rows is left as it is, so a reload doesn't start a search that the user
        // hasn't asked for.
        if (list.length() > 0) RefreshList();
    };
    for (const ContentSection& section : Sections()) AddSection(section);
}

void ContentEditor::AddSection(const ContentSection& section) {
    sections.Add([&](FormSection& row) {
        Localize(row.caption, section.caption);
        for (const ContentField& field : section.fields) {
            // Fields with a word are switches too, whatever the type of their member.
            const bool isSwitch =
                field.word || Type().find(field.member)->type->kind == ValueType::Kind::Bool;
            (isSwitch ? row.switches : row.fields).Add([&](FieldRow& one) {
                one.Offer(Type(), field);
                one.onEdited = [this](const ContentField& edited) {
                    Edited(edited);
                    Changed();
                    ShowPicture();
                    list.Refresh();
                    RefreshActions();
                };
            });
        }
    });
}

// --- What is edited, and for which mod

void ContentEditor::OnShow() {
    MenuPanel::OnShow();
    for (FormSection& section : sections) {
        for (auto* rows : {&section.fields, &section.switches}) {
            // Filled at each showing, not just at creation, so the choices are up to date.
            for (FieldRow& row : *rows) row.FillChoices();
        }
    }
    FollowReload();
    ShowUnsaved();
}

void ContentEditor::FillMods() {
    QStringList names{Translate("txt-none")};
    // Place 0 means no mod, so the first listed mod has place 1.
    int chosen = 0;
    for (const auto& mod : ModBase::activeMods) {
        // The mod has been deleted and can't keep changes any more.
        if (!QFileInfo(mod->InstallLocation).isDir()) continue;
        // Taken before the name is added, when the length of the list is the place the mod will
        // get.
        if (ModsManager::selectedMod() == mod.get()) chosen = int(names.size());
        names << mod->Name;
    }
    mods_Dropdown.SetOptions(names);
    // Set silently, as the call below does the work of the handler once and without its click.
    mods_Dropdown.SetValueWithoutNotify(chosen);
    SelectModToEdit();
}

void ContentEditor::SelectModToEdit() {
    // The entry at 0 is a translated word and not a mod, hence the empty name.
    ModsManager::SelectMod(mods_Dropdown.value() > 0 ? mods_Dropdown.text() : QString());
    if (ModsManager::selectedMod() && IsAnyWaiting()) {
        // The list is taken out as it is handed over, so a later choice of mod doesn't pass on the
        // same changes again.
        for (const auto& [record, edited] : std::exchange(waiting_[&Type()], {})) {
            RecordChange(record, edited);
            NoteChange(record);
        }
    }
    ShowNotice();
    RefreshActions();
}

void ContentEditor::ShowNotice() {
    const bool isFromTable = selected_ && IsFromTable(selected_);
    Localize(notice, isFromTable                   ? "info-from a table"
                     : ModBase::activeMods.empty() ? "info-no active mod"
                                                   : "info-no mod chosen");
    // A record from a table gets its notice even when a mod is chosen; its text also goes before
    // the other two.
    notice.SetVisible(isFromTable || !ModsManager::selectedMod());
}

// The same record, or the one that took its place when the mods were loaded anew.
ContentEditor::Record ContentEditor::FindAgain(const Record& record) const {
    const std::vector<const Member*> keys = MembersThatAre(&ContentField::isKey);
    Record found;
    for (const Record& one : All()) {
        // The record itself beats one with equal keys, even if that one comes earlier in the list.
        if (IsSame(one.get(), record.get())) return one;
        const bool isIt = std::all_of(keys.begin(), keys.end(), [&](const Member* key) {
            return key->type->equal(key->in(one.get()), key->in(record.get()));
        });
        // Only the first match by keys is kept, while the search goes on for the record itself.
        if (isIt && !found) found = one;
    }
    return found;
}

void ContentEditor::FollowReload() {
    // Must come before FillMods, which may hand the waiting changes to a mod: RecordChange ignores
    // records without an original, so changes still tied to replaced records would be lost.
    BringBackWaiting();
    FillMods();
    // A new record has no successor to look for and stays selected. If the search finds nothing,
    // the form becomes empty.
    if (selected_ && !isNew_) return Select(FindAgain(selected_));
    ShowRecord();
}

void ContentEditor::OnFrame() {
    if (Input::WasPressed(KeyCode::Mouse1)) Drop();
    // While a question is open, the keys below must not delete or save behind it.
    if (Dialogs::IsConfirmationWindowOpen()) return;
    if (Input::WasPressed(KeyCode::Delete)) remove_->Click();
    if (Input::WasCommanded(KeyCode::S)) save.Click();
}

void ContentEditor::OnDestroy() {
    // The handler holds this form's address; left in place, it would be called after the form is
    // gone.
    ModsManager::onLoaded.Remove(reloads_);
}

// --- The list

Dropdown& ContentEditor::AddFilter(const char* caption) {
    // Each filter row has both a list and a toggle; the one not needed is hidden.
    EditorFilter& filter = filters.Add();
    Localize(filter.caption, caption);
    filter.toggle.SetVisible(false);
    filter.list.onValueChanged = [this](int) { RefreshList(); };
    return filter.list;
}

Toggle& ContentEditor::AddSwitch() {
    EditorFilter& filter = filters.Add();
    filter.list.SetVisible(false);
    filter.toggle.onValueChanged = [this](bool) { RefreshList(); };
    return filter.toggle;
}

void ContentEditor::RefreshList() {
    found_ = Find();
    // The length must match found_, since filling a row reads found_ at the row's place.
    list.SetLength(int(found_.size()));
    // Tells a game without such records from a search that matched none.
    Localize(empty, All().empty() ? "info-none yet" : "txt-nothing found");
    empty.SetVisible(found_.empty());
    // The selected record may now stand at another place, or at none.
    Q_EMIT selectionChanged();
}

void ContentEditor::ClearList() {
    found_.clear();
    list.SetLength(0);
    Localize(empty, "info-search first");
    empty.SetVisible(true);
}

// Gives -1 when nothing is selected or when the filters hide the selected record.
int ContentEditor::selectedPlace() const {
    const auto place = std::find_if(found_.begin(), found_.end(), [&](const Record& one) {
        return selected_ && IsSame(one.get(), selected_.get());
    });
    return place == found_.end() ? -1 : int(place - found_.begin());
}

// --- The chosen record

void ContentEditor::Select(Record record, bool isNew) {
    selected_ = std::move(record);
    isNew_ = isNew;
    ShowRecord();
    Q_EMIT selectionChanged();
}

void ContentEditor::ShowRecord() {
    void* record = selected_.get();
    // Without a record both pointers are null, and the rows are shown with nothing in them.
    const void* original = record ? OriginalOf(record) : nullptr;
    const bool isOwn = record && IsOwn(record);
    for (FormSection& section : sections) {
        for (auto* rows : {&section.fields, &section.switches}) {
            for (FieldRow& row : *rows) {
                row.Show(record, original);
                if (isOwn && row.field().isFixed)
                    row.control()->Refuse(
                        Translate(row.field().isKey ? "info-key is fixed" : "info-value is fixed"));
            }
        }
    }
    hint.SetVisible(!selected_);
    ShowNotice();
    ShowPicture();
    RefreshActions();
}

void ContentEditor::TellPictureHome(const QString& file) {
    if (file.isEmpty()) return pictureHome.SetText({});
    const QString reload = Translate("info-picture appears")
                               .replace("{0}", InQuotes(Translate("btn-apply changes")))
                               .replace("{1}", InQuotes(Translate("btn-mods")));
    // Escaped as a whole, so that signs in a file name aren't read as markup.
    pictureHome = Markup::Escape(Translate("txt-picture home") + '\n' + ModFolders::GRAPHICS + '/' + file +
                                 '\n' + reload);
}

// The flag to look for is passed as a pointer to member, so one walk serves every kind. The result
// follows the order of the form.
std::vector<const Member*> ContentEditor::MembersThatAre(bool ContentField::*kind) const {
    std::vector<const Member*> members;
    for (const ContentSection& section : Sections()) {
        for (const ContentField& field : section.fields) {
            if (field.*kind) members.push_back(Type().find(field.member));
        }
    }
    return members;
}

std::vector<const Member*> ContentEditor::MembersOf(const RecordType& type, Roles role) {
    std::vector<const Member*> members;
    for (const Member& member : type.membersWith(role)) members.push_back(&member);
    return members;
}

// Puts the fixed members back to what they were in the other record; the rest stay as edited.
void ContentEditor::KeepFixedMembers(void* record, const void* before) const {
    for (const Member* member : FixedMembers()) member->type->assign(member->in(record), member->in(before));
}

void ContentEditor::SelectNew(Record blank) {
    // The texts of the untouched form are kept for Changed to compare with. A draft already begun
    // goes before the blank and keeps the texts it started from.
    if (!draft_) blank_ = FormTexts(blank);
    Select(draft_ ? draft_ : std::move(blank), true);
}

// Returns false when no new record is open, so the caller can tell that nothing was dropped.
bool ContentEditor::DropNew() {
    if (!isNew_) return false;
    draft_.reset();
    ShowUnsaved();
    Select({});
    return true;
}

void ContentEditor::AddChosen() {
    if (!selected_) return;
    // A reason stops the adding, while the warnings of AddWithWarnings merely accompany it.
    const QString reason = WhyNotToAdd(selected_);
    reason.isEmpty() ? AddWithWarnings(selected_) : Dialogs::ShowMessage(reason, Dialogs::kUntilRead);
}

void ContentEditor::AddWithWarnings(const Record& record) {
    QStringList warnings;
    for (const ContentSection& section : Sections()) {
        for (const ContentField& field : section.fields)
            warnings << WarningOf(field, *Type().find(field.member), record.get());
    }
    // Fields without a warning have left empty texts, which would show as blank lines.
    warnings.removeAll(QString());
    Add(record);
    if (!warnings.isEmpty()) Dialogs::ShowMessage(warnings.join('\n'), Dialogs::kUntilRead);
}

Button& ContentEditor::AddAction(Rows<EditorAction>& where, const char* caption, const char* tooltip,
                                 const char* icon, std::function<void()> act) {
    EditorAction& action = where.Add([&](EditorAction& row) { row.icon = icon; });
    Localize(action.button, caption);
    LocalizeTooltip(action.button, tooltip);
    action.button.onClick = WithClick([act = std::move(act)] { act(); });
    return action.button;
}

void ContentEditor::Ask(const char* question, std::function<void()> act) {
    Dialogs::ShowConfirmationWindow(Translate(question).replace("{0}", title.text()), [act = std::move(act)] {
        Sounds::PlayUISound("Click");
        act();
    });
}

// --- Saving

void ContentEditor::Changed() {
    if (isNew_) {
        // Compared as texts: a name typed and then erased again leaves no draft, and the unsaved
        // count goes back down.
        draft_ = FormTexts(selected_) == blank_ ? nullptr : selected_;
        ShowUnsaved();
    } else {
        NoteChange(selected_);
    }
}

void ContentEditor::RecordChange(const Record& record, const std::vector<const Member*>& edited) {
    // Records without an original aren't tracked as changes to the game's own content.
    if (!OriginalOf(record.get())) return;
    if (ModBase* mod = ModsManager::selectedMod()) return Keep(*mod, record.get(), edited);
    // No mod is chosen, so the change waits with the members it touched, for SelectModToEdit to
    // hand over.
    waiting_[&Type()].emplace_back(record, edited);
}

// More than a question: it first drops changes whose record has no original or whose members are
// all back at their original values. An edit undone by hand thus stops waiting.
bool ContentEditor::IsAnyWaiting() {
    Waiting& waiting = waiting_[&Type()];
    std::erase_if(waiting, [this](const auto& change) {
        const void *record = change.first.get(), *original = OriginalOf(record);
        return !original || std::ranges::all_of(change.second, [&](const Member* member) {
            return member->type->equal(member->in(record), member->in(original));
        });
    });
    return !waiting.empty();
}

// A reload of the mods has made the game's own records anew: they get the changes that wait for a mod.
void ContentEditor::BringBackWaiting() {
    for (auto& [record, edited] : waiting_[&Type()]) {
        // A record that still has its original wasn't replaced and needs nothing.
        const Record now = OriginalOf(record.get()) ? nullptr : FindAgain(record);
        if (!now) continue;
        // Only the edited members are copied, so the others keep what the reload gave them.
        for (const Member* member : edited)
            member->type->assign(member->in(now.get()), member->in(record.get()));
        // The waiting entry is moved to the new record in the same step; otherwise the next reload
        // would start from the old one.
        Patch(record = now);
        ModsManager::NoteEdit();
    }
}

void ContentEditor::NoteChange(const Record& record, bool isKept) {
    ModsManager::NoteEdit();
    // Dropped before the count is shown, or an added draft would count twice. The caller must pass
    // its own copy and not draft_ itself, which becomes empty here.
    if (record == draft_) draft_.reset();
    // True for an own record without an original while no mod is chosen.
    const bool isForNow = !ModsManager::selectedMod() && IsOwn(record.get()) && !OriginalOf(record.get());
    if (!isKept || isForNow || IsFromTable(record)) hasUnkept_ = true;
    // Repeated edits of one record count once.
    unsaved_.insert(record);
    ShowUnsaved();
}

void ContentEditor::NoteComingOrGoing(const Record& record, bool isKept) {
    // Comes first, because record may refer to selected_, which the next line empties.
    NoteChange(record, isKept);
    Select({});
    RefreshList();
}

QStringList ContentEditor::FormTexts(const Record& record) const {
    QStringList texts;
    for (const ContentSection& section : Sections()) {
        for (const ContentField& field : section.fields)
            texts << Type().find(field.member)->text(record.get());
    }
    return texts;
}

void ContentEditor::ShowUnsaved() {
    // The draft isn't among the unsaved records until it is added, so it counts separately: two
    // changed records and a draft make 3.
    const size_t count = unsaved_.size() + (draft_ ? 1 : 0);
    unsaved = Translate("txt-unsaved changes").replace("{0}", QString::number(count));
    unsaved.SetVisible(count > 0);
    save.SetWanted(count > 0);
}

bool ContentEditor::KeepAll() {
    // After a failure the records stay marked as unsaved, so saving can be tried again.
    if (!Try([this] { WriteStores(); })) return false;
    unsaved_.clear();
    ShowUnsaved();
    return true;
}

void ContentEditor::Export(const QString& fileName, const QString& table) {
    Try([&] { CSVTables::ExportToModsFolder(fileName, table); });
}

// Adds the new record that the author has begun, since it is part of his work. When it lacks something, shows
// it to him again and gives what is missing.
QString ContentEditor::AddDraft() {
    if (!draft_) return {};
    // Copies, because adding or selecting changes both members.
    const Record draft = draft_, before = selected_;
    const QString lack = WhyNotToAdd(draft);
    if (!lack.isEmpty()) {
        // Selected again only if another record is open, so the form isn't rebuilt under the
        // author's hands.
        if (before != draft) Select(draft, true);
        return lack;
    }
    AddWithWarnings(draft);
    // Adding may have cleared the selection; the record that was open before is brought back.
    selected_ = before;
    if (before) Select(FindAgain(selected_));
    return {};
}

void ContentEditor::SaveAll() {
    // Before KeepAll, so a finished draft is written in the same save. An unfinished one doesn't
    // hold up the other changes.
    const QString lack = AddDraft();
    // Try has already shown the reason.
    if (!KeepAll()) return;
    // The flag is cleared as it is read and so warns once, while changes that still wait for a mod
    // bring the warning at each save.
    const bool hasUnkept = std::exchange(hasUnkept_, false) || IsAnyWaiting();
    if (lack.isEmpty())
        return Dialogs::ShowMessage(Translate(hasUnkept ? "warning-unkept changes" : GetTexts().saved), 2);
    QStringList told{Translate("warning-unfinished draft"), lack};
    if (hasUnkept) told << Translate("warning-unkept changes");
    Dialogs::ShowMessage(told.join('\n'), Dialogs::kUntilRead);
}

void ContentEditor::OnHide() {
    MenuPanel::OnHide();
    // Leaving the form saves too. A draft that lacks something outlives this, and SelectNew offers
    // it again.
    if (SavesUnchanged() || !unsaved_.empty() || draft_) SaveAll();
}
