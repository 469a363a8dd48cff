import QtQuick
import "../style"

// A unit's rank, and pictures of what it was given.
Row {
    id: marks
    required property QtObject row

    spacing: 3
    Picture { anchors.verticalCenter: parent.verticalCenter; model: marks.row.level_image; height: 20 }
    Repeater {
        model: marks.row.options
        Picture { required property string modelData; anchors.verticalCenter: parent.verticalCenter; path: modelData; height: 20 }
    }
}
