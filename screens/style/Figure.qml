import QtQuick

// A value behind its icon: 7/8 fuel.
Row {
    id: figure
    property QtObject model
    property string iconName
    property int size: 18
    readonly property bool hovered: hover.hovered

    visible: !model || model.visible
    spacing: 5
    Icon {
        anchors.verticalCenter: parent.verticalCenter
        name: figure.iconName
        size: figure.size
        color: Style.brassHigh
    }
    Label {
        anchors.verticalCenter: parent.verticalCenter
        model: figure.model
        weight: Font.Medium
        wrapMode: Text.NoWrap
        explains: false
    }
    HoverHandler { id: hover }
    ModelLink { control: figure }
}
