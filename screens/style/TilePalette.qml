import QtQuick
import QtQuick.Templates as T

// A choice of pictures, each above its name.
Item {
    id: tiles
    property QtObject model
    property string language
    property string ground  // the colour of the land below pictures that are drawn onto it

    visible: !model || model.visible
    GridView {
        id: grid
        readonly property int columns: Math.max(1, Math.floor((width - 14) / 76))
        anchors.fill: parent
        clip: true
        cellWidth: (width - 14) / columns
        cellHeight: 92
        boundsBehavior: Flickable.StopAtBounds
        T.ScrollBar.vertical: ScrollBar {}
        model: tiles.model ? tiles.model.options : []
        delegate: Button {
            id: tile
            required property int index
            required property string modelData
            width: grid.cellWidth - 2; height: grid.cellHeight - 2
            isQuiet: true
            chosen: tiles.model.value === index
            text: modelData
            onClicked: tiles.model.Choose(index)
            contentItem: Item {
                Icon { visible: tiles.ground; anchors.fill: picture; name: "hexagon"; size: 56; color: tiles.ground || "#000000" }
                Picture {
                    id: picture
                    y: 4; anchors.horizontalCenter: parent.horizontalCenter
                    width: 56; height: 56
                    path: tiles.model.pictures[tile.index] || ""
                }
                Text {
                    anchors { left: parent.left; right: parent.right; top: picture.bottom; leftMargin: 2; rightMargin: 2 }
                    height: 28
                    text: tile.modelData
                    textFormat: Text.PlainText
                    horizontalAlignment: Text.AlignHCenter
                    font: Style.text(13, Font.Normal, tiles.language)
                    color: tile.chosen ? Style.ink : Style.chalk
                    verticalAlignment: Text.AlignVCenter
                    wrapMode: Text.WordWrap
                    lineHeight: 0.85
                    fontSizeMode: Text.Fit
                    minimumPixelSize: 9
                }
            }
        }
    }
}
