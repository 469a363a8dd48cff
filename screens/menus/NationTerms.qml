import QtQuick
import "../style"

// What each nation earns, which one begins and, where a player may lead several, who leads it. Few players change this, so it is folded at
// first.
Section {
    id: terms
    property QtObject model
    property bool hasLeaders: false
    readonly property int columns: width > 940 ? 2 : 1  // room for the names of nations

    title: qsTr("tutorial.title.gameSettings")
    isOpen: false
    Grid {
        columns: terms.columns
        columnSpacing: 24
        Repeater {
            model: terms.model
            Item {
                id: nation
                required property QtObject row
                width: (terms.width - 24 * (terms.columns - 1)) / terms.columns
                height: Style.touch(38)
                Picture { id: flag; anchors.verticalCenter: parent.verticalCenter; model: nation.row.flag; height: 20; width: 32 }
                Label {
                    anchors {
                        left: flag.right; leftMargin: 8; right: earns.left; rightMargin: 8
                        verticalCenter: parent.verticalCenter
                    }
                    model: nation.row.country
                    kind: "small"; color: Style.chalk
                    wrapMode: Text.NoWrap; elide: Text.ElideRight
                }
                Label {
                    id: earns
                    anchors { right: income.left; rightMargin: 8; verticalCenter: parent.verticalCenter }
                    text: qsTr("txt-income")
                    kind: "small"
                }
                Slider {
                    id: income
                    anchors { right: percent.left; rightMargin: 6; verticalCenter: parent.verticalCenter }
                    width: Math.min(110, nation.width * 0.16); height: 34
                    model: nation.row.income
                }
                Label {
                    id: percent
                    anchors { right: leads.left; rightMargin: 10; verticalCenter: parent.verticalCenter }
                    width: 42
                    model: nation.row.incomeText
                    kind: "small"; color: Style.chalk
                    horizontalAlignment: Text.AlignRight
                }
                IconToggle {
                    id: leads
                    anchors { right: first.left; rightMargin: visible ? 6 : 0; verticalCenter: parent.verticalCenter }
                    height: Style.touch(32); width: visible ? height : 0
                    visible: terms.hasLeaders
                    iconName: "person"
                    toggle: nation.row.isPerson
                }
                IconToggle {
                    id: first
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    width: 104; height: Style.touch(32)
                    text: qsTr("tggl-plays first")
                    toggle: nation.row.playsFirst
                }
            }
        }
    }
}
