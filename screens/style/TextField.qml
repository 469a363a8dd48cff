import QtQuick

// A line that the player writes.
FocusScope {
    id: field
    property QtObject model
    property string iconName
    property string language
    readonly property bool hovered: hover.hovered
    readonly property bool isWrong: model ? Boolean(model.problem) : false
    property bool lit: hovered
    property int rightRoom: 12  // kept free beside the text
    property bool marksWhole  // selects the whole text at first, where a new one mostly takes its place

    visible: !model || model.visible
    enabled: !model || model.interactable
    implicitWidth: 240
    implicitHeight: Style.height
    opacity: enabled ? 1 : 0.45
    activeFocusOnTab: true

    ModelLink { control: field }
    HoverHandler { id: hover; cursorShape: Qt.IBeamCursor }
    TapHandler { onTapped: input.forceActiveFocus() }

    Rectangle {
        anchors.fill: parent
        radius: Style.round
        color: Style.steelDeep
        border {
            width: 1
            color: field.isWrong ? Style.signal : input.activeFocus ? Style.brassHigh : field.lit ? Style.brass : Style.steelHigh
        }
        FocusFrame { visible: input.activeFocus }
    }
    Icon {
        id: icon
        anchors { left: parent.left; leftMargin: 10; verticalCenter: parent.verticalCenter }
        visible: name
        name: field.iconName
        color: Style.chalkDim
        size: visible ? 20 : 0
    }
    TextInput {
        id: input
        anchors {
            left: icon.right; leftMargin: icon.visible ? 8 : 2
            right: parent.right; rightMargin: field.rightRoom
            verticalCenter: parent.verticalCenter
        }
        focus: true
        clip: true
        font: Style.text(Style.sizes.text, Font.Normal, field.language)
        color: Style.chalk
        selectionColor: Style.brass
        selectedTextColor: Style.ink
        selectByMouse: true
        text: field.model ? field.model.value : ""
        passwordCharacter: "\u2022"
        echoMode: field.model && field.model.masked ? TextInput.Password : TextInput.Normal
        cursorDelegate: Rectangle { width: 2; color: Style.brassHigh; visible: input.cursorVisible }
        onTextEdited: {
            if (!field.model) return
            const cursor = field.model.Edit(text, cursorPosition)
            text = Qt.binding(() => field.model ? field.model.value : "")
            cursorPosition = cursor
        }
        onAccepted: {
            if (echoMode === TextInput.Password) selectAll()  // should it be wrong, the next one takes its place
            if (field.model) field.model.Submit()
        }
        Keys.priority: Keys.AfterItem
        Keys.onReturnPressed: {}  // the field has used the key: no button should hear it too
        // A long text is shown from its beginning. A password, which nobody sees, is selected to be written anew.
        onActiveFocusChanged: {
            if (!activeFocus) cursorPosition = 0
            else if (echoMode === TextInput.Password || field.marksWhole && !press.active) selectAll()
            else if (!press.active) cursorPosition = length  // the player goes on writing at the end
        }
        onTextChanged: if (!activeFocus) cursorPosition = 0
        PointHandler { id: press }  // a click on a letter puts the cursor there

        Text {
            anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter }
            visible: !input.text && !input.preeditText
            text: field.model ? field.model.placeholder : ""
            textFormat: Text.PlainText
            font: input.font
            color: Style.chalkDim
            opacity: 0.7
            elide: Text.ElideRight
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 11
        }
    }
}
