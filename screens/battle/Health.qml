import QtQuick
import "../style"

// A unit's health as a bar that one reads from afar, with its number.
Row {
    id: health
    required property QtObject row
    readonly property color tone: row.health < 0.35 ? "#e0603c" : row.health < 0.7 ? "#dbb33f" : "#7fa05a"

    spacing: 5
    Progress { anchors.verticalCenter: parent.verticalCenter; width: 44; share: health.row.health; tone: health.tone }
    Label {
        anchors.verticalCenter: parent.verticalCenter
        model: health.row.HP_text
        kind: "small"
        color: health.row.health < 0.7 ? health.tone : Style.chalk
        wrapMode: Text.NoWrap
    }
}
