import QtQuick

// A steel panel with an optional heading. Its content is placed below the heading.
Item {
    id: frame
    property string title
    property string iconName
    property string language
    property int padding: 16
    property bool closes  // has a close button
    property bool folds  // has a button that leaves only the heading
    property bool isFolded
    readonly property int head: title ? 50 : 0
    default property alias content: place.data
    property alias ground: ground  // hears the pointer where no control does
    signal closeAsked()
    signal foldAsked()

    implicitWidth: place.childrenRect.width + padding * 2
    implicitHeight: place.childrenRect.height + padding * 2 + head

    Shadow {}
    Rectangle {
        anchors.fill: parent
        radius: Style.round
        color: Style.steel
        border { width: 1; color: Style.steelEdge }
    }
    Rectangle {  // the thin brass line
        anchors { fill: parent; margins: 4 }
        radius: Style.round - 1
        color: "transparent"
        border { width: 1; color: Style.brass }
        opacity: 0.55
    }
    // So that the map below doesn't hear the mouse.
    MouseArea { id: ground; anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }

    Item {
        id: header
        visible: frame.title
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: 5 }
        height: frame.head - 5

        Rectangle {
            anchors.fill: parent
            gradient: Gradient {
                GradientStop { position: 0; color: Qt.lighter(Style.steel, 1.35) }
                GradientStop { position: 1; color: Qt.lighter(Style.steel, 1.08) }
            }
        }
        Rule { anchors { left: parent.left; right: parent.right; bottom: parent.bottom } }
        Rectangle {
            anchors { left: parent.left; leftMargin: frame.padding - 5; bottom: parent.bottom }
            width: heading.width; height: 3
            color: Style.brass
        }
        Row {
            id: heading
            anchors { left: parent.left; leftMargin: frame.padding - 5; verticalCenter: parent.verticalCenter }
            spacing: 10
            Icon { anchors.verticalCenter: parent.verticalCenter; visible: name; name: frame.iconName; color: Style.brassHigh }
            Text {
                anchors.verticalCenter: parent.verticalCenter
                width: Math.min(implicitWidth, buttons.x - heading.x - (frame.iconName ? 42 : 10))
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: 12
                text: frame.title
                textFormat: Text.PlainText
                font: Style.heading(Style.sizes.heading, Font.Bold, frame.language)
                color: Style.chalk
            }
        }
        Row {
            id: buttons
            anchors { right: parent.right; rightMargin: 6; verticalCenter: parent.verticalCenter }
            spacing: 4
            Button {
                visible: frame.folds
                width: Style.touch(32); height: width
                iconName: frame.isFolded ? "plus" : "minus"
                tip: frame.isFolded ? qsTr("btn-restore") : qsTr("btn-minimize")
                onClicked: frame.foldAsked()
            }
            Button {
                visible: frame.closes
                width: Style.touch(32); height: width
                iconName: "close"
                onClicked: frame.closeAsked()
            }
        }
    }
    Item {
        id: place
        anchors { fill: parent; margins: frame.padding; topMargin: frame.padding + frame.head }
    }
}
