import QtQuick

// A window's model: a frame that is moved by its heading.
Frame {
    id: window
    property QtObject model

    visible: !model || model.visible
    x: model ? model.rect.x : 0
    y: model ? model.rect.y : 0
    width: model && model.rect.width ? model.rect.width : implicitWidth
    height: model && model.rect.height ? model.rect.height : implicitHeight
    title: model ? model.title : ""
    closes: true
    onCloseAsked: if (model) model.Close()
    onDragged: (x, y) => { if (model) model.MoveBy(x, y) }

    Binding { target: window.model; property: "parentSize"; value: Qt.size(window.parent.width, window.parent.height) }
}
