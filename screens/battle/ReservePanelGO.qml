import QtQuick
import "../style"

Item {
    id: reserve
    required property QtObject panel
    anchors.bottomMargin: Desk.lessonsFoot
    readonly property bool isLow: height < Style.low

    Binding { target: reserve.panel; property: "covered"; value: (frame.x + frame.width) / Math.max(1, reserve.width) }
    Frame {
        id: frame
        anchors {
            left: parent.left; leftMargin: reserve.isLow ? 12 : Desk.leftEdge
            top: parent.top; topMargin: reserve.isLow ? 50 : Desk.upperFoot + Desk.gap
            bottom: parent.bottom; bottomMargin: reserve.isLow ? 6 : Math.max(12, Desk.unitHeight)
        }
        width: Math.min(400, reserve.width * 0.5)
        implicitHeight: 0
        padding: 10
        title: qsTr("txt-reserve")
        iconName: "reserve"
        closes: true
        onCloseAsked: reserve.panel.close.Click()

        Label { model: reserve.panel.empty; width: parent.width; padding: 8; color: Style.chalkDim }
        LongList {
            id: list
            anchors.fill: parent
            model: reserve.panel._deploySlotGOs
            rowHeight: reserve.isLow ? 66 : 78
            delegate: LongListEntry {
                id: slot
                readonly property bool isPicked: reserve.panel.selectedID === row.unitID
                readonly property bool waits: row.productionTime_text.visible || row.hasNoPlace

                Button {
                    id: plate
                    anchors { fill: parent; bottomMargin: 6 }
                    model: slot.row.slot_button
                    lit: hovered || slot.isPicked
                }
                Rectangle {
                    anchors.fill: plate
                    visible: slot.isPicked
                    radius: Style.round
                    color: "transparent"
                    border { width: 2; color: Style.brassHigh }
                }
                UnitCounter {
                    id: counter
                    x: 8; anchors.verticalCenter: plate.verticalCenter
                    row: slot.row
                    opacity: slot.waits ? 0.55 : 1
                }
                Row {  // how long the unit takes, or that no hex is free for it
                    id: time
                    anchors { right: plate.right; top: plate.top; rightMargin: 12; topMargin: 6 }
                    visible: slot.waits
                    spacing: 4
                    Icon {
                        anchors.verticalCenter: parent.verticalCenter
                        name: slot.row.hasNoPlace ? "warning" : "hourglass"
                        size: 16; color: Style.brassHigh
                    }
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        model: slot.row.productionTime_text
                        weight: Font.Bold; color: Style.brassHigh
                    }
                }
                Label {
                    anchors {
                        left: counter.right; leftMargin: 10
                        right: slot.waits ? time.left : plate.right; rightMargin: 8
                        top: plate.top; topMargin: 6
                    }
                    model: slot.row.unitName_text
                    weight: Font.Medium
                    color: slot.waits ? Style.chalkDim : Style.chalk
                    wrapMode: Text.NoWrap; elide: Text.ElideRight
                }
                Row {
                    id: state
                    anchors {
                        left: counter.right; leftMargin: 10; right: orders.left; rightMargin: 4
                        bottom: plate.bottom; bottomMargin: 8
                    }
                    height: 24
                    clip: true
                    spacing: 6
                    Health { anchors.verticalCenter: parent.verticalCenter; visible: slot.row.HP_text.visible; row: slot.row }
                    UnitMarks { anchors.verticalCenter: parent.verticalCenter; row: slot.row }
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        width: Math.min(implicitWidth, state.width - x)
                        model: slot.row.displayName_text
                        kind: "small"
                        wrapMode: Text.NoWrap; elide: Text.ElideRight
                    }
                }
                Row {
                    id: orders
                    readonly property int high: reserve.isLow ? 28 : 32  // below the name
                    anchors { right: plate.right; bottom: plate.bottom; margins: 5 }
                    spacing: 4
                    Button { isQuiet: true; model: slot.row.upgrade_button; iconName: "upgrade"; width: 34; height: orders.high }
                    Button { isQuiet: true; model: slot.row.transfer_button; iconName: "handshake"; width: 34; height: orders.high }
                    Button { isQuiet: true; model: slot.row.delete_button; iconName: "trash"; width: 34; height: orders.high }
                }
            }
        }
    }
}
