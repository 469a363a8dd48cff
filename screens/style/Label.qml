import QtQuick

// A text: a label's model, or plain words. `kind` is one of Style.sizes.
Text {
    id: label
    property QtObject model
    property string kind: "text"
    property string language
    property bool explains: model && model.tooltip  // has a tooltip of its own
    property int weight: kind === "readout" ? Font.Medium : Font.Normal

    visible: !model || model.visible
    text: model ? model.richText : ""
    textFormat: model ? Text.StyledText : Text.PlainText
    font: kind === "heading" || kind === "title" ? Style.heading(Style.sizes[kind], Font.Bold, language)
                                                 : Style.text(Style.sizes[kind], weight, language)
    color: model && model.color ? model.color : kind === "small" ? Style.chalkDim : Style.chalk
    linkColor: Style.link
    wrapMode: Text.Wrap
    onLinkActivated: link => model.ClickLink(Number(link))

    readonly property bool hovered: explains && hover.hovered
    HoverHandler {
        id: hover
        enabled: label.explains || label.hoveredLink !== ""
        cursorShape: label.hoveredLink !== "" ? Qt.PointingHandCursor : Qt.ArrowCursor
    }
    Loader {
        active: label.explains
        sourceComponent: ModelLink { control: label }
    }
}
