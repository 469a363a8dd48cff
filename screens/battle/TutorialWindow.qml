import QtQuick
import "../style"

Item {
    id: tutorial
    required property QtObject panel

    // Beside a large panel there is room for the lessons on a wide screen only.
    // On a phone the lessons also leave room for a selected unit.
    readonly property bool isBeside: panel.isBesidePanel && width < 1324
    readonly property bool isStrip: visible && panel.window.visible && (isBeside || (Desk.isLow && Desk.hasUnit && panel.tasks.count > 0))

    // On a phone the window opens below the readouts and buttons of which the lessons speak.
    onHeightChanged: if (height > 0 && height < Style.low) panel.window.rect = Qt.rect(8, 96, 380, height - 102)

    // A page with more words makes the window longer, unless the player has made it shorter.
    property real firstHeight: 0
    function makeRoom() {
        const rect = panel.window.rect, missing = Math.ceil(words.height - area.height - rect.height + frame.height)
        if (!firstHeight) firstHeight = rect.height
        if (missing <= 0 || frame.isFolded || rect.height < firstHeight) return
        const longest = Math.max(rect.height, height - rect.y - Desk.gap)
        panel.window.rect = Qt.rect(rect.x, rect.y, rect.width, Math.min(rect.height + missing, longest))
    }

    Binding { target: Desk; property: "pointedOut"; value: tutorial.panel.pointedOut }
    Binding {
        target: Desk; property: "leftEdge"
        value: frame.x + frame.width + 12
        when: frame.visible && frame.x < 60 && !frame.isFolded
    }

    readonly property bool leavesRoom: frame.visible && Desk.leftEdge > 12 && tutorial.width - Desk.leftEdge > 880
    Binding { target: Desk; property: "lessonsEdge"; value: Desk.leftEdge - 12; when: tutorial.leavesRoom }
    Binding { target: Desk; property: "lessons"; value: Qt.rect(frame.x, frame.y, frame.width, frame.height); when: tutorial.leavesRoom }

    Frame {  // over the card and the orders of a selected unit
        parent: Style.overlay(tutorial)
        visible: tutorial.isStrip
        anchors { left: parent.left; right: parent.right }
        y: tutorial.isBeside ? parent.height - height : Style.topBar + 2
        height: 56
        implicitWidth: 0; implicitHeight: 0
        padding: 8
        Binding { target: Desk; property: "lessonsFoot"; value: 56; when: tutorial.isStrip && tutorial.isBeside }
        Row {
            id: present
            anchors { left: parent.left; leftMargin: 10; right: answers.left; rightMargin: 12; verticalCenter: parent.verticalCenter }
            spacing: 16
            Label {
                id: topic
                anchors.verticalCenter: parent.verticalCenter
                width: Math.min(implicitWidth, present.width * 0.4)
                text: tutorial.panel.window.title
                color: Style.brassHigh; weight: Font.Bold
                wrapMode: Text.NoWrap; elide: Text.ElideRight
            }
            Repeater {
                model: tutorial.panel.tasks
                Task { anchors.verticalCenter: parent.verticalCenter; visible: row.isNext; width: present.width - topic.width - 16 }
            }
        }
        Row {
            id: answers
            // Not at the right edge: the button that ends the turn lies there once the strip is gone, and a second click would press it.
            anchors { right: parent.right; rightMargin: tutorial.isBeside ? 310 : 0; verticalCenter: parent.verticalCenter }
            spacing: 8
            Button { model: tutorial.panel.skipButton; visible: model.visible && !tutorial.panel.nextButton.visible; height: 40 }
            Button { model: tutorial.panel.nextButton; height: 40; chosen: true }
        }
    }

    component Task: Row {
        id: task
        required property QtObject row
        spacing: 10
        Rectangle {
            id: box
            width: 22; height: 22
            radius: Style.round
            color: Style.steelDeep
            border { width: 1; color: task.row.isFulfilled ? Style.brassHigh : task.row.isNext ? Style.signal : Style.steelHigh }
            Icon {
                id: tick
                anchors.centerIn: parent
                visible: task.row.isFulfilled
                name: "check"; size: 18
                color: Style.brassHigh
                onVisibleChanged: if (visible) spring.restart()
                NumberAnimation {
                    id: spring
                    target: tick; property: "scale"
                    from: 2; to: 1; duration: 1000
                    easing.type: Easing.OutElastic
                }
            }
        }
        Label {
            width: task.width - 32
            model: task.row._label
            weight: Font.Medium
            color: task.row.isNext ? Style.chalk : Style.chalkDim
        }
    }

    WindowFrame {
        id: frame
        model: tutorial.panel.window
        visible: model.visible && !tutorial.isStrip
        height: Math.min(model.rect.height, Math.max(260, tutorial.height - y - Desk.unitHeight))  // a selected unit lies below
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
                    onHeightChanged: tutorial.makeRoom()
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
                onHeightChanged: tutorial.makeRoom()
                Repeater {
                    model: tutorial.panel.tasks
                    Task { width: tasks.width }
                }
            }
            Item {  // Back never stands where Next was a moment ago
                id: foot
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
                height: 36
                Button { model: tutorial.panel.prevButton; height: 36 }
                Label { anchors.centerIn: parent; model: tutorial.panel.pageNumber; kind: "small"; color: Style.chalkDim }
                Button {
                    anchors.right: parent.right
                    height: 36
                    visible: model.visible && !tutorial.panel.nextButton.visible
                    model: tutorial.panel.skipButton
                }
                Button { anchors.right: parent.right; model: tutorial.panel.nextButton; height: 36; chosen: true }
            }
        }
    }
}
