import QtQuick

// The map table that lies under the menus. Until its picture is there, a plain colour covers what is below.
Rectangle {
    color: Style.steelDeep
    Picture {
        anchors.fill: parent
        path: "pictures/table"
        fillMode: Image.PreserveAspectCrop
        asynchronous: true
    }
}
