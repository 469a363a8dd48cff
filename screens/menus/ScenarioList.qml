import QtQuick
import "../style"

// The scenarios or maps on the left of a menu, with a field that searches them and a way to their files.
Item {
    id: list
    property alias search: field.model
    property alias browse: files.model
    property alias model: rows.model
    property bool isLow

    anchors { left: parent.left; top: parent.top; bottom: parent.bottom }

    TextField {
        id: field
        anchors { left: parent.left; right: files.left; rightMargin: 6; top: parent.top }
        height: Style.touch(40)
        iconName: "search"
    }
    Button {
        id: files
        anchors { right: parent.right; top: parent.top }
        width: caption ? 120 : height; height: field.height
        iconName: "folder"
    }
    RowList {
        id: rows
        // Room for the frame around the row with the keyboard.
        anchors { left: parent.left; leftMargin: -4; right: parent.right; top: field.bottom; topMargin: 8; bottom: parent.bottom }
        delegate: ScenarioEntry { isLow: list.isLow }
    }
    Label {
        anchors { left: field.left; right: field.right; top: field.bottom; margins: 12 }
        visible: rows.count === 0 && field.model.value !== ""
        text: qsTr("txt-nothing found")
        color: Style.chalkDim
    }
}
