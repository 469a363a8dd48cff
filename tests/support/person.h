// Gives all kinds of orders that a person can give, by chance. What one device of a room does with them must
// come out the same on all others.
#pragma once

#include "battle/army.h"
#include "battle/combat/attack.h"
#include "battle/diplomacy/diplomacy.h"
#include "battle/diplomacy/hex_transfers.h"
#include "battle/moves/deployment.h"
#include "battle/moves/swap.h"
#include "battle/moves/walk.h"
#include "battle/nation/headquarters.h"
#include "battle/nation/holdings.h"
#include "battle/nation/technology.h"
#include "battle/purchase/basket.h"
#include "battle/selection.h"
#include "battle/selection_overlays.h"
#include "battle/supply/service.h"
#include "battle/unit_orders.h"
#include "battle/unit_upgrade.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/towns.h"
#include "host/routine.h"

#include <random>

class Person {
  public:
    explicit Person(unsigned seed) : dice_(seed) {}

    // For the nation that has the turn. Walks and fights go on for some frames.
    void GiveOrder() { GiveOrder(Below(kKinds)); }
    static constexpr size_t kKinds = 20;
    void GiveOrder(size_t kind) {
        Player* const player = Turn::now().currPlayer;
        if (!player || player->ListOfUnits.empty()) return;
        static constexpr void (Person::*kOrders[kKinds])(Player&) = {
            &Person::Fight,    &Person::Fight,   &Person::Fight,   &Person::Walk,      &Person::Walk,
            &Person::Walk,     &Person::Supply,  &Person::Command, &Person::Plan,      &Person::Switch,
            &Person::Recruit,  &Person::Recruit, &Person::Deploy,  &Person::Upgrade,   &Person::Reorganise,
            &Person::Research, &Person::Rule,    &Person::Draw,    &Person::Negotiate, &Person::ManageTowns,
        };
        const auto order = kOrders[kind];
        (this->*order)(*player);
    }

  private:
    size_t Below(size_t end) { return end ? dice_() % end : 0; }
    template <typename List>
    auto AnyOf(const List& list) {
        using One = std::decay_t<decltype(*std::begin(list))>;
        return std::empty(list) ? One() : *std::next(std::begin(list), ptrdiff_t(Below(std::size(list))));
    }
    std::shared_ptr<Unit> AnyUnit(const Player& player, bool isReserve) {
        std::vector<std::shared_ptr<Unit>> units;
        for (const auto& unit : player.ListOfUnits) {
            if (unit->IsReserve == isReserve && (isReserve || (unit->unitGO && !unit->unitGO->isMoving)))
                units.push_back(unit);
        }
        return AnyOf(units);
    }
    UnitGO* SelectAny(const Player& player) {
        const auto unit = AnyUnit(player, false);
        if (unit) SelectUnit(*unit->unitGO, false);
        return unit ? unit->unitGO : nullptr;
    }
    Player* AnyOther(const Player& player) {
        const auto other = AnyOf(GameData::Instance().listOfPlayers);
        return other.get() == &player ? nullptr : other.get();
    }

    void Fight(Player& player) {
        for (int tries = 0; tries < 20; ++tries) {
            UnitGO* const unit = SelectAny(player);
            if (!unit) return;
            ShowPotentialPaths(*unit);
            for (TileGO* hex : Selection::now().listOfTargetedUnit) {
                for (UnitGO* target : {hex->groundUnitGO, hex->airUnitGO}) {
                    if (target && player.IsAtWarWith(target->unit->OwnerPlayer))
                        return AttackUnit(*unit, target);
                }
            }
        }
    }
    void Walk(Player& player) {
        UnitGO* const unit = SelectAny(player);
        if (!unit || unit->unit->MaxMP == 0) return;
        ShowPotentialPaths(*unit);
        if (TileGO* const hex = AnyOf(unit->listOfpotentialTiles)) MoveUnitToTile(*unit, *hex);
    }
    void Supply(Player& player) {
        static constexpr void (*kServices[])(Unit&) = {Heal, ResupplyAmmo, ResupplyFuel, ResupplyAmmoAndFuel};
        for (int i = 0; i < 5; ++i) {
            if (const auto unit = AnyUnit(player, false)) kServices[Below(4)](*unit);
        }
    }
    void Command(Player& player) {
        UnitGO* const unit = SelectAny(player);
        if (!unit) return;
        using Order = std::pair<Refusal (*)(const UnitGO&), void (*)(UnitGO&)>;
        static constexpr Order kCommands[] = {{AskEmbarkDisembark, EmbarkDisembark},
                                              {AskBridge, BlowUpRepairBridge},
                                              {AskUndo, UndoMove},
                                              {AskDisband, DisbandUnit}};
        const auto& [ask, order] = kCommands[Below(std::size(kCommands))];
        if (!ask(*unit).isGiven()) return order(*unit);
        const Neighbours around = unit->tileGO->tile->neighbours;
        for (const Tile* near : around) {
            UnitGO* const friendly = near->tileGO->groundUnitGO;
            if (friendly && CanSwapUnits(*unit, friendly)) return SwapUnits(*unit, *friendly);
        }
    }
    // What nobody else sees, and the computer would use should it take over.
    void Plan(Player& player) {
        const auto unit = AnyUnit(player, false);
        if (!unit) return;
        const auto& hexes = GameData::Instance().map->TilesTable;
        const Tile& goal = **(hexes.begin() + ptrdiff_t(Below(hexes.size())));
        if (!unit->Waypoints) unit->Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
        unit->Waypoints->push_back({goal.PosX, goal.PosY});
        AnyUnit(player, false)->ForcedCustomName = "Old friends";
    }
    void Switch(Player& player) {
        if (const auto unit = AnyUnit(player, false))
            Below(2) ? CycleSleep(*unit->unitGO) : ToggleSkip(*unit->unitGO);
        SetAutoSupplies(player, Below(2) ? Symbol() : UnitFilters::Infantry, Below(2));
    }
    void Recruit(Player& player) {
        Basket basket;
        const Customer customer(player, &basket);
        const Symbol kFamilies[] = {UnitFilters::Infantry, UnitFilters::Tank, UnitFilters::Fighter,
                                    UnitFilters::Artillery};
        for (int i = 0; i < 3; ++i) {
            const auto offer = AnyOf(FindOffers(customer, AnyOf(kFamilies), AnyOf(GetProducers(customer))));
            if (offer) AddToBasket(customer, basket, *offer);
        }
        while (!basket.empty() && AskBuyBasket(customer, basket).isGiven()) basket.pop_back();
        BuyBasket(customer, basket);
    }
    void Deploy(Player& player) {
        const auto unit = AnyUnit(player, true);
        if (!unit || unit->TurnToProduce > 0) return;
        const DeploymentZone zone = FindDeploymentZone(*unit);
        if (!zone.hexes.empty()) SpawnUnit(*AnyOf(zone.hexes), unit, zone);
    }
    void Upgrade(Player& player) {
        const auto unit = AnyUnit(player, Below(2));
        if (!unit || AskForUpgrades(*unit).isGiven()) return;
        const auto offer = AnyOf(FindOffers({player, nullptr, unit.get()}, unit->FilterType, player.Country));
        if (offer) UpgradeUnit(unit, *offer);
    }
    void Reorganise(Player& player) {
        if (const auto unit = AnyUnit(player, false); unit && !AskRedeploy(*unit).isGiven()) Redeploy(*unit);
        if (const auto unit = AnyUnit(player, true); unit && Below(2)) DisbandReserve(unit);
        const auto unit = AnyUnit(player, Below(2));
        Player* const friendly = AnyOf(FindReceivers(player));
        if (unit && friendly) TransferUnit(unit, *friendly);
    }
    void Research(Player& player) {
        for (int i = 0; i < 10; ++i) {
            const auto unitClass = AnyOf(UnitClasses::now().listOfAllUnits);
            if (!unitClass || unitClass->Country != player.Country) continue;
            if (player.IsResearching(unitClass->Name)) return CancelResearch(player, *unitClass);
            StartResearch(player, *unitClass);
        }
    }
    void Rule(Player& player) {
        if (const auto policy = AnyOf(OfferPolicies(player))) AdoptPolicy(player, policy);
        const auto held = player.ListActivePolicies;
        if (!held.empty() && Below(4) == 0) DropPolicy(player, *AnyOf(held));
    }
    void Draw(Player& player) {
        AddLineData(player, std::make_shared<LineData>());
        if (player.LineDatas.size() > 3) RemoveLineData(player, player.LineDatas.front());
    }
    void Negotiate(Player& player) {
        Player* const other = AnyOther(player);
        if (!other) return;
        switch (Below(5)) {
            case 0:
                DeclareWar(player, *other);
                break;
            case 1:
                SignPeace(player, *other);
                break;
            case 2:
                InviteToFaction(player, *other);
                break;
            case 3:
                BuyFactionChange(player, other->Faction);
                break;
            default:
                GiveMoney(player, *other, 10);
        }
    }
    void ManageTowns(Player& player) {
        const Tile* const town = AnyOf(Towns::now().victoryPoints);
        Player* const other = AnyOther(player);
        if (!town || !other) return;
        if (!AskToManage(*town, player).areRefused()) AnnexTile(*town->tileGO, player);
        if (town->ownerPlayer == &player && Below(3) == 0) TransferTile(*town->tileGO, *other);
        if (town->ownerPlayer == other) RequestTile(*town->tileGO, player);
    }

    std::mt19937 dice_;
};
