/*
 * Dresses the menu with a random video, picture and piece of music from the mods, at the first
 * frame and after each load of the mods. The choice of music depends on the video: if the mods
 * have both, the music waits for VideoPrepared or VideoFailed to tell whether the video brings its
 * own sound. OnFrame passes changes of volume and of the lamp's movement on as signals.
 */
#include "menus/menu_wallpaper.h"

#include "base/log.h"
#include "base/random.h"
#include "core/content/mod_files.h"
#include "core/content/mod_sounds.h"
#include "core/settings/player_settings.h"
#include "host/assets.h"
#include "host/device.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "menus/main_menu.h"
#include "mods/mods_manager.h"
#include "ports/dialogs.h"
#include "view/sound_manager.h"

static const InScene<MenuWallpaper> kMenuWallpaperInScene({Scene::MainMenu},
                                                          {.creation = Creation::Backdrop});

namespace {

template <typename T>
const T& AnyOf(const std::vector<T>& list) {
    // The list must not be empty; each caller checks that first.
    return list[size_t(Random::looks().range(0, int(list.size())))];
}

SoundChannel& Music() {
    return SoundManager::instance->music_Source;
}

void Play(const SoundClip& clip) {
    Music().SetClip(clip);
    Music().Play();
}

}  // namespace

QUrl MenuWallpaper::lamp() const {
    return QUrl::fromLocalFile(Assets::ContentFolder() + "/shaders/Lamp.frag.qsb");
}

void MenuWallpaper::OnFirstFrame() {
    // Remembered before Dress can replace the clip, since PlayRandomModdedMusic later returns to
    // it.
    defaultSoundtrack_ = Music().clip();
    loaded_ = ModsManager::onLoaded += [this] { Dress(); };
    Dress();  // as the last game left the mods
}

void MenuWallpaper::OnDestroy() {
    ModsManager::onLoaded.Remove(loaded_);
}

void MenuWallpaper::OnFrame() {
    const float volume = PlayerSettings::Instance().MusicVolume;
    // The exchange stores the new value and yields the old one, so the signal goes out only on a
    // change.
    if (std::exchange(volume_, volume) != volume) Q_EMIT volumeChanged();
    const MainMenu* menu = MainMenu::instance;
    const bool moves = Device::HasGraphicsCard() && menu && !menu->isCovered();
    if (std::exchange(moves_, moves) != moves) Q_EMIT movesChanged();
}

void MenuWallpaper::Dress() {
    // The video goes first because it lifts the muting, which the music may then impose again.
    ChangeWallpaperVideo();
    ChangeWallpaper();
    PlayRandomModdedMusic(false);
}

// The picture or video begins anew, also when its file was written anew under the old name.
template <typename Medium>
void MenuWallpaper::ShowAnew(Medium& shown, const Medium& next) {
    // Setting the same path again would look like no change to whoever is bound to it, so an empty
    // value is signalled in between.
    shown.clear();
    Q_EMIT dressed();
    shown = next;
    Q_EMIT dressed();
}

void MenuWallpaper::ChangeWallpaperVideo() {
    const auto& videos = ModContent::moddedVideos;
    SetVideoMuted(false);
    ShowAnew(video_, videos.empty() ? QUrl() : QUrl::fromLocalFile(AnyOf(videos).filePath()));
}

void MenuWallpaper::ChangeWallpaper() {
    const auto& wallpapers = ModContent::moddedWallpapers;
    ShowAnew(picture_, wallpapers.empty() ? QString() : AnyOf(wallpapers).filePath());
}

void MenuWallpaper::PictureFailed() {
    const QString file = picture_.section('/', -1);
    Log::Warning("A wallpaper can't be shown: " + picture_);
    Dialogs::ShowMessage(Translate("error-wallpaper") + Markup::Escape(file), 2);
    picture_.clear();
    Q_EMIT dressed();
}

void MenuWallpaper::PlayRandomModdedMusic(bool fromVideoPlayer) {
    if (ModContent::moddedMusics.empty()) {
        // If the menu's own music is already playing it goes on without a restart, as when mods
        // without music are loaded.
        const bool isOwn = Music().clip() == defaultSoundtrack_;
        if (!isOwn || Music().state() == SoundChannel::State::Stopped) Play(defaultSoundtrack_);
    } else if (fromVideoPlayer || ModContent::moddedVideos.empty()) {
        Play(AnyOf(ModContent::moddedMusics));
        SetVideoMuted(true);
    }
}

void MenuWallpaper::VideoPrepared(bool hasSound) {
    if (hasSound) return Music().Stop();
    PlayRandomModdedMusic(true);
}

void MenuWallpaper::VideoFailed(const QString& message) {
    Log::Warning("Video error: " + message);
    Dialogs::ShowMessage(Translate("error-video") + Markup::Escape(message), 2);
    video_.clear();  // the picture below stays
    Q_EMIT dressed();
    // The failed video is still in moddedVideos, so passing false would leave the music of mods
    // waiting for it.
    PlayRandomModdedMusic(true);
}

void MenuWallpaper::SetVideoMuted(bool isMuted) {
    if (std::exchange(isVideoMuted_, isMuted) != isMuted) Q_EMIT volumeChanged();
}
