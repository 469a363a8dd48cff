import QtQuick
import "../style"

// A unit's counter in a list, with a frame if the unit comes along to the next scenario.
Portrait {
    property QtObject row

    width: 68; height: 51
    model: row.portrait
    Picture { anchors { fill: parent; margins: -3 } model: parent.row.coreUnit_image }
}
