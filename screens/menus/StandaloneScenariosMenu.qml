import QtQuick
import "../style"

Item {
    id: menu
    required property QtObject panel
    readonly property bool isLow: height < Style.low
    readonly property bool hasChoice: panel.startButton.visible

    MenuFrame {
        anchors.fill: parent
        panel: menu.panel
        title: qsTr("btn-standalone scenarios")
        iconName: "map"
        widest: 1440

        ScenarioList {
            id: left
            width: Math.min(390, parent.width * 0.36)
            isLow: menu.isLow
            model: menu.panel.scenarios
            search: menu.panel.mapSearch_inputfield
            browse: menu.panel.browse
        }

        Item {
            id: right
            anchors { left: left.right; leftMargin: menu.isLow ? 8 : 18; right: parent.right; top: parent.top; bottom: parent.bottom }

            ScenarioPaper {
                anchors.fill: parent
                visible: !menu.hasChoice && !menu.panel.loadingScenarioPanel.visible
                sheet: menu.panel.sheet
                Paper {
                    anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 24 }
                    width: invitation.width + 40; height: invitation.height + 20
                    Label {
                        id: invitation
                        anchors.centerIn: parent
                        text: qsTr("txt-choose scenario")
                        kind: "heading"; color: Style.ink
                        wrapMode: Text.NoWrap
                    }
                }
            }
            ScrollArea {
                id: body
                anchors {  // room for the frame around the control with the keyboard
                    left: parent.left; leftMargin: -4; right: parent.right
                    top: parent.top; bottom: start.top; bottomMargin: 10
                }
                visible: menu.hasChoice
                contentHeight: setup.height
                Column {
                    id: setup
                    x: 4
                    width: parent.width - 18
                    spacing: 10
                    ScenarioPaper {
                        visible: !menu.isLow
                        width: parent.width
                        // The whole story, as long as the nations stay in sight. When the terms below unfold, nothing above them moves.
                        readonly property int room: body.height - question.height - nations.height - 68
                        height: isStory ? whole : Math.max(Math.min(330, width * 0.275 + 10), Math.min(room, whole))
                        sheet: menu.panel.sheet
                        isStory: width < 640  // beside a map it would be a narrow column
                        isPlate: !isStory && room >= plate
                    }
                    Item {
                        id: question
                        width: parent.width
                        height: Math.max(words.height, turns.height)
                        Label {
                            id: words
                            anchors { left: parent.left; right: turns.left; rightMargin: 12; verticalCenter: parent.verticalCenter }
                            readonly property bool areSeveral: turns.model.value && menu.panel.startButton.interactable
                            text: areSeveral ? qsTr("txt-more 1 human game").split("\n")[0] : qsTr("txt-choose nation")
                            kind: "heading"
                            color: !menu.panel.startButton.interactable || areSeveral ? Style.brassHigh : Style.chalkDim
                        }
                        Toggle {
                            id: turns
                            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                            model: menu.panel.offlineMultiplayerToggle
                        }
                    }
                    NationList {
                        id: nations
                        width: parent.width
                        model: menu.panel.nations
                        isOneOf: !turns.model.value
                    }
                    ScenarioPaper { visible: menu.isLow; width: parent.width; height: 170; sheet: menu.panel.sheet }
                    NationTerms {
                        id: terms
                        model: menu.panel.nations
                        hasLeaders: true
                        Flow {
                            width: parent.width
                            spacing: 18
                            Toggle { model: menu.panel.FFAToggle }
                            Toggle { model: menu.panel.lockFileToggle }
                        }
                    }
                }
            }
            IronmanButton {
                anchors { left: parent.left; bottom: parent.bottom }
                height: start.height
                // A player who only watches needs no iron-man mode.
                visible: menu.hasChoice && !menu.isLow && (!watch.visible || width < watch.x)
                model: menu.panel.ironman
            }
            Button {
                id: watch
                anchors { right: start.left; rightMargin: 10; bottom: parent.bottom }
                height: start.height
                model: menu.panel.watchButton
                isQuiet: true
            }
            Button {
                id: start
                anchors { right: parent.right; bottom: parent.bottom }
                width: 200; height: menu.isLow ? 44 : 52
                model: menu.panel.startButton
                chosen: model.interactable
            }
            Column {
                anchors.centerIn: parent
                visible: menu.panel.loadingScenarioPanel.visible
                spacing: 12
                LoadingWheel { anchors.horizontalCenter: parent.horizontalCenter; size: 64; color: Style.brassHigh }
                Label { text: qsTr("txt-loading"); kind: "heading" }
            }
        }
    }
}
