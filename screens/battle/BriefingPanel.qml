import QtQuick
import "../style"

KeyboardScope {
    id: briefing
    required property QtObject panel
    // A scenario's text may begin with a remark above a line of dashes.
    readonly property var parts: panel.scenarioDescription_text.richText.split(/(?:\n|<br\/?>)*-{99,}(?:\n|<br\/?>)*/)
    // Many scenarios' stories begin with their day.
    readonly property bool saysDate: plain(parts[parts.length - 1]).startsWith(plain(panel.date.richText))

    function plain(words) { return words.replace(/&nbsp;|\u00a0/g, " ").trim() }

    component Goal: Row {
        width: parent.width
        spacing: 10
        Icon { id: sign; y: 2; name: "target"; size: 20; color: Style.signal }
        Label { width: parent.width - sign.width - 10; model: briefing.panel.goal; weight: Font.Bold; color: Style.ink }
    }

    Cover {}
    Veil { color: "#90000000" }
    Paper {
        id: sheet
        anchors.centerIn: parent
        width: Math.min(760, parent.width - 48)
        height: Math.min(parent.height - 48, head.height + story.height + foot.height + 92)
        Column {
            id: head
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: 32 }
            spacing: 6
            Row {
                spacing: 14
                Picture { id: flag; anchors.verticalCenter: parent.verticalCenter; model: briefing.panel.flag; height: 34 }
                Label { width: head.width - flag.width - 14; model: briefing.panel.scenarioName_text; kind: "title"; color: Style.ink }
            }
            Label { visible: !briefing.saysDate; model: briefing.panel.date; color: Style.inkDim }
            Rectangle { width: 90; height: 3; color: Style.brass }
        }
        Flickable {
            anchors {
                left: parent.left; leftMargin: 32; right: parent.right; rightMargin: 32
                top: head.bottom; topMargin: 16; bottom: foot.top; bottomMargin: 12
            }
            contentHeight: story.height
            clip: true
            Column {
                id: story
                width: parent.width
                spacing: 12
                Goal { visible: Desk.isLow && briefing.panel.goal.text }  // on a phone the text is longer than the sheet
                Label {
                    width: parent.width
                    visible: briefing.parts.length > 1
                    text: briefing.parts[0]
                    kind: "small"; color: Style.inkDim
                    textFormat: Text.StyledText
                }
                Rule { visible: briefing.parts.length > 1; width: parent.width; color: Style.paperEdge }
                Label {
                    width: parent.width
                    visible: text
                    text: briefing.parts[briefing.parts.length - 1]
                    color: Style.ink
                    textFormat: Text.StyledText
                    lineHeight: 1.25
                }
                Goal { visible: !Desk.isLow && briefing.panel.goal.text }
                Label { visible: text; width: parent.width; model: briefing.panel.switchedOff_text; kind: "small"; color: Style.inkDim }
            }
        }
        Item {
            id: foot
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 24 }
            height: 48
            Button {
                anchors { right: parent.right; bottom: parent.bottom }
                width: 200; height: 48
                model: briefing.panel.startResumeButton
                chosen: true
            }
        }
    }
}
