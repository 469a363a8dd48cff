import QtQuick

// Notices the pointer above its parent. It also hides the pointer from everything below, so only items with a tooltip or the like get one.
Loader {
    readonly property bool hovered: item !== null && item.hovered
    property int cursor: Qt.ArrowCursor

    anchors.fill: parent
    sourceComponent: Item {
        readonly property bool hovered: handler.hovered
        HoverHandler { id: handler; cursorShape: parent.parent.cursor }
    }
}
