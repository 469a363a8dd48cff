import QtQuick

// A packaged picture. Give it a height or a width; the other follows.
Image {
    id: picture
    property QtObject model
    property string path: model ? model.path : ""

    visible: !model || model.visible
    source: path ? "image://picture/" + path : ""
    fillMode: Image.PreserveAspectFit
    smooth: true
    mipmap: true

    readonly property bool hovered: hover.hovered
    HoverHandler { id: hover }
    ModelLink { control: picture }
}
