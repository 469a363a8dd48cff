import QtQuick
import "../style"

// What a unit can do, on paper. Beside another class: the figure before and after, and whether the change is for the better.
Item {
    id: line
    property QtObject figure
    property bool isBrief  // the icon stands for the caption
    readonly property color verdict: figure.change > 0 ? Style.inkTones.good : figure.change < 0 ? Style.inkTones.bad : Style.ink

    component Value: Label { width: line.isBrief ? 36 : 44; horizontalAlignment: Text.AlignRight; weight: Font.Bold }

    height: 24
    Icon { anchors.verticalCenter: parent.verticalCenter; name: line.figure.icon; size: 17; color: Style.inkDim }
    Label {
        anchors { left: parent.left; leftMargin: 26; right: values.left; rightMargin: 6; verticalCenter: parent.verticalCenter }
        visible: !line.isBrief
        model: line.figure.name
        kind: "small"
        color: Style.inkDim
        height: parent.height
        verticalAlignment: Text.AlignVCenter
        lineHeight: 0.8
        wrapMode: Text.WordWrap; fontSizeMode: Text.Fit
    }
    Row {
        id: values
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        spacing: 4
        Value { model: line.figure.value; color: line.figure.into.visible ? Style.inkDim : Style.ink }
        Icon {
            anchors.verticalCenter: parent.verticalCenter
            visible: line.figure.into.visible
            name: "arrow"; size: 13
            color: line.figure.change ? line.verdict : Style.paperEdge
        }
        Value { model: line.figure.into; color: line.verdict }
    }
}
