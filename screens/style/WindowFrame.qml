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

    Binding { target: window.model; property: "parentSize"; value: Qt.size(window.parent.width, window.parent.height) }
    DragHandler {
        parent: window.grip
        target: null
        property point before
        onActiveChanged: before = Qt.point(0, 0)
        onActiveTranslationChanged: {
            const way = Qt.point(activeTranslation.x - before.x, activeTranslation.y - before.y)
            before = Qt.point(activeTranslation.x, activeTranslation.y)
            if (active && window.model) window.model.MoveBy(way.x, way.y)
        }
    }
}
