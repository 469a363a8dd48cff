import QtQuick

// Shows a message, as a field message on paper.
Paper {
    id: frame
    required property QtObject panel
    property string language
    property real highest: 10000  // at this height the message's words scroll

    implicitWidth: 460
    implicitHeight: area.height + 44 + Style.height + 16

    Rectangle { x: 12; y: 12; width: 4; height: parent.height - 24; color: Style.brass }
    ScrollArea {
        id: area
        x: 32; y: 20
        width: frame.width - 38
        height: Math.min(words.height, frame.highest - 60 - Style.height)
        contentHeight: words.height
        interactive: way > 0
        Label {
            id: words
            width: frame.width - 52
            model: frame.panel.message_Text
            language: frame.language
            color: Style.ink
            linkColor: "#1d5f86"
            lineHeight: 1.15
        }
    }
    Button {
        anchors { right: parent.right; bottom: parent.bottom; margins: 16 }
        model: frame.panel.close_button
        language: frame.language
    }
}
