import QtQuick
import "../../style"

// The room in which the player sits: its nations, who plays them, and its rules.
Paper {
    id: room
    required property QtObject panel  // a RealtimeMultiplayerMenu
    property bool isLow

    Column {
        id: head
        x: 22; y: room.isLow ? 8 : 18
        width: parent.width - 44
        spacing: 4
        Label { width: parent.width; model: room.panel.scenario_text; font: Style.heading(room.isLow ? 19 : 24); color: Style.ink }
        Label { width: parent.width; model: room.panel.description_text; visible: text && !room.isLow; color: Style.inkDim }
    }
    Rule { id: line; anchors { left: head.left; right: head.right; top: head.bottom; topMargin: room.isLow ? 4 : 10 } color: Style.inkDim }
    ScrollArea {
        id: rules
        anchors { right: head.right; top: line.bottom; topMargin: 12; bottom: foot.top; bottomMargin: 10 }
        visible: room.width > 720
        width: visible ? 250 : 0
        contentHeight: words.height
        Label { id: words; width: parent.width - 12; model: room.panel.rules_text; kind: "small"; color: Style.inkDim; lineHeight: 1.2 }
    }
    RowList {
        id: list
        anchors {
            left: head.left; right: rules.left; rightMargin: rules.visible ? 20 : 0
            top: line.bottom; topMargin: 6; bottom: foot.top; bottomMargin: 10
        }
        reuseItems: false
        model: room.panel.players
        delegate: Item {
            id: seat
            required property QtObject row
            width: list.width; height: 52
            Picture { id: flag; x: 4; anchors.verticalCenter: parent.verticalCenter; model: seat.row.country_flag; width: 40; height: 26 }
            Column {
                anchors { left: flag.right; leftMargin: 12; right: tools.left; rightMargin: 8; verticalCenter: parent.verticalCenter }
                Label {
                    width: parent.width
                    model: seat.row.nation_text
                    weight: Font.Medium; color: Style.ink
                    wrapMode: Text.NoWrap; elide: Text.ElideRight
                }
                Row {
                    width: parent.width
                    spacing: 6
                    Icon {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: seat.row.host_icon.visible
                        name: "star"; size: 16; color: "#8a5a12"
                    }
                    UserLink {
                        model: seat.row.username_text
                        onPaper: true
                        width: Math.min(implicitWidth, parent.width - x); implicitHeight: 24
                    }
                }
            }
            Row {
                id: tools
                anchors { right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter }
                spacing: 6
                Button { width: Math.max(96, implicitWidth); height: 36; model: seat.row.playAs_button; chosen: true }
                Button { width: 36; height: 36; model: seat.row.kick_button; iconName: "close" }
                Button { width: 36; height: 36; model: seat.row.stopPlayingAs_button; iconName: "door" }
                Button {  // the player's own switch
                    visible: seat.row.ready_toggle.visible && seat.row.ready_toggle.interactable
                    width: Math.max(96, implicitWidth); height: 36
                    text: seat.row.ready_toggle.text
                    iconName: chosen ? "check" : ""
                    chosen: seat.row.ready_toggle.value
                    wanted: !chosen
                    onClicked: seat.row.ready_toggle.Click()
                }
                Icon {  // the state of the others, also of members without a nation
                    readonly property QtObject toggle: seat.row.ready_toggle
                    readonly property bool isReady: toggle.visible && toggle.value
                    visible: !(toggle.visible && toggle.interactable) && !seat.row.playAs_button.visible
                    anchors.verticalCenter: parent.verticalCenter
                    name: isReady ? "check" : "hourglass"
                    size: 24
                    color: isReady ? "#3f6b33" : Style.inkDim
                }
                Item {
                    id: beginner
                    readonly property QtObject model: seat.row.playing_first_toggle
                    width: 36; height: 36
                    IconToggle {
                        anchors.fill: parent
                        visible: toggle.visible && toggle.interactable
                        toggle: beginner.model
                        iconName: "flag"
                    }
                    Icon {
                        anchors.centerIn: parent
                        visible: beginner.model.visible && !beginner.model.interactable && beginner.model.value
                        name: "flag"; size: 24; color: Style.ink
                    }
                }
            }
            Rule { anchors.bottom: parent.bottom; width: parent.width - 14; color: Style.paperEdge }
        }
    }
    Item {
        id: foot
        anchors { left: head.left; right: head.right; bottom: parent.bottom; bottomMargin: room.isLow ? 8 : 18 }
        height: 44
        Button { id: leave; height: parent.height; width: implicitWidth; model: room.panel.leaveRoom_button; iconName: "door" }
        Label {
            anchors {
                left: leave.right; leftMargin: 16
                right: friends.visible ? friends.left : start.visible ? start.left : parent.right; rightMargin: 12
                verticalCenter: parent.verticalCenter
            }
            model: room.panel.hint
            color: Style.ink
            horizontalAlignment: Text.AlignRight
        }
        Button {
            id: friends
            anchors.right: parent.right
            height: parent.height; width: implicitWidth
            model: room.panel.joinFriend_button
            iconName: "people"
            chosen: true
        }
        Button {
            id: start
            anchors.right: parent.right
            width: Math.max(180, implicitWidth); height: parent.height
            model: room.panel.start_button
            iconName: "play"
            chosen: true
        }
    }
}
