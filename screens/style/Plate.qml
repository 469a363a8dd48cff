import QtQuick

// The steel plate of buttons and other things that can be pressed.
Rectangle {
    property bool down
    property bool lit
    property color metal: Style.steelHigh

    radius: Style.round
    readonly property bool isSignal: Qt.colorEqual(metal, Style.signal)  // lit by a darker colour, or its caption couldn't be read

    color: down ? Qt.darker(metal, 1.35) : lit ? isSignal ? Qt.darker(metal, 1.15) : Qt.lighter(metal, 1.2) : metal
    border { width: 1; color: lit ? Style.brass : Style.steelEdge }
    Behavior on color { ColorAnimation { duration: Style.quick } }

    Rectangle {  // the light comes from above, as on the map
        x: 2; y: 1
        width: parent.width - 4; height: 1
        color: "white"
        opacity: parent.down || !parent.enabled ? 0 : 0.14
    }
}
