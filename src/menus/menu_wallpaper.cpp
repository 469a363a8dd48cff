#include "menus/menu_wallpaper.h"

#include "host/assets.h"
#include "host/scenes.h"

static const InScene<MenuWallpaper> kInScene({Scene::MainMenu}, {.creation = -60});

static QUrl Shader(const char* name) {
    return QUrl::fromLocalFile(Assets::ContentFolder() + "/shaders/" + name + ".frag.qsb");
}

QUrl MenuWallpaper::dusk() const {
    return Shader("Dusk");
}

QUrl MenuWallpaper::clouds() const {
    return Shader("ProceduralCloudOverlay");
}
