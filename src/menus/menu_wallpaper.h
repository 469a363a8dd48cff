// What lies under the main menu and what is heard there: a map of the war at dusk and its music, or the
// videos, pictures and music of mods. The dusk's life stands in the screen's file and in the shaders;
// `./dev wallpaper` draws its map anew.
#pragma once

#include "host/component.h"
#include "host/sound_channel.h"

#include <QUrl>

class MenuWallpaper : public Component {
    Q_OBJECT
    Q_PROPERTY(QUrl dusk READ dusk CONSTANT)
    Q_PROPERTY(QUrl clouds READ clouds CONSTANT)
    // Of mods; empty for none
    Q_PROPERTY(QString picture MEMBER picture_ NOTIFY dressed)
    Q_PROPERTY(QUrl video MEMBER video_ NOTIFY dressed)
    Q_PROPERTY(float videoVolume READ videoVolume NOTIFY volumeChanged)

  public:
    QUrl dusk() const;
    QUrl clouds() const;
    float videoVolume() const { return isVideoMuted_ ? 0 : volume_; }

    void ChangeWallpaperVideo();
    void ChangeWallpaper();
    // Music of the mods, or the menu's own. A video with a sound of its own comes first: until it is ready
    // nothing changes.
    void PlayRandomModdedMusic(bool fromVideoPlayer);
    Q_INVOKABLE void VideoPrepared(bool hasSound);
    Q_INVOKABLE void VideoFailed(const QString& message);

  Q_SIGNALS:
    void dressed();
    void volumeChanged();

  protected:
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

  private:
    void Dress();
    void SetVideoMuted(bool isMuted);

    QString picture_;
    QUrl video_;
    SoundClip defaultSoundtrack_;
    float volume_ = 0;
    bool isVideoMuted_ = false;
    int loaded_ = 0;  // hears of each load of the mods
};
