import QtQuick
import QtQuick.Templates as T
import "../style"

BoardFrame {
    id: store
    title: qsTr("txt-store")
    iconName: "basket"
    widest: 1640
    aside: Row {  // the country whose units are shown
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        spacing: 10
        Picture { anchors.verticalCenter: parent.verticalCenter; model: store.panel.producerFlag; height: 24 }
        Dropdown { width: store.isSmall ? 200 : 260; height: 36; model: store.panel.filterCountry_Dropdown }
    }

    component Sum: Label { width: store.isLow ? 66 : 86; horizontalAlignment: Text.AlignRight; kind: "small" }

    UnitFamilies {
        id: families
        model: store.panel.families
        room: shelf.width
        widest: 80
        isSmall: store.isSmall
    }
    Label {
        anchors { left: families.right; leftMargin: 18; verticalCenter: families.verticalCenter }
        visible: x + width < shelf.width
        model: store.panel.families.chosenName
        kind: "heading"
    }

    GridView {
        id: shelf
        readonly property int columns: Math.max(1, Math.floor((width - 12) / (store.isSmall ? 200 : 254)))
        anchors {
            left: parent.left; right: details.left; rightMargin: store.edge
            top: families.bottom; topMargin: 10; bottom: basket.top; bottomMargin: 10
        }
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        keyNavigationEnabled: false  // the arrow keys walk through the whole panel
        cellWidth: Math.floor((width - 12) / columns)
        cellHeight: store.isLow ? 76 : 106
        model: store.panel.offers
        delegate: Item {
            id: cell
            required property QtObject row
            width: shelf.cellWidth; height: shelf.cellHeight
            StoreSlot {
                anchors { fill: parent; rightMargin: 6; bottomMargin: 6 }
                slot: cell.row
                isShown: store.panel.selectedSlot === cell.row
            }
        }
        T.ScrollBar.vertical: ScrollBar {}
        Connections { target: store.panel; function onListed() { shelf.positionViewAtBeginning() } }
    }
    Label { anchors.centerIn: shelf; visible: !shelf.count; text: qsTr("txt-nothing offered"); color: Style.chalkDim }

    Paper {
        id: details
        readonly property QtObject slot: store.panel.selectedSlot
        anchors { right: parent.right; top: parent.top; bottom: basket.top; bottomMargin: 10 }
        width: store.isSmall ? 262 : 340

        ScrollArea {
            visible: details.slot
            anchors { left: parent.left; right: parent.right; top: parent.top; bottom: coreUnit.top; margins: store.isSmall ? 8 : 14 }
            contentHeight: words.height
            Column {
                id: words
                width: parent.width - (parent.parent.way > 0 ? 14 : 0)
                spacing: 3
                Row {
                    spacing: 10
                    Portrait { id: portrait; width: store.isSmall ? 64 : 84; height: width * 0.75; model: details.slot?.portrait ?? null }
                    Column {
                        anchors.verticalCenter: parent.verticalCenter
                        width: words.width - portrait.width - add.width - 20
                        Label { width: parent.width; model: details.slot?.unitName_text ?? null; weight: Font.Bold; color: Style.ink }
                        Row {
                            spacing: 4
                            Icon {
                                anchors.verticalCenter: parent.verticalCenter
                                name: details.slot && details.slot.isPaidWithPoints ? "medal" : "coin"
                                size: 16; color: Style.inkDim
                            }
                            Label { model: details.slot?.price_text ?? null; color: Style.ink; weight: Font.Bold }
                            Item { width: 4; height: 1 }
                            Icon {
                                anchors.verticalCenter: parent.verticalCenter
                                visible: men.visible
                                name: "people"; size: 16; color: Style.inkDim
                            }
                            Label {
                                id: men
                                anchors.verticalCenter: parent.verticalCenter
                                model: details.slot?.manpowerCost_text ?? null
                                kind: "small"; color: Style.inkDim
                            }
                        }
                    }
                    Button { id: add; anchors.verticalCenter: parent.verticalCenter; model: store.panel.add; iconName: "plus" }
                }
                Flow {
                    width: parent.width
                    spacing: 6
                    topPadding: 6; bottomPadding: 6
                    Repeater {
                        model: store.panel.loadouts
                        Item {
                            id: option
                            required property QtObject row
                            width: Math.min(46, (words.width - 30) / 6 - 0.01); height: 40
                            Button { anchors.fill: parent; model: option.row.button; chosen: option.row.isOn }
                            Picture {
                                anchors.centerIn: parent
                                height: 28
                                model: option.row.image
                                opacity: option.row.button.interactable ? 1 : 0.4
                            }
                        }
                    }
                }
                FigureHead {  // also there when empty, so that the figures below stay where they are
                    width: parent.width
                    columns: store.panel.compared
                }
                Grid {
                    columnSpacing: 10
                    columns: store.isSmall ? 2 : 1
                    Repeater {
                        model: store.panel.figures
                        FigureRow {
                            required property QtObject row
                            figure: row
                            isBrief: store.isSmall
                            width: words.width / (store.isSmall ? 2 : 1) - (store.isSmall ? 5 : 0)
                            height: details.height < 520 ? 21 : 24
                        }
                    }
                }
                Repeater {
                    model: store.panel.rules
                    Row {
                        id: rule
                        required property QtObject row
                        topPadding: 6
                        spacing: 8
                        Icon { name: rule.row.icon; size: 18; color: Style.inkDim }
                        Label { width: words.width - 26; model: rule.row.text; kind: "small"; color: Style.inkDim }
                    }
                }
                Label { width: parent.width; topPadding: 6; model: store.panel.productionYear; kind: "small"; color: Style.inkDim }
                Label {
                    width: parent.width
                    text: details.slot ? details.slot.slot_button.tooltip : ""
                    kind: "small"; color: Style.inkDim
                    topPadding: 6
                }
            }
        }
        Button {
            id: coreUnit
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: visible ? 10 : 0 }
            height: visible ? implicitHeight : 0
            model: store.panel.coreUnit_Button
        }
    }

    Rectangle {
        id: basket
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: store.isLow ? 66 : 92
        radius: Style.round
        color: Style.steelDeep
        border { width: 1; color: Style.steelEdge }

        Flickable {
            id: chosen
            property real wasWide
            anchors { left: parent.left; right: bill.left; top: parent.top; bottom: parent.bottom; margins: 6; rightMargin: 12 }
            clip: true
            boundsBehavior: Flickable.StopAtBounds
            contentWidth: entries.width
            onContentWidthChanged: {  // keeps the last unit of the basket in sight
                const end = Math.max(0, contentWidth - width)
                contentX = contentWidth > wasWide ? end : Math.min(contentX, end)
                wasWide = contentWidth
            }
            Row {
                id: entries
                spacing: 6
                Repeater {
                    model: store.panel.basketSlots
                    BasketEntry { required property QtObject row; slot: row; width: Math.max(64, height - 4); height: chosen.height }
                }
            }
        }
        Label {
            anchors {
                left: parent.left; leftMargin: store.edge; right: bill.left; rightMargin: 12
                verticalCenter: parent.verticalCenter
            }
            visible: !store.panel.basketSlots.count
            model: store.panel.emptyBasket
            kind: store.isLow ? "small" : "text"
            color: Style.chalkDim
        }
        Row {
            id: bill
            leftPadding: store.isLow ? 0 : 110  // for the accounts' names
            anchors { right: parent.right; rightMargin: 12; verticalCenter: parent.verticalCenter }
            spacing: 16
            Icon {
                anchors.verticalCenter: parent.verticalCenter
                visible: recipient.visible
                name: "reserve"; size: 22; color: Style.chalkDim
            }
            Dropdown {
                id: recipient
                anchors.verticalCenter: parent.verticalCenter
                width: store.isSmall ? 160 : 220
                model: store.panel.recipient
            }
            Column {
                anchors.verticalCenter: parent.verticalCenter
                Row {
                    visible: !store.isLow && store.panel.accounts.count > 0
                    leftPadding: 23
                    spacing: 6
                    Repeater {
                        model: [qsTr("txt-available"), qsTr("txt-basket"), qsTr("txt-left over")]
                        Label {
                            required property string modelData
                            width: 86
                            text: modelData
                            font: Style.text(13); color: Style.chalkDim
                            horizontalAlignment: Text.AlignRight
                            wrapMode: Text.NoWrap; elide: Text.ElideRight
                        }
                    }
                }
                Repeater {
                    model: store.panel.accounts
                    Row {
                        id: account
                        required property QtObject row
                        spacing: 6
                        height: store.isLow ? 19 : 22
                        Icon {
                            anchors.verticalCenter: parent.verticalCenter
                            name: account.row.icon; size: 17; color: Style.chalkDim
                            Label {
                                anchors { right: parent.left; rightMargin: 6; verticalCenter: parent.verticalCenter }
                                visible: !store.isLow
                                model: account.row.caption
                                kind: "small"
                                wrapMode: Text.NoWrap
                            }
                        }
                        Sum { visible: !store.isLow; model: account.row.funds }
                        Sum { model: account.row.cost; color: Style.brassHigh; weight: Font.Medium }
                        Sum { model: account.row.left; color: account.row.isShort ? Style.tones.bad : Style.chalk; weight: Font.Bold }
                    }
                }
            }
            Button {
                anchors.verticalCenter: parent.verticalCenter
                height: store.isLow ? 40 : 56
                model: store.panel.buy_button
                iconName: "coin"
                chosen: enabled
            }
        }
    }
}
