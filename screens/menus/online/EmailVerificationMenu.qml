import QtQuick
import "../../style"

SignInPage {
    id: menu
    title: qsTr("txt-email verification")
    letter: qsTr("txt-email confirmation instructions") + "\n\n" + qsTr("txt-email verified instructions")

    TextField { width: parent.width; model: menu.panel.email_inputfield; iconName: "mail" }
    Button { width: parent.width; model: menu.panel.resendMail_button }
    Label { width: parent.width; height: 24; model: menu.panel.info_text; color: Style.chalkDim; horizontalAlignment: Text.AlignHCenter }
    Rule { width: parent.width }
    Button { width: parent.width; height: 48; model: menu.panel.back_button; chosen: true }
}
