import QtQuick
import "../../style"

// A list of games by turns, and room for the sheet about the chosen one.
GamesPage {
    id: menu
    property var columns: []
    property bool hasSheet: true
    property string hint: qsTr("txt-pbem description")

    SessionTable {
        anchors { fill: parent; rightMargin: menu.hasSheet && !menu.isNarrow ? menu.sideWidth + 16 : 0 }
        panel: menu.panel
        columns: menu.columns
    }
    Rectangle {  // the desk where the sheet will lie
        anchors { right: parent.right; top: parent.top; bottom: parent.bottom }
        width: menu.sideWidth
        visible: menu.hasSheet && !menu.isNarrow
        radius: Style.round
        color: Style.steelDeep
        border { width: 1; color: Style.steelEdge }
        Paper {
            anchors.centerIn: parent
            width: 330; height: note.height + 52
            Label {
                id: note
                x: 28; y: 26
                width: parent.width - 56
                text: menu.hint
                color: Style.ink
                lineHeight: 1.15
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
}
