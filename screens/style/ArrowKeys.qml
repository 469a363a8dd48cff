import QtQuick

// The controls inside can be walked through with the arrow keys: the keyboard goes to the nearest control in that direction.
KeyboardScope {
    id: area
    property QtObject start  // the model of the control to which the first press leads; without it that is the chosen one
    property int around: 12  // pixels above and below the control that stay in sight where the page scrolls

    function place(item) { return item.mapToItem(area, 0, 0, item.width, item.height) }
    function holds(outer, item) {
        while (item && item !== outer) item = item.parent
        return item === outer
    }
    function collect(item, found) {
        for (let i = 0; i < item.children.length; ++i) {
            const child = item.children[i]
            if (!child.visible || !child.enabled) continue
            if (child.activeFocusOnTab && child.contentY === undefined) found.push(child)
            else collect(child, found)
        }
        return found
    }
    function nearest(controls, from, x, y) {
        let best = null, least = Infinity
        for (const one of controls) {
            const at = place(one)
            const right = at.x + at.width / 2 - from.x - from.width / 2, down = at.y + at.height / 2 - from.y - from.height / 2
            const ahead = right * x + down * y
            const aside = Math.abs(right * y) + Math.abs(down * x)
            const gap = Math.max(0, aside - (y ? from.width + at.width : from.height + at.height) / 2)
            const way = ahead + 3 * gap + 0.2 * aside
            if (ahead > 4 && gap < 3 * ahead && way < least) {
                least = way
                best = one
            }
        }
        return best
    }
    function show(item) {  // scrolls the areas around the control
        for (let outer = item.parent; outer && outer !== area; outer = outer.parent) {
            if (outer.contentY === undefined || outer.contentItem === undefined) continue
            const at = item.mapToItem(outer.contentItem, 0, 0)
            const scrolled = (seen, first, whole, room, from, size) => {
                const place = Math.max(Math.min(seen, from - around), from + size - room + around)
                return Math.max(first, Math.min(first + whole - room, place))
            }
            outer.contentY = scrolled(outer.contentY, outer.originY, outer.contentHeight, outer.height, at.y, item.height)
            outer.contentX = scrolled(outer.contentX, outer.originX, outer.contentWidth, outer.width, at.x, item.width)
        }
    }
    function walk(x, y) {
        const all = collect(area, [])
        const from = all.find(one => holds(one, now))
        const next = from ? nearest(all, place(from), x, y)
                          : all.find(one => start && one.model === start) || all.find(one => one.chosen) || all[0]
        if (next) next.forceActiveFocus(Qt.TabFocusReason)
    }

    onNowChanged: if (now !== area && holds(area, now)) show(now)
    function whoHadIt() {  // the item that had the keyboard: an area, such as the menu under this panel, or a control
        let outer = now
        while (outer && outer.around === undefined) outer = outer.parent
        return outer || now
    }
    Keys.onLeftPressed: walk(-1, 0)
    Keys.onRightPressed: walk(1, 0)
    Keys.onUpPressed: walk(0, -1)
    Keys.onDownPressed: walk(0, 1)
}
