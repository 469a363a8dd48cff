import QtQuick
import "../../style"

// The rooms of the region in a table; the player's own room lies there as a sheet of paper.
GamesPage {
    id: menu
    function widen() { if (visible && !isNarrow) panel.OpenChatBeside() }
    onVisibleChanged: Qt.callLater(widen)
    Component.onCompleted: Qt.callLater(widen)

    Item {
        anchors { fill: parent; rightMargin: menu.panel.chat.shown && !menu.isNarrow ? menu.sideWidth + 16 : 0 }

        Item {
            anchors.fill: parent
            visible: menu.panel.header_rooms.visible
            Label {
                anchors {
                    left: parent.left; leftMargin: 4; right: region.left; rightMargin: 12
                    verticalCenter: region.verticalCenter
                }
                model: menu.panel.players_text
                color: Style.chalkDim
            }
            Dropdown { id: region; anchors.right: parent.right; width: 120; height: 36; model: menu.panel.serverRegion_dropdown }
            SessionTable {
                anchors { fill: parent; topMargin: 44 }
                games: menu.panel.rooms
                empty: menu.panel.empty
                columns: [
                    { title: qsTr("txt-map name"), label: "scenario_text", share: 2.4 },
                    { title: qsTr("txt-description"), label: "description_text", share: 2.6 },
                    { title: qsTr("txt-players"), label: "playerCount_text", share: 0.9 },
                    { title: qsTr("txt-host player"), label: "hostUsername_text", share: 1.5 },
                    { title: qsTr("txt-mods"), label: "mods_text", share: 0.8 }
                ]
            }
        }
        OwnRoom { anchors.fill: parent; visible: menu.panel.header_players.visible; panel: menu.panel; isLow: menu.isLow }
    }
}
