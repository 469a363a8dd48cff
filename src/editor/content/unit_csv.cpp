// Units as a table: an export holds every unit that the list would show, and each row of an import changes
// all units of its key or makes a new one.
#include "base/files.h"
#include "base/log.h"
#include "core/content/official_catalogues.h"
#include "core/csv/csv_reader.h"
#include "core/csv/csv_tables.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "editor/content/unit_editor.h"
#include "host/desktop.h"
#include "i18n/translate.h"
#include "mods/mods_manager.h"
#include "ports/dialogs.h"

#include <QFileInfo>

void UnitEditor::ExportCSV() {
    // GetFilteredUnits wants a place for its count, which the export doesn't need.
    int uniqueNames = 0;
    Export(CSVTables::UNITS_FILENAME, CSVTables::Units().Export(GetFilteredUnits(uniqueNames)));
}

void UnitEditor::ImportCSV() {
    Desktop::FileQuestion question;
    question.title = question.confirm = Translate("btn-import");
    question.kind = "Files";
    question.endings = QStringList{".csv"};
    question.folder = Files::DataFolder() + "/MODS/";
    // The answer may come after the editor is gone, so the callback holds a handle and tests it.
    // An empty path means that no file was chosen.
    Desktop::AskForFile(question, [self = Handle<UnitEditor>(this)](const QString& path) {
        if (self && !path.isEmpty()) self->Success(path);
    });
}

void UnitEditor::Success(const QString& path) {
    QString text;
    try {
        text = CSVReader::TextOf(Files::Read(path));
    } catch (const FileError& error) {
        Log::Error("[UnitEditor] Couldn't read " + path + ": " + error.message);
        return Dialogs::ShowMessage(Markup::Escape(error.message), 2);
    }
    QStringList errors;
    // Bad rows add to errors without stopping the import. The patches that could be read are still
    // applied, and the messages are shown afterwards.
    const auto patches = CSVTables::Units().Parse(text, QFileInfo(path).fileName(), errors);
    const Units all = Utils::GetAllUnits(true);
    CSVIndex<Unit> index(CSVTables::Units(), all);
    for (const CSVPatch<Unit>& patch : patches) ImportUnitCSVPatch(patch, all, index);
    if (!errors.isEmpty()) {
        for (const QString& error : errors) Log::Warning("[CSV] " + error);
        Dialogs::ShowMessage(Translate("warning-csv errors") + Markup::Escape(errors.join('\n')),
                             Dialogs::kUntilRead);
    }
    ShowRecord();
    RefreshList();
}

void UnitEditor::ImportUnitCSVPatch(const CSVPatch<Unit>& patch, const Units& all, CSVIndex<Unit>& index) {
    const std::vector<Unit*> targets = index.Targets(patch);
    const std::vector<const Member*> fixed = FixedMembers();
    std::vector<const Member*> written;
    // Fixed members are left out of the recorded edit, although ApplyTo below still receives the
    // whole row.
    for (const auto& [member, value] : patch.Values) {
        if (std::find(fixed.begin(), fixed.end(), member) == fixed.end()) written.push_back(member);
    }
    for (Unit* target : targets) {
        patch.ApplyTo(*target);
        Utils::PatchUnit(*target);
        const auto unit =
            std::find_if(all.begin(), all.end(), [target](auto& one) { return one.get() == target; });
        if (unit == all.end()) continue;  // an earlier row has made this unit
        // Several units may share the row's key. The row is applied to each of them, but the edit
        // is recorded once, for the first.
        if (target == targets.front()) RecordChange(*unit, written);
        const void* original = OriginalOf(target);
        // True for a unit without an original. A unit of the game must still equal its original in
        // the fixed members, because a change to one of those is missing from the recorded edit.
        const bool isKept = !original || std::all_of(fixed.begin(), fixed.end(), [&](const Member* member) {
            return member->type->equal(member->in(target), member->in(original));
        });
        NoteChange(*unit, isKept);
    }
    if (!targets.empty()) return;
    const std::shared_ptr<Unit> unit = CSVTables::Units().CreateItem(patch);
    unit->GenerateNewID();
    ModBase* mod = ModsManager::selectedMod();
    (mod ? mod->CustomUnits.ListOfCustomUnits : *OfficialUnits::GetInstance().Units).push_back(unit);
    // Lets later rows find the new unit: if two rows have the same unknown key, the first makes
    // the unit and the second changes it.
    index.add(CSVTables::Units(), *unit);
    NoteChange(unit);
}
