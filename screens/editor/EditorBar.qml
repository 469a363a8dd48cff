import QtQuick
import "../style"

// The map editor's upper line: files on the left, windows for the whole scenario in the middle, the play-test on the right.
Item {
    id: bar
    required property QtObject panel
    readonly property bool isNarrow: width < Style.wide
    // The windows' buttons stand in the middle, or beside it where the map's name needs the room. Where their captions
    // don't fit at all they are icons alone.
    readonly property int nameRoom: isNarrow ? 0 : 80  // at least; twice as much if there is room
    readonly property bool isTight: files.wanted + nameRoom + windows.wanted + play.wanted + 60 > width

    FontMetrics { id: letters; font: Style.text(12) }
    component Group: Row {
        id: group
        property int number
        readonly property real wanted: {
            let sum = 0
            for (let i = 0; i < children.length; ++i) sum += children[i].shownWidth ? children[i].shownWidth + spacing : 0
            return sum
        }
        anchors.verticalCenter: parent.verticalCenter
        spacing: 4
        Repeater {
            model: bar.panel.buttons
            Button {
                required property QtObject row
                visible: row.group === group.number && row.button.visible
                model: bar.isTight ? null : row.button
                iconName: row.icon
                chosen: row.isLit
                height: 36
                tip: row.button.text || row.button.tooltip
                enabled: row.button.interactable
                onClicked: if (!model) row.button.Click()
                implicitWidth: caption ? Math.ceil(contentWidth) : 38
                readonly property real contentWidth: words.width + signs + 24
                readonly property real shownWidth: !visible ? 0 : words.text ? contentWidth : 38
                Text { id: words; visible: false; text: parent.row.button.text; font: Style.text(Style.sizes.text, Font.Medium) }
            }
        }
    }

    Rectangle {
        width: parent.width; height: Style.topBar
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.lighter(Style.steel, 1.25) }
            GradientStop { position: 1; color: Style.steel }
        }
        Rule { anchors { left: parent.left; right: parent.right; bottom: parent.bottom } opacity: 1 }
        // So that the map below doesn't hear the mouse.
        MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }

        Group { id: files; number: 0; anchors { left: parent.left; leftMargin: 8 } }
        Column {
            anchors { left: files.right; leftMargin: 14; right: windows.left; rightMargin: 10; verticalCenter: parent.verticalCenter }
            visible: !bar.isNarrow
            Label { width: parent.width; model: bar.panel.mapName; weight: Font.Bold; wrapMode: Text.NoWrap; elide: Text.ElideRight }
            Label {  // without room for all of it, only the time
                readonly property string whole: bar.panel.mapCreationTime_text.text
                width: parent.width
                text: letters.advanceWidth(whole) < width ? whole : whole.split(/[:：]\s*/).pop()
                kind: "small"; font: letters.font; wrapMode: Text.NoWrap; elide: Text.ElideRight
            }
        }
        Group {
            id: windows
            number: 1
            x: Math.max(Math.round((parent.width - width) / 2),
                        Math.min(files.x + files.width + 2 * bar.nameRoom + 24, play.x - width - 10))
        }
        Group { id: play; number: 2; anchors { right: parent.right; rightMargin: 8 } }
    }
}
