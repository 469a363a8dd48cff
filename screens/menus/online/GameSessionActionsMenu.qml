import QtQuick
import "../../style"

SessionDock {
    id: menu
    heading: panel.scenario_text
    note: panel.description_text
    seats: panel.seats
    sheet: Label { model: menu.panel.turn_text; color: Style.ink; weight: Font.Medium }

    Label { width: parent.width; visible: !menu.isLow; text: qsTr("txt-session actions"); color: Style.inkDim }
    Button { width: parent.width; height: 50; model: menu.panel.playTurn_button; iconName: "play" }
    Row {
        width: parent.width
        spacing: 8
        Button { width: (parent.width - 16) / 3; model: menu.panel.forfeit_button }
        Button { width: (parent.width - 16) / 3; model: menu.panel.leave_button }
        Button { width: (parent.width - 16) / 3; model: menu.panel.deleteGame_button }
    }
}
