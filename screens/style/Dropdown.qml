import QtQuick

// One choice out of a list that opens below it.
FocusScope {
    id: dropdown
    property QtObject model
    property string language
    property bool open
    property int marked  // the line that the arrow keys have reached in the open list
    readonly property bool hovered: hover.hovered && !open  // while the list is open its tooltip would cover it
    property bool lit: hovered
    readonly property bool isWrong: model ? Boolean(model.problem) : false

    visible: !model || model.visible
    enabled: !model || model.interactable
    implicitWidth: 240
    implicitHeight: Style.height
    opacity: enabled ? 1 : 0.45
    activeFocusOnTab: true
    onActiveFocusChanged: if (!activeFocus) open = false
    onVisibleChanged: open = false

    function mark(line, event) {  // in a closed list the arrow keys lead to other controls
        event.accepted = open
        if (open) marked = Math.max(0, Math.min(model.options.length - 1, line))
    }
    function press() {
        const place = model.order[marked]
        if (open && place !== model.value) model.Choose(place)
        open = !open
    }
    // Not in the line that was clicked: it is gone if the choice brings other options.
    function choose(place) {
        open = focus = false
        model.Choose(place)
    }
    onOpenChanged: {
        typed = ""
        if (open) marked = model.order.indexOf(model.value)
    }
    Keys.onUpPressed: event => mark(marked - 1, event)
    Keys.onDownPressed: event => mark(marked + 1, event)
    Keys.onSpacePressed: if (!open || !typed || !leadTo(" ")) press()
    Keys.onReturnPressed: press()
    Keys.onEnterPressed: press()
    Keys.onEscapePressed: event => { event.accepted = open; open = false }
    property string typed  // the letters typed so far: they lead to the choice that begins with them
    Keys.onPressed: event => {
        event.accepted = open && event.text.trim() !== ""
        if (event.accepted) leadTo(event.text)
    }
    // Accents don't count: whoever types "it" in Turkish finds "İtalya".
    function plain(letters) { return letters.normalize("NFD").replace(/[\u0300-\u036f]/g, "").toLowerCase().replace(/ı/g, "i") }
    function leadTo(letters) {
        typed += plain(letters)
        pause.restart()
        const found = model.order.findIndex(place => plain(model.options[place]).startsWith(typed))
        if (found >= 0) marked = found
        return found >= 0
    }
    Timer { id: pause; interval: 900; onTriggered: dropdown.typed = "" }

    ModelLink { control: dropdown }
    HoverHandler { id: hover }
    MouseArea { anchors.fill: parent; onPressed: { dropdown.forceActiveFocus(); dropdown.open = !dropdown.open } }

    Plate {
        id: plate
        anchors.fill: parent
        lit: dropdown.lit || dropdown.open
        border.color: dropdown.isWrong ? Style.signal : lit ? Style.brass : Style.steelEdge
        FocusFrame { visible: dropdown.activeFocus }
        Text {
            anchors { left: parent.left; leftMargin: 14; right: chevron.left; rightMargin: 8; top: parent.top; bottom: parent.bottom }
            text: dropdown.model ? dropdown.model.text : ""
            textFormat: Text.PlainText
            font: Style.text(Style.sizes.text, Font.Normal, dropdown.language)
            color: Style.chalk
            verticalAlignment: Text.AlignVCenter
            elide: Text.ElideRight
            wrapMode: Text.WordWrap  // in two lines where it is narrow
            lineHeight: 0.9
            fontSizeMode: Text.Fit
            minimumPixelSize: 11
        }
        Icon {
            id: chevron
            anchors { right: parent.right; rightMargin: 10; verticalCenter: parent.verticalCenter }
            name: "chevron"
            size: 20
            color: Style.brassHigh
            rotation: dropdown.open ? 180 : 0
        }
    }
    Loader {
        active: dropdown.open
        sourceComponent: Item {
            id: sheet
            readonly property point place: mapFromItem(dropdown, 0, dropdown.height + 4)
            readonly property int wanted: Math.min(8, dropdown.model.options.length) * Style.height + 8
            // Wide enough for each choice, also where the control itself is narrow.
            readonly property real widest: dropdown.model.options.reduce((most, one) => Math.max(most, metrics.advanceWidth(one)), 0)
            readonly property bool above: place.y + wanted > height && place.y > height / 2

            parent: Style.overlay(dropdown)
            anchors.fill: parent
            // The page below doesn't scroll.
            MouseArea { anchors.fill: parent; onClicked: dropdown.open = dropdown.focus = false; onWheel: {} }
            FontMetrics { id: metrics; font: Style.text(Style.sizes.text, Font.Medium, dropdown.language) }
            Rectangle {
                x: Math.min(sheet.place.x, sheet.width - width)
                y: sheet.above ? sheet.place.y - dropdown.height - 8 - height : sheet.place.y
                width: Math.min(sheet.width, Math.max(dropdown.width, Math.ceil(sheet.widest) + 40))
                height: sheet.wanted
                radius: Style.round
                color: Style.steelDeep
                border { width: 1; color: Style.brass }
                Shadow {}
                RowList {
                    anchors { fill: parent; margins: 4 }
                    spacing: 0
                    model: dropdown.model.order.length
                    currentIndex: dropdown.marked
                    highlightMoveDuration: 0  // whoever types sees at once where the letters lead
                    delegate: Rectangle {
                        id: option
                        required property int index
                        readonly property var place: dropdown.model.order[index]  // none while the list becomes shorter
                        readonly property bool chosen: place === dropdown.model.value
                        width: ListView.view.width
                        height: Style.height
                        radius: 2
                        color: chosen ? Style.brass : over.containsMouse || index === dropdown.marked ? Style.steelHigh : "transparent"
                        MouseArea {
                            id: over
                            anchors.fill: parent
                            hoverEnabled: true
                            onClicked: dropdown.choose(option.place)
                        }
                        Text {
                            anchors {
                                left: parent.left; leftMargin: 10; right: parent.right; rightMargin: 10
                                verticalCenter: parent.verticalCenter
                            }
                            text: dropdown.model.options[option.place] ?? ""
                            textFormat: Text.PlainText
                            font: Style.text(Style.sizes.text, option.chosen ? Font.Medium : Font.Normal, dropdown.language)
                            color: option.chosen ? Style.ink : Style.chalk
                            elide: Text.ElideRight
                        }
                    }
                }
            }
        }
    }
}
