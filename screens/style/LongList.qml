import QtQuick
import QtQuick.Templates as T

// The rows of a long list, of which only those in sight exist. The delegate draws one row and finds its place by itself:
//     LongListEntry { id: unit; Label { model: unit.row.name } }
Flickable {
    id: list
    property QtObject model
    property int rowHeight: Style.height
    property alias delegate: rows.delegate
    readonly property real rowWidth: width - (contentHeight > height ? 14 : 0)

    clip: true
    contentWidth: width
    contentHeight: model ? model.length * rowHeight : 0
    boundsBehavior: Flickable.StopAtBounds
    T.ScrollBar.vertical: ScrollBar {}

    // Two rows more on both sides, so that the arrow keys lead on, also past a heading.
    function look() { if (model) model.Look(Math.floor(contentY / rowHeight) - 2, Math.ceil((contentY + height) / rowHeight) + 1) }
    function scrollTo(place, rowsAbove = 0) {  // a row that is in sight already stays where it is
        const top = place * rowHeight
        if (top < contentY || top + rowHeight > contentY + height)
            contentY = Math.max(0, Math.min(contentHeight - height, top - rowsAbove * rowHeight))
    }
    onContentYChanged: look()
    onHeightChanged: look()
    onRowHeightChanged: look()
    Component.onCompleted: look()
    Connections {
        target: list.model
        function onLengthChanged() { list.returnToBounds() }
        function onScrollAsked(index) { list.scrollTo(index) }
    }
    Repeater { id: rows; model: list.model }
}
