import QtQuick

// A line of a form: a caption, and the control, which fills the rest of the line. A changed value gets a brass bar and a button that takes
// the change back; below it stands what is wrong with it.
Item {
    id: line
    property string caption
    property string tip
    property string problem
    property string language
    property bool isChanged
    property bool hasWayBack: true  // keeps room for the button that takes a change back
    property int labelWidth: 150
    default property alias content: place.data
    signal undone()

    width: parent ? parent.width : 0
    height: Math.max(Style.formRow, name.height) + (problem ? wrong.height + 2 : 0)

    Rectangle { x: 0; width: 3; height: Style.formRow; radius: 1; visible: line.isChanged; color: Style.brass }
    Text {
        id: name
        x: 9
        y: Math.max(0, (Style.formRow - height) / 2)
        width: line.labelWidth - 9
        text: line.caption
        textFormat: Text.PlainText
        font: Style.text(Style.sizes.small, line.isChanged ? Font.Medium : Font.Normal, line.language)
        color: line.isChanged ? Style.brassHigh : Style.chalk
        lineHeight: 0.9
        wrapMode: Text.WordWrap  // a long word becomes smaller
        fontSizeMode: Text.Fit
        maximumLineCount: 3
        minimumPixelSize: 11
        HoverHandler { id: over; enabled: line.tip !== "" }
        readonly property bool tells: over.hovered
        onTellsChanged: Style.table(line).tell(tells ? line.tip : "")
    }
    Item {
        id: place
        anchors { left: parent.left; leftMargin: line.labelWidth + 8; right: parent.right; rightMargin: line.hasWayBack ? 30 : 0 }
        height: Style.formRow
    }
    Button {
        anchors { right: parent.right; verticalCenter: place.verticalCenter }
        visible: line.isChanged
        width: 26; height: 26
        isQuiet: true
        iconName: "undo"
        tip: qsTr("tooltip-way back")
        onClicked: line.undone()
    }
    Text {
        id: wrong
        anchors { left: place.left; right: parent.right; top: place.bottom; topMargin: 2 }
        text: line.problem
        textFormat: Text.PlainText
        font: Style.text(Style.sizes.small, Font.Normal, line.language)
        color: Qt.lighter(Style.signal, 1.25)
        wrapMode: Text.Wrap
    }
}
