import QtQuick
import "../style"

Item {
    id: manpower
    required property QtObject panel
    readonly property string level: "hints"

    PointerSheet {
        width: 330; height: sums.height + 28
        Column {
            id: sums
            x: 16; y: 14
            width: parent.width - 32
            spacing: 5
            Entry { caption: qsTr("txt-max manpower"); model: manpower.panel.maxManpower_text }
            Entry { caption: qsTr("txt-fielded manpower"); model: manpower.panel.currentManpower_text }
            Entry { caption: qsTr("txt-available manpower"); model: manpower.panel.availableManpower_text; weight: Font.Bold }
            Rule { width: parent.width; color: Style.paperEdge; opacity: 1 }
            Entry { caption: qsTr("txt-ground forces"); model: manpower.panel.groundForces_text }
            Entry { caption: qsTr("txt-air forces"); model: manpower.panel.airForces_text }
            Entry { caption: qsTr("txt-naval forces"); model: manpower.panel.navalForces_text }
        }
    }
}
