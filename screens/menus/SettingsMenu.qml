import QtQuick
import "../style"

// The names of the pages on the left, or only their icons on a phone, and the rows of the open page.
Item {
    id: menu
    required property QtObject panel
    readonly property bool isLow: height < Style.low
    readonly property bool isNarrow: width < 960
    readonly property Item openPage: signs.count > panel.page ? signs.itemAt(panel.page) : null

    MenuFrame {
        id: frame
        anchors.fill: parent
        panel: menu.panel
        title: menu.isNarrow && menu.openPage ? menu.openPage.text : qsTr("txt-settings")
        iconName: "gear"
        widest: 1180
        around: 64  // a heading and its first row

        TextField {
            id: search
            anchors {  // in the heading
                right: parent.right; rightMargin: menu.isLow ? 50 : 32
                bottom: parent.top; bottomMargin: menu.isLow ? 11 : 24
            }
            width: Math.min(300, parent.width * 0.45); height: Style.touch(32)
            model: menu.panel.search
            iconName: "search"
        }
        Grid {
            id: pages
            columns: menu.isLow ? 2 : 1
            width: menu.isLow ? 98 : menu.isNarrow ? 46 : 220
            spacing: 4
            Repeater {
                id: signs
                model: menu.panel.pages
                Button {
                    id: page
                    required property QtObject row
                    required property int index
                    readonly property color ink: chosen ? Style.ink : Style.chalk
                    model: row.button
                    text: row.button.text
                    chosen: index === menu.panel.page
                    isQuiet: true
                    tip: menu.isNarrow ? text : ""
                    width: menu.isLow ? 47 : pages.width
                    height: Math.floor(Math.min(44, reset.y * pages.columns / signs.count - pages.spacing))
                    contentItem: Item {
                        Icon {
                            id: sign
                            x: 12; anchors.verticalCenter: parent.verticalCenter
                            name: page.row.icon
                            color: page.chosen ? Style.ink : Style.brassHigh
                        }
                        Label {
                            anchors { left: sign.right; leftMargin: 12; right: parent.right; verticalCenter: parent.verticalCenter }
                            visible: !menu.isNarrow
                            text: page.text
                            color: page.ink
                            weight: Font.Medium
                            wrapMode: Text.NoWrap; elide: Text.ElideRight
                        }
                    }
                }
            }
        }
        Button {
            id: reset
            anchors { left: parent.left; bottom: parent.bottom }
            visible: menu.panel.reset.visible && !menu.isNarrow
            model: menu.panel.reset
            width: pages.width
        }
        Rule { x: pages.width + 12; width: 1; height: parent.height }
        RowList {
            id: rows
            anchors { left: pages.right; leftMargin: 16; right: parent.right; top: parent.top; bottom: parent.bottom }
            spacing: 0
            reuseItems: false
            cacheBuffer: 6000  // all rows of a page exist, so that the keyboard can walk through them
            activeFocusOnTab: false
            model: menu.panel.rows
            delegate: SettingRow { width: rows.width - 18; isNarrow: menu.isNarrow }
            header: Item {
                width: rows.width - 18
                height: notice.visible ? notice.height + 22 : 0
                Label { id: notice; x: 8; y: 10; width: parent.width - 8; model: menu.panel.notice; color: Style.brassHigh }
            }
            footer: Item {
                height: menu.panel.reset.visible && menu.isNarrow ? 56 : 8
                Button { x: 8; y: 12; visible: parent.height > 8; model: menu.panel.reset }
            }
            Connections { target: menu.panel; function onRefilled() { rows.positionViewAtBeginning() } }
            Label { y: 24; width: parent.width; horizontalAlignment: Text.AlignHCenter; model: menu.panel.empty; color: Style.chalkDim }
        }
    }

    // While the player chooses a key for a command, only this hears the keyboard.
    KeyboardScope {
        id: capture
        anchors.fill: parent
        visible: menu.panel.awaited.text !== ""
        // These two keys reach the capture through the window.
        Keys.onPressed: event => event.accepted = ![Qt.Key_Escape, Qt.Key_Return].includes(event.key)
        Keys.onReleased: event => event.accepted = true
        Veil { color: Qt.alpha(Style.steelEdge, 0.6) }
        // A press beside the paper keeps the old key.
        MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; onPressed: menu.panel.KeepKey() }
        Paper {
            anchors.centerIn: parent
            width: Math.min(440, menu.width - 40)
            height: words.height + 56
            Column {
                id: words
                x: 28; y: 28
                width: parent.width - 56
                spacing: 10
                Label {
                    width: parent.width
                    model: menu.panel.awaited
                    kind: "heading"; color: Style.ink
                    horizontalAlignment: Text.AlignHCenter
                }
                Label { width: parent.width; text: qsTr("txt-press a key"); color: Style.inkDim; horizontalAlignment: Text.AlignHCenter }
            }
        }
    }
}
