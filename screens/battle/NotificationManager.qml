import QtQuick
import "../style"

// News as slips of paper at the edge of the map. They fold away to a number.
Item {
    id: news
    readonly property string level: "slips"  // the card of a unit under the pointer lies above the slips
    required property QtObject panel
    readonly property var slips: panel.notifications
    readonly property int upper: Desk.isLow ? Style.topBar + (Desk.hasUnit ? 6 : 52)  // below the bar of panels
                                 : Desk.upperFoot + 2 * Desk.gap + 36  // below the hex's card
    property bool isOpen: !Desk.isLow
    readonly property bool isAsked: list.count > 0 && slips.data(slips.index(0, 0), 256).description_text.wanted

    Column {
        visible: list.count > 0
        anchors { left: parent.left; top: parent.top; leftMargin: Desk.leftEdge; topMargin: news.upper }
        spacing: 5

        Rectangle {
            width: count.width + 50; height: 28
            radius: Style.round
            color: news.isAsked && !news.isOpen ? Style.signal : Style.steel
            border { width: 1; color: Style.steelEdge }
            Icon { x: 8; anchors.verticalCenter: parent.verticalCenter; name: "list"; size: 16; color: Style.brassHigh }
            Label { id: count; x: 28; anchors.verticalCenter: parent.verticalCenter; text: list.count; kind: "small"; color: Style.chalk }
            Icon {
                anchors { right: parent.right; rightMargin: 4; verticalCenter: parent.verticalCenter }
                name: "chevron"; size: 15
                rotation: news.isOpen ? 180 : 0
            }
            MouseArea { anchors.fill: parent; anchors.margins: -6; onClicked: news.isOpen = !news.isOpen }
        }
        RowList {
            id: list
            readonly property int foot: Desk.isLow ? 90 : Desk.hasUnit ? 322 : Desk.gap  // above the cards of units
            visible: news.isOpen
            width: 296
            height: Math.min(contentHeight, news.height - news.upper - 33 - foot)
            spacing: 4
            model: news.slips
            delegate: Rectangle {
                id: slip
                required property QtObject row
                readonly property bool asks: row.description_text.wanted
                width: 282
                height: words.height + 14
                radius: 2
                color: asks ? Style.signal : row.isImportant ? Style.paper : Style.steel
                border { width: 1; color: asks ? "#f0b39c" : row.isImportant ? Style.paperEdge : Style.steelEdge }

                Rectangle {
                    visible: (slip.row.isImportant || slip.row.isLoss) && !slip.asks
                    width: 4; height: parent.height
                    color: slip.row.isLoss ? Style.inkTones.bad : Style.brass
                }
                Label {
                    id: words
                    x: 12; y: 7
                    width: parent.width - 40
                    model: slip.row.description_text
                    kind: "small"
                    weight: slip.asks ? Font.Bold : Font.Normal
                    color: slip.asks ? "#fff6ea" : slip.row.isImportant ? Style.ink : Style.chalk
                    lineHeight: 0.95
                }
                MouseArea {
                    anchors.fill: parent
                    acceptedButtons: Qt.LeftButton | Qt.RightButton
                    pressAndHoldInterval: 500
                    onClicked: mouse => (mouse.button === Qt.LeftButton ? slip.row.description_text : slip.row.dismiss).Click()
                    onPressAndHold: mouse => { if (mouse.source !== Qt.MouseEventNotSynthesized) slip.row.dismiss.Click() }  // a finger
                }
                Icon {
                    anchors { right: parent.right; rightMargin: 8; top: parent.top; topMargin: 8 }
                    name: "close"
                    size: 14
                    color: words.color
                    opacity: cross.containsMouse ? 1 : 0.55
                    MouseArea { id: cross; anchors { fill: parent; margins: -8 } hoverEnabled: true; onClicked: slip.row.dismiss.Click() }
                }
            }
        }
    }
}
