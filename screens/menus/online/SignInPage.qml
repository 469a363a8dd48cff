import QtQuick
import "../../style"

// The screens of registration and login: a form beside a letter that tells what it is for.
OnlinePage {
    id: page
    property string title
    property string letter
    property bool isCovered  // something else has to be read first
    readonly property bool isNarrow: width < 900 || isLow
    default property alias form: fields.data

    Item {
        id: sheet
        visible: !page.isCovered
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter }
        width: Math.min(parent.width, 980)
        height: Math.min(parent.height, 560)

        Paper {
            id: paper
            visible: !page.isNarrow
            anchors { left: parent.left; top: parent.top; bottom: parent.bottom }
            width: 440

            Label { id: heading; x: 34; y: 34; width: parent.width - 68; text: page.title; kind: "title"; color: Style.ink }
            Rule { id: line; anchors { left: heading.left; right: heading.right; top: heading.bottom; topMargin: 12 } color: Style.inkDim }
            Label {
                id: words
                anchors { left: heading.left; right: heading.right; top: line.bottom; topMargin: 18 }
                text: page.letter
                color: Style.ink
                lineHeight: 1.15
            }
            Rectangle {  // a photograph of the map table, where the letter leaves room
                anchors {
                    left: heading.left; right: heading.right
                    top: words.bottom; topMargin: 24; bottom: parent.bottom; bottomMargin: 34
                }
                visible: height > 80
                color: "#f6f0df"
                border { width: 1; color: Style.paperEdge }
                Picture {
                    anchors { fill: parent; margins: 7 }
                    path: "CampaignMaps/Europe"
                    fillMode: Image.PreserveAspectCrop
                    asynchronous: true
                }
            }
        }
        Column {
            id: fields
            anchors {
                left: page.isNarrow ? parent.left : paper.right; leftMargin: page.isNarrow ? 0 : 56
                right: parent.right
                verticalCenter: parent.verticalCenter
            }
            spacing: page.isLow ? 8 : 14
            Label { visible: page.isNarrow; width: parent.width; text: page.title; kind: "heading"; color: Style.brassHigh }
        }
    }
}
