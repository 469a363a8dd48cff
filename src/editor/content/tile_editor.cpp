/*
 * Edits terrain records, which are identified by name and season together. The list holds the
 * tiles of one season that match the search, and an edit of a tile from the game is compared with
 * a separately loaded original, so that a mod stores just tiles that differ. New tiles go into the
 * selected mod or, without one, into the game's list in memory. OnCreate must run first, because
 * it makes the dropdown and buttons that the later methods use without a null check. OnShow must
 * then load the originals before an edit can be kept.
 */
#include "editor/content/tile_editor.h"

#include "board/sprites.h"
#include "core/content/official_catalogues.h"
#include "core/csv/csv_tables.h"
#include "core/world/database.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "core/world/tile_roles.h"
#include "editor/content/by_name.h"
#include "editor/map/palette.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/menu_entry.h"
#include "mods/mod_folders.h"
#include "mods/mods_manager.h"

#include <set>

static const InScene<TileEditor> kTileEditorInScene({Scene::MainMenu}, {.isHidden = true});

namespace {

const MenuEntry kTileEditorEntry({.section = MenuSection::Editors,
                                  .place = 40,
                                  .icon = "terrain",
                                  .caption = "btn-tiles editor",
                                  .panel = [] { return TileEditor::instance; }});

std::vector<std::shared_ptr<Tile>>& GameTiles() {
    return *OfficialTiles::GetInstance().Tiles;
}

// The same name may occur once for each season, so comparing names alone would mix up the summer
// and winter records of one terrain.
bool HasSameKey(const Tile& a, const Tile& b) {
    return a.Name == b.Name && a.Season == b.Season;
}

std::vector<FieldChoice> Seasons() {
    std::vector<FieldChoice> choices;
    for (const Symbol season : Database::seasons) choices.push_back({season, Translate(season)});
    return choices;
}

QString KindName(const QString& kind) {
    // Values that begin with "Filter" name groups and get their caption from GroupName. The rest
    // are translation keys themselves.
    return kind.startsWith("Filter") ? GroupName(kind) : Translate(kind);
}

// All values that the game's own terrain has for this member.
template <Symbol Tile::*member>
std::vector<FieldChoice> Known() {
    // The set merges duplicates and sorts by the stored value, not by the translation. Twenty
    // tiles of three types give three choices, after the "none" entry that stands for an empty
    // value.
    std::set<QString> values;
    for (const auto& tile : GameTiles()) values.insert(tile.get()->*member);
    std::vector<FieldChoice> choices{{"", Translate("txt-none")}};
    for (const QString& value : values) choices.push_back({value, KindName(value)});
    return choices;
}

ContentField Number(const char* member, const char* caption) {
    ContentField field{member, caption};
    field.ifBlank = "0";
    return field;
}

}  // namespace

const std::vector<ContentSection>& TileEditor::Sections() const {
    // Built once, at the first call. The choices are passed as functions, not as finished lists,
    // so building this table doesn't read the game's tiles. The name must stay the first field of
    // the first section, since OnCreate finds it by that position.
    static const std::vector<ContentSection> sections{
        {"txt-name and kind",
         {Key({"Name", "txt-name"}),
          Key({"Season", "txt-biome", "", Seasons}),
          {"Type", "txt-type", "", Known<&Tile::Type>},
          {"FilterType", "txt-map editor filter", "", Known<&Tile::FilterType>}}},
        {"txt-worth",
         {Number("MoneyProductionPerTurn", "txt-tile turn money"),
          Number("OccupiedMoneyProductionPerTurn", "txt-tile turn money occupied"),
          Number("MoneyReward", "txt-tile capture reward"),
          Number("DamageModificator", "txt-tile damage modifier"),
          Number("MPCost", "txt-tile mp cost"),
          Number("Manpower", "txt-tile manpower"),
          Number("OccupiedManpower", "txt-tile occupied manpower"),
          {"Bridge", "txt-tile is bridge"},
          {"Railroad", "txt-tile is railroad"},
          {"Capturable", "txt-tile can be captured"},
          {"IsReinforcementTile", "txt-tile is reinforcement"}}}};
    return sections;
}

void TileEditor::OnCreate() {
    instance = this;
    // The base class goes first, because the next line already reaches into the sections.
    ContentEditor::OnCreate();
    Localize(sections[0].fields[0].written(), "inpt-enter tile name");
    season_ = &AddFilter("txt-biome filter");
    AddAction(actions, "btn-create tile", "tooltip-create content", "plus", [this] { CreateNewTile(); });
    AddAction(actions, "btn-export csv", "tooltip-export csv", "list", [this] { ExportCSV(); });
    add_ = &AddAction(recordActions, "btn-add", "tooltip-add content", "plus", [this] { AddTile(); });
    addOfficial_ = &AddAction(recordActions, "btn-add for now", "tooltip-add for now", "hourglass",
                              [this] { AddOfficialTile(); });
    copy_ = &AddAction(recordActions, "btn-copy", "tooltip-copy content", "layers", [this] { CopyTile(); });
    paste_ = &AddAction(recordActions, "btn-paste", "tooltip-paste content", "pen", [this] { PastTile(); });
    // Deleting asks for confirmation, while the other actions start at once.
    remove_ = &AddAction(recordActions, "btn-delete", "tooltip-delete content", "trash",
                         [this] { Ask("confirmation.removeContent", [this] { RemoveTile(); }); });
}

void TileEditor::OnShow() {
    // The options follow the order of Database::seasons. Find uses the position in the dropdown as
    // an index into that list, so sorting the options here would show the wrong season.
    QStringList seasons;
    for (const FieldChoice& season : Seasons()) seasons << season.text;
    season_->SetOptions(seasons);
    // OriginalOf dereferences originals_, so it has to be set before the base class and the list
    // start to work with records.
    Try(OfficialTilesORIGINAL::Load);
    originals_ = OfficialTilesORIGINAL::GetInstance().Tiles;
    ContentEditor::OnShow();
    RefreshList();
}

void TileEditor::OnHide() {
    ContentEditor::OnHide();
    // Clears the choice of mod, so that it doesn't outlast the panel.
    ModsManager::SelectMod({});
}

TileEditor::Texts TileEditor::GetTexts() const {
    return {"terrain", "txt-tiles editor", "inpt-search tile", "info-tiles saved",
            "info-choose tile to edit"};
}
const RecordType& TileEditor::Type() const {
    return Tile::record();
}

// --- The list

std::vector<ContentEditor::Record> TileEditor::All() const {
    return Records(Utils::GetAllTiles());
}

std::vector<ContentEditor::Record> TileEditor::Find() {
    std::vector<std::shared_ptr<Tile>> tiles = Utils::GetAllTiles();
    // Counted before the filter below, so the total covers the tiles of all seasons and ignores
    // the search text.
    total = Translate("txt-total tiles") + QString::number(tiles.size());
    const Symbol season = Database::seasons[size_t(season_->value())];
    std::erase_if(tiles, [&](const std::shared_ptr<Tile>& tile) {
        // A tile stays if its season matches and the search text is found in either its stored
        // name or its translated one.
        return tile->Season != season ||
               !(IsFoundBy(SearchText(), tile->Name) || IsFoundBy(SearchText(), Translate(tile->Name)));
    });
    return Records(ByName(tiles, Translate));
}

void TileEditor::Describe(ContentRow& row, const void* record) const {
    const Tile& tile = *static_cast<const Tile*>(record);
    row.picture.SetPath(Assets::PathOf(Utils::GetTileSprite(tile, 1)));
    row.name = Markup::Escape(Translate(tile.Name));
    row.note = Markup::Escape(KindName(tile.Type));
}

// --- The selected tile

bool TileEditor::IsOwn(const void* record) const {
    // Compares addresses, not keys: a mod's tile with the same name and season as a tile of the
    // game is not own. A tile put in by AddOfficialTile is own from then on.
    return FirstThat(GameTiles(), [&](const Tile& tile) { return &tile == record; });
}

const void* TileEditor::OriginalOf(const void* record) const {
    // Gives null for a tile outside the game's list, and also for one inside it whose key no
    // original has. Keep dereferences the result, so it may be called just for tiles that have an
    // original.
    if (!IsOwn(record)) return nullptr;
    const Tile& edited = *static_cast<const Tile*>(record);
    return FirstThat(*originals_, [&](const Tile& tile) { return HasSameKey(tile, edited); });
}

bool TileEditor::IsFromTable(const Record& record) const {
    return ContentEditor::IsFromTable(&ModBase::CustomTiles, std::static_pointer_cast<Tile>(record));
}

QString TileEditor::season() const {
    const std::shared_ptr<Tile> tile = selectedTile();
    return tile ? tile->Season.text() : QString();
}

void TileEditor::ShowPicture() {
    const std::shared_ptr<Tile> tile = selectedTile();
    // A new tile has no name yet, and so no sprite to look up.
    picture.SetPath(tile && !tile->Name.isEmpty() ? Assets::PathOf(Utils::GetTileSprite(*tile, 1))
                                                  : QString());
    title = tile ? Markup::Escape(Translate(tile->Name)) : QString();
    facts = tile ? Translate(tile->Season) : QString();
    // The path tells where a mod's picture for this tile belongs: tiles folder, then season, then
    // sprite name. Without a name there is no such path, so an empty one is passed.
    const bool isNamed = tile && !tile->Name.isEmpty();
    TellPictureHome(isNamed ? QString("%1/%2/%3.png")
                                  .arg(ModFolders::TILES, tile->Season.text(),
                                       Utils::GetTileSpriteName(*tile, 1))  // woods have several looks
                            : QString());
}

void TileEditor::RefreshActions() {
    for (Button* button : {add_, copy_, paste_, remove_}) button->SetVisible(selected() != nullptr);
    // Adding for now is the way to try a tile without a mod, so the button disappears once a mod
    // is selected.
    addOfficial_->SetVisible(selected() && !ModsManager::selectedMod());
    // An empty reason leaves the button usable. CopyTile calls this method again so that pasting
    // becomes possible at once.
    paste_->Refuse(copiedTile_ ? QString() : Translate("info-copy first"));
}

void TileEditor::Edited(const ContentField& field) {
    RecordChange(selected(), {Type().find(field.member)});
}

// The mod stores the terrain under its name and season, without a gap between them.
void TileEditor::Keep(ModBase& mod, const void* record, const std::vector<const Member*>& edited) {
    const Tile& tile = *static_cast<const Tile*>(record);
    const auto* original = static_cast<const Tile*>(OriginalOf(record));
    auto& changes = mod.ModifiedBaseTiles.tiles;
    // For example, name "Forest" and season "Winter" give "ForestWinter". Another way of joining
    // them would miss the entries that mods already hold.
    const QString key = tile.Name.text() + tile.Season.text();
    const auto* before = changes.find(key);
    // Builds on the mod's earlier record if there is one and otherwise on the original. If the mod
    // already changed Manpower and now MPCost is edited, the earlier Manpower is not lost.
    const auto kept = KeptRecord(before ? **before : *original, tile, edited);
    // A tile that is edited back to its original values needs no entry, so the mod's old one goes.
    if (SameStored(*original, *kept)) {
        changes.remove(key);
    } else {
        changes[key] = kept;
    }
}

// --- Creating, copying, adding and removing

void TileEditor::CreateNewTile() {
    const auto tile = std::make_shared<Tile>();
    // The season is half of the key and decides where the list shows the tile, so a new tile
    // starts with a real one.
    tile->Season = Database::seasons.front();
    SelectNew(tile);
}

QString TileEditor::WhyNotToAdd(const Record& record) const {
    const Tile& tile = *static_cast<const Tile*>(record.get());
    if (tile.Type.isEmpty() || tile.FilterType.isEmpty()) return Translate("error-tile issue");
    if (!ModsManager::selectedMod()) return Translate("error-no mod selected");
    // Looks through the tiles that active mods add, not through those of the game. A tile of the
    // game can therefore be added to a mod under its own key, and Add makes a copy for that.
    const bool isTaken = std::ranges::any_of(ModBase::activeMods, [&](const auto& mod) {
        return FirstThat(mod->CustomTiles.ListOfCustomTiles,
                         [&](const Tile& other) { return HasSameKey(other, tile); });
    });
    return isTaken ? Translate("error-tile already exist") : QString();
}

void TileEditor::Add(const Record& record) {
    auto tile = std::static_pointer_cast<Tile>(record);
    if (IsOwn(tile.get())) tile = std::make_shared<Tile>(*tile);  // the game's own record stays as it is
    tile->IsOfficial = false;
    // The selected mod is dereferenced without a check, so WhyNotToAdd must have found no
    // objection before.
    ModsManager::selectedMod()->CustomTiles.ListOfCustomTiles.push_back(tile);
    NoteComingOrGoing(tile);
}

void TileEditor::AddOfficialTile() {
    const std::shared_ptr<Tile> tile = selectedTile();
    // After the first call the tile is in the game's list and counts as own, so a second call
    // can't add it twice.
    if (!tile || IsOwn(tile.get())) return;
    tile->IsOfficial = true;
    GameTiles().push_back(tile);
    NoteComingOrGoing(tile);
}

void TileEditor::CopyTile() {
    // A separate record, so later edits of the selected tile don't alter what will be pasted.
    // There must be a selection here, which is why the button is hidden without one.
    copiedTile_ = std::make_shared<Tile>();
    CopyStored(*selectedTile(), *copiedTile_);
    copiedTile_->IsOfficial = false;
    RefreshActions();
}

void TileEditor::PastTile() {
    const std::shared_ptr<Tile> tile = selectedTile();
    if (!tile || !copiedTile_) return;
    const bool isOwn = IsOwn(tile.get());
    // Taken before the paste overwrites the tile, because a tile of the game gets its fixed
    // members back from this snapshot.
    const Tile before = *tile;
    CopyStored(*copiedTile_, *tile);
    if (isOwn) KeepFixedMembers(tile.get(), &before);
    // The copied record has this flag cleared, so it is set again from where the tile really is.
    tile->IsOfficial = isOwn;
    // A paste may touch many members at once, so the whole modded set is recorded instead of a
    // single field.
    RecordChange(tile, MembersOf(Type(), TileRole::Modded));
    Changed();
    ShowRecord();
}

void TileEditor::RemoveTile() {
    const std::shared_ptr<Tile> tile = selectedTile();
    // DropNew has to come first: a tile that was just created is in no list yet, and dropping it
    // finishes the job.
    if (DropNew() || !tile) return;
    // Shared pointers compare by address, so this removes just the selected record and leaves
    // others with the same key. The count tells whether the tile was in the game's list.
    const bool wasOwn = std::erase(GameTiles(), tile) > 0;
    for (const auto& mod : ModBase::activeMods) std::erase(mod->CustomTiles.ListOfCustomTiles, tile);
    NoteComingOrGoing(tile, !wasOwn);
}

// --- Files

void TileEditor::WriteStores() {
    OfficialTiles::Save();
    ModsManager::SaveTilesAllMods();
}

void TileEditor::ExportCSV() {
    // Exports the tiles of all seasons, whatever the filter and the search show at the moment.
    Export(CSVTables::TILES_FILENAME, CSVTables::Tiles().Export(Utils::GetAllTiles()));
}
