import QtQuick
import "../menus"
import "../style"

// The editors of units, terrain, countries and heroes: the edited mod, the list, the form and the record on paper.
Item {
    id: editor
    required property QtObject panel
    readonly property bool isLow: height < Style.low
    readonly property bool isNarrow: width < 1080
    property bool showsFilters: !isLow  // a phone has room for either the filters or the list

    // On a phone an action is an icon that tells its caption.
    component Action: Button {
        required property QtObject row
        model: editor.isLow ? null : row.button
        visible: row.button.visible
        enabled: row.button.interactable
        iconName: row.icon
        tip: row.button.text
        onClicked: if (!model) row.button.Click()
    }

    MenuFrame {
        anchors.fill: parent
        panel: editor.panel
        title: editor.panel.heading.text
        iconName: editor.panel.icon
        widest: 1400

        // --- Which mod, and what is not saved yet
        Item {
            id: top
            width: parent.width; height: 40
            Label {
                id: modCaption
                anchors.verticalCenter: parent.verticalCenter
                text: editor.isLow ? "" : qsTr("txt-edit mod")
                wrapMode: Text.NoWrap
            }
            Dropdown {
                id: mods
                anchors { left: modCaption.right; leftMargin: editor.isLow ? 0 : 10 }
                width: editor.isNarrow ? 180 : 240
                model: editor.panel.mods_Dropdown
            }
            Row {
                id: icons
                anchors { left: mods.right; leftMargin: editor.isLow ? 8 : 0 }
                spacing: 4
                Repeater { model: editor.isLow ? editor.panel.actions : null; Action {} }
            }
            Label {
                anchors { left: icons.right; leftMargin: 16; right: unsaved.left; rightMargin: 16; verticalCenter: parent.verticalCenter }
                height: parent.height + 8
                model: editor.panel.notice
                kind: "small"
                color: Style.brassHigh
                verticalAlignment: Text.AlignVCenter
                fontSizeMode: Text.Fit; minimumPixelSize: 11
                elide: Text.ElideRight
            }
            Label {
                id: unsaved
                anchors { right: save.left; rightMargin: 12; verticalCenter: parent.verticalCenter }
                model: editor.panel.unsaved
                wrapMode: Text.NoWrap
            }
            Button { id: save; anchors.right: parent.right; model: editor.panel.save; iconName: "save"; width: 120 }
        }
        Rule { id: line; anchors { top: top.bottom; topMargin: 8 } width: parent.width }

        // --- The list
        Column {
            id: search
            anchors { top: line.bottom; topMargin: 10 }
            width: editor.isNarrow ? 250 : 310
            spacing: 6
            Row {
                spacing: 6
                TextField {
                    width: search.width - (editor.isLow ? 84 : 42); height: 36
                    model: editor.panel.research_InputField
                    iconName: "search"
                }
                Button { width: 36; height: 36; model: editor.panel.research; iconName: "list" }
                Button {
                    width: 36; height: 36
                    visible: editor.isLow && editor.panel.filters.count > 0
                    iconName: "chevron"
                    iconRotation: editor.showsFilters ? 180 : 0
                    onClicked: editor.showsFilters = !editor.showsFilters
                }
            }
            Grid {
                visible: editor.showsFilters
                columns: 2
                spacing: 6
                Repeater {
                    model: editor.panel.filters
                    Column {
                        id: filter
                        required property QtObject row
                        width: (search.width - 6) / 2
                        Label { visible: filter.row.list.visible; model: filter.row.caption; kind: "small" }
                        Dropdown { width: parent.width; height: 34; model: filter.row.list }
                        CheckBox { width: parent.width; model: filter.row.toggle }
                    }
                }
            }
            Label { visible: editor.showsFilters && text; kind: "small"; model: editor.panel.total }
        }
        Rectangle {
            id: ground
            anchors { top: search.bottom; topMargin: 4; bottom: tools.top; bottomMargin: 8 }
            width: search.width
            radius: Style.round
            color: Style.steelDeep
            border { width: 1; color: Style.steelEdge }
            LongList {
                id: list
                anchors { fill: parent; margins: 3 }
                model: editor.panel.list
                rowHeight: Style.formRow + 4
                delegate: LongListEntry {
                    id: one
                    readonly property bool chosen: row.place === editor.panel.selectedPlace
                    Button {
                        anchors { fill: parent; bottomMargin: 2 }
                        model: one.row.button
                        isQuiet: true
                        chosen: one.chosen
                        contentItem: Item {
                            Picture {
                                id: sign
                                x: 8; anchors.verticalCenter: parent.verticalCenter
                                width: 28; height: 20
                                model: one.row.picture
                                explains: false
                            }
                            Label {
                                anchors {
                                    left: sign.right; leftMargin: 10; right: note.left; rightMargin: 8
                                    verticalCenter: parent.verticalCenter
                                }
                                model: one.row.name
                                color: one.chosen ? Style.ink : Style.chalk
                                wrapMode: Text.NoWrap; elide: Text.ElideRight
                            }
                            Label {
                                id: note
                                anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
                                model: one.row.note
                                kind: "small"
                                color: one.chosen ? Style.ink : Style.chalkDim
                                wrapMode: Text.NoWrap
                            }
                        }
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
        Flow {
            id: tools
            anchors.bottom: parent.bottom
            width: search.width
            spacing: 6
            Repeater {
                id: all
                model: editor.isLow ? null : editor.panel.actions
                Action {
                    required property int index
                    readonly property bool isAlone: index === 0 || (index === all.count - 1 && index % 2 === 1)
                    width: isAlone ? tools.width : (tools.width - 6) / 2; height: 34
                    iconName: isAlone || !editor.isNarrow ? row.icon : ""
                }
            }
        }
        Rule { id: edge; anchors { left: search.right; leftMargin: 12; top: line.bottom; topMargin: 10; bottom: parent.bottom } width: 1 }

        // --- The chosen record
        Label {
            anchors { left: edge.right; right: parent.right; verticalCenter: edge.verticalCenter; margins: 60 }
            model: editor.panel.hint
            color: Style.chalkDim
            horizontalAlignment: Text.AlignHCenter
        }
        Item {
            id: work
            anchors { left: edge.right; leftMargin: 12; right: parent.right; top: edge.top; bottom: parent.bottom }
            visible: !editor.panel.hint.visible

            Flow {
                id: orders
                anchors { left: parent.left; right: sheet.visible ? sheet.left : parent.right; rightMargin: sheet.visible ? 16 : 0 }
                spacing: 6
                Repeater {
                    model: editor.panel.recordActions
                    Action { height: 36 }
                }
            }
            ScrollArea {
                id: form
                anchors { left: parent.left; right: orders.right; top: orders.bottom; topMargin: 10; bottom: parent.bottom }
                contentHeight: parts.height
                Column {
                    id: parts
                    width: form.width - 18
                    Repeater {
                        model: editor.panel.sections
                        Section {
                            id: section
                            required property QtObject row
                            visible: row.caption.visible
                            title: row.caption.text
                            Grid {
                                id: fields
                                visible: section.row.fields.count > 0
                                columns: parts.width > 620 && section.row.fields.count > 1 ? 2 : 1
                                columnSpacing: 14; rowSpacing: 6
                                Repeater {
                                    model: section.row.fields
                                    FormRow {
                                        id: field
                                        required property QtObject row
                                        width: (parts.width - (fields.columns - 1) * fields.columnSpacing) / fields.columns
                                        caption: row.name.text
                                        tip: row.name.tooltip
                                        problem: row.control.problem || ""
                                        isChanged: row.isChanged
                                        onUndone: row.Undo()
                                        ValueControl { anchors.fill: parent; row: field.row }
                                    }
                                }
                            }
                            CheckGrid { visible: section.row.switches.count > 0; model: section.row.switches }
                        }
                    }
                }
            }
            Paper {
                id: sheet
                visible: !editor.isNarrow
                anchors.right: parent.right
                width: 210; height: words.y + words.height + 18
                Item {
                    id: portrait
                    readonly property bool isEmpty: !editor.panel.background.path && !editor.panel.picture.path
                    x: 25; y: isEmpty ? 0 : 20
                    width: 160; height: isEmpty ? 0 : 120
                    readonly property string land: Style.land[editor.panel.season] || ""
                    Icon {
                        anchors.centerIn: parent
                        visible: portrait.land && !portrait.isEmpty
                        name: "hexagon"; size: parent.height; color: portrait.land || Style.paper
                    }
                    Picture { anchors.fill: parent; model: editor.panel.background }
                    Picture { anchors { fill: parent; margins: editor.panel.background.path ? 12 : 0 } model: editor.panel.picture }
                }
                Column {
                    id: words
                    x: 16; y: portrait.y + portrait.height + 12
                    width: parent.width - 32
                    spacing: 4
                    Label {  // two lines for the longest words of the longest language
                        width: parent.width; height: 56
                        horizontalAlignment: Text.AlignHCenter; verticalAlignment: Text.AlignVCenter
                        wrapMode: Text.WordWrap; fontSizeMode: Text.Fit
                        model: editor.panel.title; kind: "heading"; color: Style.ink
                    }
                    Label { width: parent.width; model: editor.panel.facts; color: Style.inkDim; horizontalAlignment: Text.AlignHCenter }
                    Label {
                        width: parent.width
                        visible: text
                        model: editor.panel.pictureHome
                        kind: "small"; color: Style.inkDim
                        horizontalAlignment: Text.AlignHCenter
                        wrapMode: Text.WrapAtWordBoundaryOrAnywhere
                    }
                }
            }
        }
    }
}
