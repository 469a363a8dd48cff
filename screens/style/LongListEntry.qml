import QtQuick

Item {
    required property QtObject row
    readonly property Item list: parent ? parent.parent : null

    visible: row.place >= 0
    y: list ? row.place * list.rowHeight : 0
    width: list ? list.rowWidth : 0
    height: list ? list.rowHeight : 0
}
