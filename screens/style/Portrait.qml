import QtQuick

// A unit as its counter shows it.
Item {
    id: portrait
    property QtObject model

    width: 84; height: 84
    Picture { anchors.fill: parent; model: portrait.model ? portrait.model.background : null }
    Picture { anchors { fill: parent; margins: parent.width * 0.08 } model: portrait.model ? portrait.model.picture : null }
}
