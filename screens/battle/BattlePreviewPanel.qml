import QtQuick
import "../style"

Item {
    id: preview
    required property QtObject panel
    readonly property int wide: 320  // so that long words in units' names stay whole
    readonly property color gain: Style.tones.good
    readonly property color loss: Style.tones.bad

    // One side: the unit, and what it would lose.
    component Side: Column {
        id: side
        property QtObject model
        property color tint  // the enemy's losses are good news
        property real nameRoom  // the room for the longer of the two names, so that the figures stand side by side
        readonly property real nameHeight: name.implicitHeight
        width: (preview.wide - sword.width - 2 * sides.spacing) / 2
        spacing: 5
        Row {
            spacing: 6
            height: side.nameRoom
            Picture { id: flag; y: 2; model: side.model.flag; height: 16 }
            Label {
                id: name
                width: side.width - flag.width - 6
                model: side.model.unitName
                kind: "small"; color: Style.chalk
                lineHeight: 0.9
            }
        }
        Row {
            spacing: 8
            Label { model: side.model.damage; kind: "title"; color: text === "0" ? Style.chalk : side.tint }
            Icon {
                anchors.verticalCenter: parent.verticalCenter
                visible: side.model.deathblow.visible
                name: "skull"; size: 28; color: side.tint
            }
        }
        Item {
            width: parent.width; height: 12
            Rectangle { anchors.fill: parent; radius: 2; color: Style.steelDeep; border { width: 1; color: Style.steelEdge } }
            Rectangle { x: 2; y: 2; width: (parent.width - 4) * side.model.healthNow; height: 8; color: "#a5402a" }
            Rectangle { x: 2; y: 2; width: (parent.width - 4) * side.model.healthLeft; height: 8; color: preview.gain }
        }
    }

    // Why a side would lose as much
    component Breakdown: Column {
        id: breakdown
        property QtObject model
        property color more
        property color less
        visible: preview.panel.isExplained
        width: preview.wide
        spacing: 1
        Rule { width: parent.width }
        Item { width: 1; height: 3 }
        Row {
            spacing: 8
            Picture { anchors.verticalCenter: parent.verticalCenter; model: breakdown.model.flag; height: 14 }
            Label { model: breakdown.model.damage; kind: "small"; weight: Font.Bold; color: breakdown.more }
        }
        Repeater {
            model: breakdown.model.breakdown
            Item {
                id: line
                required property QtObject row
                width: breakdown.width; height: 19
                Label {
                    width: parent.width - value.width - 8
                    model: line.row.name
                    kind: "small"
                    wrapMode: Text.NoWrap; elide: Text.ElideRight
                }
                Label {
                    id: value
                    anchors.right: parent.right
                    model: line.row.value
                    kind: "small"; weight: Font.Bold
                    color: text[0] === "+" ? breakdown.more : text[0] === "-" ? breakdown.less : Style.chalk
                    wrapMode: Text.NoWrap
                }
            }
        }
    }

    // Beside the two units, where it hides the fewest others and neither their cards nor the minimap; of equal places
    // the one nearest to the target.
    function find(width, height) {
        const scale = r => Qt.rect(r.x * preview.width, r.y * preview.height, r.width * preview.width, r.height * preview.height)
        const target = scale(preview.panel.targetPlace), attacker = scale(preview.panel.attackerPlace)
        const gap = 10
        const clampX = x => Math.max(8, Math.min(preview.width - width - 8, x))
        const clampY = y => Math.max(54, Math.min(preview.height - height - 8, y))
        const columns = [target.x + (target.width - width) / 2, target.x + target.width + gap, target.x - width - gap,
                         attacker.x + attacker.width + gap, attacker.x - width - gap].map(clampX)
        const rows = [target.y - height - gap, target.y + target.height + gap, target.y + (target.height - height) / 2,
                      attacker.y - height - gap, attacker.y + attacker.height + gap].map(clampY)
        const own = Qt.rect(Desk.gap, preview.height - Desk.unitHeight, Desk.unitCard.width, Desk.unitHeight)
        const covers = (x, y, unit) => x < unit.x + unit.width && x + width > unit.x && y < unit.y + unit.height && y + height > unit.y
        let best = Qt.point(columns[0], rows[0]), least = Infinity
        for (const y of rows) for (const x of columns) {
            if (covers(x, y, target) || covers(x, y, attacker)) continue
            const way = Math.hypot(x + width / 2 - target.x - target.width / 2, y + height / 2 - target.y - target.height / 2)
            const part = Qt.rect(x / preview.width, y / preview.height, width / preview.width, height / preview.height)
            const hidden = preview.panel.CountUnitsUnder(part)
            const readouts = [Desk.otherCard, own, Desk.minimap].filter(place => covers(x, y, place)).length
            const cost = (hidden + 9 * readouts) * 10000 + way
            if (cost < least - 1) { best = Qt.point(x, y); least = cost }
        }
        return best
    }

    TextMetrics { id: whole; font: note.font; text: note.text }
    Frame {
        readonly property point place: preview.find(width, height)
        x: place.x
        y: place.y
        width: (preview.panel.isPossible ? preview.wide : note.width) + 2 * padding
        padding: 12
        Column {
            spacing: 8
            Row {
                id: sides
                visible: preview.panel.isPossible
                spacing: 5
                Side { id: ours; model: preview.panel.attacker; tint: preview.loss; nameRoom: Math.max(nameHeight, theirs.nameHeight) }
                Icon { id: sword; y: 30; name: "sword"; size: 20; color: Style.brassHigh }
                Side { id: theirs; model: preview.panel.target; tint: preview.gain; nameRoom: ours.nameRoom }
            }
            Label {
                id: note
                width: preview.panel.isPossible ? preview.wide : Math.min(preview.wide, Math.ceil(whole.advanceWidth) + 2)
                visible: model.text !== ""
                model: preview.panel.note
                kind: "small"; color: Style.chalk
            }
            Label { visible: model.text !== ""; width: preview.wide; model: preview.panel.hint; kind: "small"; color: Style.chalkDim }
            Breakdown { model: preview.panel.attacker; more: preview.loss; less: preview.gain }
            Breakdown { model: preview.panel.target; more: preview.gain; less: preview.loss }
        }
    }
}
