import QtQuick
import "../style"

BoardFrame {
    id: diplomacy
    title: qsTr("txt-diplomacy")
    iconName: "handshake"
    widest: 1140
    readonly property bool isNarrow: width < 1000
    readonly property QtObject chosen: panel.chosen
    readonly property bool isSelf: chosen !== null && chosen.relation === "self"
    readonly property var looks: ({
        self: { color: Style.brassHigh, icon: "star" },
        war: { color: Style.tones.bad, icon: "sword" },
        ally: { color: Style.tones.good, icon: "shield" },
        truce: { color: Style.chalk, icon: "handshake" },
    })
    function look(row) { return looks[row ? row.relation : ""] || { color: Style.chalk, icon: "" } }

    Rectangle {
        id: list
        anchors { left: parent.left; top: parent.top; bottom: parent.bottom }
        width: diplomacy.isNarrow ? 268 : 400
        radius: Style.round
        color: Style.steelDeep

        RowList {
            id: nations
            anchors { fill: parent; margins: 4 }
            model: diplomacy.panel.slots_
            currentIndex: diplomacy.panel.chosenIndex
            focus: true
            keyNavigationEnabled: false
            onCurrentIndexChanged: positionViewAtIndex(currentIndex, ListView.Contain)
            Keys.onUpPressed: diplomacy.panel.Choose(currentIndex - 1)
            Keys.onDownPressed: diplomacy.panel.Choose(currentIndex + 1)
            delegate: Rectangle {
                id: nation
                required property QtObject row
                required property int index
                readonly property var look: diplomacy.look(row)
                width: ListView.view.width - 10
                height: 38
                radius: 2
                color: ListView.isCurrentItem ? Style.steelHigh : press.containsMouse ? Style.steel : "transparent"

                Loader {
                    active: Desk.pointedOut.includes(nation.row.choose)
                    sourceComponent: Glow { target: nation }
                }
                Rectangle { width: 4; height: parent.height; radius: 2; color: nation.look.color; visible: nation.look.icon }
                Item {
                    x: 12; width: 36; height: parent.height
                    Picture { anchors.centerIn: parent; model: nation.row.country_image; height: 20 }
                }
                Label {
                    anchors { left: parent.left; leftMargin: 56; right: marks.left; rightMargin: 8; verticalCenter: parent.verticalCenter }
                    text: nation.row.countryName_text.text
                    weight: Font.Medium
                    color: nation.look.color
                    wrapMode: Text.NoWrap
                    elide: Text.ElideRight
                }
                Row {
                    id: marks
                    anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
                    spacing: 8
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: !diplomacy.isNarrow
                        text: nation.row.faction_text.text
                        kind: "small"
                        wrapMode: Text.NoWrap
                    }
                    Icon {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: !nation.row.isComputer
                        name: "person"; size: 17; color: Style.chalkDim
                    }
                    Item {
                        width: 18; height: 18
                        Icon { name: nation.look.icon; size: 18; color: nation.look.color }
                    }
                }
                MouseArea {
                    id: press
                    anchors.fill: parent
                    hoverEnabled: true
                    onClicked: { nations.forceActiveFocus(); nation.row.choose.Click() }
                    onContainsMouseChanged: {
                        nation.row.choose.hovered = containsMouse
                        tip.row = containsMouse && nation.index !== nations.currentIndex ? nation : null
                    }
                }
            }
        }
    }

    ScrollArea {
        anchors { left: list.right; leftMargin: 14; right: parent.right; top: parent.top; bottom: parent.bottom }
        contentHeight: card.height
        Column {
            id: card
            width: parent.width - 12
            spacing: 10

            Item {  // the chosen nation
                width: parent.width; height: Math.max(58, names.height)
                Picture {
                    id: flag
                    anchors.verticalCenter: parent.verticalCenter
                    height: 46
                    model: diplomacy.chosen?.country_image ?? null
                }
                Column {
                    id: names
                    anchors { left: flag.right; leftMargin: 14; right: parent.right; verticalCenter: parent.verticalCenter }
                    Label {
                        width: parent.width
                        model: diplomacy.chosen?.countryName_text ?? null
                        kind: "heading"
                        wrapMode: Text.NoWrap; elide: Text.ElideRight
                    }
                    Flow {
                        width: parent.width
                        spacing: 10
                        Label {
                            model: diplomacy.chosen?.faction_text ?? null
                            weight: Font.Medium; color: Style.brassHigh
                            wrapMode: Text.NoWrap
                        }
                        Label { model: diplomacy.chosen?.ideology_text ?? null; color: Style.chalkDim; wrapMode: Text.NoWrap }
                    }
                }
            }
            RelationLists { width: parent.width; relations: diplomacy.panel.relations; onPicked: place => diplomacy.panel.Choose(place) }
            Rule { width: parent.width }

            Decision {
                visible: diplomacy.chosen && diplomacy.chosen.status_button.visible
                note: diplomacy.panel.statusNote
                iconName: diplomacy.chosen && diplomacy.chosen.relation === "war" ? "handshake" : "sword"
                Button { model: diplomacy.chosen?.status_button ?? null }
            }
            Decision {
                visible: diplomacy.chosen && diplomacy.chosen.inviteToAlliance_button.visible
                note: diplomacy.panel.invitationNote
                iconName: "shield"
                Button { model: diplomacy.chosen?.inviteToAlliance_button ?? null }
            }
            Decision {
                visible: diplomacy.chosen && diplomacy.chosen.kick_button.visible
                note: diplomacy.panel.expulsionNote
                iconName: "close"
                Button { model: diplomacy.chosen?.kick_button ?? null }
            }
            Decision {
                visible: diplomacy.chosen && diplomacy.chosen.sendMoney_button.visible
                note: diplomacy.panel.giftNote
                iconName: "coin"
                TextField { model: diplomacy.chosen?.sendMoney_inputfield ?? null; width: 120 }
                Button { model: diplomacy.chosen?.sendMoney_button ?? null }
            }
            Decision {  // the player's own nation
                visible: diplomacy.isSelf
                note: diplomacy.panel.factionNote
                iconName: "flag"
                Dropdown { model: diplomacy.panel.existingFactions_dropdown; width: Math.min(190, card.width - join.width - 30) }
                Button { id: join; model: diplomacy.panel.joinFaction_button }
            }
            Row {
                visible: diplomacy.isSelf && diplomacy.panel.createFaction_button.visible
                anchors { right: parent.right; rightMargin: 10 }
                spacing: 10
                TextField { model: diplomacy.panel.factionNameInputfield; width: 220 }
                Button { model: diplomacy.panel.confirmFaction_button }
                Button { model: diplomacy.panel.createFaction_button }
            }
            Decision {
                visible: diplomacy.isSelf
                note: diplomacy.panel.territoryNote
                iconName: "map"
                Button { model: diplomacy.panel.transferVP_button }
            }
            Decision {
                visible: diplomacy.chosen && diplomacy.chosen.swapPlayerConfiguration_button.visible
                note: diplomacy.panel.controlNote
                iconName: diplomacy.chosen && diplomacy.chosen.isComputer ? "gear" : "person"
                Button { model: diplomacy.chosen?.swapPlayerConfiguration_button ?? null }
            }
            Rule { width: parent.width }
            Repeater {  // the factions with their members
                model: diplomacy.panel.factions
                Item {
                    id: faction
                    required property QtObject row
                    width: card.width
                    height: Math.max(22, members.height)
                    Label {
                        width: 124
                        text: faction.row.name.text
                        kind: "small"; color: Style.brassHigh
                        wrapMode: Text.NoWrap; elide: Text.ElideRight
                    }
                    NationBadges {
                        id: members
                        x: 132
                        width: parent.width - x
                        model: faction.row.members
                        areNamed: false
                        onPicked: place => diplomacy.panel.Choose(place)
                    }
                }
            }
        }
    }

    PointerSheet {  // about the nation under the pointer
        id: tip
        property Item row
        property bool rested
        readonly property QtObject relations: diplomacy.panel.tooltip
        readonly property int related: relations.atWar.count + relations.alliances.count + relations.truces.count
        onRowChanged: {
            rested = false
            if (row) rest.restart()
        }
        Timer { id: rest; interval: 350; onTriggered: tip.rested = true }
        visible: row && row.index !== nations.currentIndex && rested && related > 0
        width: 430
        height: tipText.height + 24
        Column {
            id: tipText
            x: 14; y: 12
            width: parent.width - 28
            spacing: 8
            Label { text: diplomacy.panel.tooltip.country_text.text; weight: Font.Bold; color: Style.ink }
            RelationLists { width: parent.width; relations: diplomacy.panel.tooltip; color: Style.ink; dim: Style.inkDim }
        }
    }
}
