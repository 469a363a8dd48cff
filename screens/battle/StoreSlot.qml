import QtQuick
import "../style"

// An offer on the store's shelf: the counter, the price, and signs of what is special about it.
Item {
    id: tile
    property QtObject slot
    property bool isShown
    readonly property bool isNarrow: width < 225 || height < 80
    readonly property color price: slot.isTooExpensive ? Style.tones.bad : Style.brassHigh

    Button {
        id: plate
        anchors.fill: parent
        model: tile.slot.slot_button
        lit: hovered || tile.isShown
    }
    Rectangle {
        visible: tile.slot.isCoreUnit
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 2 }
        height: 3; color: Style.brassHigh
    }
    Rectangle {
        anchors.fill: parent; radius: Style.round
        visible: tile.isShown
        color: "transparent"
        border { width: 2; color: Style.brassHigh }
    }
    Item {
        anchors.fill: parent
        opacity: tile.slot.isTooExpensive || tile.slot.isLimitReached ? 0.6 : 1
        Portrait {
            id: counter
            x: 7; anchors.verticalCenter: parent.verticalCenter
            width: tile.isNarrow || tile.width < 250 ? 64 : 88
            height: width * 0.75
            model: tile.slot.portrait
        }
        Row {  // what was added to the unit
            anchors { left: counter.left; leftMargin: 2; bottom: counter.bottom; bottomMargin: -8 }
            spacing: 1
            Repeater {
                model: tile.slot.loads
                Picture { required property string modelData; path: modelData; height: 22 }
            }
        }
        Label {
            id: name
            anchors { left: counter.right; right: parent.right; top: parent.top; margins: 8; topMargin: 6 }
            height: 42
            model: tile.slot.unitName_text
            font: Style.text(15, Font.Medium)
            color: Style.chalk
            maximumLineCount: 2
            elide: Text.ElideRight
            lineHeight: 0.95
        }
        Row {
            anchors { left: name.left; bottom: prices.top; bottomMargin: 2 }
            visible: !tile.isNarrow
            spacing: 6
            Label {
                width: Math.min(implicitWidth, tile.width - name.x - 48 - tile.slot.abilities.length * 22)
                visible: text
                model: tile.slot.displayName_text
                font: Style.text(13)
                color: Style.chalkDim
                wrapMode: Text.NoWrap; elide: Text.ElideRight
            }
            Repeater {
                model: tile.slot.abilities
                Icon { required property string modelData; name: modelData; size: 16; color: Style.chalkDim }
            }
        }
        Row {
            id: prices
            anchors { left: name.left; bottom: parent.bottom; bottomMargin: 8 }
            spacing: 4
            Icon {
                anchors.verticalCenter: parent.verticalCenter
                name: tile.slot.isPaidWithPoints ? "medal" : "coin"
                size: 15; color: tile.price
            }
            Label { anchors.verticalCenter: parent.verticalCenter; model: tile.slot.price_text; color: tile.price; weight: Font.Bold }
            Item { width: 3; height: 1 }
            Icon { anchors.verticalCenter: parent.verticalCenter; visible: men.visible; name: "people"; size: 15; color: Style.chalkDim }
            Label { id: men; anchors.verticalCenter: parent.verticalCenter; model: tile.slot.manpowerCost_text; kind: "small" }
        }
    }
    Label {  // how many were bought, of how many
        anchors { right: basket.left; rightMargin: 6; verticalCenter: basket.verticalCenter }
        model: tile.slot.unitPurchaseLimitAmount_text
        kind: "small"
        color: tile.slot.isLimitReached ? Style.tones.bad : Style.chalkDim
        weight: tile.slot.isLimitReached ? Font.Bold : Font.Normal
    }
    Button {
        id: basket
        anchors { right: parent.right; bottom: parent.bottom; margins: 5 }
        width: 34; height: 34
        model: tile.slot.buy_button
        iconName: "plus"
    }
}
