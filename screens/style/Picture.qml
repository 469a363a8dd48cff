import QtQuick

// A packaged picture. Give it a height or a width; the other follows.
Image {
    id: picture
    property QtObject model
    property string path: model ? model.path : ""
    property bool explains: model && (model.tooltip || path.startsWith("Flags/"))

    visible: !model || model.visible
    source: path ? "image://picture/" + encodeURIComponent(path) : ""
    cache: !path.startsWith("Flags/")  // a mod may bring other flags
    fillMode: Image.PreserveAspectFit
    smooth: true
    mipmap: true

    Loader {  // a rim: on dark steel a black stripe would be lost, and Germany's flag would look like Poland's
        anchors.centerIn: parent
        active: picture.path.startsWith("Flags/") && picture.fillMode === Image.PreserveAspectFit
        sourceComponent: Rectangle {
            width: picture.paintedWidth; height: picture.paintedHeight
            color: "transparent"
            border { width: 1; color: "#58ffffff" }
        }
    }
    readonly property bool hovered: feeler.hovered
    Feeler { id: feeler; active: picture.explains }
    ModelLink { control: picture }
}
