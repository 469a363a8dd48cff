import QtQuick

// A password, with an eye to look at what was written.
TextField {
    id: field
    iconName: "lock"
    rightRoom: 44

    Button {
        anchors { right: parent.right; rightMargin: 4; verticalCenter: parent.verticalCenter }
        width: 32; height: 32
        isQuiet: true
        focusPolicy: Qt.NoFocus  // Tab leads to the next field, not to this button
        iconName: field.model && field.model.masked ? "eye" : "hide"
        tip: field.model && field.model.masked ? qsTr("tooltip-show password") : qsTr("tooltip-hide password")
        onClicked: field.model.ChangePasswordVisibility()
    }
}
