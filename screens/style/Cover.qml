import QtQuick

// What must be read first: while one is in sight, sheets that opened with the turn wait.
Item {
    readonly property bool isInSight: visible
    onIsInSightChanged: Desk.covers += isInSight ? 1 : -1
    Component.onDestruction: if (isInSight) --Desk.covers
}
