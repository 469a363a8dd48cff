import QtQuick
import "../style"

// Flags with their countries' names, in as many lines as they need.
Flow {
    id: badges
    property alias model: nations.model
    property color color: Style.chalk
    property bool areNamed: true
    signal picked(int place)

    spacing: 12
    Repeater {
        id: nations
        Row {
            id: badge
            required property QtObject row
            spacing: 6
            Picture {
                anchors.verticalCenter: parent.verticalCenter
                model: badge.row.flag
                height: badges.areNamed ? 14 : 20
                TapHandler { onTapped: badges.picked(badge.row.place) }
            }
            Label {
                visible: badges.areNamed
                text: badge.row.country.text
                kind: "small"; color: badges.color
                wrapMode: Text.NoWrap
                TapHandler { onTapped: badges.picked(badge.row.place) }
            }
        }
    }
}
