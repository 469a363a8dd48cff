import QtQuick
import "../menus"
import "../style"

// All maps on the left; the chosen one and a new one on the right.
Item {
    id: menu
    required property QtObject panel
    readonly property bool isLow: height < Style.low

    MenuFrame {
        anchors.fill: parent
        panel: menu.panel
        title: qsTr("txt-maps editor")
        iconName: "map"
        widest: 1280

        ScenarioList {
            id: left
            width: menu.isLow ? parent.width * 0.4 : 390
            isLow: menu.isLow
            model: menu.panel.maps
            search: menu.panel.searchInputfield
            browse: menu.panel.browse
        }
        Item {
            id: right
            anchors { left: left.right; leftMargin: menu.isLow ? 8 : 18; right: parent.right; top: parent.top; bottom: parent.bottom }

            ScenarioPaper {
                anchors { left: parent.left; right: parent.right; top: parent.top; bottom: chosen.top; bottomMargin: 10 }
                sheet: menu.panel.sheet
                isStacked: !menu.isLow
            }
            Item {
                id: chosen
                anchors { left: parent.left; right: parent.right; bottom: fresh.top; bottomMargin: menu.isLow ? 6 : 16 }
                height: edit.height
                Label {
                    anchors { left: parent.left; right: remove.left; rightMargin: 12; verticalCenter: parent.verticalCenter }
                    model: menu.panel.selectedMap_name
                    maximumLineCount: 2; elide: Text.ElideRight
                }
                Button {
                    id: remove
                    anchors { right: edit.left; rightMargin: 8 }
                    width: 130; height: edit.height
                    model: menu.panel.delete_Button
                    iconName: "trash"
                }
                Button {
                    id: edit
                    anchors.right: parent.right
                    width: 200; height: menu.isLow ? 34 : 44
                    model: menu.panel.modify_button
                    iconName: "pen"
                    chosen: model.interactable
                }
            }
            Item {
                id: fresh
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
                height: form.y + form.height + notes.height + 6
                Rule { id: line; width: parent.width }
                Flow {
                    id: form
                    anchors { top: line.bottom; topMargin: menu.isLow ? 6 : 14 }
                    width: parent.width
                    spacing: 8
                    // In a narrow window the name has a line of its own.
                    readonly property bool isNarrow: !menu.isLow && width < 700
                    readonly property int order: menu.isLow ? 130 : 160
                    readonly property int side: menu.isLow ? 124 : isNarrow ? (width - order - 2 * 8) / 2 : 176
                    TextField {
                        width: form.isNarrow ? form.width : form.width - 2 * form.side - form.order - 3 * 8
                        model: menu.panel.mapName_inputfield
                        iconName: menu.isLow ? "" : "pen"
                    }
                    NumberField { width: form.side; model: menu.panel.inputX }
                    NumberField { width: form.side; model: menu.panel.inputY }
                    Button { width: form.order; model: menu.panel.newMap_button; iconName: "plus" }
                }
                Label {
                    id: notes
                    anchors { top: form.bottom; topMargin: 6 }
                    width: parent.width
                    height: menu.isLow ? 0 : 22
                    visible: !menu.isLow
                    readonly property string problem:
                        menu.panel.mapName_inputfield.problem || menu.panel.inputX.problem || menu.panel.inputY.problem
                    text: problem || qsTr("txt-max tested size")
                    color: problem ? Qt.lighter(Style.signal, 1.25) : Style.chalkDim
                    kind: "small"
                }
            }
        }
    }
}
