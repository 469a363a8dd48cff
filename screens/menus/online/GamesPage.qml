import QtQuick
import "../../style"

// A screen below the tabs of the online games.
OnlinePage {
    id: page
    readonly property bool isNarrow: width < 1200
    readonly property int sideWidth: 430  // of what lies beside a list
    default property alias area: area.data

    Item { id: area; anchors { fill: parent; topMargin: 56 } }
}
