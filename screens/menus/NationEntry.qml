import QtQuick
import QtQuick.Templates as T
import "../style"

// A nation of the scenario. A press on it hands it to a person, or back to the computer.
Item {
    id: nation
    required property QtObject row
    readonly property bool isPerson: row.isPerson.value

    height: 44
    T.AbstractButton {
        id: card
        property QtObject model: nation.row.isPerson
        anchors.fill: parent
        hoverEnabled: true
        focusPolicy: Qt.TabFocus
        onClicked: model.Click()
        Keys.onReturnPressed: clicked()
        ModelLink { control: card }
        background: Plate {
            lit: card.hovered
            down: card.down
            metal: nation.isPerson ? Style.brass : Style.steelHigh
            FocusFrame { visible: card.activeFocus }
        }
    }
    Picture { id: flag; x: 8; anchors.verticalCenter: parent.verticalCenter; model: nation.row.flag; height: 20; width: 32 }
    Label {
        anchors { left: flag.right; leftMargin: 10; right: who.left; rightMargin: 8; verticalCenter: parent.verticalCenter }
        model: nation.row.country
        weight: nation.isPerson ? Font.Bold : Font.Normal
        elide: Text.ElideRight; wrapMode: Text.NoWrap
    }
    Label {
        id: who
        anchors { right: income.left; rightMargin: 10; verticalCenter: parent.verticalCenter }
        text: nation.isPerson ? qsTr("drpdwn-human") : qsTr("drpdwn-IA")
        kind: "small"
        color: nation.isPerson ? Style.chalk : Style.chalkDim
    }
    Slider { id: income; anchors { right: percent.left; rightMargin: 8; verticalCenter: parent.verticalCenter } width: Math.min(120, nation.width * 0.26); height: 34; model: nation.row.income }
    Label { id: percent; anchors { right: first.left; rightMargin: 6; verticalCenter: parent.verticalCenter } width: 42; horizontalAlignment: Text.AlignRight; model: nation.row.incomeText; kind: "small"; color: Style.chalk }
    IconToggle { id: first; anchors { right: parent.right; rightMargin: 5; verticalCenter: parent.verticalCenter } width: 32; height: 32; toggle: nation.row.playsFirst; iconName: "play" }
}
