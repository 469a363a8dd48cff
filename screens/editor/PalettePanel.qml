import QtQuick
import "../style"

// The left side of the map editor, from what to paint down to how large.
Item {
    id: desk
    readonly property string level: "slips"  // it lies below the windows, also when it comes back after the reserve has closed
    required property QtObject panel
    readonly property bool isLow: height < Style.low
    readonly property string land: Style.land[panel.season]

    Frame {
        id: frame
        anchors { left: parent.left; leftMargin: 8; top: parent.top; topMargin: Style.topBar + 8; bottom: parent.bottom; bottomMargin: 8 }
        width: 264
        implicitHeight: 0
        padding: 10

        Grid {
            id: filters
            columns: 6
            spacing: 4
            Repeater {
                model: desk.panel.filters
                Button {
                    id: filter
                    required property QtObject row
                    width: 37; height: 37
                    model: row.button
                    chosen: row.isChosen
                    isQuiet: true
                    contentItem: Item {
                        Icon { anchors.centerIn: parent; name: "hexagon"; size: 33; color: desk.land }
                        Picture { anchors { fill: parent; margins: 2 } model: filter.row.picture; explains: false }
                    }
                }
            }
        }
        Rule { id: line; anchors { top: filters.bottom; topMargin: 7 } width: parent.width }
        TilePalette {
            anchors { top: line.bottom; topMargin: 6; bottom: hand.top; bottomMargin: 6 }
            width: parent.width + 4
            model: desk.panel.tileChoiceContainer
            ground: desk.land
        }
        Item {
            id: hand
            anchors.bottom: brush.top
            width: parent.width; height: desk.isLow ? 0 : 46
            visible: !desk.isLow
            Rule { width: parent.width }
            Icon { visible: sample.path; anchors.centerIn: sample; name: "hexagon"; size: 38; color: desk.land }
            Picture {
                id: sample
                anchors { left: parent.left; verticalCenter: parent.verticalCenter }
                width: 38; height: 38
                model: desk.panel.atHand
            }
            Label {
                anchors {
                    left: sample.path ? sample.right : parent.left; leftMargin: sample.path ? 8 : 2
                    right: parent.right; rightMargin: 44
                    verticalCenter: parent.verticalCenter
                }
                model: desk.panel.hint
                color: sample.path ? Style.chalk : Style.chalkDim
                kind: "small"
                wrapMode: Text.NoWrap; elide: Text.ElideRight
            }
            Button {
                id: season
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                width: 38; height: 34
                model: desk.panel.seasonButton
                parent: desk.isLow ? brush : hand
                iconName: desk.panel.seasonIcon
            }
        }
        Item {
            id: brush
            anchors.bottom: modes.top
            width: parent.width; height: 42
            Slider {
                id: size
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width - 36 - (desk.isLow ? 44 : 0)
                model: desk.panel.brushSlider
            }
            Label {
                anchors { left: size.right; leftMargin: 2; verticalCenter: parent.verticalCenter }
                width: 30
                model: desk.panel.brushSize_Text
                kind: "readout"
                horizontalAlignment: Text.AlignRight
            }
        }
        Row {
            id: modes
            anchors.bottom: parent.bottom
            spacing: 4
            Repeater {
                model: desk.panel.modes
                Button {
                    required property QtObject row
                    width: 58; height: 36
                    model: row.button
                    iconName: row.icon
                    chosen: row.isChosen
                }
            }
        }
    }
}
