import QtQuick

// A window that the player can move, resize and fold.
Frame {
    id: window
    property QtObject model
    property point last  // where the pointer was, in the parent

    visible: !model || model.visible
    x: model ? model.rect.x : 0
    y: model ? model.rect.y : 0
    width: model && model.rect.width ? model.rect.width : implicitWidth
    height: model && model.rect.height ? model.rect.height : implicitHeight
    title: model ? model.title : ""
    closes: true
    folds: model && model.canMinimizeMaximize
    isFolded: model && model.isMinimized
    onCloseAsked: if (model) model.Close()
    onFoldAsked: isFolded ? model.Maximize() : model.Minimize()

    ground.cursorShape: model ? model.CursorAt(ground.mouseX, ground.mouseY) : Qt.ArrowCursor
    Connections {
        target: window.ground
        function onPressed(mouse) {
            window.last = window.ground.mapToItem(window.parent, mouse.x, mouse.y)
            if (window.model) window.model.BeginDrag(mouse.x, mouse.y)
        }
        function onPositionChanged(mouse) {
            if (!window.ground.pressed || !window.model) return
            const now = window.ground.mapToItem(window.parent, mouse.x, mouse.y)
            window.model.Drag(now.x - window.last.x, now.y - window.last.y)
            window.last = now
        }
        function onReleased() { if (window.model) window.model.EndDrag() }
        function onCanceled() { if (window.model) window.model.EndDrag() }
    }
    Binding { target: window.model; property: "parentSize"; value: Qt.size(window.parent.width, window.parent.height) }
}
