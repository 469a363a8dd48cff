import QtQuick
import "../style"

InspectorPage {
    id: tab
    FormRow { caption: qsTr("txt-terrain kind"); Label { anchors.verticalCenter: parent.verticalCenter; model: tab.panel.kind } }
    CheckBox { width: parent.width; model: tab.panel.canFreeze }
    CheckBox { width: parent.width; model: tab.panel.keepsSeason }
}
