import QtQuick
import "../style"

Item {
    id: reserve
    required property QtObject panel

    Frame {
        anchors { left: parent.left; top: parent.top; bottom: parent.bottom; leftMargin: 12; topMargin: 184; bottomMargin: 12 }
        width: 340; implicitHeight: 0
        padding: 12
        title: qsTr("txt-reserve")
        closes: true
        onCloseAsked: reserve.panel.close.Click()
        Label { model: reserve.panel.empty; width: 316; kind: "small" }
        ListView {
            anchors.fill: parent
            clip: true
            spacing: 6
            boundsBehavior: Flickable.StopAtBounds
            model: reserve.panel.slots_
            delegate: Item {
                id: slot
                required property QtObject row
                width: ListView.view.width; height: 62
                Button { anchors.fill: parent; model: slot.row.slot_button }
                Portrait { x: 8; y: 5; width: 52; height: 52; model: slot.row.portrait }
                Label { x: 70; y: 9; width: parent.width - 120; model: slot.row.unitName_text; weight: Font.Medium; wrapMode: Text.NoWrap; elide: Text.ElideRight }
                Row {
                    x: 70; y: 34
                    spacing: 12
                    Label { model: slot.row.HP_text; kind: "small" }
                    Picture { model: slot.row.level_image; height: 18 }
                    Row {
                        visible: slot.row.productionTime_text.visible
                        spacing: 4
                        Icon { anchors.verticalCenter: parent.verticalCenter; name: "speed"; size: 15; color: Style.brassHigh }
                        Label { model: slot.row.productionTime_text; kind: "small"; color: Style.brassHigh }
                    }
                }
                Button { anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter } model: slot.row.delete_button; iconName: "trash"; width: 36; height: 36 }
            }
        }
    }
}
