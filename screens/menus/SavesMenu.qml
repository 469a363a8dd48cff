import QtQuick
import "../style"

Item {
    id: menu
    required property QtObject panel
    readonly property bool isLow: height < Style.low
    readonly property bool saves: panel.saveButton.visible  // a game is running

    // A name can be typed at once, unless that brings up a phone's keyboard.
    function offerName() { if (visible && saves && !isLow) name.focus = true }
    onVisibleChanged: offerName()
    Component.onCompleted: Qt.callLater(offerName)  // once the menu has its size

    MenuFrame {
        anchors.fill: parent
        panel: menu.panel
        title: menu.saves ? qsTr("btn-save load") : qsTr("txt-save files")
        iconName: "save"
        widest: 860

        Rectangle {
            anchors { fill: list; margins: -4 }
            radius: Style.round
            color: Style.steelDeep
            border { width: 1; color: Style.steelEdge }
        }
        LongList {
            id: list
            anchors { left: parent.left; right: parent.right; top: parent.top; bottom: foot.top; margins: 4; bottomMargin: 16 }
            model: menu.panel.saves
            rowHeight: menu.isLow ? 44 : 50
            delegate: LongListEntry {
                id: save
                readonly property bool chosen: row.place === menu.panel.selectedPlace
                Button {
                    anchors { fill: parent; leftMargin: 3; rightMargin: 3; bottomMargin: 2 }
                    model: save.row.button
                    isQuiet: true
                    chosen: save.chosen
                    onClicked: forceActiveFocus()  // so that the Delete key acts on this save and not on the name below
                    Keys.onReturnPressed: load.forceActiveFocus(Qt.TabFocusReason)
                    contentItem: Item {
                        Column {
                            anchors {
                                left: parent.left; leftMargin: 12; right: time.left; rightMargin: 16
                                verticalCenter: parent.verticalCenter
                            }
                            Label {
                                width: parent.width
                                model: save.row.name
                                color: save.chosen ? Style.ink : Style.chalk
                                weight: Font.Medium
                                wrapMode: Text.NoWrap; elide: Text.ElideRight
                            }
                            Label {
                                width: parent.width
                                visible: text
                                model: save.row.battle
                                kind: "small"
                                color: save.chosen ? Style.ink : Style.chalkDim
                                wrapMode: Text.NoWrap; elide: Text.ElideRight
                            }
                        }
                        Label {
                            id: time
                            anchors { right: parent.right; rightMargin: 12; verticalCenter: parent.verticalCenter }
                            model: save.row.time
                            kind: "small"
                            color: save.chosen ? Style.ink : Style.chalkDim
                        }
                    }
                }
                Label {
                    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 6 }
                    visible: !save.row.button.visible
                    text: Style.capitals(save.row.heading.text)
                    kind: "small"
                    weight: Font.Bold
                    color: Style.brassHigh
                }
            }
        }
        Label { anchors.centerIn: list; model: menu.panel.empty; color: Style.chalkDim }

        Column {
            id: foot
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            spacing: 10
            Row {
                width: parent.width
                spacing: 8
                TextField { id: name; width: parent.width - (menu.saves ? 158 : 0); model: menu.panel.inputField; iconName: "pen" }
                Button { model: menu.panel.saveButton; width: 150; iconName: "save" }
            }
            Item {
                readonly property bool isTight: deeds.width + browse.width + 8 > width
                width: parent.width; height: browse.y + Style.height
                Row {
                    id: deeds
                    spacing: 8
                    Button { id: load; model: menu.panel.loadButton; width: 150; iconName: "play"; chosen: enabled }
                    Button { model: menu.panel.renameButton; iconName: "pen" }
                    Button { model: menu.panel.deleteButton; iconName: "trash" }
                }
                Button {
                    id: browse
                    y: parent.isTight ? Style.height + 8 : 0
                    anchors.right: parent.right
                    model: menu.panel.browse
                    iconName: "folder"
                }
            }
        }
    }
}
