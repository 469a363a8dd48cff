// What lies under the main menu and what is heard there: the staff map under its lamp and the menu's music,
// or the videos, pictures and music of mods.
#pragma once

#include "host/component.h"
#include "host/sound_channel.h"

#include <QUrl>

class MenuWallpaper : public Component {
    Q_OBJECT
    Q_PROPERTY(QUrl lamp READ lamp CONSTANT)
    Q_PROPERTY(bool moves MEMBER moves_ NOTIFY movesChanged)  // the light of the lamp, unless power is saved
    // Of mods; empty for none
    Q_PROPERTY(QString picture MEMBER picture_ NOTIFY dressed)
    Q_PROPERTY(QUrl video MEMBER video_ NOTIFY dressed)
    Q_PROPERTY(float videoVolume READ videoVolume NOTIFY volumeChanged)

  public:
    QUrl lamp() const;
    float videoVolume() const { return isVideoMuted_ ? 0 : volume_; }

    void ChangeWallpaperVideo();
    void ChangeWallpaper();
    // Music of the mods, or the menu's own. A video with a sound of its own comes first: until it is ready
    // nothing changes.
    void PlayRandomModdedMusic(bool fromVideoPlayer);
    Q_INVOKABLE void VideoPrepared(bool hasSound);
    Q_INVOKABLE void VideoFailed(const QString& message);
    Q_INVOKABLE void PictureFailed();

  Q_SIGNALS:
    void dressed();
    void volumeChanged();
    void movesChanged();

  protected:
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

  private:
    void Dress();
    template <typename Medium>
    void ShowAnew(Medium& shown, const Medium& next);
    void SetVideoMuted(bool isMuted);

    QString picture_;
    QUrl video_;
    SoundClip defaultSoundtrack_;
    float volume_ = 0;
    bool moves_ = false;
    bool isVideoMuted_ = false;
    int loaded_ = 0;  // hears of each load of the mods
};
