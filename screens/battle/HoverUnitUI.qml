import QtQuick
import "../style"

Item {
    id: card
    readonly property string level: "slips"
    required property QtObject panel

    Binding {
        target: Desk; property: "otherCard"
        value: card.visible ? Qt.rect(sheet.x, sheet.y, sheet.width, sheet.height) : Qt.rect(0, 0, 0, 0)
    }

    Frame {
        id: sheet
        readonly property point pointer: Style.table(card).pointer || Qt.point(0, 0)
        readonly property real edge: Desk.hasUnit || card.height < 800 ? Desk.leftEdge : 12  // the tutorial's window reaches down there
        // In narrow windows the card stands beside that of the selected unit, else above that card and its orders: never under the pointer.
        readonly property point beside: Qt.point(Desk.unitCard.width + 2 * Desk.gap, card.height - height - Desk.gap)
        readonly property real below: Desk.hasUnit ? Desk.unitHeight : Desk.gap
        readonly property point above: Qt.point(edge, Desk.isLow ? (Desk.hasUnit ? 52 : 102) : card.height - height - below)
        // In low windows the minimap lies on the right as long as no unit is selected.
        readonly property point aside: Desk.isLow && !Desk.hasUnit ? Qt.point(edge, card.height - height - Desk.gap)
                                     : Qt.point(Math.min(edge + width + 12, card.width - width - Desk.gap), above.y)
        readonly property point place: Desk.footRoom >= width && !isPointedAt(beside) ? beside : isPointedAt(above) ? aside : above
        function isPointedAt(at) {
            return Math.abs(pointer.x - at.x - width / 2) < width / 2 + 12 && Math.abs(pointer.y - at.y - height / 2) < height / 2 + 12
        }
        x: place.x
        y: place.y
        width: 336
        padding: 10
        Row {
            spacing: 10
            Portrait { model: card.panel.portrait; width: 64; height: 64 }
            Column {
                width: 242
                spacing: 6
                Label {
                    width: parent.width
                    model: card.panel.unitName_text
                    weight: Font.Bold
                    wrapMode: Text.NoWrap; elide: Text.ElideRight
                }
                Row {
                    spacing: 8
                    Picture { anchors.verticalCenter: parent.verticalCenter; model: card.panel.flag_image; height: 16 }
                    Label { model: card.panel.owner; kind: "small"; wrapMode: Text.NoWrap }
                    Picture { anchors.verticalCenter: parent.verticalCenter; model: card.panel.rank_image; height: 18 }
                    Picture { anchors.verticalCenter: parent.verticalCenter; model: card.panel.unitTypeIcon_image; height: 20 }
                }
                Grid {
                    columns: 4
                    rowSpacing: 4
                    Repeater {
                        model: [
                            ["HP_text", "heal"], ["armour_text", "shield"],
                            ["entrenchment_text", "trench"], ["supplies_text", "supply"],
                            ["softAttack_text", "soft"], ["hardAttack_text", "tank"],
                            ["airAttack_text", "plane"], ["range_text", "range"],
                        ]
                        Item {
                            required property var modelData
                            required property int index
                            width: [84, 47, 47, 64][index % 4]; height: 20
                            Figure { model: card.panel[parent.modelData[0]]; iconName: parent.modelData[1]; size: 15 }
                        }
                    }
                }
            }
        }
    }
}
