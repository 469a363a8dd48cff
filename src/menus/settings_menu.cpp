/*
 * Builds the settings screen from the table AllSettings(). FillRows makes the rows anew whenever
 * the page or the search changes, and each row reports back through onChanged or onKeyAsked. A
 * change refreshes all rows, since one setting may alter what another shows. To rebind a key,
 * SetNewKey starts the capture, OnFrame steps it until a key is taken, and KeepKey or closing the
 * screen gives it up.
 */
#include "menus/settings_menu.h"

#include "board/board.h"
#include "board/counters.h"
#include "core/persistence/reason.h"
#include "host/scenes.h"
#include "i18n/key_label.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/menu_entry.h"
#include "menus/settings_device.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "ports/sounds.h"

static const InScene<SettingsMenu> kSettingsMenuInScene({Scene::MainMenu, Scene::Game}, {.isHidden = true});

namespace {

// What a search looks through: the names of page and group, all that the row says, and its key.
QString TextsOf(const SettingsPage& page, const SettingsGroup& group, const Setting& setting) {
    QStringList texts;
    for (const char* key : {page.caption, group.caption, setting.caption, setting.meaning}) {
        texts << Translate(key);
    }
    if (const auto* way = std::get_if<KeySetting>(&setting.way)) {
        texts << KeyLabel(PlayerSettings::Instance().GetKey(way->action));
    }
    // Joined by line breaks, so that no word is found across the end of one text and the start of
    // the next.
    return texts.join('\n');
}

// Borders and counters on the map were drawn by the former settings. The main menu writes the file by itself.
void GoOnWithBattle() {
    Board::instance->DrawBordersOnMap();
    RedrawCounters();
    KeepSettings();
}

// The panel is asked for by a function because the menu doesn't exist yet when this constant is
// made; OnCreate sets the instance.
const MenuEntry kSettingsEntry({.place = 60, .icon = "gear", .caption = "btn-settings", .panel = [] {
                                    return SettingsMenu::instance;
                                }});

}  // namespace

void KeepSettings() {
    try {
        PlayerSettings::Save();
    } catch (const std::exception& error) {
        Dialogs::ShowMessage(ReasonOf(error), 2);
    }
}

void SettingsMenu::OnCreate() {
    instance = this;
    Install(Shell::ShowSettings, [this] { Show(); });
    Localize(search, "inpt-look for setting");
    Localize(reset, "btn-reset all settings");
    Localize(empty, "txt-no setting found");
    Localize(notice, "info-rules of this game");
    reset.SetVisible(Scenes::Active() == Scene::MainMenu);  // a battle keeps its rules
    reset.onClick = [this] { ResetSettingsToDefault(); };
    search.onValueChanged = [this](const QString&) { FillRows(); };
    for (int i = 0; i < int(AllSettings().size()); ++i) {
        const SettingsPage& page = AllSettings()[size_t(i)];
        pages.Add([&](SettingsPageButton& row) {
            row.icon = page.icon;
            Localize(row.button, page.caption);
            // The index is copied, as the loop's own variable is gone by the time of the click.
            row.button.onClick = [this, i] { SelectSettingsCategory(i); };
        });
    }
}

void SettingsMenu::OnShow() {
    MenuPanel::OnShow();
    // Emptied silently, since a notice would fill the rows a second time. The page last looked at
    // stays chosen.
    search.SetValueWithoutNotify({});
    FillRows();
}

void SettingsMenu::OnHide() {
    MenuPanel::OnHide();
    // A capture left running would go on waiting for a key when the screen is opened again.
    capture_.Cancel();
    awaited = QString();
    rows.Clear();
    if (Board::instance) GoOnWithBattle();
}

int SettingsMenu::page() const {
    // Blanks alone are no search, just as FillRows finds no words in them.
    return search.value().trimmed().isEmpty() ? page_ : -1;
}

void SettingsMenu::SelectSettingsCategory(int page) {
    Sounds::PlayUISound("Click");
    page_ = page;
    search.SetValueWithoutNotify({});
    FillRows();
}

void SettingsMenu::FillRows() {
    const QStringList words = search.value().split(' ', Qt::SkipEmptyParts);
    const auto isWanted = [&](const SettingsPage& page, const SettingsGroup& group, const Setting& setting) {
        if (setting.isOffered && !setting.isOffered()) return false;
        // Pages are compared by address, so AllSettings() must return the same table at each call.
        if (words.isEmpty()) return &page == &AllSettings()[size_t(page_)];
        const QString texts = TextsOf(page, group, setting);
        // Every word must occur, but in any order and in any of the texts: "up camera" finds "Move
        // up" in the group "Camera".
        return std::all_of(words.begin(), words.end(), [&](auto& word) { return IsFoundBy(word, texts); });
    };
    rows.Clear();
    notice.SetVisible(false);
    for (const SettingsPage& page : AllSettings()) {
        for (const SettingsGroup& group : page.groups) {
            const char* heading = group.caption;
            for (const Setting& setting : group.settings) {
                if (!isWanted(page, group, setting)) continue;
                if (Board::instance && setting.IsRule()) notice.SetVisible(true);
                rows.Add([&](SettingRow& row) {
                    // The first row shown of a group takes the heading and leaves null for the
                    // others, so a group without finds shows none.
                    row.Offer(setting, std::exchange(heading, nullptr));
                    row.onChanged = [this] { RefreshSettings(); };
                    row.onKeyAsked = [this](const char* action) { SetNewKey(action); };
                });
            }
        }
    }
    empty.SetVisible(rows.size() == 0);
    // The property page has no signal but this one, so it must come after every change of page or
    // search.
    Q_EMIT refilled();
}

void SettingsMenu::RefreshSettings() {
    for (SettingRow& row : rows) row.Refresh();
}

void SettingsMenu::ResetSettingsToDefault() {
    Sounds::PlayUISound("Click");
    Dialogs::ShowConfirmationWindow(Translate("info-confirm reset settings"), [this] {
        PlayerSettings::Reset();
        // Reset changes only the values; the machine follows here, and the rows last.
        SettingsDevice::ApplyAll();
        RefreshSettings();
    });
}

void SettingsMenu::SetNewKey(const char* action) {
    capture_.Begin(action);
    // Keys must be the last page and hold nothing else: std::get throws for any other kind of
    // setting.
    for (const SettingsGroup& group : AllSettings().back().groups) {
        for (const Setting& setting : group.settings) {
            if (std::get<KeySetting>(setting.way).action == QString(action))
                awaited = Translate(setting.caption);
        }
    }
    RefreshSettings();
}

void SettingsMenu::KeepKey() {
    Sounds::PlayUISound("Click");
    capture_.Cancel();
    awaited = QString();
    RefreshSettings();
}

void SettingsMenu::OnFrame() {
    // Everything below waits for the frame in which the capture reports an end.
    if (!capture_.Step()) return;
    Sounds::PlayUISound("Click");
    awaited = QString();
    PlayerSettings::Instance().SetLanguage(PlayerSettings::Instance().Language);  // texts name the keys
    RefreshSettings();
}
