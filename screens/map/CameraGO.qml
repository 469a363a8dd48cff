import QtQuick
import Vardenhold

Rectangle {
    required property QtObject panel
    readonly property int level: -2

    color: panel.backgroundColor
    MapPicture { anchors.fill: parent; camera: parent.panel }
}
