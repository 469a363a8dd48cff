#include "battle/unit_go.h"

#include "battle/sprites.h"
#include "battle/tile_go.h"
#include "core/session.h"
#include "units/unit.h"

void UnitGO::SetSprite() {
    background = Utils::GetUnitBackground(*unit);
    sprite = Utils::GetUnitSprite(*unit);
    heroBadge = Utils::GetHeroIconSprite(*unit);
    politicalBadge = Utils::GetPoliticalSprite(*unit);
    UpdateCounter();
}

void UnitGO::UpdateCounter() {
    color = Qt::white;
}

bool UnitGO::IsCounterShown() const {
    if (!tileGO || tileGO->isInFogOfWar) return false;
    if (!tileGO->airUnitGO || !tileGO->groundUnitGO) return true;
    return (tileGO->airUnitGO == this) == Session::now().showAirUnit;
}
