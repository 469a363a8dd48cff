import QtQuick
import "../style"

// The map editor's upper line: files on the left, what belongs to the whole scenario in the middle, the play-test right.
Item {
    id: bar
    required property QtObject panel
    readonly property bool isNarrow: width < Style.wide
    readonly property bool isTight: width < 1000  // icons tell enough

    component Group: Row {
        id: group
        property int number
        anchors.verticalCenter: parent.verticalCenter
        spacing: 4
        Repeater {
            model: bar.panel.buttons
            Button {
                required property QtObject row
                visible: row.group === group.number && row.button.visible
                model: bar.isTight ? null : row.button
                iconName: row.icon
                chosen: row.isOpen
                height: 36
                tip: row.button.text || row.button.tooltip
                enabled: row.button.interactable
                onClicked: if (!model) row.button.Click()
                implicitWidth: caption ? Math.ceil(contentWidth) : 38
                readonly property real contentWidth: words.width + signs + 24
                Text { id: words; visible: false; text: parent.caption; font: Style.text(Style.sizes.text, Font.Medium) }
            }
        }
    }

    Rectangle {
        width: parent.width; height: Style.topBar
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.lighter(Style.steel, 1.25) }
            GradientStop { position: 1; color: Style.steel }
        }
        Rectangle { anchors { left: parent.left; right: parent.right; bottom: parent.bottom } height: 1; color: Style.brass }
        MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }  // not for the map

        Group { id: files; number: 0; anchors { left: parent.left; leftMargin: 8 } }
        Column {
            anchors { left: files.right; leftMargin: 14; right: windows.left; rightMargin: 10; verticalCenter: parent.verticalCenter }
            visible: !bar.isNarrow
            Label { width: parent.width; model: bar.panel.mapName; weight: Font.Bold; wrapMode: Text.NoWrap; elide: Text.ElideRight }
            Label { width: parent.width; model: bar.panel.mapCreationTime_text; kind: "small"; font.pixelSize: 12; wrapMode: Text.NoWrap; elide: Text.ElideRight }
        }
        Group { id: windows; number: 1; x: Math.round((parent.width - width) / 2) }
        Group { number: 2; anchors { right: parent.right; rightMargin: 8 } }
    }
}
