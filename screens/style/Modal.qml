import QtQuick

// A window over everything else of its menu: while it is open, pointer and keyboard are for it alone. Screens below it
// say `enabled: Desk.modals.length === 0`.
FocusScope {
    id: modal
    property Item first  // where one begins to write; not on a phone, which would bring up its keyboard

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
