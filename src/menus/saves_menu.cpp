/*
 * Shows the saves as lines that mix folder headings with files, and loads, renames, deletes or
 * writes them. The folder is polled while a list is open, and each change rebuilds the lines from
 * a fresh listing. The selection is kept as a path, not as a place, so it outlives such a rebuild
 * as long as its file is still there. Buttons get their reasons for refusal anew in each frame,
 * and the actions lean on the same selection and typed name.
 */
#include "menus/saves_menu.h"

#include "base/files.h"
#include "battle/saving.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/reason.h"
#include "core/persistence/save_files.h"
#include "host/controls/tooltip_host.h"
#include "host/desktop.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/menu_entry.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/open_battle.h"
#include "online/client/left_battle.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/shell.h"
#include "ports/sounds.h"
#include "realtime/shared_war.h"
#include "ui/with_click.h"

#include <QDir>

static const InScene<LoadMenu> kInMainMenu({Scene::MainMenu}, {.isHidden = true});
static const InScene<SaveMenu> kInBattle({Scene::Game}, {.isHidden = true});

namespace {

const MenuEntry kLoadSaveEntry({.place = 30, .icon = "folder", .caption = "btn-load save", .panel = [] {
                                    return LoadMenu::instance;
                                }});

constexpr float kSavesPollSeconds = 0.5f;

// In the battle of a room only the master loads: all members play what is loaded there.
bool IsMastersToLoad() {
    return Scenes::Active() == Scene::Game && Peers::IsRealtimeMultiplayer() && !Peers::IsMasterClient();
}

}  // namespace

// --- What both lists do

void SavesMenu::OnCreate() {
    Localize(empty, "txt-no saves");
    Localize(inputField, "inpt-enter new save name");
    Localize(saveButton, "btn-save file");
    Localize(loadButton, "btn-load file");
    Localize(renameButton, "btn-rename file");
    Localize(deleteButton, "btn-delete");
    Localize(browse, "btn-open folder");
    loadButton.onClick = WithClick([this] { Load(); });
    renameButton.onClick = WithClick([this] { RenameSave(); });
    deleteButton.onClick = WithClick([this] { DeleteSave(); });
    browse.onClick = WithClick([] {
        // Before the first save the folder may not exist, and there would be nothing to open.
        QDir().mkpath(SavesFolder());
        Desktop::OpenFolder(SavesFolder());
    });
    saves.fill = [this](SaveRow& row, int place) { ShowLine(row, place); };
    inputField.SetLimit(100);
}

void SavesMenu::OnShow() {
    MenuPanel::OnShow();
    inputField.SetValue({});
    Select({});
    found_.clear();
    RefreshSaveList();
    watch_ = StartRoutine([this]() -> Routine {
        for (;;) {
            co_await RealSeconds(kSavesPollSeconds);
            // The comparison covers the times too, so a save that was overwritten under its old
            // name also counts as a change.
            if (ListSaves() != found_) RefreshSaveList();
        }
    });
}

void SavesMenu::OnHide() {
    MenuPanel::OnHide();
    watch_.Stop();
}

// The selected file stays selected and what was typed stays written.
void SavesMenu::RefreshSaveList() {
    found_ = ListSaves();
    lines_.clear();
    QString folder;
    for (const SavedGame& save : found_) {
        // Relies on the order of ListSaves, where each folder's files lie together. Two saves
        // without a group and one in "Multiplayer" give four lines: save, save, heading, save. The
        // first two get no heading because `folder` starts out empty.
        if (save.folder != folder) lines_.push_back({folder = save.folder, {}});
        lines_.push_back({{}, save});
    }
    saves.SetLength(int(lines_.size()));
    empty.SetVisible(lines_.empty());
    // Has to follow the new listing, as Selected searches found_: a path whose file has gone is
    // dropped here.
    if (!Selected()) selected_.clear();
    RefreshButtons();
    Q_EMIT selectionChanged();
}

void SavesMenu::ShowLine(SaveRow& row, int place) {
    // A line has either a heading or a save; the other half is empty, and the row hides its button
    // for a heading.
    const auto& [heading, save] = lines_[size_t(place)];
    row.button.SetVisible(heading.isEmpty());
    const QString group = heading == "Multiplayer" ? Translate("btn-multiplayer") : heading;
    row.heading = Markup::Escape(LocalizationManager::GetCultureInfo().toUpper(group));
    row.name = Markup::Escape(save.name);
    // The file's note is read when its row is filled, not for the whole list at once.
    row.battle = save.path.isEmpty() ? QString() : Markup::Escape(BattleOf(save.path));
    row.time = ShortMoment(save.time);
    // The path is copied because lines_ is rebuilt at each refresh, which would leave a reference
    // to it dangling.
    row.button.onClick = [this, path = save.path] { SetSaveChoice(path); };
}

// The result points into found_ and holds until the next RefreshSaveList; null when nothing is
// selected or the file is no longer listed.
const SavedGame* SavesMenu::Selected() const {
    const auto save =
        std::find_if(found_.begin(), found_.end(), [&](auto& one) { return one.path == selected_; });
    return save == found_.end() ? nullptr : &*save;
}

int SavesMenu::selectedPlace() const {
    const auto line = std::find_if(lines_.begin(), lines_.end(), [&](const Line& one) {
        // Headings have an empty path too, so without the first test an empty selection would find
        // the first heading.
        return !selected_.isEmpty() && one.save.path == selected_;
    });
    return line == lines_.end() ? -1 : int(line - lines_.begin());
}

void SavesMenu::Select(const QString& path) {
    selected_ = path;
    // Without a selection the field keeps its text; callers that want it empty clear it
    // themselves.
    if (const SavedGame* save = Selected()) inputField.SetValue(save->name);
    RefreshButtons();
    Q_EMIT selectionChanged();
}

void SavesMenu::SetSaveChoice(const QString& path) {
    Sounds::PlayUISound("Click");
    Select(path);
    if (press_.IsSecond()) Load();
}

void SavesMenu::RefreshButtons() {
    const SavedGame* save = Selected();
    const QString reason = save ? QString() : Translate("info-select save first");
    // An empty reason leaves a button usable. With no save selected that is told first, and the
    // rule about the master counts only once there is one.
    loadButton.Refuse(save && IsMastersToLoad() ? Translate("server.problems.host_only_action") : reason);
    deleteButton.Refuse(reason);
    const bool isRenamed = save && !TypedName().isEmpty() && TypedName() != save->name;
    renameButton.Refuse(isRenamed ? QString() : save ? Translate("info-type new name first") : reason);
}

void SavesMenu::OnFrame() {
    // Typing and a change of master don't report here, so the reasons are worked out in each
    // frame.
    RefreshButtons();
    // While a question is open, mouse and keys belong to it and mustn't change the selection it
    // asks about.
    if (Dialogs::IsConfirmationWindowOpen()) return;
    if (Input::WasPressed(KeyCode::Mouse1)) {
        inputField.SetValue({});
        Select({});
    }
    if (Input::WasPressed(KeyCode::Delete) && Selected()) deleteButton.Click();
}

// A save of a room goes on with the other members, unless the player wants to try something alone.
void SavesMenu::Load() {
    // A quick second press gets here without the button, so its refusal is asked again. The file
    // may also have gone since the last poll.
    if (!loadButton.refusal().isEmpty() || !QFileInfo::exists(selected_)) return;
    const QFileInfo save(selected_);
    const auto note = FileNote::Read(selected_);
    // The question makes sense only for a room's save opened outside a room; whatever else there
    // is opens directly.
    if (!note || !note->isOfRoom || Peers::IsRealtimeMultiplayer()) return OpenSave(save);
    // Another save may hold the same game, such as the one with which the player left.
    const bool isOlder = note->reached < SharedWar::FindReached(note->war);
    Dialogs::ShowConfirmationWindow(Translate("confirmation.goOnWithFriends"), [war = note->war, isOlder] {
        const QString news = isOlder ? "info-newest save chosen" : QString();
        // With the multiplayer menu at hand the war goes on there at once. Otherwise the war and
        // the news are left in LeftBattle before the battle is left, as this menu can't show them
        // afterwards.
        if (MultiplayerMenuManager::Instance) {
            if (!news.isEmpty()) Dialogs::ShowMessage(Translate(news), Dialogs::kUntilRead);
            return MultiplayerMenuManager::Instance->GoOnWithFriends(war);
        }
        LeftBattle::last().war = war;
        LeftBattle::last().newsOfTurn = news;
        Shell::LeaveBattle();
    });
    Dialogs::ActOnNo([save] { OpenSave(save); });
}

void SavesMenu::RenameSave() {
    const SavedGame* save = Selected();
    if (!save || TypedName().isEmpty()) return;
    // The file stays in its folder. SafeName may change what was typed, so the path made here is
    // the one to select later.
    const QString renamed =
        QFileInfo(save->path).path() + '/' + Files::SafeName(TypedName()) + GameData::EXTENSION_NAME;
    QFile file(save->path);
    if (!file.rename(renamed)) {  // asked only now: a new letter case alone takes nobody's name
        const bool isTaken = QFileInfo::exists(renamed);
        return Dialogs::ShowMessage(
            isTaken ? Translate("error-save name taken") : Markup::Escape(file.errorString()), 2);
    }
    // The list comes first: Select looks the new path up in found_ and would find nothing in the
    // old one.
    RefreshSaveList();
    Select(renamed);
    TooltipHost::Dismiss();  // the grey button would tell what it lacks, as if it had failed
}

void SavesMenu::DeleteSave() {
    Dialogs::AskToDestroy(Translate("txt-file deletion confirmation"), [this] { ConfirmSaveDeletion(); });
}

void SavesMenu::ConfirmSaveDeletion() {
    // Asked again because a poll may have dropped the selection while the question was open.
    if (!Selected()) return;
    QFile file(selected_);
    // A file that is already gone counts as deleted and brings no message.
    if (file.exists() && !file.remove()) Dialogs::ShowMessage(Markup::Escape(file.errorString()), 2);
    inputField.SetValue({});
    Select({});
    RefreshSaveList();
}

// --- The main menu's: the name is there to be changed only

void LoadMenu::OnCreate() {
    instance = this;
    SavesMenu::OnCreate();
    saveButton.SetVisible(false);
    inputField.onSubmit = [this](const QString&) { renameButton.Click(); };
}

void LoadMenu::RefreshButtons() {
    SavesMenu::RefreshButtons();
    // Needs the base's result, so it runs second: the name can be typed only where the save could
    // be loaded.
    inputField.Refuse(loadButton.refusal());
}

// --- The battle's

void SaveMenu::OnCreate() {
    instance = this;
    Install(Shell::ShowSaves, [this] { Show(); });
    SavesMenu::OnCreate();
    saveButton.onClick = WithClick([this] { Save(); });
    inputField.onSubmit = [this](const QString&) { saveButton.Click(); };
}

void SaveMenu::RefreshButtons() {
    // The base leaves saveButton alone. Saving needs no selection, just a name.
    SavesMenu::RefreshButtons();
    saveButton.Refuse(TypedName().isEmpty() ? Translate("info-type new name first") : QString());
}

void SaveMenu::Save() {
    const QString name = TypedName();
    if (name.isEmpty()) return;
    // Asks for the very path that this game and name lead to, so a selected file elsewhere brings
    // no question.
    if (!QFileInfo::exists(Utils::PathOfSave(GameData::Instance(), name))) return SaveAs(name);
    Dialogs::AskToDestroy(Translate("txt-file replacement confirmation"), [this, name] { SaveAs(name); });
}

void SaveMenu::SaveAs(const QString& name) {
    try {
        SaveBattle(name);
    } catch (const std::exception& error) {
        // Returning here keeps the typed name and the selection, so the player can try again.
        return Dialogs::ShowMessage(Translate("error-game not saved") + '\n' + ReasonOf(error),
                                    Dialogs::kUntilRead);
    }
    inputField.SetValue({});
    Select({});
    RefreshSaveList();
    TooltipHost::Dismiss();  // as in RenameSave
}
