import QtQuick
import "../style"

Item {
    id: menu
    required property QtObject panel
    readonly property bool isLow: height < Style.low

    MenuFrame {
        anchors.fill: parent
        panel: menu.panel
        title: qsTr("txt-mods manager")
        iconName: "layers"
        widest: 1500

        Item {
            id: top
            anchors { left: parent.left; right: parent.right; top: parent.top; bottom: foot.top; bottomMargin: 14 }
            readonly property int gap: 16
            readonly property real share: (width - 2 * gap) / 3.1

            ModList {
                id: available
                width: top.share; height: parent.height
                title: qsTr("txt-available mods")
                emptyText: menu.panel.activeMods.count > 0 ? qsTr("txt-no available mods") : qsTr("txt-no own mods")
                model: menu.panel.availableMods
                isLow: menu.isLow
            }
            ModList {
                id: active
                x: top.share + top.gap
                width: top.share; height: parent.height
                title: qsTr("txt-active mods")
                emptyText: qsTr("txt-no active mods")
                model: menu.panel.activeMods
                isActive: true
                isLow: menu.isLow
            }
            Paper {
                id: paper
                anchors { left: active.right; leftMargin: top.gap; right: parent.right; top: parent.top; bottom: parent.bottom }
                Label {
                    anchors { left: parent.left; right: parent.right; margins: 30; verticalCenter: parent.verticalCenter }
                    visible: !menu.panel.modInformationWindow.visible
                    text: qsTr("txt-choose mod")
                    horizontalAlignment: Text.AlignHCenter
                    color: Style.inkDim
                }
                ScrollArea {
                    anchors { fill: parent; margins: menu.isLow ? 10 : 18; rightMargin: 6 }
                    visible: menu.panel.modInformationWindow.visible
                    contentHeight: about.height
                    Column {
                        id: about
                        width: parent.width - 14
                        spacing: 8
                        Picture {
                            width: parent.width
                            height: visible ? Math.min(width * 0.5625, menu.isLow ? 90 : 230) : 0
                            visible: path
                            model: menu.panel.thumbnail_image
                            cache: false  // the mod's author may have changed the picture
                            fillMode: Image.PreserveAspectCrop
                        }
                        Label { width: parent.width; model: menu.panel.modName_text; kind: "heading"; color: Style.ink }
                        Rectangle { width: 60; height: 3; color: Style.brass }
                        Label { width: parent.width; model: menu.panel.modContent_text; weight: Font.Bold; color: Style.ink }
                        Label { width: parent.width; visible: text; model: menu.panel.modProblems_text; color: Style.signal }
                        Label { width: parent.width; model: menu.panel.modDescription_text; color: Style.ink; lineHeight: 1.15 }
                        Repeater {
                            model: [
                                menu.panel.modAuthor_text, menu.panel.modVersion_text,
                                menu.panel.modSupportedVersion_text, menu.panel.modDependencies_text,
                            ]
                            Label {
                                required property QtObject modelData
                                width: about.width
                                model: modelData
                                kind: "small"; color: Style.inkDim
                            }
                        }
                    }
                }
            }
        }

        Item {
            id: foot
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            readonly property Item last: lessons.visible ? lessons : folder
            height: work.height + (last.x + last.width + 12 > apply.x ? line + work.spacing : 0)
            readonly property int line: 44
            Flow {
                id: work
                width: parent.width
                spacing: 8
                TextField { width: menu.isLow ? 210 : 250; height: foot.line; model: menu.panel.modName_inputfield; iconName: "pen" }
                Button { height: foot.line; model: menu.panel.create_button; iconName: "plus" }
                Button { height: foot.line; model: menu.panel.import_button; iconName: "reserve" }
                Button { id: folder; height: foot.line; model: menu.panel.openFolder_button; iconName: "folder" }
                Button { id: lessons; height: foot.line; model: menu.panel.tutorial_button; iconName: "play" }
            }
            Button {
                id: apply
                anchors { right: parent.right; bottom: parent.bottom }
                width: Math.max(menu.isLow ? 150 : 200, implicitWidth)
                height: foot.line
                model: menu.panel.apply_button
                iconName: "check"
            }
        }
    }
}
