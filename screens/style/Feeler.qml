import QtQuick

// Feels the pointer over what has something to tell. It keeps the pointer from things below, so nothing else has one.
Loader {
    readonly property bool hovered: item !== null && item.hovered
    property int cursor: Qt.ArrowCursor

    anchors.fill: parent
    sourceComponent: Item {
        readonly property bool hovered: handler.hovered
        HoverHandler { id: handler; cursorShape: parent.parent.cursor }
    }
}
