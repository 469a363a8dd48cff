import QtQuick

// The nations of a scenario: who plays them, what they earn, and which begins.
Grid {
    id: nations
    property QtObject model

    columns: width > 760 ? 2 : 1
    spacing: 6
    Repeater {
        model: nations.model
        NationEntry { width: (nations.width - 6 * (nations.columns - 1)) / nations.columns }
    }
}
