import QtQuick
import QtQuick.Templates as T

// A value that is dragged along a scale.
T.Slider {
    id: slider
    property QtObject model
    property bool lit: hovered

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
    focusPolicy: Qt.StrongFocus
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
                width: slider.visualPosition * parent.width
                height: parent.height
                radius: 2
                color: Style.brass
            }
        }
        Row {  // a rule's marks under whole numbers
            anchors { top: track.bottom; topMargin: 5; left: parent.left; leftMargin: 8 }
            readonly property int marks: slider.stepSize ? slider.to - slider.from + 1 : 0
            visible: marks > 1 && marks <= 21
            spacing: (slider.width - 16 - marks) / Math.max(1, marks - 1)
            Repeater {
                model: parent.visible ? parent.marks : 0
                Rectangle { width: 1; height: 4; color: Style.brass }
            }
        }
    }
    handle: Plate {
        x: slider.visualPosition * (slider.width - width)
        anchors.verticalCenter: parent.verticalCenter
        width: 16; height: 26
        down: slider.pressed
        lit: slider.lit
        Rectangle { anchors.centerIn: parent; width: 2; height: 12; color: Style.brassHigh }
        FocusFrame { visible: slider.visualFocus }
    }
}
