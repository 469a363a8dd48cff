import QtQuick
import "../style"

Item {
    id: card
    readonly property string level: "slips"
    required property QtObject panel

    Frame {
        visible: !Desk.isLow || !Desk.hasUnit
        x: Desk.gap
        y: Desk.isLow ? card.height - height - Desk.gap : Desk.upperFoot + Desk.gap
        padding: 8
        Row {
            spacing: 12
            Item {
                anchors.verticalCenter: parent.verticalCenter
                width: 26; height: 24
                Icon {
                    anchors.centerIn: parent
                    name: "hexagon"
                    size: 25
                    color: Qt.darker(Style.land[card.panel.season] || Style.land.Summer, 1.25)
                }
                Picture { anchors.centerIn: parent; model: card.panel.tileInfoRepresentation_Image; height: 22 }
            }
            Picture { anchors.verticalCenter: parent.verticalCenter; model: card.panel.tileInfoOwnerCountry_Image; height: 14 }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                model: card.panel.tileType_Text
                weight: Font.Bold
                wrapMode: Text.NoWrap
            }
            Icon {
                anchors.verticalCenter: parent.verticalCenter
                visible: card.panel.frozenTile_Image.visible
                name: "snow"; size: 16; color: Style.chalk
            }
            Figure { anchors.verticalCenter: parent.verticalCenter; model: card.panel.tileMPCost_Text; iconName: "move"; size: 15 }
            Figure {
                anchors.verticalCenter: parent.verticalCenter
                model: card.panel.tileDamageModifier_Text
                iconName: "shield"
                size: 15
            }
            Figure { anchors.verticalCenter: parent.verticalCenter; model: card.panel.tileProduction_text; iconName: "coin"; size: 15 }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                model: card.panel.tileCoordinates_Text
                kind: "small"
                wrapMode: Text.NoWrap
            }
        }
    }
}
