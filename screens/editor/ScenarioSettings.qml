import QtQuick
import "../menus"
import "../style"

Item {
    id: settings
    required property QtObject panel

    MenuFrame {
        anchors.fill: parent
        panel: settings.panel
        title: qsTr("txt-nations and rules")
        iconName: "people"
        widest: 1180
        above: Style.topBar

        // --- The scenario and its nations, in the order of play
        Item {
            id: left
            width: Math.min(310, parent.width * 0.36); height: parent.height
            Button {
                id: scenario
                width: parent.width
                model: settings.panel.scenario_button
                iconName: "map"
                chosen: !settings.panel.showsNation
            }
            Rectangle {
                anchors { top: scenario.bottom; topMargin: 8; bottom: add.top; bottomMargin: 8 }
                width: parent.width
                radius: Style.round
                color: Style.steelDeep
                border { width: 1; color: Style.steelEdge }
                RowList {
                    anchors { fill: parent; margins: 3 }
                    model: settings.panel.listOfPlayers
                    reuseItems: false  // kept delegates would look for nations that have gone
                    delegate: Button {
                        id: nation
                        required property QtObject row
                        width: ListView.view.width - 12; height: 46
                        model: row.playerSelection_button
                        isQuiet: true
                        chosen: row.isChosen
                        readonly property color dim: chosen ? Style.ink : Style.chalkDim
                        Label {
                            id: place
                            x: 8; anchors.verticalCenter: parent.verticalCenter
                            width: 24
                            model: nation.row.place
                            kind: "small"; color: nation.dim
                        }
                        Picture {
                            id: flag
                            x: 34; anchors.verticalCenter: parent.verticalCenter
                            width: 36; height: 24
                            model: nation.row.flag
                            explains: false
                        }
                        Column {
                            anchors {
                                left: flag.right; leftMargin: 10; right: signs.left; rightMargin: 6
                                verticalCenter: parent.verticalCenter
                            }
                            spacing: -2
                            Label {
                                width: parent.width
                                model: nation.row.name
                                color: nation.chosen ? Style.ink : Style.chalk
                                wrapMode: Text.NoWrap; elide: Text.ElideRight
                            }
                            Label {
                                width: parent.width
                                model: nation.row.faction
                                kind: "small"; color: nation.dim
                                wrapMode: Text.NoWrap; elide: Text.ElideRight
                            }
                        }
                        Row {
                            id: signs
                            anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
                            spacing: 4
                            Icon {
                                visible: nation.row.isPlayingFirst
                                name: "play"; size: 18
                                color: nation.chosen ? Style.ink : Style.brassHigh
                            }
                            Icon { name: nation.row.isComputer ? "gear" : "person"; size: 18; color: nation.dim }
                        }
                    }
                }
            }
            Button {
                id: add
                anchors { bottom: verdict.top; bottomMargin: 14 }
                width: parent.width; height: 36
                model: settings.panel.addPlayer
                iconName: "plus"
            }
            Column {
                id: verdict
                anchors.bottom: parent.bottom
                width: parent.width
                spacing: 4
                Label { width: parent.width; visible: text; model: settings.panel.error_Description; weight: Font.Medium }
                Button { width: parent.width; height: 36; model: settings.panel.isMapReady; iconName: "check" }
            }
        }
        Rule { id: edge; anchors { left: left.right; leftMargin: 14 } width: 1; height: parent.height }

        ScenarioPage {
            anchors { left: edge.right; leftMargin: 14; right: parent.right }
            height: parent.height
            visible: !settings.panel.showsNation
            page: settings.panel.scenario
        }
        NationPage {
            anchors { left: edge.right; leftMargin: 14; right: parent.right }
            height: parent.height
            visible: settings.panel.showsNation
            page: settings.panel.nation
        }
    }
}
