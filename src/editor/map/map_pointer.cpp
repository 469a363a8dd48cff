/*
 * Sorts mouse presses and keys over one hex into calls to the functions of placement.h.
 */
#include "editor/map/map_pointer.h"

#include "core/session.h"
#include "editor/map/map_editor.h"
#include "editor/map/placement.h"
#include "host/controls/text_field.h"
#include "host/input.h"

static void PointAtHex(TileGO& hex) {
    if (Session::now().isUIOpen || Pointer::IsOverInterface()) return;
    // A held tool blocks only the left click; the right one still works.
    if (Input::WasPressed(KeyCode::Mouse0) && !MapEditorGO::HoldsTool()) PerformClick(hex);
    if (Input::WasPressed(KeyCode::Mouse1)) RightClickOnTile(hex);
    if (!TextField::IsTyping() && !Input::IsHeld(KeyCode::LeftControl)) PressUnitKeys(hex);
}

PointerDeeds MapPointerDeeds() {
    return {.overHex = PointAtHex};
}
