import QtQuick
import "../style"

Item {
    id: towns
    required property QtObject panel

    Frame {  // between the map's switches and the end of the turn
        anchors {
            right: parent.right; rightMargin: Desk.isLow ? 6 : 12
            top: parent.top; topMargin: Desk.isLow ? Style.topBar + 4 : Desk.switchesEnd + 8
        }
        width: 372
        height: Math.min(parent.height - anchors.topMargin - (Desk.isLow ? 6 : Desk.turnHeight + Desk.gap), content.height + 74)
        title: qsTr("txt-tiles management")
        iconName: "flag"
        padding: 12
        closes: true
        onCloseAsked: towns.panel.close.Click()

        ScrollArea {
            anchors.fill: parent
            contentHeight: content.height
            Column {
                id: content
                width: parent.width - 10
                spacing: 6
                Label { width: parent.width; model: towns.panel.hint; color: Style.chalkDim }
                Repeater {
                    model: towns.panel.towns
                    Column {
                        id: town
                        required property QtObject row
                        width: content.width
                        spacing: 6
                        Label { visible: text; text: town.row.heading; kind: "small"; color: Style.brassHigh; topPadding: 4 }
                        Rectangle {
                            width: parent.width; height: 88
                            radius: Style.round
                            color: Style.steelDeep
                            Picture { x: 10; y: 12; model: town.row.image; height: 18 }
                            Label {
                                x: 46; y: 9
                                width: parent.width - 92
                                model: town.row.text
                                weight: Font.Medium
                                wrapMode: Text.NoWrap; elide: Text.ElideRight
                            }
                            MouseArea { width: parent.width - 46; height: 40; onClicked: town.row.slot_button.Click() }
                            Button {
                                anchors { right: parent.right; rightMargin: 4; top: parent.top; topMargin: 4 }
                                width: 32; height: 32
                                model: town.row.delete_button
                                iconName: "close"
                            }
                            Row {
                                x: 8; y: 44
                                spacing: 6
                                Button { model: town.row.transfer_button; height: 36 }
                                Button { model: town.row.request_button; height: 36 }
                                Button { model: town.row.annex_button; height: 36 }
                            }
                        }
                    }
                }
            }
        }
    }

    Receivers {
        anchors.fill: parent
        visible: receivers.count > 0
        gift: towns.panel.gift.text
        receivers: towns.panel.receivers
        onCloseAsked: towns.panel.cancelTransfer.Click()
        onVisibleChanged: if (visible) place()
    }
}
