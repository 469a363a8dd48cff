import QtQuick

// Tabs above the page that they open. Their model is a dropdown.
Item {
    id: tabs
    property QtObject model
    property string language

    visible: !model || model.visible
    implicitWidth: row.implicitWidth
    implicitHeight: 36

    Rule { anchors { left: parent.left; right: parent.right; bottom: parent.bottom } }
    Row {
        id: row
        height: parent.height
        Repeater {
            model: tabs.model ? tabs.model.options : []
            Button {
                id: tab
                required property int index
                required property string modelData
                readonly property bool isOpen: index === tabs.model.value
                text: modelData
                isQuiet: true
                height: row.height - 2
                width: Math.max(76, name.implicitWidth + 28)
                onClicked: tabs.model.Choose(index)
                contentItem: Item {
                    Text {
                        id: name
                        anchors.centerIn: parent
                        text: tab.modelData
                        textFormat: Text.PlainText
                        font: Style.text(Style.sizes.text, Font.Medium, tabs.language)
                        color: tab.isOpen ? Style.brassHigh : Style.chalkDim
                    }
                }
                Rectangle { y: parent.height; width: parent.width; height: 3; visible: tab.isOpen; color: Style.brass }
            }
        }
    }
}
