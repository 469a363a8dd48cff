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
    text: !model ? "" : /<|&(?!nbsp;)/.test(model.richText) ? model.richText : model.richText.replace(/&nbsp;/g, "\u00a0")
    textFormat: model && /[<&]/.test(text) ? Text.StyledText : Text.PlainText  // styled text takes the pointer, plain text doesn't
    font: kind === "heading" || kind === "title" ? Style.heading(Style.sizes[kind], Font.Bold, language)
                                                 : Style.text(Style.sizes[kind], weight, language)
    color: model && Style.tones[model.tone] || (kind === "small" ? Style.chalkDim : Style.chalk)
    linkColor: Style.link
    // In a row, where a long text can't wrap, it becomes smaller.
    fontSizeMode: elide === Text.ElideRight && wrapMode === Text.NoWrap ? Text.HorizontalFit : Text.FixedSize
    minimumPixelSize: 11
    wrapMode: Text.Wrap
    onLinkActivated: link => model.ClickLink(Number(link))

    // The width for centred lines of like length: a last word seldom stands alone.
    function evenWidth(room) {
        const lines = Math.max(1, Math.ceil(implicitWidth / room))
        return Math.min(room, implicitWidth / lines + 64)
    }

    readonly property bool hovered: explains && feeler.hovered
    Feeler {
        id: feeler
        active: label.explains || label.text.includes("<a ")
        cursor: active && label.hoveredLink !== "" ? Qt.PointingHandCursor : Qt.ArrowCursor
    }
    Loader {
        active: label.explains
        sourceComponent: ModelLink { control: label }
    }
}
