import QtQuick
import "../style"

BoardFrame {
    id: board
    title: qsTr("txt-policies")
    iconName: "book"
    widest: 1500
    start: board.panel.shownSlot ? board.panel.shownSlot.button : null
    aside: Label {
        anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
        model: board.panel.highCommandPoints_text
        kind: "readout"
        color: Style.brassHigh
    }

    ListView {
        id: summary
        width: board.width < 720 ? 0 : board.isSmall ? 168 : 250; height: parent.height
        clip: contentHeight > height || width === 0
        spacing: 4
        boundsBehavior: Flickable.StopAtBounds
        keyNavigationEnabled: false
        model: board.panel.categories
        delegate: Item {
            id: entry
            required property QtObject row
            width: summary.width; height: Math.max(46, Math.min(62, (summary.height + 4) / summary.count - 4))
            Button { anchors.fill: parent; model: entry.row.jump }
            Column {
                anchors { left: parent.left; right: parent.right; leftMargin: 14; rightMargin: 8; verticalCenter: parent.verticalCenter }
                Label { width: parent.width; model: entry.row.name; kind: "small"; wrapMode: Text.NoWrap; elide: Text.ElideRight }
                Label {
                    width: parent.width
                    text: entry.row.held.text || "–"
                    textFormat: Text.PlainText
                    color: entry.row.held.text ? Style.brassHigh : Style.chalkDim
                    weight: Font.Medium
                    wrapMode: Text.NoWrap; elide: Text.ElideRight
                }
            }
            Rectangle { x: 1; y: 6; width: 3; height: parent.height - 12; color: Style.brassHigh; visible: entry.row.held.text }
        }
    }

    ScrollArea {
        id: shelves
        anchors { left: summary.right; right: details.left; top: parent.top; bottom: parent.bottom; leftMargin: 14; rightMargin: 14 }
        contentHeight: content.height
        readonly property int columns: Math.max(1, Math.floor((width - 14) / 200))
        Behavior on contentY { id: glide; enabled: false; NumberAnimation { duration: 180; easing.type: Easing.OutCubic } }

        Column {
            id: content
            width: shelves.width - 14
            spacing: 20
            Repeater {
                id: categories
                model: board.panel.categories
                Column {
                    id: shelf
                    required property QtObject row
                    width: content.width
                    spacing: Style.gap
                    Item {
                        width: parent.width; height: 28
                        Label { model: shelf.row.name; kind: "heading" }
                        Rule { anchors { left: parent.left; right: parent.right; bottom: parent.bottom } }
                    }
                    Flow {
                        width: parent.width
                        spacing: 6
                        Repeater {
                            model: shelf.row.slots_
                            PolicySlot {
                                required property QtObject row
                                slot: row
                                isShown: board.panel.shownSlot === row
                                height: board.isLow ? 48 : 58
                                width: (content.width - 6 * (shelves.columns - 1)) / shelves.columns - 0.01
                            }
                        }
                    }
                }
            }
        }
        Connections {
            target: board.panel
            function onCategoryAsked(index) {
                glide.enabled = true
                shelves.contentY = Math.min(categories.itemAt(index).y, shelves.way)
                glide.enabled = false
            }
        }
    }

    Paper {
        id: details
        anchors { right: parent.right; top: parent.top; bottom: parent.bottom }
        width: board.isSmall ? 262 : 350

        ScrollArea {
            anchors { fill: parent; margins: board.isSmall ? 12 : 22; bottomMargin: decision.height + 24 }
            contentHeight: words.height
            Column {
                id: words
                width: parent.width - (parent.parent.way > 0 ? 14 : 0)
                spacing: board.isSmall ? 6 : 12
                Row {
                    spacing: 12
                    Rectangle {
                        width: board.isSmall ? 44 : 64; height: width; radius: 3; color: Style.steel
                        Picture { anchors { fill: parent; margins: 6 } model: board.panel.icon }
                    }
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        width: words.width - (board.isSmall ? 56 : 76); height: board.isSmall ? 50 : 60
                        model: board.panel.policyName
                        kind: "heading"; color: Style.ink
                        verticalAlignment: Text.AlignVCenter
                        wrapMode: Text.WordWrap; fontSizeMode: Text.Fit  // a long word becomes smaller
                    }
                }
                Label { width: parent.width; model: board.panel.policyCost; visible: !board.isLow; color: Style.inkDim }
                Label {
                    width: parent.width
                    model: board.panel.policyDescription
                    kind: board.isSmall ? "text" : "readout"
                    weight: Font.Normal; color: Style.ink
                    lineHeight: 1.2
                }
                Label { width: parent.width; model: board.panel.idle; color: Style.signal; weight: Font.Medium }
                Rectangle { visible: board.panel.replacedName.visible; width: 60; height: 3; color: Style.brass }
                Label { width: parent.width; model: board.panel.replacedName; color: Style.ink; weight: Font.Bold }
                Label { width: parent.width; model: board.panel.replacedDescription; color: Style.inkDim; lineHeight: 1.15 }
            }
        }
        Column {
            id: decision
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: board.isSmall ? 12 : 22 }
            spacing: Style.gap
            Label { width: parent.width; model: board.panel.balance; color: Style.inkDim; kind: "small" }
            Rectangle {  // the nation's points: what would be left, and what the policy takes
                width: parent.width; height: 10; radius: 2; color: Style.paperEdge
                readonly property real unit: width / Math.max(board.panel.mostPoints, board.panel.points)
                Rectangle { height: parent.height; radius: 2; width: Math.max(0, board.panel.points) * parent.unit; color: Style.brass }
                Rectangle {
                    height: parent.height; radius: 2
                    width: Math.max(0, Math.min(board.panel.points, board.panel.pointsAfter)) * parent.unit
                    color: Style.steelHigh
                    Behavior on width { NumberAnimation { duration: Style.quick } }
                }
            }
            Button { width: parent.width; model: board.panel.decide; chosen: enabled && !board.panel.shownSlot?.isHeld }
        }
    }
}
