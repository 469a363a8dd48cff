import QtQuick

// Many small switches in as many columns as there is room for. Each row of the model has one, its `control`.
Grid {
    id: grid
    property alias model: boxes.model
    property int narrowest: 170  // a column

    width: parent ? parent.width : 0
    columns: Math.max(1, Math.floor(width / narrowest))
    Repeater {
        id: boxes
        CheckBox {
            required property QtObject row
            model: row.control
            isChanged: row.isChanged === true
            width: grid.width / grid.columns
        }
    }
}
