import QtQuick

// The chat (MultiplayerChat): its members, the messages, and the line in which the player writes.
Item {
    id: chat
    required property QtObject panel
    property bool isFolded: height < 330  // hides the list of members
    readonly property alias first: writing

    Item {
        id: head
        width: parent.width
        height: 38
        Dropdown { id: channel; width: Math.min(190, parent.width * 0.5); height: parent.height; model: chat.panel.channel_dropdown }
        Button {
            anchors { left: channel.visible ? channel.right : parent.left; leftMargin: channel.visible ? 8 : 0; right: parent.right }
            height: parent.height
            isQuiet: true
            onClicked: chat.isFolded = !chat.isFolded
            contentItem: Item {
                Icon {
                    id: fold
                    x: 2; anchors.verticalCenter: parent.verticalCenter
                    name: "chevron"; size: 18; color: Style.brassHigh
                    rotation: chat.isFolded ? -90 : 0
                }
                Label {
                    anchors { left: fold.right; leftMargin: 6; right: parent.right; verticalCenter: parent.verticalCenter }
                    model: chat.panel.connectedUsers_text
                    kind: "small"; color: Style.chalk
                    wrapMode: Text.NoWrap; elide: Text.ElideRight
                }
            }
        }
    }
    RowList {
        id: people
        anchors { left: parent.left; right: parent.right; top: head.bottom; topMargin: 6 }
        height: visible ? Math.min(contentHeight, Math.min(chat.height * 0.32, 220)) : 0
        visible: !chat.isFolded && count > 0
        reuseItems: false
        model: chat.panel.connectedUsers
        spacing: 0
        delegate: Button {
            id: person
            required property QtObject row
            width: people.width - 14; height: 32
            model: row.nickname_text
            isQuiet: true
            contentItem: Item {
                PresenceDot {
                    id: dot
                    x: 6; anchors.verticalCenter: parent.verticalCenter
                    color: Style.tones[person.row.status_image.tone]
                    isHere: person.row.isHere
                }
                Text {
                    anchors {
                        left: dot.right; leftMargin: 10
                        right: befriend.visible ? befriend.left : parent.right; rightMargin: 6
                        verticalCenter: parent.verticalCenter
                    }
                    text: person.row.nickname_text.richText
                    textFormat: Text.StyledText
                    font: Style.text(Style.sizes.text, person.row.isAdmin ? Font.Bold : Font.Normal)
                    color: person.row.isAdmin ? Style.brassHigh : person.row.isHere ? Style.chalk : Style.chalkDim
                    elide: Text.ElideRight
                }
                Button {
                    id: befriend
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    width: implicitWidth; height: 28
                    model: person.row.friend_button
                }
            }
        }
    }
    Rectangle {
        anchors {
            left: parent.left
            right: parent.right
            top: people.visible ? people.bottom : head.bottom; topMargin: 8
            bottom: writing.top; bottomMargin: 8
        }
        radius: Style.round
        color: Style.steelDeep
        border { width: 1; color: Style.steelEdge }
        RowList {
            id: lines
            anchors { fill: parent; margins: 8; rightMargin: 2 }
            spacing: 5
            reuseItems: false
            model: chat.panel.messages
            onCountChanged: Qt.callLater(positionViewAtEnd)
            onHeightChanged: Qt.callLater(positionViewAtEnd)
            delegate: Label {
                required property QtObject row
                width: lines.width - 16
                model: row.text
            }
        }
        Label {
            anchors.centerIn: parent
            width: parent.width - 40
            visible: lines.count === 0
            model: chat.panel.hint
            color: Style.chalkDim
            horizontalAlignment: Text.AlignHCenter
        }
    }
    TextField {
        id: writing
        anchors { left: parent.left; right: send.left; rightMargin: 8; bottom: parent.bottom }
        model: chat.panel.message_inputfield
    }
    Button { id: send; anchors { right: parent.right; bottom: parent.bottom } model: chat.panel.send_button }
}
