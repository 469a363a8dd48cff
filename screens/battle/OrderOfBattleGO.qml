import QtQuick
import "../style"

Item {
    id: army
    required property QtObject panel
    anchors.bottomMargin: Desk.lessonsFoot
    readonly property bool isLow: height < Style.low

    Binding { target: Desk; property: "armyEnd"; value: army.visible ? frame.x + frame.width : 0 }
    Binding { target: army.panel; property: "covered"; value: (frame.x + frame.width) / Math.max(1, army.width) }
    Frame {
        id: frame
        anchors {
            left: parent.left; leftMargin: army.isLow ? 12 : Desk.leftEdge
            top: parent.top; topMargin: army.isLow ? 50 : Desk.upperFoot + Desk.gap
            bottom: parent.bottom; bottomMargin: army.isLow ? 6 : Math.max(12, Desk.unitHeight)
        }
        width: Math.min(620, army.width * (army.isLow ? 0.72 : 0.6))
        implicitHeight: 0
        padding: 10
        title: qsTr("btn-order of battle")
        iconName: "army"
        closes: true
        onCloseAsked: army.panel.close.Click()

        Row {
            id: filters
            width: parent.width
            spacing: 6
            Dropdown { id: family; width: 150; height: 36; model: army.panel.filter_dropdown }
            TextField {
                width: parent.width - family.width - switches.width - 12; height: 36
                model: army.panel.unitName_inputfield
                iconName: "search"
            }
            Row {
                id: switches
                spacing: 4
                IconToggle { toggle: army.panel.sortByLowHealth_toggle; iconName: "heal"; width: 38; height: 36 }
                IconToggle { toggle: army.panel.sortByUpkeepCost_toggle; iconName: "coin"; width: 38; height: 36 }
                IconToggle { toggle: army.panel.sortByCoreUnits_toggle; iconName: "star"; width: 38; height: 36 }
                Rule { width: 1; height: 36; opacity: 0.5 }
                IconToggle { toggle: army.panel.autoSupplies_toggle; iconName: "supply"; width: 38; height: 36 }
            }
        }
        Label {
            anchors { left: parent.left; right: parent.right; top: filters.bottom }
            model: army.panel.empty
            color: Style.chalkDim
            padding: 12
        }
        LongList {
            id: list
            anchors { left: parent.left; right: parent.right; top: filters.bottom; bottom: parent.bottom; topMargin: 8 }
            model: army.panel._activeSlots
            rowHeight: 64
            delegate: LongListEntry {
                id: slot
                readonly property bool isSelected: army.panel.selectedID === row.unitID

                Button {
                    id: plate
                    anchors { fill: parent; bottomMargin: 4 }
                    model: slot.row.slot_button
                    lit: hovered || slot.isSelected
                    onClicked: if (army.isLow) army.panel.close.Click()  // on a phone the list would cover the unit
                }
                Rectangle {
                    anchors.fill: plate
                    visible: slot.isSelected
                    radius: Style.round
                    color: "transparent"
                    border { width: 2; color: Style.brassHigh }
                }
                Rectangle { x: 3; y: 4; width: 4; height: plate.height - 8; radius: 2; visible: slot.row.isWaiting; color: Style.brassHigh }
                UnitCounter { id: counter; x: 12; anchors.verticalCenter: plate.verticalCenter; row: slot.row }
                Label {
                    id: name
                    anchors { left: counter.right; right: needs.left; top: plate.top; leftMargin: 10; rightMargin: 6; topMargin: 5 }
                    model: slot.row.unitName_text
                    weight: Font.Medium
                    wrapMode: Text.NoWrap; elide: Text.ElideRight
                }
                Row {
                    id: needs
                    anchors { right: orders.left; rightMargin: 8; verticalCenter: name.verticalCenter }
                    spacing: 4
                    Repeater {
                        model: slot.row.needs
                        Icon {
                            required property string modelData
                            name: modelData.split(" ")[0]; size: 18; color: modelData.split(" ")[1] || Style.link
                        }
                    }
                }
                Row {
                    anchors { left: name.left; right: orders.left; bottom: plate.bottom; bottomMargin: 5; rightMargin: 6 }
                    height: 22
                    clip: true
                    spacing: 8
                    Health { anchors.verticalCenter: parent.verticalCenter; row: slot.row }
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        model: slot.row.unitXP_text
                        kind: "small"
                        wrapMode: Text.NoWrap
                    }
                    Picture { anchors.verticalCenter: parent.verticalCenter; model: slot.row.level_image; height: 18 }
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        model: slot.row.heroName_text
                        kind: "small"; color: Style.brassHigh
                        wrapMode: Text.NoWrap
                    }
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        width: Math.min(implicitWidth, parent.width - x)
                        model: slot.row.displayName_text
                        kind: "small"; color: Style.chalkDim
                        wrapMode: Text.NoWrap; elide: Text.ElideRight
                    }
                }
                Row {
                    id: orders
                    anchors { right: plate.right; rightMargin: 6; verticalCenter: plate.verticalCenter }
                    layoutDirection: Qt.RightToLeft
                    spacing: 4
                    Button { isQuiet: true; model: slot.row.delete_button; iconName: "trash"; width: 34; height: 36 }
                    IconToggle { isQuiet: true; toggle: slot.row.autoSupplies_toggle; iconName: "supply"; width: 34; height: 36 }
                    Button { isQuiet: true; model: slot.row.redeploy_button; iconName: "reserve"; width: 34; height: 36 }
                    Button { isQuiet: true; model: slot.row.transfer_button; iconName: "handshake"; width: 34; height: 36 }
                }
                SequentialAnimation {
                    id: flash
                    NumberAnimation { target: counter; property: "scale"; to: 1.3; duration: 170 }
                    NumberAnimation { target: counter; property: "scale"; to: 1; duration: 170 }
                }
                Connections {
                    target: army.panel
                    function onHighlighted(place) { if (place === slot.row.place) flash.restart() }
                }
            }
        }
    }
}
