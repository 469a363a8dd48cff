// Videos, pictures and music of mods in the main menu.
#include "core/content/mod_files.h"
#include "core/content/mod_sounds.h"
#include "menu.h"
#include "menus/menu_wallpaper.h"
#include "mods/mods_manager.h"
#include "view/sound_manager.h"

namespace {

class MenuDress : public MenuTest {
  protected:
    MenuDress() {
        Open();
        // Waits for the mods, so that their loading can't change the lists while a test fills them
        // by hand.
        Host::RunUntil([] { return !ModsManager::IsLoading(); });
    }
    ~MenuDress() override {
        // The lists are static and would hand this test's music and videos to the next one.
        ModContent::moddedMusics.clear();
        ModContent::moddedVideos.clear();
    }
    static MenuWallpaper& wallpaper() { return *Scenes::Root().Find<MenuWallpaper>(); }
    static SoundChannel& music() { return SoundManager::instance->music_Source; }
};

}  // namespace

TEST_F(MenuDress, MusicIsThatOfTheVideoOrOfAModOrTheMenusOwn) {
    const SoundClip own = music().clip(), march{"March", "march.ogg", {}};
    EXPECT_TRUE(own);
    ModContent::moddedMusics = {march};
    // Called by hand to make the menu choose again from the changed lists.
    ModsManager::onLoaded();
    EXPECT_EQ(music().clip(), march);

    ModContent::moddedVideos = {QFileInfo("film.mp4")};
    ModContent::moddedMusics.clear();
    ModsManager::onLoaded();
    EXPECT_EQ(music().clip(), own);
    ModContent::moddedMusics = {march};
    ModsManager::onLoaded();
    EXPECT_EQ(music().clip(), own) << "it is not known yet whether the video sounds";
    // The argument tells whether the video has sound. If it has, the music falls silent; if not,
    // the mod's march is played.
    wallpaper().VideoPrepared(true);
    EXPECT_FALSE(music().isPlaying());
    ModsManager::onLoaded();
    wallpaper().VideoPrepared(false);
    EXPECT_EQ(music().clip(), march);
    EXPECT_TRUE(music().isPlaying());

    // The video with sound now goes away while the music is stopped, so the menu's own clip has to
    // be started again and not just chosen.
    ModContent::moddedMusics.clear();
    wallpaper().VideoPrepared(true);
    ModContent::moddedVideos.clear();
    ModsManager::onLoaded();
    EXPECT_EQ(music().clip(), own);
    EXPECT_TRUE(music().isPlaying()) << "the menu isn't silent for ever";
}
