import QtQuick

// A question's model: nothing else can be done until it is answered.
KeyboardScope {
    id: frame
    required property QtObject panel
    property string language

    Component.onDestruction: giveBack()

    Veil {}
    Paper {
        anchors.centerIn: parent
        width: 480
        height: words.height + 60 + Style.height

        Label {
            id: words
            anchors.horizontalCenter: parent.horizontalCenter
            y: 22
            width: evenWidth(parent.width - 48)
            model: frame.panel.description_text
            text: model.richText.replace(/([。！？])(?=[^」）。！？<\n])/g, "$1<br>")  // lines end where sentences do
            kind: "heading"
            language: frame.language
            color: Style.ink
            linkColor: "#1d5f86"
            horizontalAlignment: Text.AlignHCenter
        }
        Row {
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 18 }
            spacing: 16
            Button { model: frame.panel.no_button; language: frame.language; width: 140 }
            Button { model: frame.panel.yes_button; language: frame.language; width: 140; chosen: true }
        }
    }
}
