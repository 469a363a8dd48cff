/*
 * Fills the menu's rows from the forms that MenuEntry has gathered and keeps track of the section
 * and the panel that are open. PickSection builds the rows, and CloseAllPanel builds them again,
 * so that each entry is asked anew whether it is offered. Panels report themselves through
 * SetPanel, and OnFrame hands Escape to the uppermost layer.
 */
#include "menus/main_menu.h"

#include "host/device.h"
#include "host/host.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "menus/settings_menu.h"
#include "menus/start_up.h"
#include "ports/sounds.h"
#include "ui/dialogs.h"
#include "ui/localization_ui.h"
#include "ui/with_click.h"

// Created before all components that read settings or catalogues
static const InScene<MainMenu> kMainMenuInScene({Scene::MainMenu}, {.creation = Creation::MainMenu});

namespace {

bool IsOffered(const MenuEntry::Form& form) {
    return !form.isOffered || form.isOffered();
}

// An entry that leads to others, if there are any.
MenuEntry SectionOf(MenuSection section, MenuEntry::Form form) {
    form.press = [section] { MainMenu::instance->PickSection(section); };
    form.isOffered = [section] {
        // Asked whenever the menu is filled, so it also sees entries registered by other sources.
        // The leading entry must lie outside the section it opens, or IsOffered would call itself
        // without end.
        return std::ranges::any_of(MenuEntry::all(), [section](const MenuEntry::Form& one) {
            return one.section == section && IsOffered(one);
        });
    };
    return MenuEntry(std::move(form));
}

// The constructors register the forms; the array itself is not read. The gaps leave room for other
// entries: the mods at 50 come between the editors at 40 and the help at 70.
const MenuEntry kEntries[] = {
    SectionOf(MenuSection::Play, {.place = 20, .icon = "play", .caption = "btn-play"}),
    SectionOf(MenuSection::Editors, {.place = 40, .icon = "pen", .caption = "btn-editors"}),
    SectionOf(MenuSection::Help, {.place = 70, .icon = "book", .caption = "btn-help"}),
    SectionOf(MenuSection::Community, {.place = 80, .icon = "people", .caption = "btn-community"}),
    MenuEntry(
        {.place = 100, .icon = "close", .caption = "btn-quit", .press = [] { MainMenu::instance->Quit(); }}),
};

}  // namespace

void MenuRow::Offer(const MenuEntry::Form& form) {
    // Points into the list of MenuEntry, so that list must not change while rows are in use.
    form_ = &form;
    Localize(entry, form.caption);
    if (*form.tooltip) LocalizeTooltip(entry, form.tooltip);
    ShowNote();
    if (form.panel || form.press) {
        // Where a form has both, the press wins over the panel.
        entry.onClick = WithClick([&form] { form.press ? form.press() : form.panel()->Show(); });
    } else {
        Localize(note, "txt-wip");
        entry.SetInteractable(false);
    }
}

void MenuRow::ShowNote() {
    // This runs again after a change of language, when the entry may no longer be offered and its
    // note no longer apply.
    if (form_->note && IsOffered(*form_)) note = Markup::Escape(form_->note());
}

void MainMenu::OnCreate() {
    instance = this;
    gameVersion_text = "v " + Device::ProgramVersion();
    Localize(back, "btn-back");
    back.onClick = WithClick([this] { PickSection(MenuSection::Menu); });
    problem = Markup::Escape(StartUp().join('\n'));
}

void MainMenu::OnFirstFrame() {
    PickSection(MenuSection::Menu);
}

void MainMenu::OnQuit() {
    KeepSettings();
}

void MainMenu::PickSection(MenuSection section) {
    section_ = section;
    back.SetVisible(section != MenuSection::Menu);
    entries.Clear();
    for (const MenuEntry::Form& form : MenuEntry::all()) {
        if (form.section != section || !IsOffered(form)) continue;
        entries.Add([&](MenuRow& row) { row.Offer(form); });
    }
}

void MainMenu::CheckContinueButton() {
    PickSection(section_);
}

void MainMenu::SetPanel(MenuPanel* panel) {
    // Stored before the former panel is hidden: the former's OnHide then finds another panel here
    // and doesn't reset it to null.
    const Handle<MenuPanel> former = std::exchange(panel_, Handle<MenuPanel>(panel));
    if (former && panel && former != panel) former->Hide();
    if (auto* languages = Scenes::Root().Find<LocalizationUI>()) languages->SetShown(!panel);
    Q_EMIT panelChanged();
}

void MainMenu::CloseAllPanel() {
    Sounds::PlayUISound("Click");
    if (panel_ && !panel_->HoldsEscape()) panel_->Leave();
    KeepSettings();
    CheckContinueButton();
}

void MainMenu::OnFrame() {
    if (language_.IsNew(LocalizationManager::CurrentLanguage())) {
        for (MenuRow& row : entries) row.ShowNote();
    }
    // One press closes one layer: an open panel first, then the list of languages, then the
    // section. A dialog that hears keys keeps them all from the menu.
    if (Dialog::HearKeys() || !Input::WasPressed(KeyCode::Escape)) return;
    if (panel_) {
        CloseAllPanel();
    } else if (auto* picker = Scenes::Root().Find<LocalizationUI>(); picker && picker->IsListOpen()) {
        picker->ManageLanguagesPanel();
    } else if (back.visible()) {
        back.Click();
    }
}

void MainMenu::Quit() {
    Host::Quit();
}
