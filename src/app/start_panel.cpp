#include "app/start_panel.h"

#include "i18n/localization_manager.h"

#include <QCoreApplication>

StartPanel::StartPanel() {
    quit_button.SetText(LocalizationManager::Translate("btn-quit"));
    quit_button.onClick = [] { QCoreApplication::quit(); };
}
