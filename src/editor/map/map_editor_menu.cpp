/*
 * Shows the maps in a list, keeps one of them chosen, and passes it to MapFiles to be opened, or
 * deletes it, or starts a new map from a name and two sizes. The choice lives in selectedMap_,
 * which changes only through Choose, so that the marked row, the label and the sheet follow
 * together. While the panel is shown, one routine watches the folder and rebuilds the list, and
 * another loads the sheet after a short wait; both stop when it hides. OnFrame works out anew what
 * each button refuses, and NewMap relies on that check.
 */
#include "editor/map/map_editor_menu.h"

#include "base/files.h"
#include "base/log.h"
#include "core/content/mod_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/reason.h"
#include "core/persistence/save_files.h"
#include "core/persistence/scenario_files.h"
#include "editor/map/map_files.h"
#include "editor/map/unsaved_work.h"
#include "host/desktop.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/file_order.h"
#include "menus/folder_watch.h"
#include "menus/menu_entry.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

#include <QDir>

static const InScene<MapEditorMenu> kMapEditorMenuInScene({Scene::MainMenu}, {.isHidden = true});
// The panel is given as a function, because this entry is made at program start, before the menu
// exists.
static const MenuEntry kMapEditorEntry(
    {.section = MenuSection::Editors, .place = 10, .icon = "map", .caption = "btn-map editor", .panel = [] {
         return MapEditorMenu::instance;
     }});

namespace {

constexpr float kUntilPicture = 0.2f;  // seconds after a press, which may be the first half of a double click
constexpr float kPollSeconds = 0.5f;

// Takes the author's title if there is one, else a name made from the file's. That one loses its
// last dot with what follows, then its underscores: "my_map" becomes "mymap".
QString MapNameOf(const QFileInfo& file) {
    QString name = Utils::AuthorsTitle(file);
    if (name.isEmpty()) {
        name = LocalizedScenario(file);
        if (name.endsWith(GameData::EXTENSION_NAME)) name = name.section('.', 0, -2);
        if (file.fileName().startsWith(name)) name.remove('.');  // not from the date of a generated war
        name.remove('_');
    }
    const QString path = file.filePath();
    // The folder decides whether the side is added, and the words are sought in the whole path,
    // not only in the last folder.
    if (path.contains("Maps") || path.contains("Standalone Scenarios")) return name;
    return name + " - " + SideOf(file);
}

// Tells of the copy that an earlier run has left, with a link to it.
QString TellOfUnsavedWork() {
    const std::optional<QFileInfo> copy = UnsavedWork::FindCopy();
    if (!copy) return Translate("txt-no selected map");
    // The title is escaped because it goes into markup: a "<" in it would otherwise be read as the
    // start of a tag.
    const QString name = "<link=copy><u>" + Markup::Escape(MapNameOf(*copy)) + "</u></link>";
    return Translate("info-unsaved map kept").replace("{0}", name);
}

}  // namespace

void MapEditorMenu::OnCreate() {
    instance = this;
    searchInputfield.onValueChanged = [this](const QString&) { RefreshListOfMaps(); };
    // Looks for the copy again at the press. If it has gone since the label was written, Choose
    // gets nothing and the label returns to its plain text.
    selectedMap_name.onLink = [this](const QString&) { Choose(UnsavedWork::FindCopy()); };
    Localize(browse, "btn-import");
    LocalizeTooltip(browse, "tooltip-import map");
    browse.onClick = WithClick([this] { BrowseMaps(); });
    Localize(modify_button, "btn-edit scenario");
    modify_button.onClick = WithClick([this] { ModifyMap(); });
    Localize(delete_Button, "btn-delete");
    delete_Button.onClick = WithClick([this] { DeleteMap(); });
    Localize(newMap_button, "btn-new map");
    newMap_button.onClick = WithClick([this] { NewMap(); });
    Localize(mapName_inputfield, "inpt-give map name");
    mapName_inputfield.SetLimit(100);
    Localize(inputX, "inpt-hex width");
    Localize(inputY, "inpt-hex height");
    for (NumberField* field : {&inputX, &inputY}) {
        // The filter and the limit of four signs act while typing, but still let 0 or too large a
        // number through; SizeProblem catches those.
        field->filter = TextField::WholeNumber;
        field->SetLimit(4);
        field->SetRange(1, MapFiles::kMostSide);
    }
    sheet.Clear();
}

void MapEditorMenu::OnShow() {
    MenuPanel::OnShow();
    // An earlier session's map must be forgotten here: MapFiles::ReplaceWithConsent overwrites
    // EditedMap::selectedMap without asking, so an import of the same name would replace that map
    // unasked.
    EditedMap::mapName.clear();
    EditedMap::selectedMap.reset();
    Choose({});
    watching_ = StartRoutine(CR_CheckFiles());
}

void MapEditorMenu::OnHide() {
    MenuPanel::OnHide();
    watching_.Stop();
    // Without this a press made just before closing would still load its sheet into the hidden
    // panel.
    showing_.Stop();
    for (TextField* field : std::initializer_list<TextField*>{&mapName_inputfield, &inputX, &inputY})
        field->SetValue({});
}

Routine MapEditorMenu::CR_CheckFiles() {
    FolderWatch folder(Utils::MapsFolder());
    // The loop has no end of its own and runs until OnHide stops it. The first pass alone scrolls
    // to the latest map, so a later change in the folder doesn't pull the author away from his
    // place.
    for (bool isOpening = true;; isOpening = false) {
        if (folder.HasChanged()) RefreshListOfMaps();
        if (isOpening) {
            co_await NextFrame();  // now the list has its rows
            LeadToLatestMap();
        }
        co_await RealSeconds(kPollSeconds);
    }
}

// Scrolls to the author's latest map: his own maps stand below all scenarios, and he may work on one for
// weeks.
void MapEditorMenu::LeadToLatestMap() {
    const QStringList saves{QString("*") + GameData::EXTENSION_NAME};
    // QDir::Time puts the newest file first, so front() is the latest map; the check in the loop
    // keeps it from being asked of an empty list. If the search hides that map, no row matches and
    // the list stays where it is.
    const QFileInfoList own = QDir(Utils::MapsFolder()).entryInfoList(saves, QDir::Files, QDir::Time);
    for (const ScenarioRow& row : maps) {
        if (!own.isEmpty() && row.file == own.front()) return maps.ScrollTo(maps.IndexOf(row));
    }
}

void MapEditorMenu::RefreshListOfMaps() {
    maps.Clear();
    std::vector<QFileInfo> files = Utils::GetAllCustomUserMadeMaps();
    // Sorting and headings use the same GroupOf, which keeps the rows of a group together under
    // one heading.
    SortByTitle(files.begin(), files.end(), GroupOf, MapNameOf);
    AddScenarios(maps, files,
                 {.search = searchInputfield.value().trimmed(),
                  .heading = GroupOf,
                  .title = MapNameOf,
                  .choose = [this](const QFileInfo& file) { MapChoice(file); }});
    for (ScenarioRow& row : maps) {
        row.wonAllies.SetVisible(false);
        row.wonAxis.SetVisible(false);
    }
    // All rows are new, so the chosen one has to be marked again.
    MarkChosen(maps, selectedMap_);
}

void MapEditorMenu::Choose(std::optional<QFileInfo> file) {
    selectedMap_ = std::move(file);
    MarkChosen(maps, selectedMap_);
    selectedMap_name = selectedMap_ ? Translate("txt-selected map") + Markup::Escape(MapNameOf(*selectedMap_))
                                    : TellOfUnsavedWork();
    // The pending routine is stopped before another starts. Otherwise two quick choices would both
    // load, and the sheet could end with the wrong map.
    showing_.Stop();
    if (selectedMap_) {
        showing_ = StartRoutine(CR_ShowMap(*selectedMap_));
    } else {
        sheet.Clear();
    }
}

// The file is taken by value, because the routine goes on after its caller has returned and a
// reference would then dangle.
Routine MapEditorMenu::CR_ShowMap(QFileInfo file) {
    co_await RealSeconds(kUntilPicture);
    // If the file can't be loaded, the sheet is emptied but the choice stays.
    sheet.Load(file) ? MarkChosen(maps, selectedMap_) : sheet.Clear();
}

void MapEditorMenu::MapChoice(const QFileInfo& file) {
    Sounds::PlayUISound("Click");
    // Comes before the test for a second press, since ModifyMap opens whatever selectedMap_ holds.
    Choose(file);
    if (press_.IsSecond()) ModifyMap();
}

void MapEditorMenu::ModifyMap() {
    if (selectedMap_) MapFiles::Open(*selectedMap_);
}

QString MapEditorMenu::SizeProblem(const NumberField& field) const {
    // A text that is no number counts as 0 and so falls outside the range. An empty field is no
    // problem here; OnFrame's hasSize deals with it.
    const double number = field.number().value_or(0);
    if (field.value().isEmpty() || (number >= 1 && number <= MapFiles::kMostSide)) return {};
    return Translate("error-whole number")
        .replace("{0}", "1")
        .replace("{1}", QString::number(MapFiles::kMostSide));
}

void MapEditorMenu::OnFrame() {
    const QString unchosen = selectedMap_ ? QString() : Translate("txt-no selected map");
    modify_button.Refuse(unchosen);
    const bool isPackaged = selectedMap_ && MapFiles::IsPackaged(*selectedMap_);
    // A packaged map can be opened but not deleted. Where no map is chosen, both buttons give the
    // same reason.
    delete_Button.Refuse(isPackaged ? Translate("info-packaged map") : unchosen);
    inputX.SetProblem(SizeProblem(inputX));
    inputY.SetProblem(SizeProblem(inputY));
    const bool hasSize = !inputX.value().isEmpty() && !inputY.value().isEmpty() &&
                         inputX.problem().isEmpty() && inputY.problem().isEmpty();
    const QString nameProblem = MapFiles::NameProblem(mapName_inputfield.value());
    // An empty name isn't shown as an error in the field, though the button below still refuses
    // it.
    mapName_inputfield.SetProblem(mapName_inputfield.value().isEmpty() ? QString() : nameProblem);
    // The name's problem goes first: with both name and sizes missing, the button speaks of the
    // name, and of the sizes once the name is good.
    newMap_button.Refuse(nameProblem.isEmpty() && !hasSize ? Translate("error-wrong map size") : nameProblem);
}

void MapEditorMenu::NewMap() {
    const QString name = mapName_inputfield.value().trimmed();
    // Both numbers must be present, as dereferencing an empty optional is undefined. The button is
    // refused until OnFrame has found both in range; any other caller has to make sure of it.
    MapFiles::OpenNew(name, int(*inputX.number()), int(*inputY.number()));
}

void MapEditorMenu::DeleteMap() {
    Dialogs::AskToDestroy(Translate("info-map deletion confirmation"), [this] { ConfirmDeleteMap(); });
}

void MapEditorMenu::ConfirmDeleteMap() {
    // Checked again, because the answer comes later than the question.
    if (!selectedMap_ || MapFiles::IsPackaged(*selectedMap_)) return;
    QFile file(selectedMap_->filePath());
    // A file that is already gone counts as deleted. If the removal fails, the choice and the list
    // stay as they are.
    if (file.exists() && !file.remove()) return Dialogs::ShowMessage(Markup::Escape(file.errorString()), 2);
    std::erase(ModContent::moddedMaps, *selectedMap_);
    Choose({});
    RefreshListOfMaps();
}

void MapEditorMenu::BrowseMaps() {
    Desktop::FileQuestion question;
    question.title = "Select Map File";
    question.confirm = "Import";
    question.kind = Translate("txt-tag maps");
    question.endings = QStringList{GameData::EXTENSION_NAME};
    question.folder = Files::DataFolder();  // saved games lie there too
    // The answer may come after the menu has gone, so the callback holds a Handle and tests it. An
    // empty path means that no file was picked.
    Desktop::AskForFile(question, [self = Handle<MapEditorMenu>(this)](const QString& path) {
        if (self && !path.isEmpty()) self->Import(path);
    });
}

void MapEditorMenu::Import(const QString& path) {
    const QString target = Utils::MapsFolder() + '/' + Files::SafeName(QFileInfo(path).fileName());
    // A file picked from the maps folder itself may already be the target, and there is nothing to
    // copy then.
    if (QFileInfo(path) == QFileInfo(target)) return;
    MapFiles::ReplaceWithConsent(QFileInfo(target), [self = Handle<MapEditorMenu>(this), path, target] {
        try {
            // Reading comes before writing: if it throws, an existing map at the target is still
            // untouched. The game that was read is dropped, and the file is copied as it is.
            Utils::ReadGame(path);  // fails if the file holds no game
            Files::Write(target, Files::Read(path));
        } catch (const std::exception& error) {
            return Dialogs::ShowMessage(Translate("error-map not opened") + '\n' + ReasonOf(error),
                                        Dialogs::kUntilRead);
        }
        Log::Info("Imported map to: " + target);
        // The copy is finished even if the menu has gone; only the list is left alone then.
        if (!self) return;
        // An old search could hide the new map. The list is rebuilt before the choice, so that
        // there is a row to mark.
        self->searchInputfield.SetValue({});
        self->RefreshListOfMaps();
        self->Choose(QFileInfo(target));
    });
}
