import QtQuick

// The map table that lies under the menus.
Picture {
    path: "pictures/table.jpg"
    fillMode: Image.PreserveAspectCrop
    asynchronous: true
}
