import QtQuick
import "../style"

Item {
    id: start
    required property QtObject panel
    readonly property int side: Math.max(24, width * 0.04)

    MapTable { anchors.fill: parent }
    Text {
        id: title
        x: start.side; y: Math.max(20, start.height * 0.05)
        text: "Vardenhold"
        font: Style.heading(Math.min(68, start.height * 0.085), Font.Bold)
        color: Style.paper
        style: Text.Raised
        styleColor: "#80000000"
    }
    Frame {
        id: list
        anchors { left: parent.left; leftMargin: start.side; top: title.bottom; topMargin: 16; bottom: parent.bottom; bottomMargin: 28 }
        width: 336; implicitHeight: 0
        padding: 14
        ListView {
            id: scenarios
            anchors { left: parent.left; right: parent.right; top: parent.top; bottom: foot.top; bottomMargin: 12 }
            clip: true
            spacing: 5
            boundsBehavior: Flickable.StopAtBounds
            model: start.panel.scenarios
            delegate: Button { required property QtObject row; model: row.play; width: ListView.view.width; height: 40 }
        }
        Row {
            id: foot
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            spacing: 8
            Button { model: start.panel.savesOrScenarios; width: 190 }
            Button { model: start.panel.quit_button; width: foot.width - 198 }
        }
    }
    Paper {
        visible: start.panel.scenarioName.text || start.panel.problem.text
        anchors { left: list.right; leftMargin: 28; top: list.top }
        width: Math.min(640, start.width - x - start.side)
        height: Math.min(list.height, sheet.height + 56)
        clip: true
        Column {
            id: sheet
            x: 28; y: 28
            width: parent.width - 56
            spacing: 14
            Label { model: start.panel.scenarioName; kind: "title"; color: Style.ink }
            Rectangle { width: 90; height: 3; color: Style.brass }
            Label { model: start.panel.description; width: parent.width; color: Style.ink; lineHeight: 1.2; maximumLineCount: 9; elide: Text.ElideRight }
            Label { model: start.panel.problem; width: parent.width; color: "#8e2f1a"; visible: text }
            Flickable {
                width: parent.width
                height: Math.min(nations.height, list.height - 56 - y)
                contentHeight: nations.height
                clip: true
                boundsBehavior: Flickable.StopAtBounds
                Grid {
                    id: nations
                    columns: Math.max(1, Math.floor(parent.width / 190))
                    spacing: 8
                    Repeater {
                        model: start.panel.nations
                        Item {
                            id: nation
                            required property QtObject row
                            width: (sheet.width - 8 * (nations.columns - 1)) / nations.columns; height: 42
                            Button { anchors.fill: parent; model: nation.row.play }
                            Picture { x: 8; anchors.verticalCenter: parent.verticalCenter; model: nation.row.flag; height: 18 }
                        }
                    }
                }
            }
        }
    }
}
