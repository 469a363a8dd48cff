import QtQuick
import QtQuick.Templates as T

// A value that is dragged along a scale.
T.Slider {
    id: slider
    property QtObject model
    property bool lit: hovered
    readonly property int grip: 20  // the handle's width

    visible: !model || model.visible
    enabled: !model || model.interactable
    from: model ? model.minValue : 0
    to: model ? model.maxValue : 1
    value: model ? model.value : 0
    stepSize: model && model.wholeNumbers ? 1 : 0
    snapMode: stepSize ? T.Slider.SnapAlways : T.Slider.NoSnap
    implicitWidth: 200
    implicitHeight: Style.height
    hoverEnabled: true
    focusPolicy: Qt.TabFocus  // a click leaves the keyboard to the map
    opacity: enabled ? 1 : 0.45
    onMoved: {
        if (!model) return
        model.Drag(value)
        value = Qt.binding(() => model.value)
    }

    ModelLink { control: slider }

    background: Item {
        Rectangle {
            id: track
            anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter }
            height: 6
            radius: 2
            color: Style.steelDeep
            border { width: 1; color: Style.steelEdge }
            Rectangle {
                width: slider.grip / 2 + slider.visualPosition * (parent.width - slider.grip)
                height: parent.height
                radius: 2
                color: Style.brass
            }
        }
        Repeater {  // a ruler's marks under whole numbers
            readonly property int steps: slider.stepSize ? slider.to - slider.from : 0
            model: steps > 0 && steps <= 20 ? steps + 1 : 0
            Rectangle {
                required property int index
                x: Math.round(slider.grip / 2 + index * (slider.width - slider.grip) / (slider.to - slider.from)) - 1
                anchors { top: track.bottom; topMargin: 6 }
                width: 2; height: 4
                color: Style.brass
                opacity: 0.7
            }
        }
    }
    handle: Plate {
        x: Math.round(slider.visualPosition * (slider.width - width))
        anchors.verticalCenter: parent.verticalCenter
        width: slider.grip; height: 28
        down: slider.pressed
        lit: slider.lit
        Rectangle { anchors.centerIn: parent; width: 2; height: 12; color: Style.brassHigh }
        FocusFrame { visible: slider.activeFocus }
    }
}
