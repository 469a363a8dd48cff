import QtQuick
import "../style"

// A hero's picture. Pointing at it, or touching it, shows what the hero brings his unit.
Item {
    id: hero
    property QtObject picture
    property QtObject bonuses
    readonly property var lines: [
        ["softDamageHero_Text", "soft", qsTr("txt-soft attack")],
        ["hardDamageHero_Text", "tank", qsTr("txt-hard attack")],
        ["airDamageHero_Text", "plane", qsTr("txt-air attack")],
        ["MPHero_Text", "move", qsTr("txt-movement points")],
        ["visibilityHero_Text", "eye", qsTr("txt-visibility")],
    ]
    readonly property bool hasBonus: lines.some(line => bonuses[line[0]].visible)
    property bool touched
    readonly property bool isOpen: visible && hasBonus && (pointer.hovered || touched)

    visible: picture.visible
    onVisibleChanged: touched = false
    Rectangle {
        anchors { fill: parent; margins: -3 }
        radius: width / 2
        color: "transparent"
        border { width: 2; color: hero.isOpen ? Style.ink : Style.brass }
    }
    Picture { anchors.fill: parent; model: hero.picture; explains: true }
    HoverHandler { id: pointer; acceptedDevices: PointerDevice.Mouse | PointerDevice.TouchPad }
    TapHandler { acceptedDevices: PointerDevice.TouchScreen; onTapped: hero.touched = !hero.touched }

    // The panel opens from the pointer towards the middle of the screen.
    Loader {
        active: hero.isOpen
        sourceComponent: Frame {
            parent: Style.overlay(hero)
            readonly property point at: hero.mapToItem(parent, pointer.hovered ? pointer.point.position
                                                                               : Qt.point(hero.width / 2, hero.height + 8))
            x: at.x - (at.x > parent.width / 2 ? width : 0)
            y: at.y - (at.y > parent.height / 2 ? height : 0)
            padding: 14
            Column {
                spacing: 8
                Repeater {
                    model: hero.lines
                    Row {
                        id: line
                        required property var modelData
                        readonly property QtObject bonus: hero.bonuses[modelData[0]]
                        visible: bonus.visible
                        spacing: 10
                        Icon { anchors.verticalCenter: parent.verticalCenter; name: line.modelData[1]; size: 19; color: Style.brassHigh }
                        Label { width: 150; text: line.modelData[2] }
                        Label { width: 40; horizontalAlignment: Text.AlignRight; model: line.bonus; color: "#9fcf86"; weight: Font.Bold }
                    }
                }
            }
        }
    }
}
