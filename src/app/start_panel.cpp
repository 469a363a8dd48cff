#include "app/start_panel.h"

#include "host/host.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"

static const InScene<StartPanel> kInScene({Scene::MainMenu});

void StartPanel::OnCreate() {
    quit_button.SetText(LocalizationManager::Translate("btn-quit"));
    quit_button.onClick = [] { Host::Quit(); };
}
