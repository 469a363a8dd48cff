import QtQuick
import ".."
import "../../style"

GamesPage {
    id: menu
    readonly property bool hasChoice: panel.nations.count > 0

    ScenarioList {
        id: left
        width: menu.isLow ? parent.width * 0.36 : 370
        isLow: menu.isLow
        model: menu.panel.scenarios
        search: menu.panel.search_inputfield
        browse: menu.panel.browse
    }
    Item {
        anchors { left: left.right; leftMargin: menu.isLow ? 8 : 18; right: parent.right; top: parent.top; bottom: parent.bottom }

        ScenarioPaper {
            anchors { fill: parent; bottomMargin: form.height + 14 }
            visible: !menu.hasChoice && !menu.panel.scenarioLoadingIndicator.visible
            sheet: menu.panel.sheet
        }
        ScrollArea {
            anchors { fill: parent; leftMargin: -4; bottomMargin: form.height + 14 }  // room for the frame of what the keyboard works on
            visible: menu.hasChoice
            contentHeight: setup.height
            Column {
                id: setup
                x: 4
                width: parent.width - 18
                spacing: 8
                ScenarioPaper { width: parent.width; height: menu.isLow ? 170 : 250; sheet: menu.panel.sheet }
                Label { text: qsTr("txt-nations to host"); kind: "small"; width: parent.width; color: Style.brassHigh }
                NationList { width: parent.width; model: menu.panel.nations }
                NationTerms { model: menu.panel.nations }
            }
        }
        LoadingWheel { anchors.centerIn: parent; visible: menu.panel.scenarioLoadingIndicator.visible; size: 64; color: Style.brassHigh }
        Item {
            id: form
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            height: menu.isLow ? 40 : 52
            TextField {
                anchors { left: parent.left; right: secret.left; rightMargin: 8; verticalCenter: parent.verticalCenter }
                model: menu.panel.description_inputfield
                iconName: "pen"
            }
            PasswordField {
                id: secret
                anchors { right: hosts.left; rightMargin: 8; verticalCenter: parent.verticalCenter }
                width: Math.min(250, form.width * (menu.isLow ? 0.35 : 0.3))
                model: menu.panel.password_inputfield
                iconName: menu.isLow ? "" : "lock"
            }
            Row {
                id: hosts
                anchors.right: parent.right
                spacing: 8
                readonly property int wide: menu.isLow ? 96 : 170
                Button { width: hosts.wide; height: form.height; model: menu.panel.hostPBEMgame_button; chosen: model.interactable }
                Button { width: hosts.wide; height: form.height; model: menu.panel.hostRealtimeGame_button; chosen: model.interactable }
            }
        }
    }
}
