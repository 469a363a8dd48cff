#include "app/start_panel.h"

#include "host/host.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"

static const InScene<StartPanel> kInScene({Scene::MainMenu});

void StartPanel::OnCreate() {
    Localize(quit_button, "btn-quit");
    quit_button.onClick = [] { Host::Quit(); };
}
