/*
 * Times how long the left button is held, so that the end of a camera drag isn't taken for a
 * click.
 */
#include "battle/pointer/map_pointer.h"

#include "core/settings/player_settings.h"
#include "host/clock.h"
#include "host/input.h"
#include "host/scenes.h"

static const InScene<MapPointer> kMapPointerInScene({Scene::Game}, {.creation = Creation::OnTheMap,
                                                                    .frame = FrameStep::Pointer});

void MapPointer::OnCreate() {
    LeftClickTime = 0;
    hasSetWaypoint = false;
}

// In the frame of the release no branch touches the time, because that is when the click is
// judged.
void MapPointer::OnFrame() {
    if (Input::WasPressed(KeyCode::Mouse0)) {
        LeftClickTime = 0;
    } else if (Input::IsHeld(KeyCode::Mouse0)) {
        LeftClickTime += Clock::RealFrameTime();
    } else if (!Input::WasReleased(KeyCode::Mouse0)) {
        LeftClickTime = 0;  // other buttons click too
    }
}

bool MapPointer::IsClickAccepted() {
    return !PlayerSettings::Instance().MoveCameraWithLeftClick || LeftClickTime < 0.2f;
}
