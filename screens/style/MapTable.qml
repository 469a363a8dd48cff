import QtQuick

// The map table that lies under the menus.
Picture {
    path: "pictures/table"
    fillMode: Image.PreserveAspectCrop
    asynchronous: true
}
