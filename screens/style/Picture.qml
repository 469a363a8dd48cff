import QtQuick

// A packaged picture. Give it a height or a width; the other follows.
Image {
    id: picture
    property QtObject model
    property string path: model ? model.path : ""
    property bool explains: model && (model.tooltip || path.startsWith("Flags/"))

    visible: !model || model.visible
    source: path ? "image://picture/" + encodeURIComponent(path) : ""
    cache: !path.startsWith("Flags/")  // a mod may bring others
    fillMode: Image.PreserveAspectFit
    smooth: true
    mipmap: true

    readonly property bool hovered: feeler.hovered
    Feeler { id: feeler; active: picture.explains }
    ModelLink { control: picture }
}
