import QtQuick

// A window over everything else of its menu: while it is open, only this window gets pointer and keyboard. Screens below it say `enabled:
// Desk.modals.length === 0`.
FocusScope {
    id: modal
    property Item first  // the field that gets the keyboard; not on a phone, which would bring up its own keyboard

    enabled: Desk.modals[Desk.modals.length - 1] === modal

    function register(isOpen) {
        const others = Desk.modals.filter(one => one !== modal)
        Desk.modals = isOpen ? others.concat([modal]) : others
        if (isOpen) Qt.callLater(begin)
    }
    function begin() { if (visible && first && !Desk.isLow) Qt.callLater(first.forceActiveFocus) }
    onVisibleChanged: register(visible)
    Component.onCompleted: register(visible)
    Component.onDestruction: register(false)

    Veil {}
}
