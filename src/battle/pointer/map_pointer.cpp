#include "battle/pointer/map_pointer.h"

#include "battle/map_go.h"
#include "board/counter_look.h"
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "host/clock.h"
#include "host/input.h"
#include "host/scenes.h"
#include "ports/map_camera.h"

static const InScene<MapPointer> kInScene({Scene::Game}, {.creation = 5, .frame = -5});

void MapPointer::OnCreate() {
    LeftClickTime = 0;
    listener_ = Pointer::onFindTargets += [](QPointF pixel, std::vector<PointerTarget*>& found) {
        const Map* map = GameData::Instance().map.get();
        if (!map || !MapGO::instance) return;
        const QPoint place = HexLayout::HexAt(MapCamera::PlaceAt(pixel));
        const Tile* tile = map->FindTile(place.x(), place.y());
        if (!tile || !tile->tileGO) return;
        // A counter covers its hex: both hear the pointer.
        for (UnitGO* unitGO : {tile->tileGO->airUnitGO, tile->tileGO->groundUnitGO}) {
            if (unitGO && unitGO->IsCounterShown() && !unitGO->look().isHidden) found.push_back(unitGO);
        }
        found.push_back(tile->tileGO);
    };
}

void MapPointer::OnFrame() {
    if (Input::WasPressed(KeyCode::Mouse0)) {
        LeftClickTime = 0;
    } else if (Input::IsHeld(KeyCode::Mouse0)) {
        LeftClickTime += Clock::RealFrameTime();
    }
}

void MapPointer::OnDestroy() {
    Pointer::onFindTargets.Remove(listener_);
}

bool MapPointer::IsClickAccepted() {
    return !PlayerSettings::Instance().MoveCameraWithLeftClick || LeftClickTime < 0.2f;
}
