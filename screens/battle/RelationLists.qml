import QtQuick
import "../style"

// The nations with which a nation is at war, allied or at truce.
Column {
    id: lists
    required property QtObject relations
    property color color: Style.chalk
    property color dim: Style.chalkDim
    signal picked(int place)

    spacing: 8
    Repeater {
        model: [{ name: "atWar", heading: "txt-wars", icon: "sword" },
                { name: "alliances", heading: "txt-alliances", icon: "shield" },
                { name: "truces", heading: "txt-truces", icon: "handshake" }]
        Item {
            required property var modelData
            readonly property QtObject nations: lists.relations[modelData.name]
            visible: nations.count > 0
            width: lists.width
            height: Math.max(20, badges.height)
            Icon { y: 1; name: parent.modelData.icon; size: 17; color: lists.dim }
            Label {
                x: 24
                width: 104
                text: qsTr(parent.modelData.heading)
                kind: "small"; color: lists.dim
                wrapMode: Text.NoWrap; elide: Text.ElideRight
            }
            NationBadges {
                id: badges
                x: 132
                width: parent.width - x
                model: parent.nations
                color: lists.color
                onPicked: place => lists.picked(place)
            }
        }
    }
}
