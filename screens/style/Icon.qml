import QtQuick

// A drawing from icons/ in any colour.
Image {
    property string name
    property color color: Style.chalk
    property int size: 22

    width: size
    height: size
    sourceSize: Qt.size(size * 2, size * 2)
    smooth: true
    mipmap: true
    asynchronous: false
    source: name ? "image://icon/" + name + "/" + color.toString().slice(-6) : ""
}
