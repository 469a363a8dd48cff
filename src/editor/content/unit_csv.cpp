// Units as a table: everything that the list would show goes out, and a row that comes in changes each unit
// of its key or makes a new one.
#include "base/files.h"
#include "base/log.h"
#include "core/content/official_catalogues.h"
#include "core/csv/csv_tables.h"
#include "editor/content/unit_editor.h"
#include "host/desktop.h"
#include "i18n/localization_manager.h"
#include "mods/mods_manager.h"
#include "ports/dialogs.h"
#include "units/unit.h"
#include "units/unit_catalogue.h"

#include <QFileInfo>

using L = LocalizationManager;

void UnitEditor::ExportCSV() {
    int uniqueNames = 0;
    Export(CSVTables::UNITS_FILENAME, CSVTables::Units().Export(GetFilteredUnits(uniqueNames)));
}

void UnitEditor::ImportCSV() {
    Desktop::FileQuestion question;
    question.title = question.confirm = L::Translate("btn-import");
    question.kind = "Files";
    question.endings = QStringList{".csv"};
    question.folder = Files::DataFolder() + "/MODS/";
    Desktop::AskForFile(question, [self = Handle<UnitEditor>(this)](const QString& path) {
        if (self && !path.isEmpty()) self->Success(path);
    });
}

void UnitEditor::Success(const QString& path) {
    QString text;
    try {
        text = QString::fromUtf8(Files::Read(path));
    } catch (const FileError& error) {
        Log::Error("[UnitEditor] Couldn't read " + path + ": " + error.message);
        return Dialogs::ShowMessage(Markup::Escape(error.message), 2);
    }
    QStringList errors;
    const auto patches = CSVTables::Units().Parse(text, QFileInfo(path).fileName(), errors);
    CSVIndex<Unit> units(CSVTables::Units(), Utils::GetAllUnits(true));
    for (const CSVPatch<Unit>& patch : patches) ImportUnitCSVPatch(patch, units);
    if (!errors.isEmpty()) {
        for (const QString& error : errors) Log::Warning("[CSV] " + error);
        Dialogs::ShowMessage(L::Translate("warning-csv errors") + Markup::Escape(errors.join('\n')), 2);
    }
    ShowRecord();
    RefreshList();
}

void UnitEditor::ImportUnitCSVPatch(const CSVPatch<Unit>& patch, CSVIndex<Unit>& units) {
    const std::vector<Unit*> targets = units.Targets(patch);
    for (Unit* target : targets) {
        patch.ApplyTo(*target);
        Utils::PatchUnit(*target);
    }
    Units& official = *OfficialUnits::GetInstance().Units;
    if (targets.empty()) {
        const std::shared_ptr<Unit> unit = CSVTables::Units().CreateItem(patch);
        unit->GenerateNewID();
        ModBase* mod = ModsManager::selectedMod();
        (mod ? mod->CustomUnits.ListOfCustomUnits : official).push_back(unit);
        units.add(CSVTables::Units(), *unit);
        NoteChange(unit);
        return;
    }
    const auto found =
        std::find_if(official.begin(), official.end(), [&](auto& unit) { return unit.get() == targets[0]; });
    if (found == official.end()) return;
    RecordChange(*found);
    NoteChange(*found);
}
