import QtQuick

// Shows how far something has come. Its model is a slider.
Rectangle {
    id: bar
    property QtObject model
    property real share: model ? (model.value - model.minValue) / Math.max(0.0001, model.maxValue - model.minValue) : 0
    property color tone: Style.brass

    visible: !model || model.visible
    implicitWidth: 200
    implicitHeight: 8
    radius: 2
    color: Style.steelDeep
    border { width: 1; color: Style.steelEdge }
    Rectangle {
        x: 1; y: 1
        width: (parent.width - 2) * Math.min(1, Math.max(0, bar.share))
        height: parent.height - 2
        radius: 1
        color: bar.tone
    }
}
