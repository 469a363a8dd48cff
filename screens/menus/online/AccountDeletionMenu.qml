import QtQuick
import "../../style"

OnlineDialog {
    id: menu
    title: qsTr("txt-account deletion")
    first: password
    iconName: "trash"

    PasswordField { id: password; width: parent.width; model: menu.panel.password_inputfield }
    Button { width: parent.width; model: menu.panel.deleteAccount_button; iconName: "warning" }
}
