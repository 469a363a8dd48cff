import QtQuick
import "../style"

Item {
    id: bar
    required property QtObject panel
    readonly property real usual: 11 * (side + 6) + 28  // the width of orders; few units have more
    readonly property real inOneLine: Desk.unitCard.width + Math.max(usual, shelf.width) + turn.width + 4 * Desk.gap
    readonly property bool isNarrow: width < inOneLine  // the orders stand over the unit's card, not beside it
    readonly property real overCard: isNarrow ? shelf.height + Desk.gap : 0  // the orders' height there
    readonly property bool isLow: Desk.isLow  // one line of general buttons below the unit's, with the end of the turn
    readonly property int side: isLow ? 44 : 46

    // The map moves only when the selected unit lies under its own card and orders, and then so far that the hexes around it are in sight
    // too. Otherwise it stays: the player clicks next on the place where he sees his goal.
    function uncover(unit, around) {
        if (hiddenBy(unit) > unit.height * height / 4) panel.LiftView(hiddenBy(around) / height)
    }
    function hiddenBy(area) {  // how many pixels of the area the card and the orders cover
        const card = [Desk.unitCard.width + Desk.gap, Desk.unitHeight - Desk.gap]
        const commands = [shelf.x + shelf.width, isNarrow ? Desk.unitHeight - Desk.gap : Desk.gap + shelf.height]
        const covers = isLow ? [[width, Desk.turnHeight + Desk.unitCard.height + Desk.gap]] : [card, commands]
        const foot = height * (1 - area.y - area.height)
        return Math.max(...covers.map(([end, high]) => area.x * width < end ? high - foot : 0))
    }
    Connections {
        target: bar.panel
        function onUnitFound(unit, around) { Qt.callLater(bar.uncover, unit, around) }  // once the unit's card has its size
    }

    component Order: Button { width: bar.side; height: bar.side }
    component Place: Item { width: bar.side; height: bar.side }
    component OtherUnit: Button { visible: model.visible && !turn.isShort; width: turn.step; height: turn.high }

    Binding { target: Desk; property: "hasUnit"; value: bar.panel.hasUnit }
    Binding {
        target: Desk; property: "unitHeight"
        value: !bar.panel.hasUnit || bar.isLow ? 0 : Desk.unitCard.height + 2 * Desk.gap + bar.overCard
    }
    Binding {
        target: Desk; property: "footRoom"
        value: bar.panel.hasUnit && bar.isNarrow && !bar.isLow ? turn.x - Desk.unitCard.width - 3 * Desk.gap : 0
    }
    Binding { target: Desk; property: "turnHeight"; value: turn.height + Desk.gap }

    Frame {
        id: shelf
        visible: bar.panel.hasUnit
        anchors {
            left: parent.left; leftMargin: Desk.gap + (bar.isNarrow || bar.isLow ? 0 : Desk.unitCard.width + Desk.gap)
            bottom: parent.bottom; bottomMargin: Desk.gap + (bar.isNarrow && !bar.isLow ? Desk.unitCard.height + Desk.gap : 0)
        }
        padding: bar.isLow ? 5 : 8
        Rectangle {  // a mark that more orders lie on the right
            z: 1
            visible: part.contentWidth - part.width - part.contentX > 4
            anchors { right: part.right; top: part.top; bottom: part.bottom }
            width: 16
            color: Style.steel
            Icon { anchors.centerIn: parent; name: "chevron"; rotation: -90; size: 16; color: Style.brassHigh }
        }
        Flickable {  // small screens show a part of the orders
            id: part
            width: bar.isLow ? Math.min(orders.width, turn.x - 2 * Desk.gap - 10) : orders.width
            height: orders.height
            contentWidth: orders.width
            interactive: contentWidth > width
            boundsBehavior: Flickable.StopAtBounds
            clip: interactive
            WheelHandler {
                orientation: Qt.Vertical
                onWheel: event => {
                    const end = parent.contentWidth - parent.width
                    parent.contentX = Math.max(0, Math.min(end, parent.contentX - event.angleDelta.y))
                }
            }
            Row {
                id: orders
                spacing: bar.isLow ? 2 : 6
                Order { model: bar.panel.unselect; iconName: "close" }
                Order { model: bar.panel.undo_Button; iconName: "undo" }
                Order { model: bar.panel.sleeping_Button; iconName: ["skip", "sleep", "awake"][bar.panel.sleep] }
                Item { visible: !bar.isLow; width: 6; height: 1 }
                Order { model: bar.panel.resupplyHP_Button; iconName: "heal" }
                Order { model: bar.panel.resupplyAmmo_Button; iconName: "ammo" }
                Order { model: bar.panel.resupplyFuel_Button; iconName: "fuel" }
                Order { model: bar.panel.resupplyBoth_Button; iconName: "supply" }
                Item { visible: !bar.isLow; width: 6; height: 1 }
                Order { model: bar.panel.upgrade_button; iconName: "upgrade" }
                Order { model: bar.panel.redeploy_Button; iconName: "reserve" }
                Order { model: bar.panel.disband; iconName: "trash" }
                // Orders that come and go stand last, so that the others keep their places.
                Order { model: bar.panel.blowRepairBridge_Button; iconName: "bridge" }
                Order { model: bar.panel.diveSurface_Button; iconName: "dive" }
                Place {
                    visible: bar.panel.embarkDisembark_Button.visible || dropPlace.visible
                    Order { model: bar.panel.embarkDisembark_Button; iconName: ["transport", "ship", "plane"][bar.panel.transport] }
                }
                Place {
                    id: dropPlace
                    visible: bar.panel.showDropZone_Button.visible || bar.panel.otherUnit.visible
                    Order { model: bar.panel.showDropZone_Button; iconName: "parachute" }
                }
                Order { model: bar.panel.otherUnit; iconName: "layers" }
            }
        }
    }
    Frame {
        id: turn
        // On a small screen the orders need the place of the buttons that lead to other units.
        readonly property bool isShort: bar.isLow && bar.panel.hasUnit && bar.width < orders.width + 290
        readonly property int room: isShort ? 132 : bar.isLow ? 254 : 284
        readonly property int high: 44
        readonly property int step: bar.isLow ? 44 : 36
        anchors { right: parent.right; bottom: parent.bottom; margins: Desk.gap }
        width: room + padding * 2
        padding: bar.isLow ? 5 : 8
        Row {
            width: turn.room
            spacing: 6
            // On the left, where a late press neither ends the player's own turn nor leads to another unit.
            Button { model: bar.panel.aiSpeed; iconName: "speed"; width: 44; height: turn.high; chosen: bar.panel.isFast }
            Label {
                id: idle
                model: bar.panel.idleUnits
                visible: model.visible && !turn.isShort
                width: 44; height: turn.high
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: 11
                wrapMode: Text.NoWrap
                weight: Font.Bold
                color: bar.panel.isAllDone ? Style.chalkDim : Style.brassHigh
            }
            OtherUnit { model: bar.panel.previousUnit; iconName: "previous" }
            OtherUnit { model: bar.panel.nextUnit; iconName: "next" }
            Button {
                width: turn.isShort ? turn.room : turn.room - 2 * turn.step - idle.width - 18
                height: turn.high
                model: bar.panel.endTurn
                wanted: bar.panel.isAllDone
            }
            Column {
                visible: bar.panel.playing.visible
                width: turn.room - 50
                spacing: 6
                Label {
                    width: parent.width; height: 30
                    model: bar.panel.playing
                    verticalAlignment: Text.AlignVCenter
                    wrapMode: Text.WordWrap; fontSizeMode: Text.Fit; minimumPixelSize: 12
                }
                Progress { model: bar.panel.loadingBar; width: parent.width }
            }
        }
    }
}
