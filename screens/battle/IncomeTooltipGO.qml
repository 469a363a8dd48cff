import QtQuick
import "../style"

Item {
    id: income
    required property QtObject panel
    readonly property string level: "hints"

    PointerSheet {
        width: 350; height: sums.height + 28
        Column {
            id: sums
            x: 16; y: 14
            width: parent.width - 32
            spacing: 5
            Entry { caption: qsTr("txt-base income"); model: income.panel.baseIncome_text }
            Entry { caption: qsTr("txt-no war income penalty"); model: income.panel.noWar_text }
            Entry { caption: qsTr("txt-destroyed tiles"); model: income.panel.destroyedCost_text }
            Entry { caption: qsTr("txt-units upkeep"); model: income.panel.upkeepCost_text }
            Rectangle {  // the upkeep by kind of unit
                visible: income.panel.upkeepPart.visible
                width: parent.width; height: kinds.height + 10
                radius: Style.round
                color: Style.steel
                Grid {
                    id: kinds
                    x: 8; y: 5
                    columns: 5
                    Repeater {
                        model: income.panel.upkeepByClass
                        Row {
                            required property QtObject row
                            width: (sums.width - 16) / 5; height: 26
                            spacing: 4
                            Picture { anchors.verticalCenter: parent.verticalCenter; model: parent.row.icon; height: 17 }
                            Label { anchors.verticalCenter: parent.verticalCenter; model: parent.row.upkeep; kind: "small" }
                        }
                    }
                }
            }
            Rule { width: parent.width; color: Style.inkDim; opacity: 1 }
            Entry { caption: qsTr("txt-current income"); model: income.panel.finalIncomeValue_text; weight: Font.Bold }
            Entry { caption: qsTr("txt-supplies cost"); model: income.panel.suppliesCost_text }  // paid out of the funds, not of the income
        }
    }
}
