// The heroes that mods add.
#pragma once

#include "editor/content/content_editor.h"

// A forward declaration is enough here because this header handles heroes just through shared
// pointers. Code that reads a hero's members needs the full type.
struct Hero;

class HeroesEditor : public ContentEditor {
    Q_OBJECT

  public:
    static inline Handle<HeroesEditor> instance;

    void SelectHero(const std::shared_ptr<Hero>& hero) { Select(hero); }
    // The cast from the base class's untyped record isn't checked, so a record of another type
    // must not get into this editor's selection.
    std::shared_ptr<Hero> selectedHero() const { return std::static_pointer_cast<Hero>(selected()); }

    void CreateHero();
    void AddNewHero() { AddChosen(); }
    void RemoveHero();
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
    void ShowPicture() override;
    void RefreshActions() override;
    void Edited(const ContentField& field) override;
    QString WhyNotToAdd(const Record& record) const override;
    void Add(const Record& record) override;
    void WriteStores() override;

  private:
    // These stay null until widgets are assigned to them, so code that reads the filters must not
    // run before that.
    Dropdown *filterType_ = nullptr, *filterCountry_ = nullptr;
    Button* add_ = nullptr;
};
