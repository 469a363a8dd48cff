import QtQuick
import QtQuick.Templates as T

// A switch with its caption.
T.AbstractButton {
    id: toggle
    property QtObject model
    property bool lit: hovered
    readonly property bool on: model ? model.value : checked
    readonly property string caption: model ? model.richText : text

    visible: !model || model.visible
    enabled: !model || model.interactable
    checkable: !model
    implicitHeight: Style.height
    implicitWidth: 50 + (caption ? words.implicitWidth + Style.gap : 0)
    hoverEnabled: true
    focusPolicy: Qt.TabFocus  // a click leaves the keyboard to the map
    opacity: enabled ? 1 : 0.45
    onClicked: if (model) model.Click()
    Keys.onReturnPressed: clicked()

    ModelLink { control: toggle }

    contentItem: Item {
        Rectangle {
            id: track
            anchors.verticalCenter: parent.verticalCenter
            width: 46; height: 24
            radius: Style.round
            color: toggle.on ? Style.brass : Style.steelDeep
            border { width: 1; color: toggle.lit || toggle.on ? Style.brass : Style.steelHigh }
            Behavior on color { ColorAnimation { duration: Style.quick } }
            Plate {
                x: toggle.on ? parent.width - width - 2 : 2
                y: 2
                width: 20; height: 20
                metal: toggle.on ? Style.paper : Style.steelHigh
                lit: toggle.lit
                Behavior on x { NumberAnimation { duration: Style.quick } }
                Icon {
                    anchors.centerIn: parent
                    visible: toggle.on
                    name: "check"
                    color: Style.ink
                    size: 16
                }
            }
            FocusFrame { visible: toggle.activeFocus }
        }
        Text {
            id: words
            anchors { left: track.right; leftMargin: Style.gap + 4; right: parent.right; verticalCenter: parent.verticalCenter }
            height: parent.height
            verticalAlignment: Text.AlignVCenter
            text: toggle.caption
            textFormat: toggle.model ? Text.StyledText : Text.PlainText
            font: Style.text(Style.sizes.text)
            color: Style.chalk
            wrapMode: Text.WordWrap
            lineHeight: 0.9
            fontSizeMode: Text.Fit
            minimumPixelSize: 11
        }
    }
}
