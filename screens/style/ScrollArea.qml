import QtQuick
import QtQuick.Templates as T

// Content that is higher than its place.
Flickable {
    id: area
    property QtObject view  // the scroll view's model
    readonly property real way: Math.max(0, contentHeight - height)
    property bool follows  // the model, instead of leading it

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
