SessionListMenu {
    columns: [
        { title: qsTr("txt-map name"), label: "scenario_text", share: 3 },
        { title: qsTr("txt-description"), label: "description_text", share: 3 },
        { title: qsTr("txt-players"), label: "playerCount_text", share: 1 },
        { title: qsTr("txt-host player"), label: "hostUsername_text", share: 1.7 },
        { title: qsTr("txt-mods"), label: "mods_text", share: 0.9 },
        { title: qsTr("txt-creation date"), label: "createdAt_text", share: 2 }
    ]
}
