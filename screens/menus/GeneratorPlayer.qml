import QtQuick
import "../style"

// A player of the new war: the nation, its side, whether the computer plays it, and whether it begins.
Plate {
    id: player
    required property QtObject row

    readonly property int line: Style.touch(34)

    height: 2 * line + 16
    Label { id: name; x: 10; y: 8; width: 76; model: player.row.name; weight: Font.Medium; elide: Text.ElideRight; wrapMode: Text.NoWrap }
    Picture { x: 10; anchors { bottom: parent.bottom; bottomMargin: 12 } model: player.row.flag; height: 24; width: 40 }
    Dropdown {
        id: country
        anchors { left: name.right; leftMargin: 8; right: signs.left; rightMargin: 8; top: parent.top; topMargin: 6 }
        height: player.line
        model: player.row.countries
    }
    Dropdown {
        anchors { left: country.left; right: country.right; bottom: parent.bottom; bottomMargin: 6 }
        height: player.line
        model: player.row.factions
    }
    Column {
        id: signs
        anchors { right: parent.right; rightMargin: 6; verticalCenter: parent.verticalCenter }
        spacing: 4
        IconToggle { width: 96; height: player.line; toggle: player.row.playsFirst; text: qsTr("tggl-plays first") }
        Button {
            width: 96; height: player.line
            text: player.row.isComputer.value ? qsTr("drpdwn-IA") : qsTr("drpdwn-human")
            chosen: !player.row.isComputer.value
            onClicked: player.row.isComputer.Click()
        }
    }
}
