import QtQuick

// Several lines that the player writes: a text field's model on a page.
FocusScope {
    id: page
    property QtObject model
    property string language
    readonly property bool hovered: hover.hovered

    visible: !model || model.visible
    enabled: !model || model.interactable
    implicitWidth: 360
    implicitHeight: Style.height * 3
    opacity: enabled ? 1 : 0.45
    activeFocusOnTab: true

    ModelLink { control: page }
    HoverHandler { id: hover; cursorShape: Qt.IBeamCursor }

    Rectangle {
        anchors.fill: parent
        radius: Style.round
        color: Style.steelDeep
        border { width: 1; color: input.activeFocus ? Style.brassHigh : page.hovered ? Style.brass : Style.steelHigh }
        FocusFrame { visible: input.activeFocus }
    }
    ScrollArea {
        id: area
        anchors { fill: parent; margins: 10; rightMargin: 2 }
        contentHeight: input.height

        TextEdit {
            id: input
            width: area.width - 16
            height: Math.max(implicitHeight, area.height)
            focus: true
            text: page.model ? page.model.value : ""
            textFormat: TextEdit.PlainText
            font: Style.text(Style.sizes.text, Font.Normal, page.language)
            color: Style.chalk
            selectionColor: Style.brass
            selectedTextColor: Style.ink
            selectByMouse: true
            wrapMode: TextEdit.Wrap
            cursorDelegate: Rectangle { width: 2; color: Style.brassHigh; visible: input.cursorVisible }
            onTextChanged: {
                if (!page.model || text === page.model.value) return
                const cursor = page.model.Edit(text, cursorPosition)
                text = Qt.binding(() => page.model ? page.model.value : "")
                cursorPosition = cursor
            }
            onCursorRectangleChanged: {
                if (cursorRectangle.y < area.contentY) area.contentY = cursorRectangle.y
                const bottom = cursorRectangle.y + cursorRectangle.height
                if (bottom > area.contentY + area.height) area.contentY = bottom - area.height
            }
            Text {
                visible: !input.text && !input.preeditText
                width: parent.width
                text: page.model ? page.model.placeholder : ""
                textFormat: Text.PlainText
                font: input.font
                color: Style.chalkDim
                opacity: 0.7
                wrapMode: Text.Wrap
            }
        }
    }
}
