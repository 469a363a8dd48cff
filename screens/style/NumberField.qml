import QtQuick

// A number that the player writes, or steps through with the two buttons at its end.
TextField {
    id: field
    implicitWidth: 130
    rightRoom: 50
    marksWhole: true

    Row {
        anchors { right: parent.right; verticalCenter: parent.verticalCenter; rightMargin: 3 }
        Repeater {
            model: [["minus", -1], ["plus", 1]]
            Item {
                id: step
                required property var modelData
                width: 22; height: field.height - 6
                Rectangle {
                    anchors.fill: parent
                    color: Style.steelHigh
                    radius: 2
                    opacity: press.pressed ? 1 : press.containsMouse ? 0.7 : 0
                }
                Icon {
                    anchors.centerIn: parent
                    name: step.modelData[0]; size: 14
                    color: press.containsMouse ? Style.brassHigh : Style.chalkDim
                }
                MouseArea {
                    id: press
                    anchors.fill: parent
                    hoverEnabled: true
                    function go() { if (field.model) field.model.Step(step.modelData[1]) }
                    onPressed: go()
                }
                Timer { interval: 70; repeat: true; running: press.pressed && held.done; onTriggered: press.go() }
                Timer {
                    id: held
                    property bool done
                    interval: 400
                    running: press.pressed
                    onTriggered: done = true
                    onRunningChanged: if (running) done = false
                }
            }
        }
    }
}
