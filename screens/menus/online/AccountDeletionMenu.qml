import QtQuick
import "../../style"

OnlineDialog {
    id: menu
    title: qsTr("txt-account deletion")
    iconName: "trash"

    PasswordField { width: parent.width; model: menu.panel.password_inputfield }
    Button { width: parent.width; model: menu.panel.deleteAccount_button; iconName: "warning" }
}
