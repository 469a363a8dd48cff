import QtQuick

// Has the keyboard while it is shown, then gives it back to the control that had it before.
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
        const isWritingElsewhere = !activeFocus && now && now.visible && now.cursorPosition !== undefined
        if (isWritingElsewhere) return
        if (receiver && receiver.visible) receiver.forceActiveFocus(Qt.TabFocusReason)
        else focus = false
    }
    onVisibleChanged: visible ? take() : giveBack()
    Component.onCompleted: Qt.callLater(scope.take)  // as yet the scope stands in no window
}
