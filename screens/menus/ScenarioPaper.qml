import QtQuick
import "../style"

// A scenario as the menus describe it: its map, and a sheet of paper beside it or, where there is little room, below.
Item {
    id: scenario
    required property QtObject sheet  // a ScenarioSheet
    property bool isStacked
    property bool isPlate  // the scenario's name stands below the map, so that the map is as wide as its frame
    property bool isStory  // only the text, without the map
    readonly property bool isBeside: !isStacked && !isStory
    readonly property bool isLow: height < 200
    // The height at which nothing has to scroll.
    readonly property int whole: isPlate ? Math.max(plate, story.height + 40) : head.height + story.height + 50
    readonly property int plate: width * plateShare / frame.shape + head.height + 26
    readonly property real plateShare: 0.64  // how much of the width a plate takes
    // The picture gets smaller for a long story.
    readonly property real besidePaper: Math.max(height * 0.45, Math.min(height * 0.8, height - whole))
    readonly property bool isRoomy: isStacked && height > 760  // the story is written in larger letters

    Rectangle {
        id: frame
        readonly property real shape: 2  // width by height of the maps' pictures
        readonly property bool isAlone: !scenario.sheet.scenarioName_Text.text
        visible: !scenario.isStory
        width: scenario.isStacked || isAlone ? parent.width : parent.width * (scenario.isPlate ? scenario.plateShare : 0.55)
        height: scenario.isStacked && !isAlone ? Math.min(width / shape + 10, scenario.besidePaper) : parent.height
        color: Style.paper
        border { width: 1; color: Style.brass }
        Picture {
            id: map
            anchors {  // beside its story the map is a print on paper
                fill: parent; margins: frame.isAlone ? 1 : 10
                bottomMargin: frame.isAlone ? 1 : scenario.isPlate ? head.height + 26 : 10
            }
            model: scenario.sheet.map_Image
            fillMode: frame.isAlone ? Image.PreserveAspectCrop : Image.PreserveAspectFit
            asynchronous: true
            Rectangle {  // a print ends in a line of ink
                visible: !frame.isAlone && map.status === Image.Ready
                anchors.centerIn: parent
                width: map.paintedWidth + 2; height: map.paintedHeight + 2
                color: "transparent"
                border { width: 1; color: Style.ink }
            }
        }
    }
    Paper {
        id: words
        anchors {
            left: scenario.isBeside ? frame.right : parent.left; leftMargin: scenario.isBeside ? 12 : 0
            right: parent.right
            top: scenario.isStacked ? frame.bottom : parent.top; topMargin: scenario.isStacked ? 8 : 0
            bottom: parent.bottom
        }
        visible: scenario.sheet.scenarioName_Text.text
        clip: true
        ScrollArea {
            anchors {
                left: parent.left; leftMargin: scenario.isLow ? 12 : 18; right: parent.right; rightMargin: 6
                top: scenario.isPlate ? parent.top : head.bottom; topMargin: scenario.isPlate ? 16 : 10
                bottom: parent.bottom; bottomMargin: 12
            }
            contentHeight: story.height
            Label {
                id: story
                width: parent.width - 16
                model: scenario.sheet.description
                font: Style.text(Style.sizes.text + (scenario.isRoomy ? 4 : 0))
                color: Style.ink
                lineHeight: 1.1
            }
        }
    }
    Column {
        id: head
        parent: scenario.isPlate ? frame : words
        anchors {
            left: parent.left; right: parent.right; margins: scenario.isLow ? 12 : 18
            top: scenario.isPlate ? undefined : parent.top
            bottom: scenario.isPlate ? parent.bottom : undefined; bottomMargin: 12
        }
        visible: scenario.sheet.scenarioName_Text.text
        spacing: 4
        Label { width: parent.width; model: scenario.sheet.scenarioName_Text; kind: "heading"; color: Style.ink }
        Rectangle { width: 60; height: 3; color: Style.brass }
        Label {
            width: parent.width
            readonly property var facts: [scenario.sheet.date, scenario.sheet.turns, scenario.sheet.mapSizeText]
            text: facts.map(fact => fact.text).filter(one => one).join("  ·  ")
            kind: "small"
            color: Style.inkDim
        }
    }
}
