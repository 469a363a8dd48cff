import QtQuick

// The nations of a scenario: whoever is ticked is led by a person.
Grid {
    id: nations
    property QtObject model
    property bool isOneOf: false  // they are led by one person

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
