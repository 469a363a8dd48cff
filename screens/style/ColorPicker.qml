import QtQuick

// A box of pencils, and beside it a field with every colour.
Row {
    id: picker
    property QtObject model
    readonly property var pencils: [
        "#ff0000", "#ff8c1a", "#ffd426", "#37a63f", "#2b7de0", "#8e3fc4", "#ffffff",
        "#8f1414", "#7a4a1e", "#b8d96b", "#0f6b5c", "#16346e", "#f07ab0", "#14181b"]

    visible: !model || model.visible
    enabled: !model || model.interactable
    height: Style.height
    spacing: Style.gap

    Grid {
        anchors.verticalCenter: parent.verticalCenter
        columns: 7
        spacing: 2
        Repeater {
            model: picker.pencils
            Rectangle {
                required property color modelData
                readonly property bool chosen: picker.model && Qt.colorEqual(picker.model.value, modelData)
                width: 20; height: 20
                radius: 2
                color: modelData
                border { width: chosen ? 2 : 1; color: chosen ? Style.chalk : Style.steelEdge }
                Rectangle {  // a second line, so that the mark shows on white too
                    anchors { fill: parent; margins: 2 }
                    visible: parent.chosen
                    color: "transparent"
                    border { width: 1; color: Style.steelEdge }
                }
                TapHandler { onTapped: picker.model.Pick(modelData) }
            }
        }
    }
    Rectangle {
        id: field
        width: 120; height: parent.height
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0; color: "#ff0000" }
            GradientStop { position: 1 / 6; color: "#ffff00" }
            GradientStop { position: 2 / 6; color: "#00ff00" }
            GradientStop { position: 3 / 6; color: "#00ffff" }
            GradientStop { position: 4 / 6; color: "#0000ff" }
            GradientStop { position: 5 / 6; color: "#ff00ff" }
            GradientStop { position: 1; color: "#ff0000" }
        }
        Rectangle {
            anchors.fill: parent
            gradient: Gradient {
                GradientStop { position: 0; color: "white" }
                GradientStop { position: 0.5; color: "#00ffffff" }
                GradientStop { position: 0.5; color: "#00000000" }
                GradientStop { position: 1; color: "black" }
            }
            border { width: 1; color: Style.steelEdge }
        }
        MouseArea {
            function pick(mouse) {
                const across = Math.max(0, Math.min(0.999, mouse.x / width))
                const down = Math.max(0, Math.min(1, mouse.y / height))
                picker.model.Pick(Qt.hsla(across, 1, 1 - down, 1))
            }
            anchors.fill: parent
            onPressed: mouse => pick(mouse)
            onPositionChanged: mouse => pick(mouse)
        }
    }
}
