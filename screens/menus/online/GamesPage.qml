import QtQuick
import "../../style"

// A screen below the tabs of the online games.
OnlinePage {
    id: page
    default property alias area: area.data

    Item { id: area; anchors { fill: parent; topMargin: 56 } }
}
