import QtQuick
import "../style"

Item {
    id: switches
    required property QtObject panel

    component Switch: Button { width: 38; height: 38 }

    Frame {
        anchors { right: parent.right; top: parent.top; rightMargin: 12; topMargin: 58 }
        padding: 7
        Column {
            spacing: 6
            Row {
                spacing: 5
                Switch { model: switches.panel.politicalMap; iconName: "flag" }
                Switch { model: switches.panel.supplyMap; iconName: "supply" }
                Switch { model: switches.panel.nato; iconName: "staff" }
                Switch { model: switches.panel.layer; iconName: switches.panel.showsAir ? "plane" : "tank" }
                Switch { model: switches.panel.hideUnits; iconName: "hide" }
                Switch { model: switches.panel.minimap; iconName: "map" }
            }
            Slider { model: switches.panel.politicalMapOpacity; width: 6 * 43 - 5 }
        }
    }
}
