import QtQuick
import "../style"

Item {
    id: tutorial
    required property QtObject panel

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
                anchors { fill: parent; bottomMargin: foot.height + 10 }
                contentHeight: words.height
                Column {
                    id: words
                    width: area.width - 16
                    spacing: 8
                    Label { width: parent.width; model: tutorial.panel._bodyText; lineHeight: 1.15 }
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
                                border { width: 1; color: task.row.isFulfilled ? Style.brassHigh : Style.chalkDim }
                                Icon {
                                    id: tick
                                    anchors.centerIn: parent
                                    visible: task.row.isFulfilled
                                    name: "check"; size: 18
                                    color: Style.brassHigh
                                    onVisibleChanged: if (visible) spring.restart()
                                    Component.onCompleted: if (visible) spring.restart()
                                    NumberAnimation { id: spring; target: tick; property: "scale"; from: 2; to: 1; duration: 1000; easing.type: Easing.OutElastic }
                                }
                            }
                            Label { width: words.width - 32; model: task.row._label; color: task.row.isFulfilled ? Style.chalkDim : Style.chalk }
                        }
                    }
                }
            }
            Row {
                id: foot
                anchors { right: parent.right; bottom: parent.bottom }
                spacing: 8
                Button { model: tutorial.panel.skipButton; height: 36 }
                Button { model: tutorial.panel.prevButton; height: 36 }
                Button { model: tutorial.panel.nextButton; height: 36; wanted: true }
            }
        }
    }
}
