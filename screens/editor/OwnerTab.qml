import QtQuick
import "../style"

InspectorPage {
    id: tab

    Row {
        height: 34
        spacing: 10
        Picture { anchors.verticalCenter: parent.verticalCenter; visible: path; model: tab.panel.flag; height: 22 }
        Label { anchors.verticalCenter: parent.verticalCenter; model: tab.panel.owner; weight: Font.Medium }
    }
    Row {
        id: ranks
        width: parent.width
        spacing: 6
        Repeater {
            model: tab.panel.ranks
            Button {
                id: rank
                required property QtObject row
                width: (ranks.width - 12) / 3; height: 76
                model: row.button
                chosen: row.isOn
                contentItem: Item {
                    Rectangle { anchors.fill: sign; anchors.margins: -2; radius: Style.round; color: Style.paperEdge }
                    Picture {
                        id: sign
                        y: 8; anchors.horizontalCenter: parent.horizontalCenter
                        width: 44; height: 32
                        path: rank.row.icon
                        explains: false
                    }
                    Label {
                        anchors {
                            left: parent.left; right: parent.right
                            top: sign.bottom; bottom: parent.bottom
                            margins: 3
                        }
                        text: rank.row.button.text
                        font: Style.text(14, Font.Medium)
                        color: rank.chosen ? Style.ink : Style.chalk
                        lineHeight: 0.85
                        horizontalAlignment: Text.AlignHCenter; verticalAlignment: Text.AlignVCenter
                        wrapMode: Text.WordWrap; fontSizeMode: Text.Fit
                    }
                }
            }
        }
    }
    Label { width: parent.width; model: tab.panel.hint; kind: "small"; color: Style.brassHigh }
    FormRow {
        hasWayBack: false
        caption: qsTr("txt-name")
        labelWidth: 110
        TextField { anchors.fill: parent; model: tab.panel.cityName_InputField }
    }
    FormRow {
        visible: tab.panel.originalOwnerCountry_inputfield.visible
        hasWayBack: false
        caption: qsTr("txt-original owner")
        labelWidth: 110
        tip: qsTr("tooltip-original owner")
        Dropdown { anchors.fill: parent; model: tab.panel.originalOwnerCountry_inputfield }
    }
    ValueLine { labelWidth: 110; row: tab.panel.customIncome_Inputfield }
    ValueLine { labelWidth: 110; row: tab.panel.customManpower_Inputfield }
    Row {
        width: parent.width
        spacing: 8
        CheckBox { model: tab.panel.setVpToBeHeldButton }
        Label { anchors.verticalCenter: parent.verticalCenter; model: tab.panel.holder; weight: Font.Bold }
    }
    Button { width: parent.width; height: 34; model: tab.panel.reset; iconName: "trash" }
}
