import QtQuick

// A sheet of paper that lies by the pointer, towards the middle of the screen. A tooltip lies beyond it.
Paper {
    id: sheet
    readonly property Item table: Style.layer(parent)
    property point pointer: table.pointer || Qt.point(0, 0)
    property bool isTooltip

    x: place(pointer.x, parent.width, width)
    y: !isTooltip || !table.sheet ? place(pointer.y, parent.height, height)
       : pointer.y > parent.height / 2 ? table.sheet.y - height - 6 : table.sheet.y + table.sheet.height + 6

    readonly property bool leads: visible && !isTooltip && table.holdsPopups === true
    onLeadsChanged: {
        if (leads) table.sheet = sheet
        else if (table.sheet === sheet) table.sheet = null
    }

    function place(at, room, size) {
        const wanted = at > room / 2 ? at - room * 0.03 - size : at + room * 0.03
        return Math.max(4, Math.min(room - size - 4, wanted))
    }
}
