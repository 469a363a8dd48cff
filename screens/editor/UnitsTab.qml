import QtQuick
import "../style"

InspectorPage {
    id: tab
    readonly property bool hasUnit: !panel.empty.visible

    Label { width: parent.width; topPadding: 8; model: tab.panel.empty; color: Style.chalkDim }
    Repeater {
        model: tab.panel.cards
        Button {
            id: card
            required property QtObject row
            width: parent ? parent.width : 0; height: 58
            model: row.button
            chosen: row.isChosen
            Portrait { id: portrait; x: 8; anchors.verticalCenter: parent.verticalCenter; width: 56; height: 44; model: card.row.portrait }
            Label {
                id: name
                anchors {
                    left: portrait.right; leftMargin: 10; right: parent.right; rightMargin: 8
                    top: parent.top; topMargin: 8
                }
                model: card.row.name
                color: card.chosen ? Style.ink : Style.chalk
                weight: Font.Medium
                wrapMode: Text.NoWrap; elide: Text.ElideRight
            }
            Row {
                id: signs
                anchors { right: parent.right; rightMargin: 8; top: name.bottom; topMargin: 2 }
                spacing: 4
                Repeater {
                    model: card.row.signs
                    Icon { required property string modelData; name: modelData; size: 18; color: card.chosen ? Style.ink : Style.chalkDim }
                }
            }
            Label {
                anchors { left: name.left; right: signs.left; top: name.bottom }
                model: card.row.owner
                kind: "small"
                color: card.chosen ? Style.ink : Style.chalkDim
                wrapMode: Text.NoWrap; elide: Text.ElideRight
            }
        }
    }
    Column {
        visible: tab.hasUnit
        width: parent.width
        spacing: 6
        topPadding: 4
        FormRow {
            hasWayBack: false
            caption: qsTr("txt-name")
            labelWidth: 110
            TextField { anchors.fill: parent; model: tab.panel.customNameForUnit_Inputfield }
        }
        ValueLine { labelWidth: 110; row: tab.panel.customHealthForUnit_Inputfield }
        ValueLine { labelWidth: 110; row: tab.panel.unitLevelOnStart_Inputfield }
        ValueLine { labelWidth: 110; row: tab.panel.entrenchmentOnStart_Inputfield }
        FormRow {
            caption: qsTr("txt-unit id")
            labelWidth: 110
            Label { anchors.verticalCenter: parent.verticalCenter; model: tab.panel.unitID_Inputfield }
        }
        Rule { width: parent.width }
        Label { width: parent.width; model: tab.panel.forBoth; kind: "small"; color: Style.brassHigh }
        Repeater {
            model: [
                tab.panel.setDefensiveButton, tab.panel.setKillGoalButton,
                tab.panel.noAmmoTurn1Button, tab.panel.noEntrenchmentTurn1Button,
                tab.panel.airborne, tab.panel.submerged,
            ]
            CheckBox { required property QtObject modelData; width: tab.width; model: modelData }
        }
        Grid {
            id: orders
            width: parent.width
            topPadding: 6
            columns: 2; spacing: 6
            Repeater {
                model: [tab.panel.removeLevelButton, tab.panel.addLevelButton, tab.panel.relocateUnitButton, tab.panel.removeUnitButton]
                Button {
                    required property QtObject modelData
                    required property int index
                    width: (orders.width - 6) / 2; height: 34
                    model: modelData
                    iconName: ["minus", "plus", "reserve", "trash"][index]
                }
            }
        }
    }
}
