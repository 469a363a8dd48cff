// The countries that mods add: names and nothing more.
#pragma once

#include "editor/content/content_editor.h"

// Fills in what ContentEditor leaves open for countries: the form, the list, the checks before
// adding, and the saving. OnCreate sets instance and makes the buttons, so it must have run before
// the menu opens the panel or RefreshActions uses add_.
class CountryEditor : public ContentEditor {
    Q_OBJECT

  public:
    static inline Handle<CountryEditor> instance;

    void CreateNewCountry();
    void AddCountryToList() { AddChosen(); }
    void RemoveCountry();
    void ExportCSV();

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
    bool IsSame(const void* a, const void* b) const override;
    void ShowPicture() override;
    void RefreshActions() override;
    QString WhyNotToAdd(const Record& record) const override;
    void Add(const Record& record) override;
    void WriteStores() override;

  private:
    // Shown only for a new country; null until OnCreate.
    Button* add_ = nullptr;
};
