import QtQuick
import "../style"

// Something to decide: what it means, what it costs, and the buttons.
Rectangle {
    id: decision
    property QtObject note
    property string iconName
    default property alias content: buttons.data
    readonly property bool isNarrow: width - buttons.width < 290

    width: parent.width
    height: isNarrow ? words.height + buttons.height + 30 : Math.max(words.height, buttons.height) + 20
    radius: Style.round
    color: Style.steelDeep

    Icon { x: 12; y: 12; name: decision.iconName; size: 20; color: Style.brassHigh }
    Column {
        id: words
        x: 44; y: 10
        width: decision.width - x - 12 - (decision.isNarrow ? 0 : buttons.width + 12)
        spacing: 6
        Label { width: parent.width; model: decision.note?.words ?? null; kind: "small"; color: Style.chalk }
        NationBadges {
            width: parent.width
            visible: decision.note && decision.note.nations.count > 0
            model: decision.note?.nations ?? null
        }
    }
    Row {
        id: buttons
        anchors { right: parent.right; rightMargin: 10; bottom: parent.bottom; bottomMargin: 10 }
        spacing: 10
        Figure {
            anchors.verticalCenter: parent.verticalCenter
            visible: decision.note && decision.note.price.visible
            model: decision.note?.price ?? null
            iconName: "coin"
        }
    }
}
