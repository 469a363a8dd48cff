import QtQuick
import "../style"

// A large entry of the main menu, written straight on the map.
Button {
    id: button
    property string note
    property int size: 26
    required property real room  // for long captions, and for the light behind all entries
    tip: ""
    readonly property bool isLit: enabled && (lit || ringed || down)

    // Beside the entries, on low screens below them
    function tipPlace(table) {
        return Desk.isLow ? parent.mapToItem(table, 18, parent.height + 8) : mapToItem(table, room, 0)
    }
    onHoveredChanged: Style.table(button).tipPlace = hovered ? tipPlace(Style.table(button)) : null
    height: Style.touch(size * 1.75) + (note ? size * 0.5 : 0)
    // A press beside the words isn't meant for the entry, unless a finger makes it.
    width: Desk.isLow ? room : Math.min(room, sign.x + sign.width + 36 + Math.max(words.implicitWidth, below.implicitWidth))
    opacity: 1
    background: Item {
        Rectangle {
            width: button.room; height: parent.height
            opacity: button.isLit ? 1 : 0
            gradient: Gradient {
                orientation: Gradient.Horizontal
                GradientStop { position: 0; color: "#a00c1114" }
                GradientStop { position: 1; color: "#000c1114" }
            }
            Behavior on opacity { NumberAnimation { duration: Style.quick } }
        }
        Rectangle {
            width: 4; height: parent.height
            color: button.wanted ? Style.signal : Style.brassHigh
            visible: button.isLit || button.wanted
        }
    }
    contentItem: Item {
        Icon {
            id: sign
            x: 18
            anchors.verticalCenter: words.verticalCenter
            name: button.iconName
            size: button.size * 0.85
            color: button.isLit ? Style.brassHigh : Style.chalk
            opacity: button.enabled ? 0.9 : 0.45
        }
        Text {
            id: words
            x: sign.x + sign.width + 14 + (button.isLit ? 4 : 0)
            y: (parent.height - height - (below.visible ? below.height - 4 : 0)) / 2
            width: parent.width - x - 8
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 11
            text: button.caption
            textFormat: Text.PlainText
            font: Style.heading(button.size, Font.Bold)
            color: button.isLit ? Style.brassHigh : Style.chalk
            opacity: button.enabled ? 1 : 0.5
            style: Text.Raised
            styleColor: "#90000000"
            Behavior on x { NumberAnimation { duration: Style.quick } }
        }
        Text {
            id: below
            visible: text
            anchors { left: words.left; top: words.bottom; topMargin: -4; right: parent.right }
            text: button.note
            textFormat: Text.StyledText
            elide: Text.ElideRight
            font: Style.text(Math.max(13, button.size * 0.58))
            color: Style.chalkDim
            style: Text.Raised
            styleColor: "#90000000"
        }
    }
}
