#include "menus/loading_screen.h"

#include "host/scenes.h"

static const InScene<LoadingScreen> kInScene({Scene::MainMenu, Scene::Game}, {.isHidden = true});
