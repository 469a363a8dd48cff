import QtQuick
import "../style"

Item {
    id: ironman
    required property QtObject panel
    readonly property string level: "hints"

    PointerSheet {
        width: 400; height: lines.height + 28
        Column {
            id: lines
            x: 16; y: 14
            width: parent.width - 32
            spacing: 4
            Label { width: parent.width; text: qsTr("txt-ironman description"); color: Style.ink; bottomPadding: 6 }
            Repeater {
                model: ironman.panel.conditions
                Row {
                    id: condition
                    required property QtObject row
                    spacing: 8
                    Icon {
                        name: condition.row.isMet ? "check" : "close"
                        size: 18; color: Style.inkTones[condition.row.isMet ? "good" : "bad"]
                    }
                    Label {
                        width: lines.width - 26
                        model: condition.row.text
                        kind: "small"
                        color: condition.row.isMet ? Style.ink : Style.inkTones.bad
                    }
                }
            }
        }
    }
}
