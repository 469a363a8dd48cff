import QtQuick

// The control of a ValueRow, by the row's kind: a field, a list or a switch.
Loader {
    id: place
    property QtObject row

    active: row !== null
    sourceComponent: row ? ({ line: line, page: page, number: number, list: list, toggle: toggle })[row.kind] : null
    Component { id: line; TextField { model: place.row.control } }
    Component { id: page; TextPage { model: place.row.control } }
    Component { id: number; NumberField { model: place.row.control } }
    Component { id: list; Dropdown { model: place.row.control } }
    Component { id: toggle; CheckBox { model: place.row.control } }
}
