import QtQuick
import QtQuick.Templates as T

T.ScrollBar {
    id: bar
    implicitWidth: 14
    implicitHeight: 14
    minimumSize: 0.08
    policy: size < 1 ? T.ScrollBar.AlwaysOn : T.ScrollBar.AlwaysOff
    visible: size < 1
    contentItem: Item {
        implicitWidth: 10
        Rectangle {
            anchors { fill: parent; leftMargin: 3; rightMargin: 3 }
            radius: 3
            color: bar.pressed ? Style.brassHigh : bar.hovered ? Style.brass : Style.steelHigh
        }
    }
}
