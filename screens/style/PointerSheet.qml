import QtQuick

// A sheet of paper beside the pointer, on the side towards the middle of the screen. A tooltip of the same control is attached to the
// sheet.
Paper {
    id: sheet
    readonly property Item table: Style.table(parent)
    property point pointer: table.pointer || Qt.point(0, 0)
    property bool isTooltip

    readonly property Item explained: isTooltip && table.sheet ? table.sheet : null
    readonly property var aside: isTooltip && table.tipPlace ? table.tipPlace : null

    x: aside ? Math.min(aside.x, parent.width - width - 4) : explained ? explained.x : place(pointer.x, parent.width, width)
    y: aside ? aside.y : !explained ? place(pointer.y, parent.height, height)
       : pointer.y > parent.height / 2 ? explained.y - height + 1 : explained.y + explained.height - 1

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
