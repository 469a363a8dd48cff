import QtQuick
import QtQuick.Templates as T
import "../style"

// A nation of the scenario. A press on it hands it to a person, or back to the computer.
Item {
    id: nation
    required property QtObject row
    property bool isOneOf: false  // only one nation can be chosen: another press chooses another one
    readonly property bool isPerson: row.isPerson.value

    height: 44
    T.AbstractButton {
        id: card
        property QtObject model: nation.row.choose
        anchors.fill: parent
        hoverEnabled: true
        focusPolicy: Qt.TabFocus
        onClicked: model.Click()
        Keys.onReturnPressed: clicked()
        ModelLink { control: card }
        background: Plate {
            lit: card.hovered
            down: card.down
            metal: nation.isPerson ? Style.brassHigh : Style.steelHigh
            FocusFrame { visible: card.activeFocus }
        }
    }
    Rectangle {  // the tick for a nation that the player leads
        id: mark
        x: 10
        anchors.verticalCenter: parent.verticalCenter
        width: 20; height: 20
        radius: nation.isOneOf ? height / 2 : Style.round
        color: nation.isPerson ? Style.paper : Style.steelDeep
        border { width: 1; color: card.hovered || nation.isPerson ? Style.brassHigh : Style.brass }
        Icon { anchors.centerIn: parent; visible: nation.isPerson; name: "check"; color: Style.ink; size: 16 }
    }
    Picture {
        id: flag
        anchors { left: mark.right; leftMargin: 10 }
        anchors.verticalCenter: parent.verticalCenter
        width: 32; height: 20
        model: nation.row.flag
    }
    Column {
        anchors { left: flag.right; leftMargin: 10; right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
        spacing: -4
        Label {
            width: parent.width
            model: nation.row.country
            color: nation.isPerson ? Style.ink : Style.chalk
            weight: nation.isPerson ? Font.Bold : Font.Normal
            elide: Text.ElideRight; wrapMode: Text.NoWrap
        }
        Label {
            width: parent.width
            text: nation.isPerson ? qsTr("drpdwn-human") : qsTr("drpdwn-IA")
            kind: "small"
            color: nation.isPerson ? Style.inkDim : Style.chalkDim
            elide: Text.ElideRight; wrapMode: Text.NoWrap
        }
    }
}
