import QtQuick
import "../style"

Item {
    id: menu
    required property QtObject panel
    readonly property bool isLow: height < Style.low

    component Choices: Column {
        id: choices
        property string title
        property QtObject rows
        property int columns: 1
        width: parent.width
        spacing: 6
        Label { text: choices.title; kind: "small"; color: Style.brassHigh; opacity: offered.height > 0 ? 1 : 0 }
        Grid {
            id: offered
            columns: choices.columns
            spacing: 6
            Repeater {
                model: choices.rows
                Button {
                    id: choice
                    required property QtObject row
                    visible: row.toggle.visible
                    width: (choices.width - 6 * (choices.columns - 1)) / choices.columns
                    height: 44
                    text: row.toggle.text
                    chosen: row.toggle.value
                    tip: choices.columns > 1 ? row.note.text : ""  // in one column the note stands below the caption
                    onClicked: row.toggle.Click()
                    contentItem: Item {
                        Picture {
                            id: flag
                            x: 10; anchors.verticalCenter: parent.verticalCenter
                            width: path ? 35 : 0; height: 22
                            model: choice.row.flag
                        }
                        Column {
                            anchors {
                                left: flag.right; leftMargin: flag.width ? (menu.isLow ? 6 : 12) : 4
                                right: beginning.left
                                verticalCenter: parent.verticalCenter
                            }
                            spacing: -3
                            Text {
                                width: parent.width
                                text: choice.text
                                textFormat: Text.PlainText
                                font: Style.text(Style.sizes.text, Font.Medium)
                                color: choice.writing
                                fontSizeMode: Text.HorizontalFit; minimumPixelSize: 11
                                elide: Text.ElideRight
                            }
                            Label {
                                width: parent.width
                                visible: choices.columns === 1 && text
                                model: choice.row.note
                                kind: "small"
                                color: choice.chosen ? Style.inkDim : Style.brassHigh
                                wrapMode: Text.NoWrap; elide: Text.ElideRight
                            }
                        }
                        Icon {
                            id: beginning
                            anchors {
                                right: parent.right; rightMargin: visible ? 6 : 0
                                verticalCenter: parent.verticalCenter
                            }
                            width: visible ? size : 0
                            visible: choice.row.note.text
                            name: "star"; size: 16
                            color: choice.chosen ? Style.ink : Style.brassHigh
                        }
                    }
                }
            }
        }
    }

    MenuFrame {
        anchors.fill: parent
        panel: menu.panel
        title: qsTr("btn-new campaign")
        iconName: "star"
        widest: 1360

        ScrollArea {
            id: left
            x: -4  // room for the frame around the control with the keyboard
            width: menu.isLow ? parent.width * 0.42 : 348
            height: parent.height
            contentHeight: choices.height
            Column {
                id: choices
                x: 4
                width: parent.width - 18
                spacing: menu.isLow ? 8 : 20
                Choices { title: qsTr("txt-choose nation"); rows: menu.panel.countries_Toggles; columns: menu.isLow ? 2 : 1 }
                Choices { title: qsTr("txt-fronts"); rows: menu.panel.fronts_Toggles; columns: 2 }
                Choices { title: qsTr("txt-year"); rows: menu.panel.dates_Toggles; columns: 4 }
            }
        }
        Item {
            anchors { left: left.right; leftMargin: 12; right: parent.right; top: parent.top; bottom: parent.bottom }
            ScenarioPaper {
                anchors { fill: parent; bottomMargin: !menu.panel.startCampaignButton.visible ? 0 : menu.isLow ? 52 : 66 }
                sheet: menu.panel.sheet
                isStacked: !menu.isLow
            }
            IronmanButton { anchors { left: parent.left; bottom: parent.bottom } model: menu.panel.ironman }
            Button {
                anchors { right: parent.right; bottom: parent.bottom }
                width: 200; height: menu.isLow ? 44 : 52
                model: menu.panel.startCampaignButton
                wanted: false
                chosen: true
            }
            LoadingWheel { anchors.centerIn: parent; visible: menu.panel.loading.visible; size: 64; color: Style.brassHigh }
        }
    }
}
