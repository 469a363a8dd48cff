import QtQuick
import QtQuick.Templates as T
import "../../style"

// A player's name that leads to the profile. The name of the player at this device stands out.
T.AbstractButton {
    id: link
    property QtObject model  // a UsernameToProfile
    property bool onPaper
    readonly property color plain: onPaper ? Style.inkDim : Style.chalkDim
    readonly property color lit: onPaper ? Style.ink : Style.chalk
    readonly property color own: onPaper ? "#8a5a12" : Style.brassHigh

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
        color: link.model.isOwn ? link.own : link.hovered ? link.lit : link.plain
        verticalAlignment: Text.AlignVCenter
        elide: Text.ElideRight
        fontSizeMode: Text.HorizontalFit; minimumPixelSize: 11
    }
}
