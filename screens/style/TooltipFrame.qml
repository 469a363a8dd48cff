import QtQuick

// Shows the tooltip host's text once the pointer has rested on a control.
PointerSheet {
    id: frame
    required property QtObject model
    property int delay: model.rest
    property bool rested

    isTooltip: true
    isLifted: !explained
    visible: (rested || explained) && model.visible && model.text
    width: explained ? explained.width : Math.ceil(words.contentWidth) + 24
    height: words.height + 16

    Timer {
        id: rest
        interval: frame.delay
        running: frame.model.text
        onTriggered: frame.rested = true
    }
    Connections {
        target: frame.model
        function onSubjectChanged() {
            frame.rested = false
            if (frame.model.text) rest.restart()
        }
    }
    Text {
        id: words
        x: 12; y: 8
        width: frame.explained ? frame.explained.width - 24 : Math.min(implicitWidth, 340)
        text: frame.model.richText
        textFormat: Text.StyledText
        font: Style.text(Style.sizes.small + 1)
        color: Style.ink
        wrapMode: Text.Wrap
    }
}
