import QtQuick

// Shows the tooltip host's text by the pointer, towards the middle of the screen.
Paper {
    id: frame
    required property QtObject model
    property point pointer
    property int delay: 500
    property bool rested

    visible: rested && model.visible && model.text
    width: Math.ceil(words.contentWidth) + 24
    height: words.height + 16
    x: pointer.x + (pointer.x > parent.width / 2 ? -width - 16 : 16)
    y: pointer.y + (pointer.y > parent.height / 2 ? -height - 16 : 20)

    Timer {
        id: rest
        interval: frame.delay
        onTriggered: frame.rested = true
    }
    Connections {
        target: frame.model
        function onChanged() {
            frame.rested = false
            if (frame.model.text) rest.restart()
            else rest.stop()
        }
    }
    Text {
        id: words
        x: 12; y: 8
        width: Math.min(implicitWidth, 340)
        text: frame.model.richText
        textFormat: Text.StyledText
        font: Style.text(Style.sizes.small + 1)
        color: Style.ink
        wrapMode: Text.Wrap
    }
}
