import QtQuick
import "../../style"

// A small window over the online menu.
Modal {
    id: dialog
    required property QtObject panel
    property string title
    property string iconName
    property int wide: 440
    default property alias content: fields.data

    Frame {
        anchors.centerIn: parent
        width: Math.min(dialog.wide, parent.width - 20)
        height: Math.min(implicitHeight, parent.height - 12)
        implicitHeight: fields.height + 96
        title: dialog.title
        iconName: dialog.iconName
        closes: true
        onCloseAsked: dialog.panel.close_button.Click()
        ArrowKeys {
            anchors.fill: parent
            Column { id: fields; width: parent.width; spacing: 12; topPadding: 4 }
        }
        LoadingWheel { anchors.centerIn: parent; visible: dialog.panel.loadingIndicator.visible; size: 48; color: Style.brassHigh }
    }
}
