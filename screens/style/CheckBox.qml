import QtQuick
import QtQuick.Templates as T

// A small switch, for places with many of them.
T.AbstractButton {
    id: box
    property QtObject model
    property bool isChanged
    readonly property bool on: model ? model.value : checked

    visible: !model || model.visible
    enabled: !model || model.interactable
    checkable: !model
    implicitHeight: Style.formRow - 2
    implicitWidth: 30 + words.implicitWidth
    hoverEnabled: true
    focusPolicy: Qt.TabFocus
    opacity: enabled ? 1 : 0.45
    onClicked: if (model) model.Click()
    Keys.onReturnPressed: clicked()

    ModelLink { control: box }

    contentItem: Item {
        Rectangle {
            id: mark
            anchors.verticalCenter: parent.verticalCenter
            width: 20; height: 20
            radius: Style.round
            color: box.on ? Style.brass : Style.steelDeep
            border { width: 1; color: box.hovered || box.on ? Style.brassHigh : Style.steelHigh }
            Icon { anchors.centerIn: parent; visible: box.on; name: "check"; color: Style.ink; size: 16 }
            FocusFrame { visible: box.activeFocus }
        }
        Text {
            id: words
            anchors { left: mark.right; leftMargin: 8; right: parent.right; verticalCenter: parent.verticalCenter }
            height: parent.height
            verticalAlignment: Text.AlignVCenter
            text: box.model ? box.model.richText : box.text
            textFormat: box.model ? Text.StyledText : Text.PlainText
            font: Style.text(Style.sizes.small, box.isChanged ? Font.Medium : Font.Normal)
            color: box.isChanged ? Style.brassHigh : box.on ? Style.chalk : Style.chalkDim
            wrapMode: Text.WordWrap
            lineHeight: 0.9
            fontSizeMode: Text.Fit
            minimumPixelSize: 11
        }
    }
}
