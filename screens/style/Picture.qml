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

    Loader {  // a black stripe ends on dark steel, too: Germany's flag would be Poland's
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
