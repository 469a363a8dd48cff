import QtQuick
import "../style"

Item {
    id: core
    required property QtObject panel

    Frame {
        readonly property real room: parent.height - Style.topBar - 12 - Desk.turnHeight - Desk.gap
        anchors { right: parent.right; top: parent.top; rightMargin: 12; topMargin: Style.topBar + 12 }
        width: 350
        height: Math.min(room, (list.count > 0 ? list.count * 58 : hint.height) + 82)
        title: qsTr("btn-core units")
        iconName: "shield"
        padding: 12
        closes: true
        onCloseAsked: core.panel.close.Click()
        Column {
            id: hint
            visible: list.count === 0
            width: parent.width
            spacing: 8
            Label { width: parent.width; text: qsTr("tooltip-core units info"); color: Style.chalkDim }
            Label { width: parent.width; model: core.panel.advice; color: Style.brassHigh }
        }
        RowList {
            id: list
            anchors.fill: parent
            rowHeight: 52
            model: core.panel.slots_
            delegate: Item {
                id: slot
                required property QtObject row
                width: ListView.view.width; height: 52
                Button { anchors.fill: parent; model: slot.row.button }
                Portrait { x: 6; y: 4; width: 44; height: 44; model: slot.row.portrait }
                Label {
                    x: 60; anchors.verticalCenter: parent.verticalCenter
                    width: parent.width - 68
                    model: slot.row.unitName
                    weight: Font.Medium
                    wrapMode: Text.NoWrap; elide: Text.ElideRight
                }
            }
        }
    }
}
