import QtQuick
import QtQuick.Templates as T
import "../../style"

// A player's name that leads to the profile; the own one stands out.
T.AbstractButton {
    id: link
    property QtObject model  // a UsernameToProfile
    property bool onPaper
    readonly property color plain: onPaper ? Style.inkDim : Style.chalkDim

    enabled: model.interactable
    implicitWidth: name.implicitWidth
    implicitHeight: Math.max(28, name.implicitHeight)
    hoverEnabled: true
    focusPolicy: Qt.TabFocus
    onClicked: model.Click()
    Keys.onReturnPressed: clicked()
    ModelLink { control: link }

    contentItem: Text {
        id: name
        text: link.model.richText
        textFormat: Text.StyledText
        font.family: Style.text(Style.sizes.text).family
        font.pixelSize: Style.sizes.text
        font.weight: link.model.isOwn ? Font.Bold : Font.Medium
        font.underline: link.enabled && (link.hovered || link.activeFocus)
        color: link.model.isOwn ? (link.onPaper ? "#8a5a12" : Style.brassHigh) : link.hovered ? (link.onPaper ? Style.ink : Style.chalk) : link.plain
        verticalAlignment: Text.AlignVCenter
        elide: Text.ElideRight
    }
}
