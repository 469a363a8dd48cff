import QtQuick
import "../style"

Item {
    id: preview
    required property QtObject panel

    // One side: who it is, what it would lose.
    component Side: Column {
        id: side
        property QtObject model
        width: 200
        spacing: 6
        Row {
            spacing: 8
            Picture { anchors.verticalCenter: parent.verticalCenter; model: side.model.flag; height: 18 }
            Label { model: side.model.unitName; width: 170; kind: "small"; color: Style.chalk; wrapMode: Text.NoWrap; elide: Text.ElideRight }
        }
        Row {
            spacing: 10
            Label { model: side.model.damage; kind: "title"; color: "#ff9a7c" }
            Icon { anchors.verticalCenter: parent.verticalCenter; visible: side.model.deathblow.visible; name: "skull"; size: 28; color: "#ff9a7c" }
        }
        Item {
            width: parent.width; height: 14
            Rectangle { anchors.fill: parent; radius: 2; color: Style.steelDeep; border { width: 1; color: Style.steelEdge } }
            Rectangle { x: 2; y: 2; width: (parent.width - 4) * side.model.healthNow; height: 10; color: "#a5402a" }
            Rectangle { x: 2; y: 2; width: (parent.width - 4) * side.model.healthLeft; height: 10; color: "#5c8a4a" }
        }
        Column {
            visible: preview.panel.isExplained
            width: parent.width
            spacing: 2
            Rule { width: parent.width }
            Repeater {
                model: side.model.breakdown
                Item {
                    required property QtObject row
                    width: side.width; height: 20
                    Label { model: parent.row.name; kind: "small"; wrapMode: Text.NoWrap }
                    Label { anchors.right: parent.right; model: parent.row.value; kind: "small"; weight: Font.Bold; wrapMode: Text.NoWrap }
                }
            }
        }
    }

    // Beside both units: as near to the target as there is room.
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
        const covers = (x, y, unit) => x < unit.x + unit.width && x + width > unit.x && y < unit.y + unit.height && y + height > unit.y
        let best = Qt.point(columns[0], rows[0]), shortest = Infinity
        for (const y of rows) for (const x of columns) {
            if (covers(x, y, target) || covers(x, y, attacker)) continue
            const way = Math.hypot(x + width / 2 - target.x - target.width / 2, y + height / 2 - target.y - target.height / 2)
            if (way < shortest - 1) { best = Qt.point(x, y); shortest = way }
        }
        return best
    }

    Frame {
        readonly property point place: preview.find(width, height)
        x: place.x
        y: place.y
        padding: 12
        Column {
            spacing: 8
            Row {
                visible: preview.panel.isPossible
                spacing: 16
                Side { model: preview.panel.attacker }
                Icon { y: 30; name: "sword"; size: 26; color: Style.brassHigh }
                Side { model: preview.panel.target }
            }
            Label { visible: model.text !== ""; model: preview.panel.note; kind: "small"; color: Style.chalk; wrapMode: Text.NoWrap }
        }
    }
}
