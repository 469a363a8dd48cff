import QtQuick
import "../style"

Item {
    id: towns
    required property QtObject panel
    readonly property bool choosesReceiver: panel.receivers.count > 0

    Frame {
        anchors { right: parent.right; top: parent.top; rightMargin: 12; topMargin: 58 }
        width: 372
        height: Math.min(parent.height - 70, content.height + 74)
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
                            Label { x: 46; y: 9; width: parent.width - 92; model: town.row.text; weight: Font.Medium; wrapMode: Text.NoWrap; elide: Text.ElideRight }
                            MouseArea { width: parent.width - 46; height: 40; onClicked: town.row.slot_button.Click() }
                            Button { anchors { right: parent.right; rightMargin: 4; top: parent.top; topMargin: 4 } model: town.row.delete_button; iconName: "close"; width: 32; height: 32 }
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

    Frame {  // who is to have it
        visible: towns.choosesReceiver
        anchors { right: parent.right; top: parent.top; rightMargin: 392; topMargin: 58 }
        width: 280
        height: Math.min(parent.height - 70, towns.panel.receivers.count * 41 + 74)
        title: qsTr("txt-tiles give to")
        padding: 12
        closes: true
        onCloseAsked: towns.panel.cancelTransfer.Click()
        RowList {
            anchors.fill: parent
            model: towns.panel.receivers
            delegate: Item {
                id: receiver
                required property QtObject row
                width: ListView.view.width - 10; height: 40
                Button { anchors.fill: parent; model: receiver.row.give }
                Picture { x: 10; anchors.verticalCenter: parent.verticalCenter; model: receiver.row.flag; height: 18 }
            }
        }
    }
}
