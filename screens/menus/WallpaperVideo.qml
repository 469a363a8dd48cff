import QtQuick
import QtMultimedia

// A video of a mod under the main menu, again and again.
Item {
    id: video
    property QtObject panel
    readonly property bool covers: player.playbackState === MediaPlayer.PlayingState && player.position > 0

    MediaPlayer {
        id: player
        source: video.panel ? video.panel.video : ""
        loops: MediaPlayer.Infinite
        audioOutput: devices.audioOutputs.length > 0 ? sound : null
        videoOutput: output
        onMediaStatusChanged: {
            if (mediaStatus === MediaPlayer.EndOfMedia) return play()  // some players know no loops
            if (mediaStatus !== MediaPlayer.LoadedMedia || playbackState === MediaPlayer.PlayingState) return
            video.panel.VideoPrepared(hasAudio)
            play()
        }
        onErrorOccurred: (error, message) => video.panel.VideoFailed(message)
    }
    MediaDevices { id: devices }
    AudioOutput { id: sound; volume: video.panel ? video.panel.videoVolume : 0 }
    VideoOutput { id: output; anchors.fill: parent; fillMode: VideoOutput.PreserveAspectCrop }
}
