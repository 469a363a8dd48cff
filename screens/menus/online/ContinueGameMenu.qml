SessionListMenu {
    hint: panel.sessions.count > 0 ? qsTr("txt-choose online game") : qsTr("txt-pbem description")
    columns: [
        { title: qsTr("txt-map name"), label: "scenario_text", share: 3 },
        { title: qsTr("txt-turn"), label: "turn_text", share: 0.8 },
        { title: qsTr("txt-active player"), label: "activePlayerUsername_text", share: 1.8 },
        { title: qsTr("txt-players"), label: "playerCount_text", share: 1 },
        { title: qsTr("txt-host player"), label: "hostUsername_text", share: 1.7 },
        { title: qsTr("txt-creation date"), label: "createdAt_text", share: 2, spare: true },
        { title: qsTr("txt-last updated"), label: "updatedAt_text", share: 2 }
    ]
}
