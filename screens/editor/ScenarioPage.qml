import QtQuick
import "../style"

// The settings of the scenario as a whole.
Item {
    id: scenario
    required property QtObject page

    component Numbers: Grid {
        id: numbers
        property alias model: rows.model
        width: parent.width
        columns: width > 620 ? 2 : 1
        columnSpacing: 14; rowSpacing: 6
        Repeater { id: rows; ValueLine { labelWidth: 200; width: (numbers.width - (numbers.columns - 1) * 14) / numbers.columns } }
    }
    component Page: ScrollArea {
        property int number
        default property alias content: place.data
        anchors { left: parent.left; right: parent.right; top: tabs.bottom; topMargin: 10; bottom: parent.bottom }
        visible: scenario.page.tabs.value === number
        contentHeight: place.height
        Column { id: place; width: parent.width - 18; spacing: 8 }
    }

    Tabs { id: tabs; width: parent.width; model: scenario.page.tabs }
    Page {
        number: 0
        Section { title: qsTr("txt-start date"); Numbers { model: scenario.page.calendar } }
        Section { title: qsTr("txt-rules"); CheckGrid { model: scenario.page.rules; narrowest: 230 } }
        Section {
            title: qsTr("txt-secondary victory conditions")
            ValueLine { labelWidth: 200; width: Math.min(parent.width * 0.62, 380); row: scenario.page.turnLimit }
            Repeater {
                model: scenario.page.goals
                Row {
                    id: goal
                    required property QtObject row
                    width: parent ? parent.width : 0
                    spacing: 6
                    ValueLine { labelWidth: 200; width: Math.min(parent.width * 0.62, 380); row: goal.row.amount }
                    Dropdown { width: parent.width * 0.3; height: Style.formRow; model: goal.row.faction }
                }
            }
        }
    }
    Page {
        number: 1
        CheckGrid { model: scenario.page.weather }
        Section { title: qsTr("txt-bad weather by month"); Numbers { model: scenario.page.months } }
        Section { title: qsTr("txt-forecast"); Numbers { model: scenario.page.forecast } }
    }
    Page {
        number: 2
        ValueLine { labelWidth: 110; row: scenario.page.scenarioName }
        TextSettings { width: parent.width; model: scenario.page.texts; pageHeight: 130 }
    }
    Page {
        number: 3
        CheckBox { model: scenario.page.isCampaign.control }
        Column {
            visible: scenario.page.isCampaign.control.value
            width: parent.width
            spacing: 8
            Numbers { model: scenario.page.campaign }
            Section {
                title: qsTr("txt-next scenarios")
                Repeater {
                    model: scenario.page.nextMaps
                    ValueLine { labelWidth: 200 }
                }
            }
        }
    }
}
