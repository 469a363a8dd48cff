import QtQuick
import QtQuick.Templates as T

// A line for each series, which has a name, a color and points. `names` tells how a place on the horizontal axis is written. The list
// beside the chart names the lines, the highest first, with their values at the pointer. Each line has a mark and dashes of its own, and
// the one under the pointer stands out.
Item {
    id: chart
    property var series: []
    property var names: ({})
    property string nothing  // the text that is shown while there are no lines
    readonly property var places: Object.keys(names).map(Number).sort((a, b) => a - b)
    readonly property real from: places.length ? places[0] : 0
    readonly property real to: places.length ? Math.max(places[places.length - 1], from + 1) : 1
    readonly property real most: Math.max(1, ...series.map(one => Math.max(0, ...one.points.map(p => p.y))))
    readonly property real step: stepFor(most)
    readonly property real least: Math.min(0, ...series.map(one => Math.min(0, ...one.points.map(p => p.y))))
    readonly property real lowest: Math.floor(least / step) * step
    readonly property real highest: Math.max(step, Math.ceil(most / step) * step)
    property int place: places.length ? places[places.length - 1] : 0  // where the values are read
    property int chosen: -1  // the series that stands out
    readonly property var ranked: series
        .map((one, index) => ({ index: index, name: one.name, color: one.color, value: valueAt(one, place) }))
        .sort((a, b) => (b.value ?? -1e18) - (a.value ?? -1e18))

    function stepFor(most) {  // 1, 2 or 5 and zeros, for about five horizontal lines
        const rough = most / 5, power = Math.pow(10, Math.floor(Math.log10(rough)))
        return Math.max(1, (rough / power > 5 ? 10 : rough / power > 2 ? 5 : rough / power > 1 ? 2 : 1) * power)
    }
    function valueAt(one, x) {
        const point = one.points.find(p => p.x === x)
        return point ? point.y : undefined
    }
    function written(value) { return value === undefined ? "–" : value.toLocaleString(Qt.locale("C"), "f", 0) }

    onPlacesChanged: place = places.length ? places[places.length - 1] : 0

    function trace(context, points) {
        points.forEach(([x, y], i) => i ? context.lineTo(x, y) : context.moveTo(x, y))
    }
    function mark(context, kind, x, y, size) {
        const r = size / 2
        context.beginPath()
        if (kind === 0) context.arc(x, y, r, 0, 2 * Math.PI)
        else if (kind === 1) context.rect(x - r * 0.9, y - r * 0.9, r * 1.8, r * 1.8)
        else {
            const corners = kind === 2 ? [[0, -1.2], [1.1, 0.8], [-1.1, 0.8]] : kind === 3 ? [[0, 1.2], [1.1, -0.8], [-1.1, -0.8]]
                                                                              : [[0, -1.3], [1.1, 0], [0, 1.3], [-1.1, 0]]
            trace(context, corners.map(([right, down]) => [x + right * r, y + down * r]))
        }
        context.closePath()
        context.fill()
        context.stroke()
    }
    function dashes(index) { return [[], [7, 3], [2, 2.5], [9, 3, 2, 3]][Math.floor(index / 5) % 4] }

    Item {
        id: plot
        anchors {
            left: parent.left; leftMargin: Math.min(76, chart.width * 0.15)
            right: legend.left; rightMargin: Math.min(26, chart.width * 0.05)
            top: parent.top; topMargin: 10; bottom: parent.bottom; bottomMargin: 34
        }

        function px(x) { return (x - chart.from) / (chart.to - chart.from) * width }
        function py(y) { return height - (y - chart.lowest) / (chart.highest - chart.lowest) * height }

        Label {
            anchors.centerIn: parent
            width: parent.width
            visible: !chart.places.length
            text: chart.nothing
            color: Style.inkDim
            horizontalAlignment: Text.AlignHCenter
        }
        Repeater {  // the values of the horizontal lines
            model: Math.round((chart.highest - chart.lowest) / chart.step) + 1
            Item {
                required property int index
                readonly property real value: chart.lowest + index * chart.step
                y: plot.py(value)
                width: plot.width
                Rule { width: parent.width; color: Style.ink; opacity: parent.value === 0 ? 0.7 : 0.14 }
                Label {
                    anchors { right: parent.left; rightMargin: 10; verticalCenter: parent.top }
                    text: chart.written(parent.value)
                    kind: "small"; color: Style.inkDim
                }
            }
        }
        Repeater {  // the dates
            model: {
                const room = Math.max(1, Math.floor(plot.width / 170)), each = Math.max(1, Math.ceil(chart.places.length / room))
                return chart.places.filter((_, i) => i % each === 0)
            }
            Item {
                required property var modelData
                x: plot.px(modelData); y: plot.height
                Rule { width: 1; height: 6; color: Style.ink; opacity: 0.5 }
                Label {
                    x: Math.max(-parent.x - 20, Math.min(-width / 2, plot.width - parent.x - width + 20)); y: 9
                    text: chart.names[parent.modelData]
                    kind: "small"
                    color: Style.inkDim
                    wrapMode: Text.NoWrap
                }
            }
        }
        Rule { x: plot.px(chart.place); width: 1; height: parent.height; color: Style.ink; opacity: 0.5 }
        Canvas {
            id: canvas
            readonly property var shown: [chart.series, chart.chosen, chart.place, width, height]
            anchors { fill: parent; margins: -8 }
            onShownChanged: requestPaint()
            onPaint: {
                const context = getContext("2d")
                context.reset()
                context.translate(8, 8)
                context.lineJoin = "round"
                const order = chart.series.map((_, i) => i).filter(i => i !== chart.chosen)
                if (chart.chosen >= 0) order.push(chart.chosen)
                for (const i of order) {
                    const one = chart.series[i], isChosen = i === chart.chosen
                    if (!one.points.length) continue
                    const at = one.points.map(p => [plot.px(p.x), plot.py(p.y)])
                    context.globalAlpha = chart.chosen < 0 || isChosen ? 1 : 0.25
                    if (isChosen) {
                        context.globalAlpha = 0.25
                        context.fillStyle = one.color
                        context.beginPath()
                        chart.trace(context, at)
                        context.lineTo(at[at.length - 1][0], plot.py(0))
                        context.lineTo(at[0][0], plot.py(0))
                        context.fill()
                        context.globalAlpha = 1
                    }
                    context.strokeStyle = one.color
                    context.lineWidth = isChosen ? 4 : 2.57
                    context.setLineDash(chart.dashes(i))
                    context.beginPath()
                    chart.trace(context, at)
                    context.stroke()
                    context.setLineDash([])
                    context.fillStyle = one.color
                    context.strokeStyle = "#2a251e"
                    context.lineWidth = 1
                    // Marks keep a distance: they tell the lines apart, not the rounds.
                    const gap = Math.max(1, Math.ceil(at.length / Math.max(1, plot.width / 60)))
                    at.filter((_, k) => k % gap === 0 || k === at.length - 1)
                        .forEach(([x, y]) => chart.mark(context, i % 5, x, y, isChosen ? 11 : 8))
                }
            }
        }
        MouseArea {
            anchors { fill: parent; margins: -8 }
            hoverEnabled: true
            onPositionChanged: mouse => {
                const x = mouse.x - 8, y = mouse.y - 8
                const away = place => Math.abs(plot.px(place) - x)
                chart.place = chart.places.reduce((best, one) => away(one) < away(best) ? one : best, chart.place)
                let near = 24, found = -1
                chart.series.forEach((one, i) => {
                    const value = chart.valueAt(one, chart.place), far = value === undefined ? near : Math.abs(plot.py(value) - y)
                    if (far < near) { near = far; found = i }
                })
                chart.chosen = found
            }
            onExited: chart.chosen = -1
        }
    }
    Item {
        id: legend
        anchors { right: parent.right; top: parent.top; bottom: parent.bottom }
        width: Math.min(236, chart.width * 0.42)
        Label { id: when; text: chart.names[chart.place] ?? ""; color: Style.ink; weight: Font.Bold }
        ListView {
            anchors { left: parent.left; right: parent.right; top: when.bottom; bottom: parent.bottom; topMargin: 6 }
            clip: true
            boundsBehavior: Flickable.StopAtBounds
            model: chart.ranked
            T.ScrollBar.vertical: ScrollBar {}
            delegate: Rectangle {
                id: entry
                required property var modelData
                width: ListView.view.width - 10; height: 25
                radius: 2
                color: modelData.index === chart.chosen ? "#30000000" : "transparent"
                Canvas {
                    id: swatch
                    width: 34; height: parent.height
                    onPaint: {
                        const context = getContext("2d"), y = height / 2
                        context.reset()
                        context.strokeStyle = context.fillStyle = entry.modelData.color
                        context.lineWidth = 2.57
                        context.setLineDash(chart.dashes(entry.modelData.index))
                        context.beginPath()
                        context.moveTo(2, y)
                        context.lineTo(32, y)
                        context.stroke()
                        context.setLineDash([])
                        context.strokeStyle = "#2a251e"
                        context.lineWidth = 1
                        chart.mark(context, entry.modelData.index % 5, 17, y, 9)
                    }
                }
                Label {
                    anchors { left: swatch.right; leftMargin: 6; right: value.left; rightMargin: 4; verticalCenter: parent.verticalCenter }
                    text: entry.modelData.name
                    kind: "small"
                    color: Style.ink
                    elide: Text.ElideRight
                    wrapMode: Text.NoWrap
                }
                Label {
                    id: value
                    anchors { right: parent.right; rightMargin: 6; verticalCenter: parent.verticalCenter }
                    text: chart.written(entry.modelData.value)
                    kind: "small"; weight: Font.Bold; color: Style.ink
                }
                MouseArea {
                    anchors.fill: parent
                    hoverEnabled: true
                    onEntered: chart.chosen = entry.modelData.index
                    onExited: chart.chosen = -1
                }
            }
        }
    }
}
