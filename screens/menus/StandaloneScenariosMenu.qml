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

        Item {
            id: left
            anchors { left: parent.left; top: parent.top; bottom: parent.bottom }
            width: menu.isLow ? parent.width * 0.36 : 390

            TextField {
                id: search
                anchors { left: parent.left; right: browse.left; rightMargin: 6; top: parent.top }
                height: Style.touch(40)
                model: menu.panel.mapSearch_inputfield
                iconName: "search"
            }
            Button { id: browse; anchors { right: parent.right; top: parent.top } height: search.height; width: height; model: menu.panel.browse; iconName: "folder" }
            RowList {
                anchors { left: parent.left; right: parent.right; top: search.bottom; topMargin: 8; bottom: parent.bottom }
                model: menu.panel.scenarios
                delegate: ScenarioEntry { isLow: menu.isLow }
            }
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
                    Label { id: invitation; anchors.centerIn: parent; text: qsTr("txt-choose scenario"); kind: "heading"; color: Style.ink; wrapMode: Text.NoWrap }
                }
            }
            ScrollArea {
                id: body
                anchors { left: parent.left; right: parent.right; top: parent.top; bottom: start.top; bottomMargin: 10 + (menu.isLow ? 0 : Math.max(0, rules.height - start.height)) }
                visible: menu.hasChoice
                contentHeight: setup.height
                Column {
                    id: setup
                    width: parent.width - 14
                    spacing: 8
                    ScenarioPaper { visible: !menu.isLow; width: parent.width; height: Math.min(320, width * 0.275); sheet: menu.panel.sheet }
                    Label { text: qsTr("txt-choose nation"); kind: "heading"; width: parent.width; color: menu.panel.startButton.wanted ? Style.chalkDim : Style.brassHigh }
                    NationList { width: parent.width; model: menu.panel.nations }
                    ScenarioPaper { visible: menu.isLow; width: parent.width; height: 170; sheet: menu.panel.sheet }
                }
            }
            Flow {
                id: rules
                parent: menu.isLow ? setup : right
                visible: menu.hasChoice
                width: menu.isLow ? setup.width : start.x - 12
                y: menu.isLow ? 0 : height > start.height ? start.y + start.height - height : start.y + (start.height - height) / 2
                spacing: menu.isLow ? 8 : 18
                Toggle { model: menu.panel.FFAToggle }
                Toggle { model: menu.panel.offlineMultiplayerToggle }
                Toggle { model: menu.panel.lockFileToggle }
                IronmanButton { model: menu.panel.ironman }
            }
            Button {
                id: start
                anchors { right: parent.right; bottom: parent.bottom }
                width: 200; height: menu.isLow ? 44 : 52
                model: menu.panel.startButton
                wanted: false; chosen: model.wanted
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
