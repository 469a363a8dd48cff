import QtQuick

// Tells a control's model where pointer and keyboard are, and moves the keyboard where the model asks.
Item {
    id: link
    required property Item control
    readonly property QtObject model: control.model
    readonly property bool hovered: control.hovered === true
    readonly property bool focused: control.activeFocus

    onHoveredChanged: if (model) model.hovered = hovered
    onFocusedChanged: if (model) model.focused = focused
    Connections {
        target: link.model
        function onFocusedChanged() {
            if (link.model.focused && !link.control.activeFocus) link.control.forceActiveFocus()
        }
    }
}
