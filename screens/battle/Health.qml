import QtQuick
import "../style"

// A unit's health as a bar that can be read from afar, with its number beside it, or on it where there is room.
Item {
    id: health
    required property QtObject row
    property bool isLarge
    readonly property color tone: row.health > 0.6 ? "#5c8a4a" : row.health > 0.3 ? "#b08a35" : Style.signal

    implicitWidth: isLarge ? 140 : bar.width + 5 + number.width
    implicitHeight: isLarge ? 20 : number.height
    Progress {
        id: bar
        anchors.verticalCenter: parent.verticalCenter
        width: health.isLarge ? parent.width : 44
        height: health.isLarge ? parent.height : implicitHeight
        share: health.row.health
        tone: health.tone
    }
    Label {
        id: number
        x: health.isLarge ? (health.width - width) / 2 : bar.width + 5
        anchors.verticalCenter: parent.verticalCenter
        model: health.row.HP_text
        kind: "small"
        weight: health.isLarge ? Font.Bold : Font.Normal
        color: health.isLarge || health.row.health > 0.6 ? Style.chalk : Qt.lighter(health.tone, 1.35)
        wrapMode: Text.NoWrap
    }
}
