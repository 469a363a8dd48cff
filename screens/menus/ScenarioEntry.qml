import QtQuick
import "../style"

// A line of the scenario list: the heading of a group, or a scenario with its map and the sides that have won it.
Item {
    id: entry
    required property QtObject row
    property bool isLow
    readonly property bool isHeading: row.heading.text

    width: ListView.view.width - 12
    height: isHeading ? 34 : isLow ? 46 : 56

    Label {
        visible: entry.isHeading
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 5 }
        text: Style.capitals(entry.row.heading.text)
        kind: "small"
        weight: Font.Bold
        color: Style.brassHigh
    }
    Button {
        id: button
        visible: !entry.isHeading
        anchors { fill: parent; leftMargin: 4; bottomMargin: 2 }
        model: entry.row.choose
        isQuiet: true
        chosen: entry.row.isChosen
        contentItem: Item {
            Picture {
                id: picture
                height: parent.height - 6; width: height * 1.6
                anchors.verticalCenter: parent.verticalCenter
                x: 3
                path: entry.row.picture
                sourceSize: Qt.size(160, 100)
                asynchronous: true
                fillMode: Image.PreserveAspectCrop
            }
            Column {
                anchors { left: picture.right; leftMargin: 12; right: won.left; rightMargin: 6; verticalCenter: parent.verticalCenter }
                Text {
                    width: parent.width
                    text: button.caption
                    textFormat: Text.StyledText
                    font: Style.text(Style.sizes.text, Font.Medium)
                    color: button.writing
                    fontSizeMode: Text.HorizontalFit; minimumPixelSize: 11
                    elide: Text.ElideRight
                }
                Label {
                    width: parent.width
                    visible: text
                    model: entry.row.extent
                    kind: "small"
                    color: button.chosen ? Style.ink : Style.chalkDim
                    elide: Text.ElideRight; wrapMode: Text.NoWrap
                }
            }
            Row {
                id: won
                anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
                spacing: 4
                Icon { visible: entry.row.wonAllies.visible; name: "star"; size: 18; color: "#8fb3c9" }
                Icon { visible: entry.row.wonAxis.visible; name: "medal"; size: 18; color: "#b9b9b0" }
            }
        }
    }
}
