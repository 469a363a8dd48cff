import QtQuick
import "../style"

Item {
    id: bar
    required property QtObject panel
    readonly property bool isNarrow: width < 1420  // the orders stand over the unit's card, not beside it

    component Order: Button { width: 46; height: 46 }

    Frame {
        visible: bar.panel.hasUnit
        anchors { left: parent.left; bottom: parent.bottom; leftMargin: bar.isNarrow ? 12 : 474; bottomMargin: bar.isNarrow ? 206 : 12 }
        padding: 8
        Row {
            spacing: 6
            Order { model: bar.panel.undo_Button; iconName: "undo" }
            Order { model: bar.panel.sleeping_Button; iconName: ["skip", "sleep", "awake"][bar.panel.sleep] }
            Item { width: 6; height: 1 }
            Order { model: bar.panel.resupplyHP_Button; iconName: "heal" }
            Order { model: bar.panel.resupplyAmmo_Button; iconName: "ammo" }
            Order { model: bar.panel.resupplyFuel_Button; iconName: "fuel" }
            Order { model: bar.panel.resupplyBoth_Button; iconName: "supply" }
            Item { width: 6; height: 1 }
            Order { model: bar.panel.embarkDisembark_Button; iconName: "transport" }
            Order { model: bar.panel.blowRepairBridge_Button; iconName: "bridge" }
            Order { model: bar.panel.diveSurface_Button; iconName: "dive" }
            Order { model: bar.panel.showDropZone_Button; iconName: "parachute" }
            Order { model: bar.panel.redeploy_Button; iconName: "reserve" }
            Order { model: bar.panel.disband; iconName: "trash" }
        }
    }
    Frame {
        anchors { right: parent.right; bottom: parent.bottom; margins: 12 }
        width: 300
        padding: 8
        Row {
            width: 284
            spacing: 6
            Button { model: bar.panel.reserve; iconName: "reserve"; width: 62; height: 44 }
            Button { model: bar.panel.previousUnit; iconName: "previous"; width: 36; height: 44 }
            Button { model: bar.panel.nextUnit; iconName: "next"; width: 36; height: 44 }
            Button { model: bar.panel.endTurn; width: 284 - 152; height: 44; wanted: true }
            Column {
                visible: bar.panel.playing.visible
                width: 284 - 50
                spacing: 6
                Label { model: bar.panel.playing; width: parent.width; height: 30; verticalAlignment: Text.AlignVCenter; fontSizeMode: Text.Fit; minimumPixelSize: 12; wrapMode: Text.NoWrap }
                Progress { model: bar.panel.loadingBar; width: parent.width }
            }
            Button { model: bar.panel.aiSpeed; iconName: "speed"; width: 44; height: 44 }
        }
    }
}
