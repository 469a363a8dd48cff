/*
 * Registers the loading screen, hidden, in both scenes and lets the shell open a first battle by
 * file name.
 */
#include "menus/loading_screen.h"

#include "host/scenes.h"
#include "menus/open_battle.h"
#include "ports/shell.h"

static const InScene<LoadingScreen> kLoadingScreenInScene({Scene::MainMenu, Scene::Game}, {.isHidden = true});

void LoadingScreen::OnCreate() {
    instance = this;
    Install(Shell::OpenFirstBattle, [](const QString& file) { OpenFirstBattle(QFileInfo(file)); });
}
