// The kinds of terrain, a record for each season: those of the game, whose changes the edited mod keeps, and
// those that mods add.
#pragma once

#include "editor/content/content_editor.h"

struct Tile;

class TileEditor : public ContentEditor {
    Q_OBJECT
    Q_PROPERTY(QString season READ season NOTIFY selectionChanged)  // of the chosen tile

  public:
    static inline Handle<TileEditor> instance;

    void SelectTile(const std::shared_ptr<Tile>& tile) { Select(tile); }
    std::shared_ptr<Tile> selectedTile() const { return std::static_pointer_cast<Tile>(selected()); }
    QString season() const;

    void CreateNewTile();
    void AddTile() { AddChosen(); }
    void AddOfficialTile();  // to the game itself, until the program starts again
    void CopyTile();
    void PastTile();  // over the selected kind
    void RemoveTile();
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
    bool IsOwn(const void* record) const override;
    const void* OriginalOf(const void* record) const override;
    void ShowPicture() override;
    void RefreshActions() override;
    void Edited(const ContentField& field) override;
    void Keep(ModBase& mod, const void* record, const std::vector<const Member*>& edited) override;
    QString WhyNotToAdd(const Record& record) const override;
    void Add(const Record& record) override;
    void WriteStores() override;

  private:
    std::shared_ptr<Tile> copiedTile_;
    std::shared_ptr<std::vector<std::shared_ptr<Tile>>> originals_;
    Dropdown* season_ = nullptr;
    Button *add_ = nullptr, *addOfficial_ = nullptr, *copy_ = nullptr, *paste_ = nullptr;
};
