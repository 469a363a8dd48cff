import QtQuick
import "../../style"

SessionDock {
    id: menu
    heading: panel.scenario_text
    note: panel.description_text
    seats: panel.seats
    sheet: [
        Row {
            spacing: 8
            Label {
                height: 28
                text: Style.captioned(qsTr("txt-host player"), "")
                color: Style.inkDim
                verticalAlignment: Text.AlignVCenter
            }
            UserLink { model: menu.panel.host; onPaper: true }
        },
        Label {
            width: parent.width
            visible: menu.panel.mods_text.text
            text: Style.captioned(qsTr("txt-mods"), menu.panel.mods_text.text)
            kind: "small"; color: Style.inkDim
            textFormat: Text.StyledText
        }
    ]

    Button { anchors.right: parent.right; model: menu.panel.deleteGame_button; iconName: "trash" }
}
