import QtQuick

// A unit's counter as the map shows it.
Item {
    id: portrait
    property QtObject model

    width: 84; height: 84
    Picture { anchors.fill: parent; model: portrait.model ? portrait.model.background : null }
    Picture { anchors { fill: parent; margins: parent.width * 0.08 } model: portrait.model ? portrait.model.picture : null }
}
