import QtQuick
import "../style"

// One of the two lists of mods. A press on a mod shows its description; the arrow brings it to the other list.
Item {
    id: side
    property string title
    property string emptyText
    property QtObject model
    property bool isActive  // the list of mods that are switched on
    property bool isLow

    Label {
        id: heading
        width: parent.width
        text: side.title
        kind: "heading"; color: Style.brassHigh
        wrapMode: Text.NoWrap; elide: Text.ElideRight
    }
    Rectangle {
        anchors { fill: list; margins: -4 }
        radius: Style.round
        color: Style.steelDeep
        border { width: 1; color: Style.steelEdge }
    }
    RowList {
        id: list
        anchors { left: parent.left; right: parent.right; top: heading.bottom; bottom: parent.bottom; margins: 4; topMargin: 10 }
        model: side.model
        delegate: Item {
            id: mod
            required property QtObject row
            width: ListView.view.width - 12
            height: 48

            Button {
                id: toggle
                x: side.isActive ? 0 : parent.width - width
                width: 36; height: parent.height - 4
                model: mod.row.manageMod_button
                iconName: "arrow"; iconRotation: side.isActive ? 180 : 0
            }
            Button {
                anchors { left: parent.left; right: parent.right; leftMargin: side.isActive ? 40 : 0; rightMargin: side.isActive ? 0 : 40 }
                height: toggle.height
                model: mod.row.mod_button
                isQuiet: true
                contentItem: Item {
                    Label {
                        id: place
                        anchors { left: parent.left; leftMargin: 8; verticalCenter: parent.verticalCenter }
                        width: side.isActive ? 22 : 0
                        model: mod.row.place
                        kind: "small"; weight: Font.Bold
                        color: Style.brassHigh
                    }
                    Label {
                        anchors { left: place.right; right: tools.left; rightMargin: 6; verticalCenter: parent.verticalCenter }
                        model: mod.row.modName_text
                        weight: Font.Medium
                        wrapMode: Text.NoWrap; elide: Text.ElideRight
                    }
                    Row {
                        id: tools
                        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        spacing: 2
                        Icon {
                            anchors.verticalCenter: parent.verticalCenter
                            visible: mod.row.problem.visible
                            name: "warning"; size: 20; color: Style.signal
                        }
                        Button {
                            width: 32; height: 32
                            visible: !side.isLow
                            model: mod.row.openMod_button
                            isQuiet: true
                            iconName: "folder"
                        }
                        Button {
                            width: side.isLow ? 40 : 32; height: width
                            model: mod.row.deleteMod_button
                            isQuiet: true
                            iconName: "trash"
                        }
                    }
                }
            }
        }
    }
    Label {
        anchors { left: list.left; right: list.right; margins: 20; verticalCenter: list.verticalCenter }
        visible: side.model.count === 0
        text: side.emptyText
        horizontalAlignment: Text.AlignHCenter
        color: Style.chalkDim
    }
}
