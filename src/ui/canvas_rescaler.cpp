/*
 * Passes the player's interface scale on to the screen, at the component's first frame and
 * whenever a caller asks for it.
 */
#include "ui/canvas_rescaler.h"

#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "ports/screens.h"

static const InScene<CanvasRescaler> kCanvasRescalerInScene({Scene::MainMenu, Scene::Game, Scene::MapEditor},
                                                            {.creation = Creation::Desk});

void CanvasRescaler::RescaleCanvases() {
    Screens::SetScale(PlayerSettings::Instance().UIScale);
}
