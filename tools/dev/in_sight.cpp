/*
 * Judges from the tree of objects alone: Holds climbs from a control to the nearest Component,
 * whose shown() decides, unless a hidden control or an unused list row lies in between.
 */
#include "in_sight.h"

#include "host/component.h"
#include "host/controls/controls.h"
#include "host/controls/long_list.h"
#include "menus/loading_screen.h"

bool InSight::IsAllCovered() {
    return LoadingScreen::instance && LoadingScreen::instance->shown();
}

bool InSight::Holds(const QObject& control) {
    const QObject* above = control.parent();
    for (; above && !qobject_cast<const Component*>(above); above = above->parent()) {
        const auto* outer = qobject_cast<const Control*>(above);
        if (outer && !outer->visible()) return false;
        const auto* entry = qobject_cast<const LongListRow*>(above);
        if (entry && entry->place() < 0) return false;
        // A row that has been taken out lives on for a moment.
        const auto* rows = qobject_cast<const RowsModel*>(above->parent());
        if (rows && rows->IndexOf(*above) < 0) return false;
    }
    // Without any Component above, the climb ends at null and the control counts as unseen.
    return above && static_cast<const Component*>(above)->shown();
}
