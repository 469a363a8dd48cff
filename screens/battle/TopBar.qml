import QtQuick
import "../style"

Item {
    id: top
    required property QtObject panel
    readonly property int side: Desk.isLow ? 40 : 32  // of its buttons

    // Parts without room are left out: first names, then readouts that a player can do without. Each half of the line is measured by its
    // parts, whether they are shown or not.
    readonly property real treasury: 12 + flag.width + widths([money, men, towns, core]) + 4 * 12
    readonly property real day: 8 + weather.width + date.width + widths([pause, sound, menu]) + 50
    readonly property real pay: income.implicitWidth + 6
    readonly property real speeds: widths([slower, faster]) + 8
    readonly property real readouts: Math.max(treasury + pay, day + speeds)
    readonly property real named: Math.max(treasury + pay + nation.implicitWidth + 41, day + speeds + turn.implicitWidth + 10)
    readonly property bool isNarrow: width < Desk.buttonsWidth + 2 * (named + Desk.gap)
    readonly property bool isTight: width < treasury + pay + day + speeds + Desk.gap

    function widths(parts) { return parts.reduce((sum, part) => sum + (part.model.visible ? part.width : 0), 0) }

    Binding { target: Desk; property: "readoutsEnd"; value: top.readouts }

    Rectangle {
        id: bar
        width: parent.width; height: Style.topBar
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.lighter(Style.steel, 1.25) }
            GradientStop { position: 1; color: Style.steel }
        }
        Rule { anchors { left: parent.left; right: parent.right; bottom: parent.bottom } opacity: 1 }
        Rectangle {
            anchors { left: parent.left; right: parent.right; top: parent.bottom }
            height: 7
            gradient: Gradient {
                GradientStop { position: 0; color: "#70000000" }
                GradientStop { position: 1; color: "#00000000" }
            }
        }
        // So that the map below doesn't hear the mouse.
        MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }

        Row {
            anchors { left: parent.left; leftMargin: 12; verticalCenter: parent.verticalCenter }
            spacing: top.isNarrow ? 12 : 20
            Row {
                anchors.verticalCenter: parent.verticalCenter
                spacing: 9
                Picture { id: flag; anchors.verticalCenter: parent.verticalCenter; model: top.panel.currentPlayerFlag_image; height: 24 }
                Label {
                    id: nation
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
                Figure { id: money; model: top.panel.playerMoneyAmount_Text; iconName: "coin" }
                Label {
                    id: income
                    anchors.verticalCenter: parent.verticalCenter
                    visible: !top.isTight && model.visible
                    model: top.panel.playerIncomePerTurn_text
                    kind: "small"
                    explains: true
                    wrapMode: Text.NoWrap
                }
            }
            Figure { id: men; anchors.verticalCenter: parent.verticalCenter; model: top.panel.manpower_Text; iconName: "person" }
            Figure { id: towns; anchors.verticalCenter: parent.verticalCenter; model: top.panel.numberOfVP_Text; iconName: "star" }
            Figure { id: core; anchors.verticalCenter: parent.verticalCenter; model: top.panel.coreUnit_Text; iconName: "shield" }
        }
        Row {
            anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
            spacing: 4
            Row {
                anchors.verticalCenter: parent.verticalCenter
                spacing: 10
                rightPadding: 12
                Picture { id: weather; anchors.verticalCenter: parent.verticalCenter; model: top.panel.weather_image; height: 26 }
                Label {
                    id: date
                    anchors.verticalCenter: parent.verticalCenter
                    model: top.panel.date
                    weight: Font.Bold
                    wrapMode: Text.NoWrap
                }
                Label {
                    id: turn
                    anchors.verticalCenter: parent.verticalCenter
                    visible: !top.isNarrow
                    model: top.panel.turn
                    kind: "small"
                    wrapMode: Text.NoWrap
                }
            }
            Button {
                id: slower
                width: top.side; height: top.side
                visible: !top.isTight && model.visible
                model: top.panel.slower
                iconName: "minus"
            }
            Button { id: pause; model: top.panel.pause; iconName: "pause"; width: top.side; height: top.side }
            Button {
                id: faster
                width: top.side; height: top.side
                visible: !top.isTight && model.visible
                model: top.panel.faster
                iconName: "plus"
            }
            Item { width: 8; height: 1 }
            Button { id: sound; model: top.panel.sound; iconName: "sound"; width: Math.max(36, top.side); height: Math.max(34, top.side) }
            Button { id: menu; model: top.panel.menu; iconName: "menu"; width: 40; height: Math.max(34, top.side) }
        }
    }
}
