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
        font: {
            const letters = Style.text(Style.sizes.text, link.model.isOwn ? Font.Bold : Font.Medium)
            letters.underline = link.enabled && (link.hovered || link.activeFocus)
            return letters
        }
        color: link.model.isOwn ? (link.onPaper ? "#8a5a12" : Style.brassHigh) : link.hovered ? (link.onPaper ? Style.ink : Style.chalk) : link.plain
        verticalAlignment: Text.AlignVCenter
        elide: Text.ElideRight
    }
}
