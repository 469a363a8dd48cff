import QtQuick
import "../style"

// The nations that may receive something: a sheet beside the pointer, over the list in which the player pressed "give".
Item {
    id: sheet
    property string gift  // the name of what is given
    property var receivers
    signal closeAsked()
    function place() { frame.at = Style.table(sheet).pointer || Qt.point(width / 2, height / 2) }

    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; onPressed: sheet.closeAsked(); onWheel: {} }
    Frame {
        id: frame
        readonly property int count: sheet.receivers ? sheet.receivers.count : 0
        readonly property int columns: Math.max(1, Math.min(3, Math.floor(count / 2)))
        readonly property int rows: Math.ceil(count / columns)
        property point at: Qt.point(0, 0)

        x: Math.max(6, Math.min(at.x + 50, sheet.width - width - 6))
        y: Math.max(6, Math.min(at.y > sheet.height / 2 ? at.y - height : at.y, sheet.height - height - 6))
        width: Math.max(320, columns * 190 + 20)  // room for the unit's name
        height: Math.min(sheet.height - 12, rows * 44 + 84)
        padding: 10
        title: sheet.gift
        iconName: "handshake"

        ArrowKeys {
            anchors.fill: parent
            Keys.onEscapePressed: sheet.closeAsked()

            GridView {
                id: nations
                anchors.fill: parent
                clip: true
                boundsBehavior: Flickable.StopAtBounds
                cellWidth: Math.floor(width / frame.columns); cellHeight: 44
                keyNavigationEnabled: false  // the arrow keys walk from button to button
                model: sheet.receivers
                delegate: Item {
                    id: receiver
                    required property QtObject row
                    width: nations.cellWidth; height: 44
                    Button {
                        id: choice
                        anchors { fill: parent; margins: 2 }
                        model: receiver.row.button
                        contentItem: Item {
                            Picture { id: flag; x: 10; anchors.verticalCenter: parent.verticalCenter; model: receiver.row.flag; height: 18 }
                            Label {
                                anchors {
                                    left: parent.left; leftMargin: 46; right: parent.right; rightMargin: 6
                                    verticalCenter: parent.verticalCenter
                                }
                                text: choice.caption
                                color: receiver.row.isAlly ? Style.brassHigh : Style.chalk
                                wrapMode: Text.NoWrap; elide: Text.ElideRight
                            }
                        }
                    }
                }
            }
        }
    }
}
