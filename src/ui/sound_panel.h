// The sound panel of the battle: the player's four volumes and the music with its list of tracks.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class TrackRow : public QObject {
    Q_OBJECT
    CONTROL(Button, track)
    CONTROL(Control, currentlyPlayedImage)
};

class SoundPanel : public Component {
    Q_OBJECT
    CONTROL(Slider, unitVolume_Slider)
    CONTROL(Slider, weatherVolume_Slider)
    CONTROL(Slider, musicVolume_Slider)
    CONTROL(Slider, UIVolume_slider)
    CONTROL(Button, previous)
    CONTROL(Button, playPause)
    CONTROL(Button, next)
    CONTROL(Button, showPlaylist)
    CONTROL(Toggle, shuffle_toggle)
    CONTROL(Control, playlist)
    CONTROL_ROWS(TrackRow, container)
    Q_PROPERTY(bool playing READ playing NOTIFY musicChanged)
    Q_PROPERTY(bool isBesideMenu MEMBER isBesideMenu NOTIFY shownChanged)

  public:
    bool isBesideMenu = false;  // the panel stands beside the game's menu, where there is room for both

    void OnClick_ShowHidePlaylist();
    void RefreshPlayingIcon();
    bool playing() const;

  Q_SIGNALS:
    void musicChanged();

  protected:
    void OnCreate() override;
    void OnFrame() override { ShowVolumes(); }  // the settings may be open above this panel and change them

  private:
    void SetUpVolumes();
    void ShowVolumes();
    void SetUpMusic();
};
