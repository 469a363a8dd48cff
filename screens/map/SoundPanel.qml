import QtQuick
import "../style"

Item {
    id: sound
    required property QtObject panel

    Frame {
        visible: !sound.panel.isBesideMenu || !Desk.isLow
        anchors { right: parent.right; top: parent.top; rightMargin: 12; topMargin: 118 }
        title: qsTr("txt-sound tracks")
        iconName: "sound"
        Column {
            width: 340
            spacing: 6
            Row {
                spacing: Style.gap
                Button { model: sound.panel.previous; iconName: "previous" }
                Button { model: sound.panel.playPause; iconName: sound.panel.playing ? "pause" : "play" }
                Button { model: sound.panel.next; iconName: "next" }
                Button { model: sound.panel.showPlaylist; iconName: "list"; lit: hovered || sound.panel.playlist.visible }
                Item { width: 24; height: 1 }
                Icon { anchors.verticalCenter: parent.verticalCenter; name: "shuffle" }
                Toggle { model: sound.panel.shuffle_toggle }
            }
            RowList {
                visible: sound.panel.playlist.visible
                width: parent.width
                height: Math.min(count, 8) * (rowHeight + spacing)
                model: sound.panel.container
                delegate: Item {
                    id: line
                    required property QtObject row
                    width: ListView.view.width
                    height: ListView.view.rowHeight
                    Button { model: line.row.track; width: parent.width - 34 }
                    Icon {
                        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        visible: line.row.currentlyPlayedImage.visible
                        name: "sound"
                        color: Style.brassHigh
                    }
                }
            }
            Repeater {
                model: [[qsTr("txt-musics volume"), sound.panel.musicVolume_Slider],
                        [qsTr("txt-units volume"), sound.panel.unitVolume_Slider],
                        [qsTr("txt-weather volume"), sound.panel.weatherVolume_Slider],
                        [qsTr("txt-interface"), sound.panel.UIVolume_slider]]
                Row {
                    required property var modelData
                    Label { anchors.verticalCenter: parent.verticalCenter; width: 110; text: parent.modelData[0] }
                    Slider { model: parent.modelData[1]; width: 230 }
                }
            }
        }
    }
}
