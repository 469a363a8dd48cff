import QtQuick

// Shows a question: nothing else can be done until it is answered.
KeyboardScope {
    id: frame
    required property QtObject panel
    property string language

    Component.onDestruction: giveBack()
    Keys.onLeftPressed: no.forceActiveFocus(Qt.TabFocusReason)
    Keys.onRightPressed: yes.forceActiveFocus(Qt.TabFocusReason)

    Veil {}
    Paper {
        id: paper
        readonly property rect about: frame.panel.about || Qt.rect(0, 0, 0, 0)
        // Questions about the map all stand at one height, where the player's hand finds them, unless they would hide the place that they
        // are about.
        readonly property real low: Math.min(frame.height * 0.78 - height / 2, frame.height - height - 12)
        readonly property bool hidesIt: about.x * frame.width < x + width && (about.x + about.width) * frame.width > x
                                        && about.y * frame.height < low + height && (about.y + about.height) * frame.height > low
        anchors.horizontalCenter: parent.horizontalCenter
        y: about.width === 0 ? (frame.height - height) / 2 : hidesIt ? frame.height - height - low : low
        width: 480
        height: words.height + 60 + Style.height

        Label {
            id: words
            anchors.horizontalCenter: parent.horizontalCenter
            y: 22
            width: evenWidth(parent.width - 48)
            model: frame.panel.description_text
            text: model.richText.replace(/([。！？])(?=[^」）。！？<\n])/g, "$1<br>")  // Chinese and Japanese lines end where sentences do
            kind: "heading"
            language: frame.language
            color: Style.ink
            linkColor: "#1d5f86"
            horizontalAlignment: Text.AlignHCenter
        }
        Row {
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 18 }
            spacing: 16
            Button { id: no; model: frame.panel.no_button; language: frame.language; width: 140 }
            Button { id: yes; model: frame.panel.yes_button; language: frame.language; width: 140; chosen: true }
        }
    }
}
