import QtQuick

// The nations of a scenario: those that are ticked are led by persons.
Grid {
    id: nations
    property QtObject model
    property bool isOneOf: false  // only one nation can be ticked

    columns: Math.max(1, Math.min(3, Math.floor(width / 250)))
    spacing: 6
    Repeater {
        model: nations.model
        NationEntry {
            width: (nations.width - 6 * (nations.columns - 1)) / nations.columns
            isOneOf: nations.isOneOf
        }
    }
}
