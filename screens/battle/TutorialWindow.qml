import QtQuick
import "../style"

Item {
    id: tutorial
    required property QtObject panel

    // On a phone below the readouts and buttons of which it speaks
    onHeightChanged: if (height > 0 && height < Style.low) panel.window.rect = Qt.rect(8, 96, 380, height - 102)

    Binding { target: Desk; property: "pointedOut"; value: tutorial.panel.pointedOut }
    Binding {
        target: Desk; property: "leftEdge"
        value: frame.x + frame.width + 12
        when: frame.visible && frame.x < 60 && !frame.isFolded
    }

    Binding {
        target: Desk; property: "lessonsEdge"; value: Desk.leftEdge - 12
        when: Desk.leftEdge > 12 && tutorial.width - Desk.leftEdge > 880
    }

    WindowFrame {
        id: frame
        model: tutorial.panel.window
        iconName: "book"
        padding: 14

        Item {
            anchors.fill: parent
            visible: !frame.isFolded
            ScrollArea {
                id: area
                anchors { left: parent.left; right: parent.right; top: parent.top; bottom: tasks.top; bottomMargin: 8 }
                contentHeight: words.height
                Column {
                    id: words
                    spacing: 11
                    Repeater {
                        model: tutorial.panel._bodyText.text.trim().split("\n\n")
                        Label { required property string modelData; width: area.width - 16; text: modelData; lineHeight: 1.15 }
                    }
                }
            }
            Column {  // always in sight, however long the text
                id: tasks
                anchors { left: parent.left; right: parent.right; bottom: foot.top; bottomMargin: children.length > 1 ? 12 : 0 }
                spacing: 6
                Repeater {
                    model: tutorial.panel.tasks
                    Row {
                        id: task
                        required property QtObject row
                        spacing: 10
                        Rectangle {
                            width: 22; height: 22
                            radius: Style.round
                            color: Style.steelDeep
                            border { width: 1; color: task.row.isFulfilled ? Style.brassHigh : Style.signal }
                            Icon {
                                id: tick
                                anchors.centerIn: parent
                                visible: task.row.isFulfilled
                                name: "check"; size: 18
                                color: Style.brassHigh
                                onVisibleChanged: if (visible) spring.restart()
                                NumberAnimation { id: spring; target: tick; property: "scale"; from: 2; to: 1; duration: 1000; easing.type: Easing.OutElastic }
                            }
                        }
                        Label {
                            width: tasks.width - 32
                            model: task.row._label
                            weight: Font.Medium
                            color: task.row.isFulfilled ? Style.chalkDim : Style.chalk
                        }
                    }
                }
            }
            Item {  // Back is never where Next was a moment ago
                id: foot
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
                height: 36
                Button { model: tutorial.panel.prevButton; height: 36 }
                Label { anchors.centerIn: parent; model: tutorial.panel.pageNumber; kind: "small"; color: Style.chalkDim }
                Row {
                    anchors.right: parent.right
                    spacing: 8
                    Button { model: tutorial.panel.skipButton; height: 36 }
                    Button { model: tutorial.panel.nextButton; height: 36; chosen: true }
                }
            }
        }
    }
}
