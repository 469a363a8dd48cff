import QtQuick
import QtQuick.Templates as T

// A button with a caption, an icon or both. Without a caption it is square.
T.AbstractButton {
    id: button
    property QtObject model
    property string iconName
    property real iconRotation
    property bool lit: hovered
    property bool ringed: activeFocus
    property bool wanted: model && model.wanted
    property bool chosen  // the tool or state for which the button stands is on
    property bool isQuiet  // one of many buttons in a list: its plate shows only under the pointer
    property string tip: iconName === "close" ? qsTr("btn-close") : ""  // for a button whose model has no tooltip
    property string language
    readonly property string caption: model ? model.richText : text
    readonly property real signs: (iconName ? 22 + Style.gap : 0) + (sign.visible ? sign.width + Style.gap : 0)
    readonly property color writing: wanted ? "#fff6ea" : chosen ? Style.ink : Style.chalk

    visible: !model || model.visible
    enabled: !model || model.interactable
    implicitHeight: Style.height
    implicitWidth: caption ? Math.max(96, Math.ceil(whole.implicitWidth) + signs + 32) : Style.height
    hoverEnabled: true
    focusPolicy: Qt.TabFocus  // a click leaves the keyboard to the map
    opacity: enabled ? 1 : 0.45
    onClicked: if (model) model.Click()
    Keys.onReturnPressed: event => { if (!event.isAutoRepeat) clicked() }
    Keys.onEnterPressed: event => { if (!event.isAutoRepeat) clicked() }

    readonly property bool tells: tip && !(model && model.tooltip) && (hovered || down)
    onTellsChanged: Style.table(button).tell(tells ? tip : "")

    ModelLink { control: button }
    // Fingers may press a little beside the button.
    containmentMask: Item { x: -4; y: -4; width: button.width + 8; height: button.height + 8 }

    background: Plate {
        opacity: !button.isQuiet || button.chosen || button.ringed || (button.lit && button.enabled) ? 1 : 0
        down: button.down
        lit: button.lit && button.enabled
        metal: button.wanted && button.enabled ? Style.signal : button.chosen ? Style.brassHigh : Style.steelHigh
        FocusFrame { visible: button.ringed }
    }
    contentItem: Item {
        Text {  // measures the caption in one line
            id: whole
            visible: false
            text: button.caption
            textFormat: words.textFormat
            font: words.font
        }
        Row {
            id: content
            anchors.centerIn: parent
            anchors.verticalCenterOffset: button.down ? 1 : 0
            spacing: Style.gap
            Icon {
                anchors.verticalCenter: parent.verticalCenter
                visible: button.iconName
                name: button.iconName
                rotation: button.iconRotation
                color: button.writing
            }
            Picture {
                id: sign
                anchors.verticalCenter: parent.verticalCenter
                visible: path
                path: button.model ? button.model.picture : ""
                height: 26
            }
            Text {  // a long caption becomes smaller, then wraps
                id: words
                anchors.verticalCenter: parent.verticalCenter
                width: Math.min(Math.ceil(whole.implicitWidth), Math.max(24, button.width - button.signs - 12))
                height: button.height - 4
                verticalAlignment: Text.AlignVCenter
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap  // never within a word
                lineHeight: 0.9
                fontSizeMode: Text.Fit
                minimumPixelSize: 11
                visible: text
                text: button.caption
                textFormat: button.model ? Text.StyledText : Text.PlainText
                font: Style.text(Style.sizes.text, Font.Medium, button.language)
                color: button.writing
            }
        }
    }
}
