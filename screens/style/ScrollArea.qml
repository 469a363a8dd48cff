import QtQuick
import QtQuick.Templates as T

// Content that is higher than its place.
Flickable {
    id: area
    property QtObject view  // the scroll view's model

    readonly property real way: Math.max(0, contentHeight - height)
    clip: true
    contentWidth: width
    boundsBehavior: Flickable.StopAtBounds
    T.ScrollBar.vertical: ScrollBar {}

    function follow() { if (view) contentY = view.value * way }
    onWayChanged: follow()
    onContentYChanged: if (view && moving && way > 0) view.value = contentY / way
    Connections {
        target: area.view
        function onChanged() { if (!area.moving) area.follow() }
    }
}
