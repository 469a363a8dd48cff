import QtQuick

// Dims the screens below and keeps the pointer from them.
Item {
    id: veil
    property alias color: shade.color
    property real above  // the height of a line that stays bright
    property bool isBesideLessons  // the tutorial's window stays bright

    anchors.fill: parent

    Rectangle { id: shade; anchors { fill: parent; topMargin: veil.above } color: Qt.rgba(0, 0, 0, 0.45) }
    Repeater {
        readonly property real begin: Desk.lessons.y - veil.y
        readonly property real end: begin + Desk.lessons.height
        model: !veil.isBesideLessons || Desk.lessonsEdge === 0 ? []
             : [Qt.rect(0, veil.above, Desk.lessonsEdge, begin - veil.above), Qt.rect(0, begin, Desk.lessons.x, Desk.lessons.height),
                Qt.rect(0, end, Desk.lessonsEdge, veil.height - end)]
        Rectangle {
            required property rect modelData
            x: modelData.x - Desk.lessonsEdge; y: modelData.y
            width: modelData.width; height: modelData.height
            color: shade.color
        }
    }
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }
}
