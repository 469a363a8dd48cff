import QtQuick
import "../../style"

// Online games in columns. A column names its heading, the row's label that it shows and its share of the width; a
// spare one is left out where there is little room.
Item {
    id: table
    property QtObject panel  // a SessionListMenu, or else:
    property QtObject games: panel.sessions
    property QtObject empty: panel.empty
    property var columns: []
    readonly property var shown: columns.filter(one => !one.spare || width > 900)
    // Each column gets its share of the width, but at least the room for its heading.
    readonly property var widths: {
        const needed = shown.map(one => Math.ceil(letters.advanceWidth(one.title)) + 14)
        const tight = shown.map(() => false)
        for (;;) {
            let room = width - 30, sum = 0
            shown.forEach((one, i) => tight[i] ? room -= needed[i] : sum += one.share)
            const i = shown.findIndex((one, i) => !tight[i] && one.share / sum * room < needed[i])
            if (i < 0) return shown.map((one, i) => tight[i] ? needed[i] : one.share / sum * room)
            tight[i] = true
        }
    }
    function at(column) { return widths.slice(0, column).reduce((all, one) => all + one, 12) }
    function wide(column) { return column < widths.length ? widths[column] - 12 : 0 }

    FontMetrics { id: letters; font: Style.text(Style.sizes.small, Font.Medium) }

    Rectangle { anchors.fill: parent; radius: Style.round; color: Style.steelDeep; border { width: 1; color: Style.steelEdge } }
    Repeater {
        model: table.shown
        Label {
            required property int index
            required property var modelData
            x: table.at(index); y: 9; width: table.wide(index)
            text: modelData.title
            kind: "small"
            weight: Font.Medium
            color: Style.brassHigh
            wrapMode: Text.NoWrap; elide: Text.ElideRight
        }
    }
    Rule { y: 35; width: parent.width }
    RowList {
        id: list
        anchors { fill: parent; topMargin: 38; margins: 3 }
        reuseItems: false
        model: table.games
        delegate: Button {
            id: game
            required property QtObject row
            width: list.width; height: 46
            model: row.slotButton
            isQuiet: true
            chosen: Boolean(table.panel) && row.objectName === table.panel.chosen
            contentItem: Item {
                Rectangle {  // marks a game that waits for the player
                    x: 0; y: 4
                    width: 4; height: parent.height - 8
                    visible: Boolean(game.row.isOwnTurn)
                    color: Style.signal
                }
                Repeater {
                    model: table.shown
                    Label {
                        id: cell
                        required property int index
                        required property var modelData
                        readonly property bool isLocked: modelData.label === "scenario_text" && game.row.lockIcon.visible
                        x: table.at(index) - 3; width: table.wide(index)
                        anchors.verticalCenter: parent.verticalCenter
                        model: game.row[modelData.label]
                        leftPadding: isLocked ? 24 : 0
                        color: game.chosen ? Style.ink : index === 0 || game.row.isOwnTurn ? Style.chalk : Style.chalkDim
                        weight: index === 0 ? Font.Medium : Font.Normal
                        wrapMode: Text.NoWrap; elide: Text.ElideRight
                        Icon {
                            anchors.verticalCenter: parent.verticalCenter
                            visible: cell.isLocked
                            name: "lock"; size: 18
                            color: game.chosen ? Style.ink : Style.brassHigh
                        }
                    }
                }
            }
        }
    }
    Label {
        anchors.centerIn: parent
        width: parent.width - 80
        model: table.empty
        color: Style.chalkDim
        horizontalAlignment: Text.AlignHCenter
    }
}
