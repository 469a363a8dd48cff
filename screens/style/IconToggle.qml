import QtQuick

// A switch as small as a button: its icon is lit while it is on, its caption is told like a tooltip.
Button {
    required property QtObject toggle

    visible: toggle.visible
    enabled: toggle.interactable
    chosen: toggle.value
    tip: toggle.tooltip || toggle.text
    onClicked: toggle.Click()
}
