import QtQuick
import QtQuick.Templates as T

// Content that may be higher than its place.
Flickable {
    id: area
    property QtObject view  // the scroll view's model
    readonly property real way: Math.max(0, contentHeight - height)
    property bool follows  // the area scrolls as its model says, and doesn't tell the model

    clip: true
    contentWidth: width
    boundsBehavior: Flickable.StopAtBounds
    T.ScrollBar.vertical: ScrollBar {}

    function follow() {
        follows = true
        if (view) contentY = view.value * way
        follows = false
    }
    onWayChanged: follow()
    onContentYChanged: if (view && !follows && way > 0) view.value = contentY / way
    Connections {
        target: area.view
        function onChanged() { if (Math.abs(area.view.value * area.way - area.contentY) > 0.5) area.follow() }
    }
}
