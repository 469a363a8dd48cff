// A capture runs step by step. Events in between may end nations and units, so what the steps share is kept
// alive or asked anew.
#include "battle/moves/capture.h"

#include "battle/combat/death.h"
#include "battle/experience.h"
#include "battle/nation/headquarters.h"
#include "battle/nation/holdings.h"
#include "battle/sight/fog_of_war.h"
#include "battle/town_owners.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/deed.h"
#include "battle/victory.h"
#include "board/board.h"
#include "board/floating_texts.h"
#include "calls/shared_dice.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "i18n/translate.h"

namespace {

struct Capture {
    UnitGO& unitGO;
    std::shared_ptr<Unit> unit;
    Tile& tile;
    TileGO& hex;
    Player& taker;
    Player& loser;
    bool isAwarded = false;  // an event has said who gets the town
};

bool CanCapture(const Unit& unit, const Tile& tile) {
    if (!tile.Capturable || !tile.IsVictoryPoint) return false;
    if (unit.IsTrain || unit.IsOnBoat || unit.FilterType == UnitFilters::Building ||
        unit.Type == UnitTypes::Plane) {
        return false;
    }
    if ((unit.IsSupplyShip || unit.IsConvoy) && unit.HardDamage == 0) return false;
    return unit.OwnerPlayer && unit.OwnerPlayer->IsAtWarWith(tile.ownerPlayer);
}

void TellLoser(Capture& capture) {
    Notification::Add({.Type = NotificationTypes::VP_LOST,
                       .OwnerName = capture.loser.Name,
                       .Description = QString("%1:%2").arg(capture.tile.PosX).arg(capture.tile.PosY),
                       .IsImportant = true},
                      capture.hex.position());  // the taker's counter may still be on its way there
    TellFriendsOfLoss(capture.tile, capture.loser, capture.taker);
}

void RewardTaker(Capture& capture) {
    capture.unitGO.canUndo = false;
    ++capture.taker.NumberOfVPEverConquered;
    GainExperience(*capture.unit, 3);
    const int32_t points = capture.tile.PrimaryObjective ? 3 : capture.tile.SecondaryObjective ? 2 : 1;
    const Peers::Scope scope(Peers::Doing::EachByItself);  // peers count them as they repeat the capture
    AddHQPoints(capture.taker, points);
}

void WriteHistory(Capture& capture) {
    const Tile& tile = capture.tile;
    const QString place = !tile.CityName.isEmpty()  ? tile.CityName
                          : tile.isNavalConvoyRoute ? QString("Naval Convoy Route")
                                                    : tile.Type.text();
    capture.unit->AddToHistory("history-captured vp", {}, place);
}

void Tell(const Capture& capture, const QString& text, double height, QColor color) {
    if (!capture.hex.isInFogOfWar()) ShowWord(text, capture.hex.position() + QPointF(0, height), color);
}

// The taker finds money in the town, unless a loser with the policy of scorched earth burns the place.
void PayOrBurn(Capture& capture) {
    Tile& tile = capture.tile;
    if (tile.enumType != TileTypes::SEA && capture.loser.HasPolicy(Policies::Type::Scorched_earth)) {
        tile.NumberOfTurnsAtLowProd = 3;
        Tell(capture, Translate("action-scorched earth"), 5, {});
        capture.hex.SetSmoke();
    } else if (tile.NumberOfTurnsSinceVPGotCaptured >= tile.GetMinimumOccupancyForWork()) {
        const Peers::Scope scope(Peers::Doing::EachByItself);
        AddMoney(capture.taker, tile.MoneyReward);
        if (tile.MoneyReward != 0)
            Tell(capture, "+" + QString::number(tile.MoneyReward), 3, QColor::fromRgbF(0.2f, 0.6f, 0.2f));
    }
    tile.NumberOfTurnsSinceVPGotCaptured = 0;
}

int MoraleChange(const Capture& capture, const Player& owner) {
    if (&owner == &capture.taker) return 5;
    if (&owner == &capture.loser) return -5;
    if (owner.IsAlliedWith(&capture.taker)) return 2;
    return owner.IsAlliedWith(&capture.loser) ? -2 : 0;
}

void SpreadTheWord(Capture& capture) {
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(capture.tile, 5)) {
        for (Unit* unit : {tile->AirUnit.get(), tile->GroundUnit.get()}) {
            if (!unit || !unit->OwnerPlayer) continue;
            unit->AddMorale(MoraleChange(capture, *unit->OwnerPlayer));
            Touched::Note(*unit);
            if (unit->unitGO) unit->unitGO->UpdateCounter();
        }
    }
}

void RunEvents(Capture& capture) {
    const TownAtStake town(capture.tile);
    GameData::Instance().map->EventTriggerVPLoss(capture.tile, &capture.taker, &capture.loser);
    capture.isAwarded = town.isAwarded();
}

// A town that an ally of the taker held when the scenario began goes back to that ally. "Neutral" stands for
// towns that were nobody's. A nation that has capitulated is called "Neutral", too, but gets none of them.
void ChangeOwner(Capture& capture) {
    Tile& tile = capture.tile;
    if (capture.isAwarded || !tile.IsVictoryPoint) return;  // an event may have struck it off the map
    const bool hadOwner = !tile.OriginalCountryOwner.isEmpty() && tile.OriginalCountryOwner != "Neutral";
    Player* home =
        hadOwner ? GameData::Instance().TryFindPlayerByCountry(tile.OriginalCountryOwner) : nullptr;
    Player* owner = home && home->IsAlliedWith(&capture.taker) ? home : &capture.taker;
    tile.ownerPlayer = tile.terrainOwner = owner;
    tile.OwnerName = owner->Name;
}

// When the loss of this town has made a nation capitulate, the news of that gives peers a wrong owner for it:
// ChangeOwner came afterwards. So they are told who has it now.
void TellNewOwner(Capture& capture) {
    if (!Peers::Scope::isHeard() || !Peers::EventsNews::AreAny()) return;
    const Peers::Scope scope(Peers::Doing::MasterDecides);
    Peers::Tell(Calls::SyncTile{capture.tile.GetCoord(), Calls::Lend(capture.tile)});
}

void ShowNewOwner(Capture& capture) {
    capture.hex.SetVPFlag();
    if (capture.tile.PrimaryObjective) RecountCapturedMajorVPs();
    KeepBooks();
}

void TellPeers(Capture& capture) {
    Peers::Tell(Calls::CaptureVP{capture.unit, capture.tile.PosX, capture.tile.PosY});
}

void BringDownBalloon(Capture& capture) {
    const Unit* balloon = capture.tile.AirUnit.get();
    if (!balloon || !balloon->unitGO || balloon->MaxMP != 0 ||
        !balloon->GetNameToLower().contains("balloon")) {
        return;
    }
    if (!capture.taker.IsAlliedWith(balloon->OwnerPlayer)) DestroyUnit(*balloon->unitGO, false);
}

void RedrawLand(Capture&) {
    ProcessFogOfWar(true);
    Board::instance->DrawBordersOnMap();
    CheckIfEndOfScenario();
    const Player* current = Turn::now().currPlayer;
    if (current && current->IsComputer) ComputersTurn::now().needToRefreshEnemyVPs = true;
}

constexpr void (*kStepsOfCapture[])(Capture&) = {TellLoser,     RewardTaker, WriteHistory,     PayOrBurn,
                                                 SpreadTheWord, RunEvents,   ChangeOwner,      TellNewOwner,
                                                 ShowNewOwner,  TellPeers,   BringDownBalloon, RedrawLand};

}  // namespace

bool TryCaptureTile(UnitGO& unitGO, Tile& tile) {
    if (unitGO.isRetreating || !CanCapture(*unitGO.unit, tile)) return false;
    const Deed deed;
    const SharedDice dice{unitGO.unit->ID, tile.PosX, tile.PosY};
    Capture capture{unitGO, unitGO.unit, tile, *tile.tileGO, *unitGO.unit->OwnerPlayer, *tile.ownerPlayer};
    const GameData& game = GameData::Instance();
    for (const auto step : kStepsOfCapture) {
        // When an event of the town has taken the taker out of the game, the town keeps its present owner.
        if (game.TryFindPlayerByName(capture.taker.Name) != &capture.taker) break;
        step(capture);
    }
    return true;
}
