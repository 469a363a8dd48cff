// The classes of units: those of the game, whose changes the edited mod keeps, and those that mods add.
#pragma once

#include "core/csv/csv_table.h"
#include "editor/content/content_editor.h"

struct Unit;

class UnitEditor : public ContentEditor {
    Q_OBJECT

  public:
    static inline Handle<UnitEditor> instance;
    using Units = std::vector<std::shared_ptr<Unit>>;

    void ResearchUnit() { RefreshList(); }  // the list is empty until the first search
    Units GetFilteredUnits(int& uniqueNames) const;
    static bool IsBaseGameUnit(const Unit& unit);
    void SelectUnit(const std::shared_ptr<Unit>& unit) { Select(unit); }
    std::shared_ptr<Unit> selectedUnit() const { return std::static_pointer_cast<Unit>(selected()); }

    void CreateNewUnit();
    void AddUnit() { AddChosen(); }
    void CopyUnit();
    void PasteUnit();           // over the selected unit
    void RemoveUnit();          // these three ask first
    void ResetUnitStats();      // to the values that the game has
    void ResetAllUnitsStats();  // drops the changes of all active mods

    void ImportCSV();
    void ExportCSV();
    void Success(const QString& path);  // the player has picked a file to import

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

    Texts GetTexts() const override;
    const RecordType& Type() const override;
    const std::vector<ContentSection>& Sections() const override;
    std::vector<Record> All() const override;
    std::vector<Record> Find() override;
    void Describe(ContentRow& row, const void* record) const override;
    bool IsFromTable(const Record& record) const override;
    bool IsOwn(const void* record) const override;
    const void* OriginalOf(const void* record) const override;
    void ShowPicture() override;
    void RefreshActions() override;
    void Edited(const ContentField& field) override;
    void Patch(const Record& record) override;
    void Keep(ModBase& mod, const void* record, const std::vector<const Member*>& edited) override;
    void Drop() override;
    QString WhyNotToAdd(const Record& record) const override;
    void Add(const Record& record) override;
    void WriteStores() override;
    bool SavesUnchanged() const override { return false; }

  private:
    void SetupUIOnEnable();  // nothing chosen, nothing listed
    void ConfirmRemoveUnit();
    void ConfirmResetSelectedUnitStats();
    void ConfirmResetAllUnitsStats();
    QString WhyNotToReset(const Unit& unit) const;
    void ImportUnitCSVPatch(const CSVPatch<Unit>& patch, const Units& all, CSVIndex<Unit>& index);

    std::shared_ptr<Unit> copiedUnit_;
    std::shared_ptr<std::vector<std::shared_ptr<Unit>>> originals_;
    Dropdown *filterCountry_ = nullptr, *filterType_ = nullptr;
    Toggle *isCommanderFilter_ = nullptr, *moddedUnitsOnly_ = nullptr;
    Button *add_ = nullptr, *copy_ = nullptr, *paste_ = nullptr, *reset_ = nullptr, *resetAll_ = nullptr;
};
