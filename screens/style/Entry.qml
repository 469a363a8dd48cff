import QtQuick

// A line of a sum on paper: a caption, and the amount at the right edge.
Item {
    id: entry
    required property string caption
    required property QtObject model
    property int weight: Font.Normal

    visible: model.visible
    width: parent.width
    height: Math.max(name.height, value.height)
    Label {
        id: name
        width: Math.min(implicitWidth, entry.width - 12 - Math.min(value.implicitWidth, entry.width / 2))
        text: entry.caption.trim(); color: Style.ink; weight: entry.weight
    }
    Label {
        id: value
        anchors { left: name.right; leftMargin: 12; right: parent.right }
        model: entry.model
        color: Style.ink
        weight: entry.weight === Font.Bold ? Font.Bold : Font.Medium
        horizontalAlignment: Text.AlignRight
    }
}
