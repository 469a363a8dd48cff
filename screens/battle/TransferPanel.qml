import QtQuick

Receivers {
    id: transfer
    required property QtObject panel

    gift: panel.unitName_text.text
    receivers: panel.receivers
    onCloseAsked: panel.close.Click()
    Connections { target: transfer.panel; function onOpened() { transfer.place() } }
}
