import QtQuick
import "../style"

// The end of a battle: for a moment only the nation's flag and one word, then the results and the battles that can
// follow. Below them stand the statistics, which can also be opened alone during the game.
Item {
    id: end
    required property QtObject panel
    readonly property bool isAlone: true  // Tab leads to nothing below this screen
    readonly property bool hasEnded: panel.victoryDefeat_Text.text
    readonly property bool isLow: height < 560
    readonly property int gap: isLow ? 16 : 28

    component Battle: Button {
        id: battle
        readonly property int wide: end.isLow ? 150 : 236
        width: wide; height: model.picture ? wide * 0.5 + 38 : 46
        chosen: true
        contentItem: Item {
            Rectangle {
                visible: battle.model.picture
                anchors { fill: parent; margins: 4; bottomMargin: 36 }
                color: Style.steelDeep
                Picture { anchors.fill: parent; path: battle.model.picture; fillMode: Image.PreserveAspectCrop }
            }
            Label {
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 4 }
                height: 30
                text: battle.caption
                textFormat: Text.StyledText
                weight: Font.Bold
                color: battle.writing
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
                fontSizeMode: Text.Fit
                minimumPixelSize: 11
                lineHeight: 0.85
            }
        }
    }

    onVisibleChanged: if (visible) appear.restart()
    Component.onCompleted: appear.start()
    ParallelAnimation {
        id: appear
        NumberAnimation { targets: [veil, sheet]; property: "opacity"; from: 0; to: 1; duration: Style.quick; easing.type: Easing.OutCubic }
        NumberAnimation { target: word; property: "scale"; from: 0.6; to: 1; duration: 420; easing.type: Easing.OutBack }
        PauseAnimation { duration: 1000 }
    }

    MapTable { anchors.fill: parent; visible: end.panel.isMapOfNext }
    Veil { id: veil; color: "#a0000000" }
    Paper {
        id: sheet
        readonly property int around: end.isLow ? 16 : 48
        readonly property real whole: head.height + all.height + foot.height + end.gap * (end.hasEnded ? 2.4 : 1.6)
        anchors.centerIn: parent
        width: Math.min(960, parent.width - around)
        height: Math.min(whole, parent.height - around)

        Rectangle {
            id: head
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: 1 }
            height: !end.hasEnded ? 66 : end.isLow ? 60 : 150
            color: end.hasEnded ? Style.steelDeep : "transparent"
            clip: true
            Picture {  // its colours fill the whole width
                anchors.fill: parent
                visible: end.hasEnded
                path: end.panel.flag.path
                explains: false
                fillMode: Image.PreserveAspectCrop
                opacity: end.panel.isVictory ? 0.34 : 0.12
            }
            Row {
                anchors.centerIn: parent
                visible: end.hasEnded
                spacing: end.isLow ? 18 : 32
                Picture {
                    anchors.verticalCenter: parent.verticalCenter
                    height: end.isLow ? 40 : 92
                    model: end.panel.flag
                    opacity: end.panel.isVictory ? 1 : 0.6
                }
                Text {
                    id: word
                    anchors.verticalCenter: parent.verticalCenter
                    text: end.panel.victoryDefeat_Text.text
                    textFormat: Text.PlainText
                    font: Style.heading(end.isLow ? 36 : 76)
                    color: end.panel.isVictory ? "#ffe9b0" : "#d9c9bd"
                    style: Text.Raised
                    styleColor: "#c0000000"
                }
            }
            Rectangle {
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
                height: 3
                visible: end.hasEnded
                color: Style.brass
            }
            Label { visible: !end.hasEnded; x: end.gap; y: 16; text: qsTr("txt-statistics"); kind: "title"; color: Style.ink }
        }
        ScrollArea {
            anchors {
                left: parent.left; leftMargin: end.gap
                right: parent.right; rightMargin: 6
                top: head.bottom; topMargin: end.hasEnded ? end.gap * 0.7 : 0
                bottom: foot.top; bottomMargin: end.gap / 2
            }
            contentHeight: all.height
            Column {
                id: all
                width: parent.width - end.gap + 6
                spacing: end.isLow ? 12 : 18
                Column {
                    visible: end.hasEnded
                    width: parent.width
                    spacing: 4
                    Label {
                        anchors.horizontalCenter: parent.horizontalCenter
                        width: evenWidth(Math.min(parent.width, 700))
                        visible: text
                        model: end.panel.endOfScenario_Text
                        kind: end.isLow ? "small" : "text"
                        color: Style.ink
                        lineHeight: 1.15
                        horizontalAlignment: Text.AlignHCenter
                    }
                    Label {
                        width: parent.width
                        visible: text
                        model: end.panel.timePlayed_Text
                        kind: "small"; color: Style.inkDim
                        horizontalAlignment: Text.AlignHCenter
                    }
                }
                Row {
                    id: outcome
                    anchors.horizontalCenter: parent.horizontalCenter
                    visible: end.panel.rank.text || next.width > 0
                    spacing: end.gap
                    Column {
                        visible: end.panel.rank.text
                        width: Math.min(340, all.width - (next.width ? next.width + outcome.spacing : 0))
                        spacing: 6
                        Label { model: end.panel.rank; width: parent.width; kind: "heading"; color: Style.ink }
                        Progress { model: end.panel.experience; width: parent.width; height: 14; tone: Style.brassHigh }
                        Label { model: end.panel.nextRank; width: parent.width; kind: "small"; color: Style.inkDim }
                        Label { model: end.panel.award_Text; width: parent.width; kind: "small"; color: Style.ink; lineHeight: 1.05 }
                    }
                    Column {
                        spacing: 6
                        Label {
                            visible: next.width > 0
                            text: qsTr("txt-next battle")
                            kind: "heading"; color: Style.ink
                        }
                        Row {
                            id: next
                            spacing: 14
                            Battle { model: end.panel.nextScenarioChoice1_Button }
                            Battle { model: end.panel.nextScenarioChoice2_Button }
                            Battle { model: end.panel.nextFirstBattle }
                        }
                    }
                }
                NationTable { width: parent.width; height: implicitHeight; high: 26; model: end.panel.statistics }
            }
        }
        Row {
            id: foot
            readonly property int high: end.isLow ? 40 : 46
            height: end.hasEnded ? high : 0
            anchors { right: parent.right; bottom: parent.bottom; rightMargin: end.gap; bottomMargin: end.isLow ? 12 : 18 }
            spacing: end.isLow ? 8 : 12
            Button { visible: end.hasEnded; model: end.panel.charts; iconName: "chart"; height: foot.high }
            Button { model: end.panel.continue_Button; height: foot.high }
            Button { model: end.panel.mainMenu_Button; height: foot.high }
        }
        Button {
            anchors { right: parent.right; top: parent.top; rightMargin: 62; topMargin: 13 }
            visible: !end.hasEnded
            model: end.panel.charts
            iconName: "chart"
        }
        Button {
            anchors { right: parent.right; top: parent.top; margins: 14 }
            width: 36; height: 36
            model: end.panel.closeEndOfGameMenu_button
            iconName: "close"
        }
    }
    // The battle may end while the player still clicks on the map: such a click must not choose the next battle.
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; visible: end.hasEnded && appear.running }
}
