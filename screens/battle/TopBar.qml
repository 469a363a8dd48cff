import QtQuick
import "../style"

Item {
    id: top
    required property QtObject panel
    readonly property bool isNarrow: width < 1400
    readonly property bool isTight: width < 760  // only what one can't do without
    readonly property int side: Desk.isLow ? 40 : 32  // of its buttons

    Rectangle {
        id: bar
        width: parent.width; height: Style.topBar
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.lighter(Style.steel, 1.25) }
            GradientStop { position: 1; color: Style.steel }
        }
        Rectangle { anchors { left: parent.left; right: parent.right; bottom: parent.bottom } height: 1; color: Style.brass }
        Rectangle {
            anchors { left: parent.left; right: parent.right; top: parent.bottom }
            height: 7
            gradient: Gradient {
                GradientStop { position: 0; color: "#70000000" }
                GradientStop { position: 1; color: "#00000000" }
            }
        }
        MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }  // not for the map

        Row {
            anchors { left: parent.left; leftMargin: 12; verticalCenter: parent.verticalCenter }
            spacing: top.isNarrow ? 12 : 20
            Row {
                anchors.verticalCenter: parent.verticalCenter
                spacing: 9
                Picture { anchors.verticalCenter: parent.verticalCenter; model: top.panel.currentPlayerFlag_image; height: 24 }
                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: !top.isNarrow
                    model: top.panel.nation
                    weight: Font.Bold
                    wrapMode: Text.NoWrap
                }
            }
            Row {
                anchors.verticalCenter: parent.verticalCenter
                spacing: 6
                Figure { model: top.panel.playerMoneyAmount_Text; iconName: "coin" }
                Label { anchors.verticalCenter: parent.verticalCenter; visible: !top.isTight && model.visible; model: top.panel.playerIncomePerTurn_text; kind: "small"; wrapMode: Text.NoWrap }
            }
            Figure { anchors.verticalCenter: parent.verticalCenter; model: top.panel.manpower_Text; iconName: "person" }
            Figure { anchors.verticalCenter: parent.verticalCenter; model: top.panel.numberOfVP_Text; iconName: "star" }
            Figure { anchors.verticalCenter: parent.verticalCenter; model: top.panel.coreUnit_Text; iconName: "shield" }
        }
        Row {
            anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
            spacing: 4
            Row {
                anchors.verticalCenter: parent.verticalCenter
                spacing: 10
                rightPadding: 12
                Picture { anchors.verticalCenter: parent.verticalCenter; model: top.panel.weather_image; height: 26 }
                Label { anchors.verticalCenter: parent.verticalCenter; model: top.panel.date; weight: Font.Bold; wrapMode: Text.NoWrap }
                Label { anchors.verticalCenter: parent.verticalCenter; visible: !top.isNarrow; model: top.panel.turn; kind: "small"; wrapMode: Text.NoWrap }
            }
            Button { visible: !top.isTight && model.visible; model: top.panel.slower; iconName: "minus"; width: top.side; height: top.side }
            Button { model: top.panel.pause; iconName: "pause"; width: top.side; height: top.side }
            Button { visible: !top.isTight && model.visible; model: top.panel.faster; iconName: "plus"; width: top.side; height: top.side }
            Item { width: 8; height: 1 }
            Button { model: top.panel.sound; iconName: "sound"; width: Math.max(36, top.side); height: Math.max(34, top.side) }
            Button { model: top.panel.menu; iconName: "menu"; width: 40; height: Math.max(34, top.side) }
        }
    }
}
