import QtQuick
import "../../style"

// The sheet of paper beside a list of games, about the chosen one.
GamesPage {
    id: dock
    property alias sheet: body.data
    property QtObject heading  // labels of the game
    property QtObject note
    property QtObject seats
    default property alias below: foot.data

    Paper {
        anchors { right: parent.right; top: parent.top; bottom: parent.bottom }
        width: dock.isNarrow ? parent.width : dock.sideWidth

        Column {
            id: body
            x: 22; y: 18
            width: (dock.isLow ? parent.width * 0.6 : parent.width) - 44
            spacing: 6
            Label { width: parent.width - (dock.isLow ? 0 : 34); model: dock.heading; font: Style.heading(24); color: Style.ink }
            Label { width: parent.width; model: dock.note; visible: text; color: Style.inkDim }
        }
        Rule { id: line; anchors { left: body.left; right: body.right; top: body.bottom; topMargin: 10 } color: Style.inkDim }
        RowList {
            id: list
            anchors {
                left: body.left; right: body.right
                top: line.bottom; topMargin: 6; bottom: dock.isLow ? parent.bottom : foot.top; bottomMargin: 10
            }
            model: dock.seats
            delegate: Item {
                id: seat
                required property QtObject row
                width: list.width; height: 50
                Rectangle {
                    anchors { fill: parent; margins: 1 }
                    visible: seat.row.isPlaying
                    color: Style.paperEdge
                    opacity: 0.55
                    radius: 2
                }
                Picture {
                    id: flag
                    x: 6; anchors.verticalCenter: parent.verticalCenter
                    width: 40; height: 26
                    model: seat.row.nationFlag_image
                }
                Column {
                    anchors { left: flag.right; leftMargin: 12; right: tools.left; rightMargin: 8; verticalCenter: parent.verticalCenter }
                    Label {
                        width: parent.width
                        model: seat.row.nationName_text
                        weight: Font.Medium; color: Style.ink
                        wrapMode: Text.NoWrap; elide: Text.ElideRight
                    }
                    Row {
                        spacing: 8
                        Label {
                            height: 20
                            model: seat.row.configuration_text
                            kind: "small"; color: Style.inkDim
                            verticalAlignment: Text.AlignVCenter
                        }
                        UserLink { model: seat.row.username; onPaper: true; implicitHeight: 20; visible: model.interactable }
                    }
                }
                Row {
                    id: tools
                    anchors { right: parent.right; rightMargin: 18; verticalCenter: parent.verticalCenter }
                    spacing: 6
                    Icon {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: seat.row.isPlaying
                        name: "hourglass"; color: Style.signal
                    }
                    Button { height: 36; width: implicitWidth; model: seat.row.join_button; iconName: "check" }
                    Button { width: 36; height: 36; model: seat.row.leave_button; iconName: "door" }
                    Button { width: 36; height: 36; model: seat.row.kick_button; iconName: "close" }
                }
            }
        }
        Button {
            anchors { right: parent.right; top: parent.top; margins: 12 }
            width: 34; height: 34
            visible: dock.isNarrow
            iconName: "close"
            onClicked: dock.panel.close_button.Click()
        }
        Column {
            id: foot
            anchors {
                left: dock.isLow ? body.right : body.left; leftMargin: dock.isLow ? 22 : 0
                right: parent.right; rightMargin: 22
                bottom: parent.bottom; bottomMargin: 18
            }
            spacing: 8
        }
    }
}
