import QtQuick

// A player's picture: a model whose path is an address of its own. Without a picture a head is shown.
Rectangle {
    id: avatar
    property QtObject model
    property int size: 64

    visible: !model || model.visible
    width: size; height: size
    radius: Style.round
    color: Style.steelDeep
    border { width: 1; color: Style.brass }

    Icon {
        anchors.centerIn: parent
        visible: picture.status !== Image.Ready
        name: "person"; size: avatar.size * 0.62; color: Style.chalkDim
    }
    Image {
        id: picture
        anchors { fill: parent; margins: 2 }
        source: avatar.model ? avatar.model.path : ""
        fillMode: Image.PreserveAspectCrop
        smooth: true
        mipmap: true
    }
}
