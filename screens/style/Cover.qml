import QtQuick

// Part of a screen that must be read first, such as the briefing: sheets that open with the turn stay hidden behind it.
Item {
    readonly property bool isInSight: visible
    onIsInSightChanged: Desk.covers += isInSight ? 1 : -1
    Component.onDestruction: if (isInSight) --Desk.covers
}
