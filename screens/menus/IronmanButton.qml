import QtQuick
import "../style"

// Whether the game counts as iron-man. Its conditions appear beside the pointer.
Button {
    id: mark
    readonly property color tone: model.isOn ? Style.brassHigh : Style.chalkDim

    isQuiet: true
    width: words.width + 56
    contentItem: Item {
        Icon { x: 12; anchors.verticalCenter: parent.verticalCenter; name: "shield"; color: mark.tone }
        Text {
            id: words
            x: 42
            anchors.verticalCenter: parent.verticalCenter
            text: Style.captioned(mark.caption, mark.model.isOn ? qsTr("txt-yes") : qsTr("txt-no"))
            textFormat: Text.PlainText
            font: Style.text(Style.sizes.text, Font.Medium)
            color: mark.tone
        }
    }
}
