import QtQuick

// A part of a form that folds to its heading.
Column {
    id: section
    property string title
    property string note  // at the heading's end
    property string language
    property bool isOpen: true
    default property alias content: place.data

    width: parent ? parent.width : 0
    Button {
        id: head
        width: section.width; height: 34
        isQuiet: true
        text: section.title
        onClicked: section.isOpen = !section.isOpen
        contentItem: Item {
            Icon {
                id: fold
                x: 2; anchors.verticalCenter: parent.verticalCenter
                name: "chevron"; size: 18; color: Style.brassHigh
                rotation: section.isOpen ? 0 : -90
                Behavior on rotation { NumberAnimation { duration: Style.quick } }
            }
            Text {
                id: title
                anchors { left: fold.right; leftMargin: 6; verticalCenter: parent.verticalCenter }
                text: section.title
                textFormat: Text.PlainText
                font: Style.heading(Style.sizes.text, Font.Bold, section.language)
                color: Style.brassHigh
            }
            Rule {
                anchors {
                    left: title.right; leftMargin: 12; right: note.left; rightMargin: note.text ? 10 : 0
                    verticalCenter: parent.verticalCenter
                }
            }
            Text {
                id: note
                anchors { right: parent.right; rightMargin: 6; verticalCenter: parent.verticalCenter }
                width: Math.min(Math.ceil(implicitWidth), parent.width - title.x - title.width - 20)
                fontSizeMode: Text.HorizontalFit; minimumPixelSize: 11
                text: section.note
                textFormat: Text.PlainText
                font: Style.text(Style.sizes.small, Font.Normal, section.language)
                color: Style.chalkDim
            }
        }
    }
    Column {
        id: place
        width: section.width
        visible: section.isOpen
        topPadding: 4; bottomPadding: 10
        spacing: 6
    }
}
