import QtQuick
import "../style"

// What the land shall be like, who fights on it, and the seed beside the button that generates the war.
Item {
    id: menu
    required property QtObject panel
    readonly property bool isLow: height < Style.low
    readonly property int columns: body.width > 1040 ? 3 : body.width > 660 ? 2 : 1
    readonly property int wide: (body.width - 18 - (columns - 1) * 28) / columns

    MenuFrame {
        anchors.fill: parent
        panel: menu.panel
        title: qsTr("txt-random scenario generator")
        iconName: "shuffle"
        widest: 1360

        ScrollArea {
            id: body
            anchors {  // room for the frame around the control with the keyboard
                left: parent.left; leftMargin: -4; right: parent.right
                top: parent.top; bottom: seed.top; bottomMargin: menu.isLow ? 6 : 14
            }
            contentHeight: sheet.height
            Flow {
                id: sheet
                x: 4
                width: parent.width - 18
                spacing: 28

                Column {
                    width: menu.wide
                    spacing: 5
                    GeneratorHeading { text: qsTr("btn-map") }
                    FormRow { caption: qsTr("txt-width"); NumberField { height: parent.height; model: menu.panel.sizeX_inputfield } }
                    FormRow { caption: qsTr("txt-height"); NumberField { height: parent.height; model: menu.panel.sizeY_inputfield } }
                    FormRow {
                        caption: qsTr("txt-biome")
                        Dropdown { width: parent.width; height: parent.height; model: menu.panel.biome_dropdown }
                    }
                    FormRow { caption: qsTr("txt-day"); NumberField { height: parent.height; model: menu.panel.day_inputfield } }
                    FormRow { caption: qsTr("txt-month"); NumberField { height: parent.height; model: menu.panel.month_inputfield } }
                    FormRow { caption: qsTr("txt-year"); NumberField { height: parent.height; model: menu.panel.year_inputfield } }
                    FormRow {
                        caption: qsTr("txt-days per turn")
                        NumberField { height: parent.height; model: menu.panel.daysPerTurn_inputfield }
                    }
                    Item { width: 1; height: 4 }
                    Repeater {
                        model: [
                            "islandsOnly", "riversGeneration", "roadGeneration", "railroadsGeneration",
                            "factoriesGeneration", "airfieldGeneration", "spawnUnits",
                        ]
                        Toggle { required property string modelData; model: menu.panel[modelData + "Toggle"] }
                    }
                }
                Column {
                    width: menu.wide
                    spacing: 2
                    GeneratorHeading { text: qsTr("tutorial.title.terrain") }
                    Repeater { model: menu.panel.amounts; GeneratorAmount { width: menu.wide } }
                    Item { width: 1; height: 8 }
                    GeneratorHeading { text: qsTr("txt-income") }
                    Repeater { model: menu.panel.yields; GeneratorAmount { width: menu.wide } }
                }
                Column {
                    width: menu.columns === 2 ? sheet.width : menu.wide
                    spacing: 6
                    GeneratorHeading { text: qsTr("txt-players") }
                    FormRow {
                        caption: qsTr("txt-number of players")
                        NumberField { height: parent.height; model: menu.panel.numberOfPlayers_inputfield }
                    }
                    Toggle { model: menu.panel.randomizedFactionToggle }
                    Flow {
                        width: parent.width
                        spacing: 6
                        Button { model: menu.panel.randomCountries }
                        Button { model: menu.panel.switchAI }
                    }
                    RowList {
                        width: parent.width
                        height: Math.min(contentHeight, 460)
                        spacing: 6
                        model: menu.panel.players
                        delegate: GeneratorPlayer { width: ListView.view.width - 12 }
                    }
                }
            }
        }
        Button {
            id: reload
            anchors { left: parent.left; bottom: parent.bottom }
            width: height; height: start.height
            model: menu.panel.reload
            iconName: "undo"
        }
        Label {
            anchors { left: reload.right; leftMargin: 12; right: seed.left; rightMargin: 16; verticalCenter: start.verticalCenter }
            height: start.height + 10
            model: menu.panel.comingWar
            color: menu.panel.generate.interactable ? Style.chalk : Style.brassHigh
            horizontalAlignment: Text.AlignRight
            verticalAlignment: Text.AlignVCenter
            fontSizeMode: Text.Fit; minimumPixelSize: 11
            elide: Text.ElideRight
        }
        TextField {
            id: seed
            anchors { right: start.left; rightMargin: 12; bottom: parent.bottom }
            width: Math.min(170, parent.width * 0.24); height: start.height
            model: menu.panel.seed_inputfield
            iconName: "shuffle"
        }
        Button {
            id: start
            anchors { right: parent.right; bottom: parent.bottom }
            width: menu.isLow ? 176 : 200; height: menu.isLow ? 44 : 52
            model: menu.panel.generate
            chosen: model.interactable
        }
    }
}
