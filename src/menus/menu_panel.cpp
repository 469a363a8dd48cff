/*
 * Lets one panel at a time be open, tracked by the main menu where there is one and otherwise by
 * the sheet kept here.
 */
#include "menus/menu_panel.h"

#include "menus/main_menu.h"
#include "ports/shell.h"
#include "ports/sounds.h"

static Handle<MenuPanel> sheet;  // the panel over the menu of a battle

void MenuPanel::GoBack() {
    if (MainMenu::instance) return MainMenu::instance->CloseAllPanel();
    Sounds::PlayUISound("Click");
    if (!HoldsEscape()) Leave();
}

void MenuPanel::OnShow() {
    LockingPanel::OnShow();
    if (MainMenu::instance) return MainMenu::instance->SetPanel(this);
    const Handle<MenuPanel> former = std::exchange(sheet, Handle<MenuPanel>(this));
    // Comes before the install below, because the former panel's OnHide empties CloseSheet.
    if (former && former != this) former->Hide();
    Shell::CloseSheet.install([this] {
        GoBack();
        return true;
    });
}

void MenuPanel::OnHide() {
    LockingPanel::OnHide();
    Shell::CloseSheet.install({});
    // A panel that has already been replaced must not clear its successor.
    if (MainMenu::instance && MainMenu::instance->panel() == this) MainMenu::instance->SetPanel(nullptr);
}
