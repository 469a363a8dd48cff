import QtQuick
import "../../style"

OnlineDialog {
    id: menu
    title: qsTr("txt-password change")
    first: password
    iconName: "lock"

    PasswordField { id: password; width: parent.width; model: menu.panel.currentPassword_inputfield }
    PasswordField { width: parent.width; model: menu.panel.newPassword_inputfield }
    PasswordField { width: parent.width; model: menu.panel.confirmPassword_inputfield }
    Button { width: parent.width; model: menu.panel.changePassword_button; chosen: true }
}
