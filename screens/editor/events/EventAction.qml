import QtQuick
import "../../style"

// What an event does: the kind of action, and what this kind needs.
Rectangle {
    id: action
    required property QtObject row
    required property int number

    implicitHeight: Math.max(controls.height, orders.height) + 16
    radius: Style.round
    color: Style.steelDeep
    border { width: 1; color: Style.steelEdge }

    Label { x: 10; y: 8; height: 50; verticalAlignment: Text.AlignVCenter; text: action.number; kind: "heading"; color: Style.brassHigh }
    Flow {
        id: controls
        anchors { left: parent.left; leftMargin: 38; right: orders.left; rightMargin: 10; top: parent.top; topMargin: 8 }
        spacing: 8

        EventField { room: 220; row: action.row.actionType_dropdown }
        EventField { room: 160; row: action.row.playerTarget1_dropdown }
        EventField { room: 160; row: action.row.playerTarget2_dropdown }
        EventField { row: action.row.moneyAmount_inputfield }
        EventField { row: action.row.HQpoints_inputfield }
        EventField {
            room: 176
            caption: qsTr("txt-unit")
            model: action.row.unit_button
            Button {
                anchors.fill: parent
                model: action.row.unit_button
                contentItem: Item {
                    Portrait {
                        id: counter
                        x: 2; anchors.verticalCenter: parent.verticalCenter
                        width: 36; height: 28
                        model: action.row.portrait
                    }
                    Label {
                        anchors {
                            left: counter.right; leftMargin: 6; right: parent.right; rightMargin: 4
                            verticalCenter: parent.verticalCenter
                        }
                        text: action.row.unit_button.richText
                        textFormat: Text.StyledText
                        wrapMode: Text.NoWrap; elide: Text.ElideRight
                    }
                }
            }
        }
        EventField { room: 104; row: action.row.unitLevel_inputfield }
        EventField { room: 180; row: action.row.allCountries_dropdown }
        EventField { room: 180; row: action.row.targetCountryChange_inputfield }
        EventField { room: 180; row: action.row.targetFaction_inputfield }
        EventField { room: 180; row: action.row.targetIdeology_inputfield }
        EventField { row: action.row.playerIndex_inputfield }
        EventField { room: Math.min(460, controls.width); lines: 3; row: action.row.textMessage_inputfield }
        EventField { room: 120; row: action.row.season_dropdown }
        EventField {
            room: 230
            caption: action.row.tiles_dropdown.name.text
            model: action.row.tiles_dropdown.control
            Picture { id: ground; anchors.verticalCenter: parent.verticalCenter; width: 34; height: 32; model: action.row.tile_image }
            Dropdown { anchors { fill: parent; leftMargin: 40 } model: action.row.tiles_dropdown.control }
        }
        EventField { room: 180; row: action.row.cityName_inputfield }
        EventPlace { column: action.row.posX_inputfield; row: action.row.posY_inputfield; place: action.row.place }
        Label { width: controls.width; model: action.row.hint; kind: "small"; color: Style.brassHigh }
        EventField { room: 190; row: action.row.checkOriginalOwner_toggle }
    }
    Row {
        id: orders
        anchors { right: parent.right; rightMargin: 8; top: parent.top; topMargin: 8 }
        spacing: 4
        Button { width: 32; height: 32; isQuiet: true; model: action.row.clone_button; iconName: "layers" }
        Button { width: 32; height: 32; isQuiet: true; model: action.row.delete_button; iconName: "trash" }
    }
}
