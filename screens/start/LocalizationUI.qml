import QtQuick
import "../style"

Item {
    id: picker
    required property QtObject panel

    MouseArea { anchors.fill: parent; visible: picker.panel._languageSelectionMenu.visible; onClicked: picker.panel.languages.Click() }
    Button {
        id: present
        anchors { right: parent.right; top: parent.top; margins: 16 }
        model: picker.panel.languages
        width: Style.touch(60); height: Style.touch(38)
        Picture { anchors.centerIn: parent; model: picker.panel._activeLocaleIcon_image; height: 24 }
    }
    Frame {
        visible: picker.panel._languageSelectionMenu.visible
        anchors { right: parent.right; top: present.bottom; rightMargin: 16; topMargin: 8 }
        padding: 10
        ScrollArea {
            id: list
            width: flags.width + (way > 0 ? 14 : 0)  // with room for the scroll bar
            height: Math.min(flags.height, picker.height - present.height - thanks.height - 68)
            contentHeight: flags.height
            Grid {
                id: flags
                readonly property int tall: Style.touch(Math.max(36, Math.min(40, (picker.height - 110) / 8 - 4)))
                columns: Math.max(1, Math.min(3, Math.floor((picker.width - 62) / 200)))
                spacing: 4
                Repeater {
                    model: picker.panel._languages_container
                    Button {
                        id: slot
                        required property QtObject row
                        model: row.button
                        width: 196; height: flags.tall
                        contentItem: Item {
                            Picture { id: flag; x: 8; anchors.verticalCenter: parent.verticalCenter; model: slot.row.image; height: 20 }
                            Label {
                                anchors {
                                    left: flag.right; leftMargin: 10; right: parent.right
                                    verticalCenter: parent.verticalCenter
                                }
                                text: slot.row.button.text
                                wrapMode: Text.NoWrap; elide: Text.ElideRight
                            }
                        }
                    }
                }
            }
        }
        Label {
            id: thanks
            anchors { top: list.bottom; topMargin: 8 }
            width: flags.width
            model: picker.panel._translator_text
            kind: "small"
            horizontalAlignment: Text.AlignRight
        }
    }
}
