import QtQuick
import "../style"

// Below the upper line, in the middle: one flag a nation.
Item {
    id: strip
    required property QtObject panel
    readonly property int lines: height < Style.low ? 1 : 2  // at most; more are scrolled

    Rectangle {
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: Style.topBar }
        width: content.width + 12; height: content.height + 8
        color: Style.steel
        border { width: 1; color: Style.steelEdge }
        // So that the map below doesn't hear the mouse.
        MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }

        Row {
            id: content
            x: 6; y: 4
            spacing: 8
            Label {
                id: hint
                anchors.verticalCenter: parent.verticalCenter
                visible: strip.lines > 1 && model.visible
                model: strip.panel.hint
                kind: "small"; color: Style.brassHigh
                wrapMode: Text.NoWrap
            }
            ScrollArea {
                id: area
                readonly property int room: Math.floor((strip.width - 680 - (hint.visible ? hint.width : 0)) / 46)
                readonly property int flagsWidth: Math.max(2, Math.min(strip.panel.nations.count, room)) * 46 - 2
                width: flagsWidth + (contentHeight > height ? 12 : 0)
                height: Math.min(contentHeight, strip.lines * 34 - 2)
                contentHeight: flags.height
                Flow {
                    id: flags
                    width: area.flagsWidth
                    spacing: 2
                    Repeater {
                        model: strip.panel.nations
                        Button {
                            id: nation
                            required property QtObject row
                            model: row.button
                            width: 44; height: 32
                            isQuiet: true
                            Rectangle {
                                anchors.fill: parent
                                visible: nation.row.isChosen
                                color: "transparent"
                                radius: Style.round
                                border { width: 2; color: Style.brassHigh }
                            }
                            Picture {
                                anchors.centerIn: parent
                                width: 32; height: 20
                                model: nation.row.flag
                                explains: false
                                opacity: nation.row.isChosen || nation.hovered ? 1 : 0.75
                            }
                            Label {
                                anchors.centerIn: parent
                                model: nation.row.sign
                                weight: Font.Bold
                                color: nation.row.isChosen ? Style.brassHigh : Style.chalkDim
                            }
                        }
                    }
                }
            }
        }
    }
}
