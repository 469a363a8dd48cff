#include "menus/loading_screen.h"

#include "host/scenes.h"

static const InScene<LoadingScreen> kLoadingScreenInScene({Scene::MainMenu, Scene::Game}, {.isHidden = true});
