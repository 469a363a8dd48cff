import QtQuick
import "../style"

Item {
    id: cost
    required property QtObject panel
    readonly property string level: "hints"

    component Sum: Row {
        id: sum
        property QtObject model
        property string iconName
        visible: model.visible
        spacing: 8
        Icon { anchors.verticalCenter: parent.verticalCenter; name: sum.iconName; size: 18; color: Style.inkDim }
        Label {
            anchors.verticalCenter: parent.verticalCenter
            model: sum.model
            weight: Font.Bold; color: Style.ink
            wrapMode: Text.NoWrap
        }
    }

    PointerSheet {
        width: Math.max(300, sums.width + 28); height: sums.height + 20
        Column {
            id: sums
            x: 14; y: 10
            spacing: 4
            Sum { model: cost.panel.HP_text; iconName: "heal" }
            Sum { model: cost.panel.moneyCost_text; iconName: "coin" }
            Sum { model: cost.panel.manpowerCost_text; iconName: "person" }
        }
    }
}
