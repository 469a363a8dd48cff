import QtQuick

// The window's content: the ground, where the map lies, and above it the table with the screens, scaled by one
// factor.
Item {
    id: root
    required property QtObject stage

    Item { objectName: "ground"; anchors.fill: parent }
    Item {
        id: table
        objectName: "table"
        readonly property bool holdsPopups: true
        width: root.width / scale
        height: root.height / scale
        scale: root.stage.scale
        transformOrigin: Item.TopLeft

        function fill(screen) { screen.anchors.fill = table }

        HoverHandler { id: pointer }
        TooltipFrame {
            z: 100000
            model: root.stage.tooltips
            pointer: pointer.point.position
        }
    }
}
