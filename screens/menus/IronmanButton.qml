import QtQuick
import "../style"

// Whether the game counts as iron-man. Its conditions appear beside the pointer.
Button {
    id: mark
    isQuiet: true
    contentItem: Row {
        spacing: 8
        Icon { anchors.verticalCenter: parent.verticalCenter; name: mark.model.isOn ? "shield" : "shield"; color: mark.model.isOn ? Style.brassHigh : Style.chalkDim }
        Text {
            anchors.verticalCenter: parent.verticalCenter
            text: mark.caption + ": " + (mark.model.isOn ? qsTr("txt-yes") : qsTr("txt-no"))
            textFormat: Text.PlainText
            font: Style.text(Style.sizes.text, Font.Medium)
            color: mark.model.isOn ? Style.brassHigh : Style.chalkDim
        }
    }
    implicitWidth: contentItem.implicitWidth + 24
}
