import QtQuick
import "../style"

// The texts of a scenario or a nation, each on a page of its own.
Column {
    id: texts
    property alias model: pages.model
    property int pageHeight: 110

    spacing: 4
    Repeater {
        id: pages
        Column {
            id: page
            required property QtObject row
            width: texts.width
            spacing: 2
            bottomPadding: 6
            Label { model: page.row.name; kind: "small" }
            ValueControl { width: parent.width; height: texts.pageHeight; row: page.row }
        }
    }
}
