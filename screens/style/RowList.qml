import QtQuick
import QtQuick.Templates as T

// The rows of a list's model. The delegate draws one row: `required property QtObject row`.
ListView {
    id: list
    property int rowHeight: Style.height

    clip: true
    spacing: 1
    boundsBehavior: Flickable.StopAtBounds
    reuseItems: true
    activeFocusOnTab: count > 0
    keyNavigationEnabled: false  // the arrow keys walk through the whole panel
    T.ScrollBar.vertical: ScrollBar {}

    Connections {
        target: list.model && list.model.scrollAsked ? list.model : null
        function onScrollAsked(index) { list.positionViewAtIndex(index, ListView.Contain) }
    }
}
