#include "menus/menu_panel.h"

#include "menus/main_menu.h"

void MenuPanel::GoBack() {
    MainMenu::instance->CloseAllPanel();
}

void MenuPanel::OnShow() {
    if (MainMenu::instance) MainMenu::instance->SetPanel(this);
}

void MenuPanel::OnHide() {
    if (MainMenu::instance && MainMenu::instance->panel() == this) MainMenu::instance->SetPanel(nullptr);
}
