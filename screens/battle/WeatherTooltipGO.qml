import QtQuick
import "../style"

Item {
    id: weather
    required property QtObject panel
    readonly property string level: "hints"

    PointerSheet {
        width: strip.width + 24; height: strip.height + 20
        Grid {
            id: strip
            x: 12; y: 10
            readonly property int room: Math.min(9, Math.floor((weather.width - 32) / 84))
            readonly property int rowsNeeded: Math.ceil(weather.panel.slots_.count / room)
            columns: Math.ceil(weather.panel.slots_.count / rowsNeeded) || 1  // in rows of one length
            rowSpacing: 8
            Repeater {
                model: weather.panel.slots_
                Column {
                    required property QtObject row
                    width: 84
                    spacing: 2
                    Picture { anchors.horizontalCenter: parent.horizontalCenter; model: parent.row.image; height: 34 }
                    Label {
                        width: parent.width
                        model: parent.row.turnCount_text
                        kind: "small"; color: Style.ink
                        horizontalAlignment: Text.AlignHCenter
                    }
                    Label {
                        width: parent.width
                        visible: text
                        model: parent.row.predictionAccuracy_text
                        kind: "small"; color: Style.inkDim
                        horizontalAlignment: Text.AlignHCenter
                    }
                }
            }
        }
    }
}
