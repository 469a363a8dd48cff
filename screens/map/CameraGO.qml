import QtQuick
import Vardenhold

Rectangle {
    required property QtObject panel

    color: panel.backgroundColor
    MapPicture { anchors.fill: parent; camera: parent.panel }
}
