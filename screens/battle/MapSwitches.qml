import QtQuick
import "../style"

Item {
    id: switches
    required property QtObject panel

    component Switch: Button { width: 38; height: 38 }

    Button {  // on a phone the switches fold away
        anchors { right: parent.right; top: parent.top; rightMargin: 8; topMargin: Style.topBar + 6 }
        visible: Desk.isLow && !Desk.hasUnit
        width: 40; height: 38
        iconName: "layers"
        chosen: Desk.isUnfolded
        tip: qsTr("btn-map layers")
        onClicked: Desk.isUnfolded = !Desk.isUnfolded
    }
    Binding { target: Desk; property: "switchesEnd"; value: desk.y + desk.height }
    Frame {
        id: desk
        visible: !Desk.isLow || (Desk.isUnfolded && !Desk.hasUnit)
        anchors { right: parent.right; top: parent.top; rightMargin: Desk.isLow ? 56 : 12; topMargin: Desk.isLow ? Style.topBar + 4 : 58 }
        padding: 7
        Column {
            spacing: 6
            Row {
                spacing: 5
                Switch { model: switches.panel.politicalMap; iconName: "flag" }
                Switch { model: switches.panel.supplyMap; iconName: "supply" }
                Switch { model: switches.panel.nato; iconName: "staff" }
                Switch { model: switches.panel.layer; iconName: switches.panel.showsAir ? "plane" : "tank" }
                Switch { model: switches.panel.buildings; iconName: "factory" }
                Switch { model: switches.panel.hideUnits; iconName: "hide" }
                Switch { model: switches.panel.minimap; iconName: "map" }
            }
            Slider { model: switches.panel.politicalMapOpacity; width: 7 * 43 - 5 }
            Row {  // what the colours of the supply map mean
                spacing: 8
                Repeater {
                    model: switches.panel.supplyColours
                    Row {
                        required property color modelData
                        required property int index
                        spacing: 6
                        Rectangle {
                            id: sample
                            anchors.verticalCenter: parent.verticalCenter
                            width: 18; height: 18; radius: 2
                            color: "#b8b48c"  // land
                            border { width: 1; color: Style.steelEdge }
                            clip: true
                            Rectangle { anchors { fill: parent; margins: 1 } color: sample.parent.modelData }
                            Repeater {  // hatched as on the map
                                model: [0, 2, 6][sample.parent.index]
                                Rectangle {
                                    required property int index
                                    anchors {
                                        centerIn: parent
                                        horizontalCenterOffset: [-4, 4, 0][index % 3] * (sample.parent.index === 1 ? 1 : 1.4)
                                    }
                                    width: 1.5; height: 30
                                    rotation: index < 3 ? 30 : -30
                                    color: "#a01e140a"
                                }
                            }
                        }
                        Label {
                            anchors.verticalCenter: parent.verticalCenter
                            width: 71
                            text: [qsTr("txt-supply full"), qsTr("txt-supply low"), qsTr("txt-supply empty")][parent.index]
                            kind: "small"
                        }
                    }
                }
            }
        }
    }
}
