import QtQuick

// The window's content: the ground, and above it the table with the screens, scaled by one factor.
Item {
    id: root
    required property QtObject stage

    Item { objectName: "ground"; anchors.fill: parent }
    Item {
        id: table
        objectName: "table"
        readonly property bool holdsScreens: true
        property Item sheet  // the sheet that lies by the pointer
        property var tipPlace: null  // where the tooltip goes instead, so that it covers nothing
        readonly property point pointer: Qt.point((root.stage.pointer.x - x) / scale, (root.stage.pointer.y - y) / scale)
        x: root.stage.safeArea.x
        y: root.stage.safeArea.y
        width: root.stage.safeArea.width / scale
        height: root.stage.safeArea.height / scale
        scale: root.stage.scale
        transformOrigin: Item.TopLeft

        Binding { target: Desk; property: "isLow"; value: table.height < Style.low }

        function tell(tip) {
            root.stage.plainButton.tooltip = tip
            root.stage.plainButton.hovered = tip !== ""
        }
        function fill(screen) { screen.anchors.fill = screen.parent }

        component Level: Item {
            id: level
            property Item overlay: level
            anchors.fill: parent
        }
        // From the lowest to the highest. On each level, what was shown last lies on top.
        Level { objectName: "map"; overlay: standing }
        Level { id: standing }  // above the weather
        Level { objectName: "slips"; overlay: lists }
        Level { objectName: "panels"; overlay: lists }
        Level { id: lists }
        Level { objectName: "messages"; overlay: hints }
        Level { id: hints; objectName: "hints" }
        Level { TooltipFrame { model: root.stage.tooltips } }
    }
}
