import QtQuick
import QtQuick.Templates as T
import "../style"

BoardFrame {
    id: upgrade
    title: qsTr("btn-upgrade unit")
    iconName: "upgrade"
    widest: 1320
    start: upgrade.panel.selectedSlot ? upgrade.panel.selectedSlot.button : null
    aside: Row {
        anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
        spacing: 6
        Icon { anchors.verticalCenter: parent.verticalCenter; name: "coin"; size: 20; color: Style.brassHigh }
        Label { model: upgrade.panel.funds; kind: "readout"; color: Style.brassHigh }
    }

    Row {
        id: seller
        spacing: 10
        Picture { anchors.verticalCenter: parent.verticalCenter; model: upgrade.panel.producerFlag; height: 26 }
        Dropdown { width: Math.min(240, shelf.width - 56); model: upgrade.panel.filterCountry_Dropdown }
    }
    GridView {
        id: shelf
        readonly property int columns: Math.max(1, Math.floor((width - 12) / 226))
        anchors {
            left: parent.left; right: details.left; rightMargin: upgrade.edge
            top: seller.bottom; topMargin: 10; bottom: parent.bottom
        }
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        cellWidth: Math.floor((width - 12) / columns)
        cellHeight: 82
        keyNavigationEnabled: false  // the arrow keys walk through the whole panel
        model: upgrade.panel.offers
        T.ScrollBar.vertical: ScrollBar {}
        Connections {
            target: upgrade.panel.offers
            function onScrollAsked(index) { Qt.callLater(shelf.positionViewAtIndex, index, GridView.Contain) }
        }
        delegate: Item {
            id: cell
            required property QtObject row
            readonly property bool isChosen: upgrade.panel.selectedSlot === row
            width: shelf.cellWidth; height: shelf.cellHeight
            Item {
                anchors { fill: parent; rightMargin: 6; bottomMargin: 6 }
                Button { anchors.fill: parent; model: cell.row.button; lit: hovered || cell.isChosen }
                Rectangle {
                    anchors.fill: parent
                    visible: cell.isChosen
                    color: "transparent"
                    radius: Style.round
                    border { width: 2; color: Style.brassHigh }
                }
                Portrait {
                    id: counter
                    x: 6; anchors.verticalCenter: parent.verticalCenter
                    width: 62; height: 62
                    model: cell.row.portrait
                }
                Label {
                    anchors { left: counter.right; right: parent.right; top: parent.top; margins: 8 }
                    model: cell.row.unitName_text
                    kind: "small"; color: Style.chalk; weight: Font.Medium
                    maximumLineCount: 2; elide: Text.ElideRight; lineHeight: 0.92
                }
                Row {
                    anchors { left: counter.right; leftMargin: 8; bottom: parent.bottom; bottomMargin: 7 }
                    spacing: 5
                    Icon {
                        anchors.verticalCenter: parent.verticalCenter
                        name: cell.row.isOwnClass ? "check" : "coin"
                        size: 15; color: Style.brassHigh
                    }
                    Label { model: cell.row.price_text; color: Style.brassHigh; weight: Font.Bold }
                }
            }
        }
    }

    Paper {
        id: details
        anchors { right: parent.right; top: parent.top; bottom: parent.bottom }
        width: upgrade.isLow ? Math.max(330, parent.width - 262) : upgrade.isSmall ? 330 : 440
        // On a low screen the figures stand beside the buttons and prices.
        readonly property int edge: upgrade.isSmall || upgrade.height < 800 ? 12 : 22
        readonly property real column: upgrade.isLow ? (width - 3 * edge) / 2 : width - 2 * edge

        Column {
            anchors { right: parent.right; top: parent.top; margins: details.edge }
            Repeater {
                model: upgrade.isLow ? upgrade.panel.figures : null
                FigureRow {
                    required property QtObject row
                    width: details.column; height: Math.min(24, (details.height - 2 * details.edge) / 12)
                    figure: row
                    isBrief: width < 190
                }
            }
        }
        ScrollArea {
            anchors { left: parent.left; top: parent.top; bottom: decision.top; margins: details.edge; bottomMargin: 6 }
            width: details.column
            contentHeight: words.height
            Column {
                id: words
                width: parent.width - (parent.parent.way > 0 ? 14 : 0)
                spacing: 5
                Row {  // the unit's class, and the one that it would become
                    id: pair
                    width: parent.width
                    readonly property real half: (width - 28) / 2
                    readonly property int portrait: upgrade.isLow ? 52 : upgrade.height < 800 ? 56 : 84
                    Repeater {
                        model: [
                            [upgrade.panel.upgradeFromUnit, upgrade.panel.fromName],
                            null,  // the arrow
                            [upgrade.panel.upgradeIntoUnit, upgrade.panel.intoName],
                        ]
                        Item {
                            id: side
                            required property var modelData
                            width: modelData ? pair.half : 28
                            height: pair.portrait + 40
                            Portrait {
                                visible: side.modelData
                                anchors.horizontalCenter: parent.horizontalCenter
                                width: pair.portrait; height: width
                                model: side.modelData ? side.modelData[0] : null
                            }
                            Label {
                                visible: side.modelData
                                anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
                                height: 34
                                horizontalAlignment: Text.AlignHCenter; verticalAlignment: Text.AlignVCenter
                                model: side.modelData ? side.modelData[1] : null
                                kind: "small"; weight: Font.Bold; color: Style.ink
                                wrapMode: Text.WordWrap; fontSizeMode: Text.Fit; minimumPixelSize: 11; lineHeight: 0.92
                            }
                            Icon {
                                anchors {
                                    horizontalCenter: parent.horizontalCenter
                                    top: parent.top; topMargin: pair.portrait / 2 - 12
                                }
                                visible: !side.modelData
                                name: "arrow"; size: 24; color: Style.inkDim
                            }
                        }
                    }
                }
                Flow {
                    width: parent.width
                    spacing: 6
                    topPadding: 4; bottomPadding: 4
                    Repeater {
                        model: upgrade.panel.loadouts
                        Item {
                            id: option
                            required property QtObject row
                            width: 46; height: 40
                            Button { anchors.fill: parent; model: option.row.button; chosen: option.row.isOn }
                            Picture {
                                anchors.centerIn: parent
                                height: 28
                                model: option.row.image
                                opacity: option.row.button.interactable ? 1 : 0.4
                            }
                        }
                    }
                    Button { model: upgrade.panel.coreUnit_Button }
                }
                Column {
                    Repeater {
                        model: upgrade.isLow ? null : upgrade.panel.figures
                        FigureRow { required property QtObject row; figure: row; width: words.width }
                    }
                }
            }
        }
        Column {
            id: decision
            anchors { left: parent.left; bottom: parent.bottom; margins: details.edge }
            width: details.column
            spacing: 6
            Rule { width: parent.width; color: Style.paperEdge; opacity: 1 }
            Row {
                spacing: 18
                Row {
                    spacing: 6
                    Icon { anchors.verticalCenter: parent.verticalCenter; name: "coin"; size: 20; color: Style.inkDim }
                    Label {
                        model: upgrade.panel.basketTotalPrice_Text
                        kind: "readout"; weight: Font.Bold; color: Style.inkTones[model.tone] || Style.ink
                    }
                }
                Row {
                    visible: upgrade.panel.manpower.visible
                    spacing: 6
                    Icon { anchors.verticalCenter: parent.verticalCenter; name: "people"; size: 20; color: Style.inkDim }
                    Label { model: upgrade.panel.manpower; kind: "readout"; color: Style.ink }
                }
            }
            Label {
                width: parent.width
                visible: !upgrade.panel.obstacle.visible
                model: upgrade.panel.time
                kind: "small"; color: Style.inkDim
            }
            Label { width: parent.width; model: upgrade.panel.obstacle; kind: "small"; color: Style.inkTones.bad }
            Button { width: parent.width; model: upgrade.panel.buy_button; iconName: "upgrade"; chosen: enabled }
        }
    }
}
