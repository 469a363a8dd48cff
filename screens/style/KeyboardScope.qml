import QtQuick

// Has the keyboard while it is shown; then it goes back to where it was.
FocusScope {
    id: scope
    property Item before
    readonly property Item now: Window.activeFocusItem

    function take() {
        if (!visible) return  // a sheet is made before it is shown
        if (!activeFocus) before = whoHadIt()
        forceActiveFocus()
    }
    function whoHadIt() { return now }
    function giveBack() {
        const receiver = before
        before = null
        if (receiver && receiver.visible) receiver.forceActiveFocus(Qt.TabFocusReason)
        else focus = false
    }
    onVisibleChanged: visible ? take() : giveBack()
    Component.onCompleted: Qt.callLater(scope.take)  // now it stands in no window yet
}
