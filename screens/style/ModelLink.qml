import QtQuick

// Tells a control's model where pointer and keyboard are, and moves the keyboard where the model asks.
Item {
    id: link
    required property Item control
    readonly property QtObject model: control.model
    readonly property bool hovered: control.hovered === true
    readonly property bool focused: control.activeFocus

    // Called later: the keyboard may be on its way to another control.
    function leave() { if (model && !model.focused && control.activeFocus) Style.table(control).forceActiveFocus() }

    Component.onDestruction: if (model) model.focused = model.hovered = false
    onHoveredChanged: if (model) model.hovered = hovered
    onFocusedChanged: if (model) model.focused = focused
    onVisibleChanged: if (!visible) control.focus = false  // a hidden control hears no keys
    Connections {
        target: link.model
        function onFocusedChanged() {
            if (!link.model.focused) Qt.callLater(link.leave)
            else if (link.visible && !link.control.activeFocus) link.control.forceActiveFocus()  // phones have their own
        }
    }
    Loader {
        active: link.model !== null && Desk.pointedOut.includes(link.model)
        sourceComponent: Glow { target: link.control }
    }
}
