import QtQuick
import "../style"

Item {
    id: transfer
    required property QtObject panel

    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; onPressed: transfer.panel.close.Click(); onWheel: {} }
    Frame {
        id: sheet
        readonly property int columns: transfer.panel.columns
        readonly property int rows: Math.ceil(transfer.panel.receivers.count / columns)
        property point at: Qt.point(0, 0)

        x: Math.max(6, Math.min(at.x + 50, transfer.width - width - 6))
        y: Math.max(6, Math.min(at.y > transfer.height / 2 ? at.y - height : at.y, transfer.height - height - 6))
        width: Math.max(320, columns * 190 + 20)  // room for the unit's name
        height: Math.min(transfer.height - 12, rows * 44 + 84)
        padding: 10
        title: transfer.panel.unitName_text.text
        iconName: "handshake"

        function place() { at = Style.layer(transfer).pointer || Qt.point(transfer.width / 2, transfer.height / 2) }
        Connections { target: transfer.panel; function onOpened() { sheet.place() } }

        GridView {
            id: nations
            anchors.fill: parent
            clip: true
            boundsBehavior: Flickable.StopAtBounds
            cellWidth: Math.floor(width / sheet.columns); cellHeight: 44
            model: transfer.panel.receivers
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
                            anchors { left: parent.left; right: parent.right; leftMargin: 46; rightMargin: 6; verticalCenter: parent.verticalCenter }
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
