import QtQuick
import "../style"

Item {
    id: card
    required property QtObject panel
    readonly property bool isLow: Desk.isLow
    readonly property bool isNarrow: width < 1400  // else the unit's orders, or another unit's card, find room beside this one
    readonly property var figures: [["MP_text", "move"], ["fuel_text", "fuel"], ["ammo_text", "ammo"],
                                    ["supplies_text", "supply"], ["armour_text", "shield"], ["entrenchment_text", "trench"],
                                    ["softAttack_text", "soft"], ["hardAttack_text", "tank"], ["airAttack_text", "plane"],
                                    ["range_text", "range"], ["visibility_text", "eye"], ["terrainModifier_text", "terrain"]]

    component Note: Row {
        property alias model: words.model
        property alias iconName: sign.name
        visible: words.text !== ""
        spacing: 7
        Icon { id: sign; anchors.verticalCenter: parent.verticalCenter; size: 16; color: Style.brassHigh }
        Label {
            id: words
            anchors.verticalCenter: parent.verticalCenter
            width: parent.width - sign.width - parent.spacing
            kind: "small"; color: Style.chalk
        }
    }

    Binding { target: Desk; property: "unitCard"; value: card.isLow ? Qt.size(0, strip.height) : Qt.size(sheet.width, sheet.height) }

    Frame {  // on a phone: one line over the orders
        id: strip
        visible: card.isLow
        anchors {
            left: parent.left; right: parent.right
            bottom: parent.bottom; bottomMargin: Desk.turnHeight + Desk.gap
            margins: Desk.gap
        }
        padding: 4
        Row {
            id: line
            height: 40
            spacing: 9
            Portrait { width: 40; height: 40; model: card.panel.portrait }
            Column {
                anchors.verticalCenter: parent.verticalCenter
                width: 128
                spacing: 1
                Label {
                    width: parent.width
                    text: card.panel.unitName_inputField.value
                    kind: "small"; color: Style.chalk
                    wrapMode: Text.NoWrap; elide: Text.ElideRight
                }
                Health { width: parent.width; height: 18; isLarge: true; row: card.panel }
            }
            Note {
                id: halt
                anchors.verticalCenter: parent.verticalCenter
                width: 260
                model: card.panel.halt_text; iconName: "hourglass"
            }
            Repeater {  // as many as there is room for
                readonly property real room: card.width - 240 - (halt.visible ? halt.width + line.spacing : 0)
                model: card.isLow ? card.figures.filter((figure, i) => i < Math.min(10, Math.floor(room / 58))) : []
                Figure {
                    required property var modelData
                    anchors.verticalCenter: parent.verticalCenter
                    model: card.panel[modelData[0]]
                    iconName: modelData[1]
                    size: 15
                }
            }
        }
        Button { x: card.width - 60; model: card.panel.history; iconName: "book"; width: 44; height: 40 }
    }
    Frame {
        id: sheet
        visible: !card.isLow
        anchors { left: parent.left; bottom: parent.bottom; margins: Desk.gap }
        width: card.isNarrow ? 330 : 452
        padding: 12
        Column {
            width: sheet.width - 2 * sheet.padding
            spacing: 9
            Row {
                width: parent.width
                spacing: 12
                Portrait { id: portrait; width: card.isNarrow ? 60 : 84; height: width; model: card.panel.portrait }
                Column {
                    width: parent.width - portrait.width - 12
                    spacing: 7
                    TextField { model: card.panel.unitName_inputField; width: parent.width; height: 34 }
                    Row {
                        spacing: 10
                        height: 30
                        Picture { anchors.verticalCenter: parent.verticalCenter; model: card.panel.flag_image; height: 20 }
                        Picture {
                            anchors.verticalCenter: parent.verticalCenter
                            height: 24
                            visible: !card.isNarrow
                            model: card.panel.unitTypeIcon_image
                        }
                        Picture { anchors.verticalCenter: parent.verticalCenter; model: card.panel.rank_image; height: 24 }
                        Item { visible: !card.isNarrow; width: 6; height: 1 }
                        Health {
                            anchors.verticalCenter: parent.verticalCenter
                            width: card.isNarrow ? 122 : implicitWidth
                            isLarge: true
                            row: card.panel
                        }
                        Button {
                            anchors.verticalCenter: parent.verticalCenter
                            width: 34; height: 30
                            model: card.panel.history
                            iconName: "book"
                        }
                    }
                }
            }
            Rule { width: parent.width }
            Grid {
                columns: card.isNarrow ? 4 : 6
                columnSpacing: 0
                rowSpacing: 6
                Repeater {
                    model: card.figures
                    Item {
                        required property var modelData
                        required property int index
                        width: card.isNarrow ? [72, 92, 76, 66][index % 4] : [74, 94, 74, 68, 56, 62][index % 6]; height: 22
                        Figure { model: card.panel[parent.modelData[0]]; iconName: parent.modelData[1]; size: 17 }
                    }
                }
            }
            Note { width: parent.width; model: card.panel.purpose_text; iconName: "handshake" }
            Note { width: parent.width; model: card.panel.halt_text; iconName: "hourglass" }
        }
    }
}
