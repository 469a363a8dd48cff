import QtQuick
import ".."
import "../../style"

GamesPage {
    id: menu
    readonly property bool hasChoice: panel.nations.count > 0

    ScenarioList {
        id: left
        width: Math.min(370, parent.width * 0.36)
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
            // Room for the frame around the control with the keyboard.
            anchors { fill: parent; leftMargin: -4; bottomMargin: form.height + 14 }
            visible: menu.hasChoice
            contentHeight: setup.height
            Column {
                id: setup
                x: 4
                width: parent.width - 18
                spacing: 8
                ScenarioPaper {
                    width: parent.width
                    height: menu.isLow ? 170 : isStory ? whole : 250
                    sheet: menu.panel.sheet
                    isStory: !menu.isLow && width < 640
                }
                Label { text: qsTr("txt-nations to host"); kind: "small"; width: parent.width; color: Style.brassHigh }
                NationList { width: parent.width; model: menu.panel.nations }
                NationTerms { model: menu.panel.nations }
            }
        }
        LoadingWheel { anchors.centerIn: parent; visible: menu.panel.scenarioLoadingIndicator.visible; size: 64; color: Style.brassHigh }
        Item {
            id: form
            readonly property bool isFolded: !menu.isLow && width < 640  // the buttons stand below the fields
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            height: hosts.height + (isFolded ? secret.height + 8 : 0)
            TextField {
                anchors { left: parent.left; right: secret.left; rightMargin: 8; verticalCenter: secret.verticalCenter }
                model: menu.panel.description_inputfield
                iconName: "pen"
            }
            PasswordField {
                id: secret
                anchors { right: form.isFolded ? parent.right : hosts.left; rightMargin: form.isFolded ? 0 : 8 }
                y: form.isFolded ? 0 : (form.height - height) / 2
                width: Math.min(250, form.width * (form.isFolded ? 0.45 : menu.isLow ? 0.35 : 0.3))
                model: menu.panel.password_inputfield
                iconName: menu.isLow ? "" : "lock"
            }
            Row {
                id: hosts
                anchors { right: parent.right; bottom: parent.bottom }
                height: menu.isLow ? 40 : 52
                spacing: 8
                readonly property int wide: form.isFolded ? (form.width - spacing) / 2 : menu.isLow ? 96 : 170
                Button { width: hosts.wide; height: hosts.height; model: menu.panel.hostPBEMgame_button; chosen: model.interactable }
                Button { width: hosts.wide; height: hosts.height; model: menu.panel.hostRealtimeGame_button; chosen: model.interactable }
            }
        }
    }
}
