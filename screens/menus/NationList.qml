import QtQuick
import "../style"

// The nations of a scenario: who plays them, what they earn, and which begins.
ScrollArea {
    id: area
    property QtObject model
    readonly property int columns: width > 760 ? 2 : 1

    contentHeight: grid.height
    Grid {
        id: grid
        columns: area.columns
        spacing: 6
        Repeater {
            model: area.model
            NationEntry { width: (area.width - 14 - 6 * (area.columns - 1)) / area.columns }
        }
    }
}
