import QtQuick
import "../style"

Item {
    id: stats
    required property QtObject panel
    anchors { leftMargin: Desk.lessonsEdge; bottomMargin: Desk.lessonsFoot }

    Veil { color: "#70000000"; above: Style.topBar + 1; isBesideLessons: true }
    Paper {
        anchors.centerIn: parent
        width: Math.min(720, parent.width - 40)
        height: Math.min(520, parent.height - 40, Math.max(280, lines.y + lines.contentHeight + 64))
        Column {
            anchors { fill: parent; margins: 28 }
            spacing: 12
            Row {
                spacing: 14
                Picture { anchors.verticalCenter: parent.verticalCenter; model: stats.panel.flagImage; height: 30 }
                Label { model: stats.panel.unitName_text; kind: "title"; color: Style.ink }
            }
            Row {
                spacing: 24
                Label { model: stats.panel.level_text; color: Style.ink; weight: Font.Bold }
                Label { model: stats.panel.XP_text; color: Style.ink; weight: Font.Bold }
            }
            Rectangle {
                width: parent.width; height: 52; radius: 3; color: Style.steel
                Row {
                    anchors.centerIn: parent
                    spacing: 18
                    Repeater {
                        model: stats.panel.kills
                        Row {
                            required property QtObject row
                            spacing: 6
                            Picture { anchors.verticalCenter: parent.verticalCenter; model: parent.row.icon; height: 26 }
                            Label { anchors.verticalCenter: parent.verticalCenter; model: parent.row.number; weight: Font.Bold }
                        }
                    }
                }
            }
            ListView {
                id: lines
                width: parent.width; height: parent.height - y - 4
                clip: true
                spacing: 6
                model: stats.panel.history
                delegate: Label { required property QtObject row; model: row.text; width: ListView.view.width; color: Style.ink }
            }
        }
        Column {
            anchors { right: parent.right; rightMargin: 72; top: parent.top; topMargin: 20 }
            spacing: 7
            HeroPicture {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 54; height: 54
                picture: stats.panel.hero_image
                bonuses: stats.panel.heroBonuses
            }
            Label { model: stats.panel.heroName_text; kind: "small"; color: Style.ink; weight: Font.Bold }
        }
        Button {
            anchors { right: parent.right; top: parent.top; margins: 14 }
            width: 36; height: 36
            model: stats.panel.close
            iconName: "close"
        }
    }
}
