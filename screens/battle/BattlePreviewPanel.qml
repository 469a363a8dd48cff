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

    Frame {
        x: Math.max(8, Math.min(parent.width - width - 8, preview.panel.place.x * parent.width - width / 2))
        y: {
            const above = preview.panel.place.y * parent.height - height - 56
            return above > 54 ? above : Math.min(parent.height - height - 8, preview.panel.place.y * parent.height + 56)
        }
        padding: 12
        Row {
            spacing: 16
            Side { model: preview.panel.attacker }
            Icon { y: 30; name: "sword"; size: 26; color: Style.brassHigh }
            Side { model: preview.panel.target }
        }
    }
}
