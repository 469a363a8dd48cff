import QtQuick
import "../style"

// One nation: its country and leader, what it starts with, and what it will earn.
Item {
    id: nation
    required property QtObject page

    component Choice: FormRow {
        property alias model: list.model
        hasWayBack: false
        Dropdown { id: list; anchors.fill: parent }
    }

    Picture { id: flag; visible: path; model: nation.page.flag; height: 34 }
    Label {
        anchors {
            left: flag.visible ? flag.right : parent.left; leftMargin: flag.visible ? 12 : 0
            right: remove.left; rightMargin: 12
            verticalCenter: flag.verticalCenter
        }
        model: nation.page.heading
        kind: "heading"
        wrapMode: Text.NoWrap; elide: Text.ElideRight
    }
    Button { id: remove; anchors.right: parent.right; height: 34; model: nation.page.removePlayer_button; iconName: "trash" }

    ScrollArea {
        anchors { left: parent.left; right: parent.right; top: parent.top; topMargin: 46; bottom: parent.bottom }
        contentHeight: parts.height
        Column {
            id: parts
            width: parent.width - 18
            spacing: 8
            Item {
                readonly property bool isNarrow: width < 560  // the sums stand below then
                width: parent.width
                height: isNarrow ? sheet.y + sheet.height + 8 : Math.max(form.height, sheet.height)
                Column {
                    id: form
                    width: parent.isNarrow ? parent.width : parent.width - sheet.width - 16
                    spacing: 6
                    Choice { caption: qsTr("txt-country"); model: nation.page.country_dropdown }
                    Choice { caption: qsTr("txt-faction"); model: nation.page.faction_dropdown }
                    Choice { caption: qsTr("txt-ideology"); model: nation.page.ideology_dropdown }
                    CheckBox { model: nation.page.AI_toggle }
                    CheckBox { model: nation.page.playingFirst_toggle }
                    ValueLine { row: nation.page.playOrder_inputfield }
                    ValueLine { row: nation.page.startIncome_inputfield }
                    ValueLine { row: nation.page.fixedIncome_inputfield }
                    ValueLine { row: nation.page.startHQpoints_inputfield }
                }
                Paper {
                    id: sheet
                    x: parent.isNarrow ? 0 : parent.width - width
                    y: parent.isNarrow ? form.height + 12 : 0
                    width: 260; height: sums.height + 28
                    Column {
                        id: sums
                        x: 16; y: 14
                        width: parent.width - 32
                        spacing: 4
                        Label { width: parent.width; text: qsTr("txt-income summary"); color: Style.ink; kind: "heading" }
                        Entry { caption: qsTr("txt-base income").replace(":", ""); model: nation.page.baseIncome }
                        Entry { caption: qsTr("txt-units upkeep").replace(":", ""); model: nation.page.upkeep }
                        Entry { caption: qsTr("txt-current income").replace(":", ""); model: nation.page.income; weight: Font.Bold }
                        Label { topPadding: 8; text: qsTr("tggl-manpower"); color: Style.ink; weight: Font.Bold }
                        Label { width: parent.width; model: nation.page.manpower; color: Style.ink }
                    }
                }
            }
            Section { title: qsTr("txt-texts"); TextSettings { width: parent.width; model: nation.page.texts } }
        }
    }
}
