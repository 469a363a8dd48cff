import QtQuick

// What stands inside can be walked through with the arrow keys: the keyboard goes to the nearest control that way.
FocusScope {
    id: area
    property QtObject start  // the model of the control where the first press leads

    function place(item) { return item.mapToItem(area, item.width / 2, item.height / 2) }
    function collect(item, found) {
        for (let i = 0; i < item.children.length; ++i) {
            const child = item.children[i]
            if (!child.visible || !child.enabled) continue
            if (child.focusPolicy & Qt.TabFocus) found.push(child)
            else collect(child, found)
        }
        return found
    }
    function nearest(from, x, y) {
        let best = null, least = Infinity
        for (const one of collect(area, [])) {
            const at = place(one)
            const ahead = (at.x - from.x) * x + (at.y - from.y) * y
            const aside = Math.abs((at.x - from.x) * y) + Math.abs((at.y - from.y) * x)
            if (ahead > 4 && ahead + 3 * aside < least) {
                least = ahead + 3 * aside
                best = one
            }
        }
        return best
    }
    function show(item) {  // scrolled areas follow
        for (let outer = item.parent; outer && outer !== area; outer = outer.parent) {
            if (outer.contentY === undefined || outer.contentItem === undefined) continue
            const at = item.mapToItem(outer.contentItem, 0, 0)
            const inside = (now, from, size, room) => Math.max(Math.min(now, from - 12), from + size - room + 12)
            if (outer.contentHeight > outer.height) outer.contentY = Math.max(0, Math.min(outer.contentHeight - outer.height, inside(outer.contentY, at.y, item.height, outer.height)))
            if (outer.contentWidth > outer.width) outer.contentX = Math.max(0, Math.min(outer.contentWidth - outer.width, inside(outer.contentX, at.x, item.width, outer.width)))
        }
    }
    function walk(x, y) {
        const now = Window.activeFocusItem
        const isInside = now && now !== area && now.focusPolicy !== undefined
        const first = () => { const all = collect(area, []); return all.find(one => start && one.model === start) || all[0] }
        const next = isInside ? nearest(place(now), x, y) : first()
        if (!next) return
        next.forceActiveFocus(Qt.TabFocusReason)
        show(next)
    }

    onVisibleChanged: if (visible) forceActiveFocus()
    Component.onCompleted: Qt.callLater(area.forceActiveFocus)  // now it stands in no window yet
    Keys.onLeftPressed: walk(-1, 0)
    Keys.onRightPressed: walk(1, 0)
    Keys.onUpPressed: walk(0, -1)
    Keys.onDownPressed: walk(0, 1)
}
