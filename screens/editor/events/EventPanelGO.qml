import QtQuick
import "../../menus"
import "../../style"

// The events of a map: the list, and the chosen one as a sentence on paper above all that it is made of.
Item {
    id: editor
    required property QtObject panel
    readonly property QtObject form: panel.form
    readonly property bool isLow: height < Style.low
    readonly property bool isNarrow: width < 1080

    MenuFrame {
        anchors.fill: parent
        panel: editor.panel
        title: qsTr("txt-events")
        iconName: "lightning"
        widest: 1440
        above: Style.topBar
        around: 76  // room to add another action below the last one

        // --- The list
        Rectangle {
            id: ground
            anchors { top: parent.top; bottom: add.top; bottomMargin: 8 }
            width: editor.isNarrow ? 250 : 330
            radius: Style.round
            color: Style.steelDeep
            border { width: 1; color: Style.steelEdge }
            LongList {
                id: list
                anchors { fill: parent; margins: 3 }
                model: editor.panel.list
                rowHeight: 52
                property int followed: -1  // the place of the chosen event, which moves when its trigger or group changes
                Connections {
                    target: editor.panel
                    function onListed() {
                        const place = editor.panel.selectedPlace
                        if (place >= 0 && place !== list.followed) list.scrollTo(place, 2)
                        list.followed = place
                    }
                }
                delegate: LongListEntry {
                    id: one
                    component Order: Button {
                        property string sign
                        visible: one.lit && model.visible
                        width: 28; height: 26
                        isQuiet: true
                        contentItem: Item {
                            Icon {
                                anchors.centerIn: parent
                                name: parent.parent.sign; size: 20
                                color: one.chosen && !parent.parent.hovered ? Style.ink : Style.chalk
                            }
                        }
                    }
                    readonly property bool chosen: row.place === editor.panel.selectedPlace
                    readonly property bool lit: chosen || plate.hovered || clone.hovered || remove.hovered
                    Label {
                        anchors {
                            left: parent.left; leftMargin: 8; right: parent.right; rightMargin: 8
                            bottom: parent.bottom; bottomMargin: 7
                        }
                        model: one.row.heading
                        visible: text !== ""
                        kind: "heading"; color: Style.brassHigh
                        wrapMode: Text.NoWrap; elide: Text.ElideRight
                    }
                    Rule { visible: one.row.heading.text !== ""; anchors { bottom: parent.bottom; bottomMargin: 2 } width: parent.width }
                    Button {
                        id: plate
                        anchors { fill: parent; bottomMargin: 2 }
                        model: one.row.select_button
                        isQuiet: true
                        chosen: one.chosen
                        contentItem: Item {
                            Label {
                                id: name
                                anchors {
                                    left: parent.left; leftMargin: 8
                                    right: parent.right; rightMargin: orders.width ? orders.width + 10 : 6
                                    top: parent.top; topMargin: 3
                                }
                                model: one.row.eventName_text
                                weight: Font.Medium
                                color: one.chosen ? Style.ink : Style.chalk
                                wrapMode: Text.NoWrap; elide: Text.ElideRight; fontSizeMode: Text.FixedSize
                            }
                            Label {
                                id: when
                                anchors { left: name.left; top: name.bottom }
                                width: Math.min(implicitWidth, parent.width - 14)  // so that it ends below the row's buttons
                                model: one.row.trigger_text
                                kind: "small"
                                color: one.chosen ? Style.ink : Style.chalkDim
                                wrapMode: Text.NoWrap; elide: Text.ElideRight
                            }
                            Label {  // the event's first action, as far as there is room
                                anchors { left: when.right; leftMargin: 10; right: parent.right; rightMargin: 6; baseline: when.baseline }
                                visible: width > 60
                                model: one.row.action_text
                                kind: "small"
                                color: one.chosen ? Style.inkDim : Style.chalkDim
                                opacity: 0.8
                                wrapMode: Text.NoWrap; elide: Text.ElideRight; fontSizeMode: Text.FixedSize
                            }
                        }
                    }
                    Row {
                        id: orders
                        anchors { right: parent.right; rightMargin: 6; top: plate.top; topMargin: 1 }
                        layoutDirection: Qt.RightToLeft
                        spacing: 2
                        Icon {
                            id: warning
                            readonly property QtObject model: one.row.warning_image
                            readonly property bool hovered: model.visible && feeler.hovered
                            anchors.verticalCenter: parent.verticalCenter
                            visible: model.visible || one.lit
                            // The hidden sign keeps its place, so that the buttons beside it stay where they are.
                            opacity: model.visible ? 1 : 0
                            name: "warning"
                            color: one.chosen ? Style.signal : Qt.lighter(Style.signal, 1.3)
                            Feeler { id: feeler }
                            ModelLink { control: warning }
                        }
                        Order { id: remove; model: one.row.delete_button; sign: "trash" }
                        Order { id: clone; model: one.row.clone_button; sign: "layers" }
                    }
                    Rectangle {  // lights up a new event's row
                        id: light
                        anchors.fill: plate
                        color: Style.brassHigh
                        opacity: 0
                        NumberAnimation { id: flash; target: light; property: "opacity"; from: 0.7; to: 0; duration: 450 }
                    }
                    Connections {
                        target: editor.panel
                        function onAdded(place) { if (place === one.row.place) flash.restart() }
                    }
                }
            }
            Label {
                anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter; margins: 20 }
                model: editor.panel.empty
                color: Style.chalkDim
                horizontalAlignment: Text.AlignHCenter
            }
        }
        Button {
            id: add
            anchors.bottom: parent.bottom
            width: ground.width; height: 36
            model: editor.panel.addEvent_button
            iconName: "plus"
        }
        Rule { id: edge; anchors { left: ground.right; leftMargin: 12; top: parent.top; bottom: parent.bottom } width: 1 }

        // --- The chosen event
        Label {
            anchors { left: edge.right; right: parent.right; verticalCenter: edge.verticalCenter; margins: 60 }
            model: editor.panel.hint
            color: Style.chalkDim
            horizontalAlignment: Text.AlignHCenter
        }
        Item {
            id: work
            anchors { left: edge.right; leftMargin: 12; right: parent.right; top: parent.top; bottom: parent.bottom }
            visible: editor.form.visible

            Paper {
                id: paper
                width: parent.width - 4
                height: Math.min(words.height + 24, work.height * 0.32)
                ScrollArea {
                    anchors { fill: parent; margins: 12 }
                    contentHeight: words.height
                    Label {
                        id: words
                        width: parent.width - 12
                        model: editor.panel.sentence
                        font: Style.text(Style.sizes.readout)
                        color: Style.ink
                        linkColor: Style.signal
                    }
                }
            }
            ScrollArea {
                id: page
                anchors { left: parent.left; right: parent.right; top: paper.bottom; topMargin: 10; bottom: parent.bottom }
                contentHeight: parts.height
                Connections {
                    target: editor.panel
                    function onChosen() { page.contentY = 0 }
                    function onLed(action) {
                        const top = actions.itemAt(action).begin
                        if (top < page.contentY || top + 150 > page.contentY + page.height)
                            page.contentY = Math.max(0, Math.min(top - 40, page.contentHeight - page.height))
                    }
                }
                Column {
                    id: parts
                    width: page.width - 18
                    Flow {
                        width: parent.width
                        spacing: 8
                        bottomPadding: 6
                        EventField { room: Math.min(460, parts.width); row: editor.form.eventName_inputfield }
                        EventField { room: 200; row: editor.form.group_dropdown }
                    }
                    Section {
                        title: qsTr("txt-event when")
                        Flow {
                            width: parent.width
                            spacing: 8
                            EventField { room: 250; row: editor.form.checkType_dropdown }
                            EventField { row: editor.form.turn_inputfield }
                            EventField { row: editor.form.day_inputfield }
                            EventField { row: editor.form.month_inputfield }
                            EventField { row: editor.form.year_inputfield }
                            EventField { room: 190; row: editor.form.player1check_dropdown }
                            EventField { room: 190; row: editor.form.player2check_dropdown }
                            EventField { room: 130; row: editor.form.unitID_inputfield }
                            EventPlace {
                                column: editor.form.posX_inputfield
                                row: editor.form.posY_inputfield
                                place: editor.form.place
                            }
                            EventField {
                                room: 34
                                model: editor.form.addVPLoss_button
                                Button { anchors.fill: parent; model: editor.form.addVPLoss_button; iconName: "plus" }
                            }
                            EventField {
                                room: 230
                                caption: qsTr("txt-event trigger list")
                                model: editor.form.VPsToBeLost_dropdown
                                Dropdown { anchors.fill: parent; model: editor.form.VPsToBeLost_dropdown }
                            }
                            EventField {
                                room: 34
                                model: editor.form.removeVPLoss_button
                                Button { anchors.fill: parent; model: editor.form.removeVPLoss_button; iconName: "minus" }
                            }
                        }
                    }
                    Section {
                        title: qsTr("txt-event if")
                        Flow {
                            width: parent.width
                            spacing: 8
                            EventField { row: editor.form._notBeforeTurn_inputfield }
                            EventField { row: editor.form.chance_inputfield }
                            EventField { row: editor.form.executions_inputfield }
                            EventField { room: 190; row: editor.form.masterPlayer_dropdown }
                        }
                        Grid {
                            id: switches
                            columns: parts.width > 760 ? 4 : 2
                            Repeater {
                                model: [
                                    editor.form.AIonlyEvent_toggle, editor.form.humanOnlyEvent_toggle,
                                    editor.form.historicalFocus_toggle, editor.form.forceHumanApplyEvent_toggle,
                                ]
                                CheckBox {
                                    required property QtObject modelData
                                    width: parts.width / switches.columns
                                    model: modelData.control
                                }
                            }
                        }
                    }
                    Section {
                        id: then
                        title: qsTr("txt-event then")
                        Repeater {
                            id: actions
                            model: editor.panel.actions
                            Loader {  // there may be a hundred actions: each is made when it first comes into sight
                                id: place
                                required property QtObject row
                                required property int index
                                property bool wasSeen
                                readonly property real begin: then.y + parent.y + y
                                readonly property bool isSeen: y > 0 && begin < page.contentY + page.height && begin + 70 > page.contentY
                                function see() { wasSeen = true }
                                onIsSeenChanged: if (isSeen) Qt.callLater(see)
                                active: wasSeen
                                width: parts.width
                                height: item ? item.implicitHeight : 70  // the loader gives its item this height
                                sourceComponent: EventAction { width: place.width; row: place.row; number: place.index + 1 }
                            }
                        }
                        Button { height: 36; model: editor.panel.addAction_button; iconName: "plus" }
                    }
                }
            }
        }
    }
}
