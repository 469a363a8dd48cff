import QtQuick

// The map table that lies under the menus. It covers from the first picture on, however late its own comes.
Rectangle {
    color: Style.steelDeep
    Picture {
        anchors.fill: parent
        path: "pictures/table"
        fillMode: Image.PreserveAspectCrop
        asynchronous: true
    }
}
