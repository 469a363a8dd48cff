pragma Singleton
import QtQuick

// How the battle's screen is arranged: what its panels must know of one another.
QtObject {
    property bool isLow  // a phone held sideways
    property bool hasUnit  // the lower edge belongs to the selected unit
    readonly property int gap: isLow ? 4 : 12  // between panels at the edges
    property size unitCard  // of the selected unit
    property real unitHeight  // how high its card and orders reach; 0 on a phone
    property real footRoom  // the free width beside the selected unit's card, where its orders stand over that card
    property rect otherCard  // of the unit under the pointer; empty without one
    property real armyEnd  // how far the order of battle reaches; 0 while it is closed
    property rect minimap  // empty while it is hidden
    property real turnHeight  // how high the end of the turn reaches
    property real buttonsWidth  // of the row of panels' buttons
    property real readoutsEnd  // how far the upper line's readouts reach from either side
    property real upperFoot: 46  // how far down the upper line reaches, and the row of buttons when it lies below
    property bool isUnfolded  // on a phone: the map's switches and tools
    property real switchesEnd  // how far down the map's switches reach
    property var modals: []  // open windows that take all input (Modal); the last lies on top
    property int covers  // how many open screens must be read before those below them
    property var pointedOut: []  // the models of controls that the tutorial speaks of
    property real leftEdge: 12  // where small papers begin: beside the tutorial, if it stands there
    property real lessonsFoot: 0  // the height of the tutorial's strip below large panels on small screens; 0 elsewhere
    property rect lessons  // the tutorial's window, where large panels stand beside it
    property real lessonsEdge: 0  // where large panels begin, so that the lesson beside them can be read
    property Item coarseGround: null  // the land while it moves and has few pixels: clouds drawn into it cost less
}
