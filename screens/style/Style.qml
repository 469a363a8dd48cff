pragma Singleton
import QtQuick
import Vardenhold

// The look of the game: a staff officer's map table. Controls are dark steel with thin brass lines; texts that somebody writes to the
// player are on paper; the signal colour is for what needs action, and for nothing else.
QtObject {
    readonly property color steel: "#232d34"  // panels
    readonly property color steelDeep: "#171f24"  // wells: fields, lists, tracks
    readonly property color steelHigh: "#36444e"  // what can be pressed
    readonly property color steelEdge: "#0c1114"
    readonly property color brass: "#9c8250"  // lines
    readonly property color brassHigh: "#e3c27c"  // what is chosen, what has the keyboard
    readonly property color paper: "#ece3cb"
    readonly property color paperEdge: "#c9b98f"
    readonly property color chalk: "#efe9d9"  // writing on steel
    readonly property color chalkDim: "#a5aaa2"
    readonly property color ink: "#2a251e"  // writing on paper
    readonly property color inkDim: "#6d6350"
    readonly property color signal: "#c24624"
    // What a text or a mark means; `inkTones` are the same on paper.
    readonly property var tones: ({
        good: "#93d07c", bad: "#f2917a", fresh: "#e8c766", idle: "#9a9fa0",
        admin: "#e3c27c", own: "#a5c4cf", mention: "#f2a65a",
        friend: "#2494c2", present: "#7fb069", absent: "#b4523a", unread: "#e04a24"
    })
    readonly property var inkTones: ({ good: "#3f7a34", bad: "#b03a20" })
    // The land below pictures of terrain, by season.
    readonly property var land: ({ Summer: "#b9ad7c", Winter: "#dfe3e4", Desert: "#d8bd83" })
    readonly property color link: "#8fbfd8"

    readonly property int gap: 8  // between things that belong together; groups keep twice that
    readonly property int height: touch(40)  // of a button, a field, a row
    readonly property int formRow: Desk.isLow ? 44 : 30  // of a form's rows, where much stands together
    readonly property int round: 3
    readonly property int topBar: 46  // the height of the battle's upper line
    readonly property int wide: 1200  // from here on the upper line has room for everything
    readonly property int low: 560  // below it a screen is a phone held sideways
    readonly property int quick: 90  // milliseconds of a change of state

    readonly property var sizes: ({ small: 15, text: 17, readout: 20, heading: 20, title: 30 })

    function text(size, weight, language) {
        return Fonts.text(size, weight || Font.Normal, language || Fonts.language)
    }
    function heading(size, weight, language) {
        return Fonts.heading(size, weight || Font.Bold, language || Fonts.language)
    }
    function capitals(words) { return Fonts.capitals(words) }  // toUpperCase() knows no Turkish i
    function captioned(caption, value) { return Fonts.captioned(caption, value) }  // Cost: 120
    // On a phone whatever can be pressed is as large as a finger.
    function touch(size) { return Desk.isLow ? Math.max(44, size) : size }
    // The table on which the item's screen lies; it knows the pointer and shows the tooltips.
    function table(item) {
        while (item.parent && !item.holdsScreens) item = item.parent
        return item
    }
    // Where the item's screen lays what belongs over all screens beside it, such as an open list.
    function overlay(item) {
        while (item.parent && !item.overlay) item = item.parent
        return item.overlay || item
    }
}
