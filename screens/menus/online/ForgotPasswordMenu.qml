import QtQuick
import "../../style"

SignInPage {
    id: menu
    title: qsTr("txt-password reset")
    letter: panel.withoutMail_text.text || qsTr("txt-password reset instructions")

    TextField { width: parent.width; model: menu.panel.email_inputfield; iconName: "mail" }
    Button { width: parent.width; model: menu.panel.resendMail_button }
    Label { width: parent.width; height: 24; model: menu.panel.info_text; color: Style.chalkDim; horizontalAlignment: Text.AlignHCenter }
    TextField { width: parent.width; model: menu.panel.verificationCode_inputfield; iconName: "lock" }
    PasswordField { width: parent.width; model: menu.panel.newPassword_inputfield }
    Row {
        width: parent.width
        spacing: 8
        Button { width: 120; height: 48; model: menu.panel.back_button; iconName: "undo" }
        Button { width: parent.width - 128; height: 48; model: menu.panel.setNewPassword_button; chosen: true }
    }
}
